#pragma once

#include <map>
#include <string>

#include "game/core/singletons/SceneSingleton.h"
#include "game/profile/CRCType.h"

// The static data of the game: catalogues, offers, settings, maps.
//
//   const auto settings = engine::FromJson<JSON_SETTING>(DataManager::Instance().GetData(CRCType::SETTING));
class DataManager : public SceneSingleton<DataManager> {
 public:
  // A document's whole text: the copy that came with the game. Empty when there is none.
  const std::string& GetData(CRCType type);

 private:
  std::map<CRCType, std::string> _data;
};
