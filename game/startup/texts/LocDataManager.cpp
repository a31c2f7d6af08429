/*
 * Keeps server-supplied texts in a document cache and decides from one version number, that of the
 * whole set, whether an update is needed. OnVersionsListed compares the numbers, and OnAllArrived
 * records the new one.
 */
#include "game/startup/texts/LocDataManager.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

LocDataManager& LocDataManager::Instance() {
  // Allocated and never deleted, so it stays usable while other static objects are destroyed at
  // exit.
  static LocDataManager& instance = *new LocDataManager;
  return instance;
}

LocDataManager::LocDataManager()
    : DocumentCache({.name = "LocDataManager",
                     .key = "LOC_CRC",
                     .folder = "Config/LocCRC/",
                     .versionsUrl = UrlType::GET_LOC_CRC_URL,
                     .documentUrl = UrlType::GET_LOC_DATA_URL}) {}

// Returns true if texts must be downloaded: stored 7 and listed 9 gives true, 9 and 9 gives false.
bool LocDataManager::OnVersionsListed(const std::vector<CRC_ITEM>& versions) {
  if (const auto set = std::ranges::find(versions, kWholeSet, &CRC_ITEM::t); set != versions.end()) {
    _downloadedVersion = set->v;
    Log::Info("_downloadedVersion : {0}", _downloadedVersion);
  }
  if (MainVersion() >= _downloadedVersion) return false;
  Log::Info("MainVersion < _downloadedVersion : Main {0} Downloaded {1}", MainVersion(), _downloadedVersion);
  return true;
}

// Stores the new version only when all texts have arrived. Otherwise an interrupted update would count as complete.
void LocDataManager::OnAllArrived() {
  // The maximum keeps the stored version from going down.
  _crc[kWholeSet] = std::max(MainVersion(), _downloadedVersion);
}
