/*
 * Keeps build options as name and value pairs in a small XML file. Each change reads the whole
 * file into a list, replaces or adds one pair and writes everything back, so the other options
 * survive. Reading looks for the exact marks that writing produces, so Load and Save must change
 * together. Nothing is cached between calls.
 */
#include "game/core/tools/BuildOptionsManager.h"

#include <array>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace {

constexpr std::array<std::pair<char, std::string_view>, 4> kEscapes{
    {{'&', "&amp;"}, {'<', "&lt;"}, {'>', "&gt;"}, {'"', "&quot;"}}};

std::string Escape(std::string_view text) {
  std::string escaped;
  for (const char letter : text) {
    const auto escape = std::ranges::find(kEscapes, letter, &std::pair<char, std::string_view>::first);
    escape == kEscapes.end() ? escaped += letter : escaped += escape->second;
  }
  return escaped;
}

std::string Unescape(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    // Each step decodes one escape and moves past it, so decoded text is not decoded again:
    // "&amp;lt;" becomes "&lt;", not "<".
    const auto escape = std::ranges::find_if(kEscapes, [&](const auto& e) { return text.starts_with(e.second); });
    plain += escape == kEscapes.end() ? text[0] : escape->first;
    text.remove_prefix(escape == kEscapes.end() ? 1 : escape->second.size());
  }
  return plain;
}

// Removes the text up to and including `mark`, and returns the part before the mark.
std::string_view TakeUntil(std::string_view& text, std::string_view mark) {
  const size_t end = text.find(mark);
  const std::string_view taken = text.substr(0, end);
  // Without the mark, everything is taken and the text becomes empty, which is how the loop in
  // Load ends.
  text.remove_prefix(end == text.npos ? text.size() : end + mark.size());
  return taken;
}

std::filesystem::path File() {
  return std::filesystem::path(Resources::Root()) / "StreamingAssets" / "buildUsedOptions.xml";
}

}  // namespace

bool BuildOptionsManager::IsFileExists() {
  return std::filesystem::exists(File());
}

void BuildOptionsManager::SetOption(std::string_view name, std::string_view value) {
  // Load throws if the file is missing, so the first option starts from an empty list.
  Options options = IsFileExists() ? Load() : Options();
  const auto option = std::ranges::find(options, name, &Options::value_type::first);
  if (option != options.end()) {
    option->second = value;
  } else {
    options.emplace_back(name, value);
  }
  Save(options);
}

bool BuildOptionsManager::ValidateXMLFile() {
  // Throws for a missing file instead of returning false.
  const Options options = Load();
  const bool hasKey = std::ranges::count(options, kPublicKey, &Options::value_type::first) > 0;
  if (options.empty()) {
    Log::Error("[BuildOptionsManager.ValidateXMLFile] Resources node has no any child!");
  } else if (!hasKey) {
    Log::Error("[BuildOptionsManager.ValidateXMLFile] Has no base64PublicKey node!");
  }
  return hasKey;
}

// Reads Android's format for text resources: <resources><string name="x">value</string></resources>. The file never
// contains anything else.
BuildOptionsManager::Options BuildOptionsManager::Load() {
  std::ifstream stream;
  // Set before opening, so that a failed open throws too.
  stream.exceptions(std::ios::failbit | std::ios::badbit);
  stream.open(File());
  // Reads from the buffer directly, so reaching the end does not set failbit and does not throw.
  const std::string file((std::istreambuf_iterator<char>(stream)), {});
  std::string_view rest = file;
  Options options;
  while (true) {
    TakeUntil(rest, "<string name=\"");
    if (rest.empty()) return options;
    std::string name = Unescape(TakeUntil(rest, "\">"));
    options.emplace_back(std::move(name), Unescape(TakeUntil(rest, "</string>")));
  }
}

void BuildOptionsManager::Save(const Options& options) {
  std::filesystem::create_directories(File().parent_path());
  std::ofstream stream;
  stream.exceptions(std::ios::failbit | std::ios::badbit);
  // Opening empties the existing file, so the options must already be loaded by now.
  stream.open(File());
  stream << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<resources>\n";
  for (const auto& [name, value] : options) {
    stream << "  <string name=\"" << Escape(name) << "\">" << Escape(value) << "</string>\n";
  }
  stream << "</resources>\n";
  // Closing here lets a failed final write throw, whereas the destructor would hide it.
  stream.close();
}
