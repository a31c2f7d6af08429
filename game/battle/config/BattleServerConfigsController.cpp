#include "game/battle/config/BattleServerConfigsController.h"

#include "engine/base/Log.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"

using namespace engine;

std::map<std::string, BattleServerConfigsController::Data> BattleServerConfigsController::_data;
BattleServerConfigsController::Data BattleServerConfigsController::_initial;
BattleServerConfigsController::Data* BattleServerConfigsController::_currentData = &_initial;

void BattleServerConfigsController::AddConfig(const std::string& serverID, const Dictionary& serverConfigData,
                                              bool switchOnThis) {
  Data& data = _data[serverID];
  data.ServerID = serverID;
  data.Update(serverConfigData, serverID, [](int16_t grenadeID) {
    const Grenade* const grenade = FindItem(ShopManager::Instance().Grenades, grenadeID);
    return grenade ? std::optional(grenade->GrenadeType) : std::nullopt;
  });
  if (serverConfigData.Has(battle::ParameterKey::Rewards)) data.RewardsConfig.Initialize(data.Rewards);
  if (switchOnThis) Switch(serverID);
}

bool BattleServerConfigsController::Switch(const std::string& serverID) {
  const auto found = _data.find(serverID);
  if (found == _data.end()) return false;
  Log::Info("[BattleServerConfigsController.Switch] {0} => {1}", _currentData->ServerID, serverID);
  _currentData = &found->second;
  return true;
}
