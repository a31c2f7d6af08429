/*
 * Fills a map from its record, and makes the placeholder map and the log text.
 */
#include "game/rooms/Map.h"

#include "engine/base/Format.h"
#include "game/core/utils/Utils.h"
#include "game/profile/records/SettingRecords.h"

Map::Map(const JSON_MapBase& json)
    : MapID(json.i), SystemName(json.n), ModesMask(json.m), IsEnabled(json.ena), NeedLvl(json.nlvl) {}

MapPtr Map::GetDefaultMap() {
  // Only the name is set, which is what IsDefault compares. The id, the mode bits and the needed
  // level stay 0, and IsEnabled stays false.
  return std::make_shared<Map>(JSON_MapBase{.n = "Default"});
}

std::string Map::ToString() const {
  return engine::Format(
      "[Map] MapID={0} SystemName={1} Modes={2} AvailPlayers={3} DefaultPlayerIndex={4} IsDefault={5} Enabled={6} "
      "NeedLvl={7}",
      MapID, SystemName, ModesMask, Utils::ArrayToString(AvailPlayers), DefaultPlayerIndex, IsDefault(), IsEnabled,
      NeedLvl);
}
