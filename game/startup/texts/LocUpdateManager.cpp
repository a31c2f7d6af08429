#include "game/startup/texts/LocUpdateManager.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "game/startup/texts/LocDataManager.h"

using namespace engine;

namespace {

bool IsNewerVersion(const std::string& currentVersion, const std::string& newVersion) {
  if (newVersion.empty()) return false;
  if (currentVersion.empty()) return true;
  const auto current = ParseNumber<int64_t>(currentVersion), next = ParseNumber<int64_t>(newVersion);
  return current && next && *current < *next;
}

// Returns the version of the built-in texts. A long version is a time in milliseconds. It is converted to seconds,
// because the server's versions are times in seconds.
std::string BuiltInVersion() {
  std::string version = Localisation::Version();
  if (version.size() > 4) version.resize(version.size() - 3);
  return version;
}

// Removes the text up to and including `mark`, and returns the part before the mark.
std::string_view CutUpTo(std::string_view& text, std::string_view mark) {
  const size_t at = text.find(mark);
  if (at == std::string_view::npos) throw std::runtime_error(Format("{0} is missing", mark));
  return std::exchange(text, text.substr(at + mark.size())).substr(0, at);
}

void Merge(std::string_view taggedTable) {
  CutUpTo(taggedTable, "[i2category]");
  const std::string_view category = CutUpTo(taggedTable, "[/i2category]");
  if (!Localisation::ImportCsv(category, CutUpTo(taggedTable, "[/i2csv]"), true)) {
    throw std::runtime_error(Format("the texts of {0} are damaged", category));
  }
}

}  // namespace

void LocUpdateManager::UpdateLocalize() {
  const LocDataManager& downloaded = LocDataManager::Instance();
  const std::string version = downloaded.GetMainVersion();
  if (!IsNewerVersion(BuiltInVersion(), version)) return;
  Log::Info("[LocUpdateManager].UpdateLocalize() start update loc from crc");
  try {
    for (const auto& [number, text] : downloaded.GetAllLocData()) Merge(FromJson<JSON_LOC_DATA_ITEM>(text).d);
    Preferences::SetString("OverrideLocVersion", version);
  } catch (const std::exception& error) {
    Log::Error("[LocUpdateManager.UpdateLocalize()]{0}", error.what());
  }
}
