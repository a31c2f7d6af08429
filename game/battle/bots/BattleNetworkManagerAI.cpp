#include "game/battle/bots/BattleNetworkManagerAI.h"

#include "engine/base/Log.h"
#include "game/battle/bots/BattleManagerAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

std::unique_ptr<BattleManager> BattleNetworkManagerAI::CreateBattleManager(
    std::shared_ptr<const RoomSettingsResponse> room) {
  return std::make_unique<BattleManagerAI>(*this, std::move(room), *_globalRoutineHost);
}

void BattleNetworkManagerAI::Init(BattleListener& listener) {
  listener.OnPassBotEvent.Add(_subscriptions, [this](const PassBotEvent& event) { OnPassBotEvent(event); });
  BattleNetworkManager::Init(listener);
  WhilePlayed(listener.OnPickWeaponEvent, [this](const PickWeaponEvent& event) {
    BattlePlayerAIController* const bot = OwnBot(event.ActorID);
    if (bot && event.InterruptedReloadingWpnData)
      bot->BotShotController().InterruptReloading(*event.InterruptedReloadingWpnData);
  });
}

BattleManagerAI& BattleNetworkManagerAI::BattleWithBots() const {
  return static_cast<BattleManagerAI&>(Battle());
}

BattlePlayerAIController* BattleNetworkManagerAI::OwnBot(uint8_t actorID) const {
  return BattleWithBots().FindOwnBot(actorID);
}

void BattleNetworkManagerAI::OnPassBotEvent(const PassBotEvent& event) {
  if (IsPlayed()) return BattleWithBots().PassBot(event.ActorID, event.PassedBotActorID, event.GameModeMoney);
  Log::Error("[BattleNetworkManagerAI.OnPassBotEvent] Pass bot event has been received before game state info! ev={0}",
             event);
}

// --- Replies

void BattleNetworkManagerAI::OnLaunchColdWeaponResponse(const LaunchColdWeaponResponse& response) {
  if (!response.BotActorNr) return BattleNetworkManager::OnLaunchColdWeaponResponse(response);
  BattlePlayerAIController* const bot = OwnBot(*response.BotActorNr);
  if (!bot) return;
  IColdWeaponController& blade = bot->BotShotController().ColdWeaponController();
  response.IsQuickShot ? blade.LaunchColdWeaponQuickShot() : blade.LaunchColdWeapon();
}

void BattleNetworkManagerAI::OnActivateBoosterResponse(const ActivateBoosterResponse& response) {
  if (!response.BotActorID) return BattleNetworkManager::OnActivateBoosterResponse(response);
  BattlePlayerAIController* const bot = OwnBot(*response.BotActorID);
  if (!bot) return;
  bot->BotShotController().OnLaunchBoosterResponse(response.IsSuccessful);
  BattleBooster* const booster = bot->BotPlayer().BoosterController()->GetBoosterByID(response.BoosterId);
  if (booster && response.IsSuccessful) Battle().OnPlayerUsedBooster(bot->BotPlayer(), *booster, std::nullopt);
}

void BattleNetworkManagerAI::OnSwitchWeaponResponse(const SwitchWeaponResponse& response) {
  if (!response.BotActorID) return BattleNetworkManager::OnSwitchWeaponResponse(response);
  BattlePlayerAIController* const bot = OwnBot(*response.BotActorID);
  if (!bot || !bot->IsSpawned()) return;
  if (!response.IsSuccessful) {
    Log::Error(
        "[BattleManagerAI.HardSwitchWeapon] Bot weapon changing has been rejected by server! Bot has wrong weapon in "
        "his "
        "hands now! botActorID={0}",
        *response.BotActorID);
    bot->BotPlayer().HardSwitchWeapon(response.WpnSlotIndexToSelect);
  }
  if (response.InterruptedReloadingWpnData)
    bot->BotShotController().InterruptReloading(*response.InterruptedReloadingWpnData);
}

void BattleNetworkManagerAI::OnReloadWeaponResponse(const ReloadWeaponResponse& response) {
  if (!response.BotActorID) return BattleNetworkManager::OnReloadWeaponResponse(response);
  if (BattlePlayerAIController* const bot = OwnBot(*response.BotActorID)) {
    bot->BotShotController().ProcessReloadingData(response);
  }
}

// --- Events

// Ignores this event for bots of this client, because the response to the bot's own request has already started the
// booster.
void BattleNetworkManagerAI::OnActivateBoosterEvent(const ActivateBoosterEvent& event) {
  if (!OwnBot(event.ActorID)) BattleNetworkManager::OnActivateBoosterEvent(event);
}

void BattleNetworkManagerAI::OnSwitchWeaponEvent(const SwitchWeaponEvent& event) {
  BattleNetworkManager::OnSwitchWeaponEvent(event);
  BattlePlayerAIController* const bot = OwnBot(event.ActorID);
  if (bot && event.InterruptedReloadingWpnData)
    bot->BotShotController().InterruptReloading(*event.InterruptedReloadingWpnData);
}

void BattleNetworkManagerAI::OnApplyRewardsEvent(const ApplyRewardsEvent& event) {
  if (event.BotActorID && OwnBot(*event.BotActorID)) return Battle().ApplyReward(*event.BotActorID, event.RewardsTypes);
  BattleNetworkManager::OnApplyRewardsEvent(event);
}
