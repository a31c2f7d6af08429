/*
 * Builds map entries from the catalogue's records and derives their lock state, order and icon.
 * Lock state and order depend on the local user's level at the time of the call, so a sorted list
 * can become outdated when the level changes. The icon is created on first request, and unloading
 * its asset keeps the Ico object.
 */
#include "game/maps/settings/Map.h"

#include "engine/base/Format.h"
#include "game/assets/AssetManager.h"
#include "game/assets/Ico.h"
#include "game/core/utils/UtilsLists.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/SettingRecords.h"

Map::Map(const JSON_MapBase& json)
    : MapID(json.i), SystemName(json.n), ModesMask(json.m), IsEnabled(json.ena), NeedLvl(json.nlvl) {}

Map::~Map() = default;

MapPtr Map::GetDefaultMap() {
  return std::make_shared<Map>(JSON_MapBase{.n = "Default"});
}

bool Map::IsLocked() const {
  // A player with the CreateMap permission therefore still sees such a map as locked, although
  // MapList::GetRandomAllowedMap may pick it.
  constexpr bool kIsAdmin = false;
  return !AccessLimiter::IsMapAccessible(*this, LocalUser::Level(), kIsAdmin);
}

Ico& Map::Ico() const {
  if (!_ico) {
    _ico = std::make_unique<::Ico>(AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons), "Maps/" + SystemName);
  }
  return *_ico;
}

void Map::UnloadAsset() const {
  if (_ico) _ico->UnloadAsset();
}

bool Map::operator<(const Map& other) const {
  // False sorts before true, so the negation puts the placeholder first.
  return std::tuple(!IsDefault(), IsLocked(), NeedLvl) <
         std::tuple(!other.IsDefault(), other.IsLocked(), other.NeedLvl);
}

std::string Map::ToString() const {
  return engine::Format(
      "[Map] MapID={0} SystemName={1} Modes={2} AvailPlayers={3} DefaultPlayerIndex={4} IsDefault={5} Enabled={6} "
      "NeedLvl={7}",
      MapID, SystemName, ModesMask, Utils::ArrayToString(AvailPlayers), DefaultPlayerIndex, IsDefault(), IsEnabled,
      NeedLvl);
}
