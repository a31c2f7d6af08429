#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/units/killstreaks/WeaponKillstreaks.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

BattleKillstreaksManager::BattleKillstreaksManager(IBattle& battle) : _battle(battle) {}

BattleKillstreaksController* BattleKillstreaksManager::KitOf(ActorId actorID) const {
  const IBattlePlayer* const player = _battle.GetPlayer(actorID);
  return player ? player->BattleKillstreakCtrl() : nullptr;
}

// --- Requests

bool BattleKillstreaksManager::IsKillstreakCountLimitReached(const IBattlePlayer& player,
                                                             const BattleKillstreakBase& ks) const {
  const KillstreaksLimitForTeamConfig& limits = BattleServerConfigsController::KillstreaksLimitForTeamConfig();
  const int limit = limits.Get(_battle.GameMode().Type(), ks.SystemNameHash);
  if (limit == 0) return false;
  int count = 0;
  for (const Ref<IBattlePlayer>& other : _battle.BattlePlayers()) {
    const BattleKillstreaksController* const kit = other->BattleKillstreakCtrl();
    if (kit && other->Team() == player.Team()) count += kit->CountOf(ks.SystemNameHash);
  }
  return count >= limit;
}

bool BattleKillstreaksManager::CanLaunch(const IBattlePlayer& player, uint8_t ksIndex) const {
  const BattleKillstreaksController* const kit = player.BattleKillstreakCtrl();
  return kit && BattleServerConfigsController::KillstreaksLimitForTeamConfig().IsInited() && kit->CanLaunch(ksIndex) &&
         !IsKillstreakCountLimitReached(player, *kit->GetKillstreak(ksIndex));
}

bool BattleKillstreaksManager::TryLaunch(const IBattlePlayer& player, uint8_t ksIndex) {
  IBattleRequests* const requests = _battle.RequestsOf(player.ActorID());
  const BattleKillstreaksController* const kit = player.BattleKillstreakCtrl();
  const BattleKillstreakBase* const killstreak = kit ? kit->GetKillstreak(ksIndex) : nullptr;
  if (!requests || !killstreak) {
    Log::Info("[BattleKillstreaksManager.TryLaunch] User has no killstreak in slot! UserID={0}, Slot={1}",
              player.UserID(), ksIndex);
    return false;
  }
  if (!BattleServerConfigsController::KillstreaksLimitForTeamConfig().IsInited()) {
    Log::Error("[BattleKillstreaksManager.TryLaunch] KillstreaksLimitForTeamConfig isn't inited yet!");
    return false;
  }
  if (IsKillstreakCountLimitReached(player, *killstreak)) {
    Log::Info("[BattleKillstreaksManager.TryLaunch] Killstreak limit has reached! UserID={0}, SystemName={1} ({2})",
              player.UserID(), killstreak->SystemName, killstreak->SystemNameHash);
    return false;
  }
  // Each launch costs points, even if it fails, so send the request only once.
  return kit->CanLaunch(ksIndex) && requests->SendOnce(battle::LaunchKillstreakRequest{.Index = ksIndex});
}

bool BattleKillstreaksManager::TryFinish(const IBattlePlayer& player, uint8_t ksIndex) {
  IBattleRequests* const requests = _battle.RequestsOf(player.ActorID());
  const BattleKillstreaksController* const kit = player.BattleKillstreakCtrl();
  const BattleKillstreakBase* const killstreak = kit ? kit->GetKillstreak(ksIndex) : nullptr;
  if (!requests || !killstreak) return false;
  const KillstreakState state = killstreak->CurrentState();
  if (state == KillstreakState::None || state == KillstreakState::Finished) return false;  // there is nothing to finish
  return killstreak->CanFinish() && requests->Send(battle::FinishKillstreakRequest{.ID = killstreak->ID});
}

// --- Messages of the server

void BattleKillstreaksManager::RefuseLaunch() {
  // Each attempt to launch a gift (a killstreak for a single use) keeps the player's hands busy for a second, so wait
  // before the next one.
  constexpr float kGiftRetrySeconds = 5;
  _nextGiftTime = Time::Now() + kGiftRetrySeconds;
}

void BattleKillstreaksManager::Launch(ActorId actorID, uint8_t ksIndex) {
  BattleKillstreaksController* const kit = KitOf(actorID);
  BattleKillstreakBase* const killstreak = kit ? kit->Launch(ksIndex) : nullptr;
  if (!killstreak) return;
  IBattlePlayer& player = *_battle.GetPlayer(actorID);
  // Raise the event before calling Launch, because some killstreaks finish their launch within this call.
  OnKillstreakHasBeenLaunchedEvent(player, *killstreak);
  if (!_battle.RequestsOf(actorID)) return killstreak->Launch({});
  killstreak->Launch({this, [=, this, owner = Ref(&player)](const KillstreakPlace* place) {
                        if (owner) OnLaunched(*owner, *killstreak, ksIndex, place);
                      }});
}

