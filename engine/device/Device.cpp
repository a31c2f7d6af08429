#include "engine/device/Device.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <sys/utsname.h>

#include <fstream>
#include <random>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/render/Renderer.h"

namespace engine {

namespace {

std::string FirstLine(const std::string& file) {
  std::string line;
  std::getline(std::ifstream(file), line);
  return line;
}

// Returns the name and the version, such as "Debian GNU/Linux 12 (bookworm)".
std::string OperatingSystem(const utsname& system) {
  std::ifstream file("/etc/os-release");
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with("PRETTY_NAME=")) continue;
    std::string name = line.substr(line.find('=') + 1);
    std::erase(name, '"');
    return name;
  }
  return Format("{0} {1}", system.sysname, system.release);
}

// The English names of languages by their ISO 639 code.
constexpr std::pair<std::string_view, std::string_view> kLanguages[] = {
    {"ar", "Arabic"},     {"be", "Belarusian"}, {"bg", "Bulgarian"}, {"cs", "Czech"},    {"da", "Danish"},
    {"de", "German"},     {"el", "Greek"},      {"en", "English"},   {"es", "Spanish"},  {"et", "Estonian"},
    {"fi", "Finnish"},    {"fr", "French"},     {"he", "Hebrew"},    {"hi", "Hindi"},    {"hr", "Croatian"},
    {"hu", "Hungarian"},  {"id", "Indonesian"}, {"it", "Italian"},   {"ja", "Japanese"}, {"ko", "Korean"},
    {"lt", "Lithuanian"}, {"lv", "Latvian"},    {"nb", "Norwegian"}, {"nl", "Dutch"},    {"no", "Norwegian"},
    {"pl", "Polish"},     {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},  {"sk", "Slovak"},
    {"sl", "Slovenian"},  {"sr", "Serbian"},    {"sv", "Swedish"},   {"th", "Thai"},     {"tr", "Turkish"},
    {"uk", "Ukrainian"},  {"vi", "Vietnamese"}, {"zh", "Chinese"}};

void ReadLanguage(DeviceFacts& facts) {
  SDL_Locale* locales = SDL_GetPreferredLocales();
  if (!locales || !locales->language) return SDL_free(locales);
  const std::string code = locales->language;
  facts.culture = locales->country ? code + "-" + locales->country : code;
  SDL_free(locales);
  const auto known = std::ranges::find(kLanguages, code, [](const auto& language) { return language.first; });
  if (known != std::end(kLanguages)) facts.language = known->second;
}

// Returns the device's random id. It is stored beside the player's files, so that it survives when the preferences are
// deleted. If it is new, sets `isKept` to whether it could be stored.
std::string UniqueId(bool& isKept) {
  const std::string file = App::DataFolder() + "device-id";
  std::string id = FirstLine(file);
  if (id.size() == 32) return id;
  std::random_device random;
  id.clear();
  for (int i = 0; i < 4; ++i) id += Format("{0:x8}", random());
  isKept = static_cast<bool>(std::ofstream(file) << id << std::endl);
  return id;
}

DeviceFacts ReadFacts() {
  utsname system{};
  uname(&system);
  DeviceFacts facts;
  facts.model = FirstLine("/sys/class/dmi/id/product_name");
  if (facts.model.empty()) facts.model = system.machine;
  facts.name = system.nodename;
  facts.operatingSystem = OperatingSystem(system);
  facts.memoryMB = SDL_GetSystemRAM();
  ReadLanguage(facts);
  facts.uniqueId = UniqueId(facts.isUniqueIdKept);
  Log::MaskSecret(facts.uniqueId);  // a server may use it as a password
  return facts;
}

void ReadGraphics(DeviceFacts& facts) {
  facts.graphicsApi = Format("OpenGL {0}.{1}", epoxy_gl_version() / 10, epoxy_gl_version() % 10);
  if (!epoxy_has_gl_extension("GL_NVX_gpu_memory_info")) return;
  int kilobytes = 0;
  glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &kilobytes);
  facts.graphicsMemoryMB = kilobytes / 1024;
}

}  // namespace

DeviceFacts& Device() {
  static DeviceFacts facts = ReadFacts();
  if (facts.graphicsApi.empty() && Renderer::IsOpen()) ReadGraphics(facts);
  return facts;
}

ENGINE_DESCRIBE(DeviceFacts) {
  using D = DeviceFacts;
  is.Fields<&D::model, &D::name, &D::type, &D::operatingSystem, &D::operatingSystemFamily, &D::sdkLevel, &D::language,
            &D::culture>();
}

}  // namespace engine
