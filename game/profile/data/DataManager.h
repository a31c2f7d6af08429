#pragma once

#include "game/profile/data/DocumentCache.h"
#include "game/records/CRCType.h"

// This folder downloads the static documents, and caches them on the device by version.

// The static data of the game: catalogues, offers, settings and maps.
//
//   const auto settings = engine::FromJson<JSON_SETTING>(DataManager::Instance().GetData(CRCType::SETTING));
class DataManager : public DocumentCache {
 public:
  static DataManager& Instance();
  DataManager();

  const std::string& GetData(CRCType type) { return DocumentCache::GetData(static_cast<int>(type)); }
  bool ClearData(CRCType type) { return DocumentCache::ClearData(static_cast<int>(type)); }

 private:
  std::string NameOf(int type) const override { return engine::EnumText(static_cast<CRCType>(type)); }
};