void BattleKillstreaksManager::OnLaunched(IBattlePlayer& player, BattleKillstreakBase& killstreak, uint8_t ksIndex,
                                          const KillstreakPlace* place) {
  IBattleRequests* const requests = _battle.RequestsOf(player.ActorID());
  if (!place || !requests) {
    if (!player.IsDead()) OnKillstreakLaunchingHasBeenInterruptedEvent(player, killstreak);
    return;
  }
  battle::ActivateKillstreakRequest request{
      .Index = ksIndex, .Position = place->Position, .AdditionalByteValue = place->AdditionalByteValue};
  if (place->Rotation) request.Rotation = battle::PackedAngles(*place->Rotation);
  requests->Send(request);
}

void BattleKillstreaksManager::Activate(ActorId actorID, uint8_t ksIndex, std::optional<int> timeOfFinishingMSec) {
  BattleKillstreaksController* const kit = KitOf(actorID);
  BattleKillstreakBase* const killstreak = kit ? kit->Activate(ksIndex, timeOfFinishingMSec) : nullptr;
  if (killstreak) OnKillstreakHasBeenActivatedEvent(*_battle.GetPlayer(actorID), *killstreak);
}

// Cancels the launch that the server has refused. The refusal does not name the killstreak, but a fighter launches only
// one at a time.
void BattleKillstreaksManager::Refuse(ActorId actorID) {
  const BattleKillstreaksController* const kit = KitOf(actorID);
  BattleKillstreakBase* const killstreak = kit ? kit->LastLaunchedKillstreak() : nullptr;
  if (!killstreak || killstreak->CurrentState() != KillstreakState::Launched) return;
  killstreak->ResetForReusing();
  OnKillstreakLaunchingHasBeenInterruptedEvent(*_battle.GetPlayer(actorID), *killstreak);
}

void BattleKillstreaksManager::Finish(ActorId actorID, int ksID) {
  BattleKillstreaksController* const kit = KitOf(actorID);
  BattleKillstreakBase* const killstreak = kit ? kit->Finish(ksID) : nullptr;
  if (killstreak) OnKillstreakHasBeenFinishedEvent(*_battle.GetPlayer(actorID), *killstreak);
}

void BattleKillstreaksManager::SetTempKillstreak(ActorId actorID, const Dictionary& tempKillstreakData) {
  BattleKillstreaksController* const kit = KitOf(actorID);
  if (!kit) return;
  kit->SetTempKillstreak(ReadRecord<battle::KillstreakDC>(tempKillstreakData));
  _nextGiftTime = 0;
}

void BattleKillstreaksManager::LaunchGift(IBattlePlayer& player) {
  constexpr uint8_t kSlot = BattleKillstreaksController::TEMP_KILLSTREAK_SLOT_INDEX;
  if (!CanLaunch(player, kSlot)) return;
  if (auto* const fighter = dynamic_cast<IFirstLookBattlePlayer*>(&player)) {
    fighter->ShotController()->LaunchKillStreak(kSlot);  // LaunchKillStreak checks whether the player's hands are free
    return;
  }
  // The launch would interrupt the animation of a melee attack, which would then never end.
  const ColdWeapon* const knife = player.WeaponController()->CurrentKnife();
  if (!knife || !knife->IsInAction()) TryLaunch(player, kSlot);
}

void BattleKillstreaksManager::SetupPlayersActivatedKillstreaksData(const Dictionary& data) {
  for (const auto& [actorID, killstreaks] : Value(data).As<std::map<uint8_t, std::map<int, Dictionary>>>()) {
    IBattlePlayer* const player = _battle.GetPlayer(actorID);
    if (!player || player->IsLocalPlayer() || !player->BattleKillstreakCtrl()) continue;
    for (const auto& [id, record] : killstreaks) {
      Log::Guard("BattleKillstreaksManager.Restore", [&] { Restore(*player, record); });
    }
  }
}

void BattleKillstreaksManager::Restore(IBattlePlayer& player, const Dictionary& record) {
  constexpr uint8_t kFinishKey = 20;
  std::optional<int> finishTime;
  if (record.Has(kFinishKey)) finishTime = record.Get<int>(kFinishKey);
  BattleKillstreakBase* const killstreak =
      player.BattleKillstreakCtrl()->SetupActivatedKillstreak(ReadRecord<battle::KillstreakDC>(record), finishTime);
  if (!killstreak) return;
  const auto* const lender = dynamic_cast<BattleKillstreakWeaponBase*>(killstreak);
  if (lender && !player.IsDead()) player.SwitchWeaponTo(lender->KillstreakWeapon().SlotIndex, {});
  OnKillstreakHasBeenActivatedEvent(player, *killstreak);
}

// --- Updates

void BattleKillstreaksManager::CustomUpdate() {
  constexpr float kAskEverySeconds = 1;  // long enough for the server to reply to the previous request
  const bool asksForGifts = Time::Now() >= _nextGiftTime;
  if (asksForGifts) _nextGiftTime = Time::Now() + kAskEverySeconds;
  for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
    BattleKillstreaksController* const kit = player->BattleKillstreakCtrl();
    if (!kit) continue;
    kit->Update();
    if (asksForGifts && _battle.RequestsOf(player->ActorID())) LaunchGift(*player);
  }
}
