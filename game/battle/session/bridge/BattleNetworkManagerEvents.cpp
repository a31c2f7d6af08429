// Passes each message of the server to the function of the battle that handles it.

#include <algorithm>

#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/SessionDrops.h"
#include "game/battle/session/SessionGrenades.h"
#include "game/battle/session/SessionUnits.h"
#include "game/battle/session/SessionWeapons.h"
#include "game/battle/session/bridge/BattleNetworkManager.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/units/objects/MapUnitsControllers.h"
#include "game/battle/world/ServerNetworkSyncMonitor.h"
#include "game/net/battle/FightRecords.h"

using namespace engine;
using namespace battle;

// --- Fighters

void BattleNetworkManager::SubscribeToFighters(BattleListener& listener) {
  // The handlers may keep this pointer, because this object owns the battle.
  BattleManager* const battle = _battleMngr.get();
  // The pointer leads into the event itself, or is null when the event has no data. It is valid
  // only during this call, so SpawnPlayer must not keep it.
  WhilePlayed(listener.OnSpawnEvent, [=](const SpawnEvent& event) {
    battle->SpawnPlayer(event.ActorID, event.Data ? &*event.Data : nullptr);
  });
  WhilePlayed(listener.OnFinishPlayerInvulnerabilityEvent,
              [=](const auto& event) { battle->FinishPlayerInvulnerability(event.ActorID); });
  WhilePlayed(listener.OnChangePlayerTeamEvent,
              [=](const auto& event) { battle->ChangePlayerTeam(event.ActorID, event.NewTeam); });

  // Moves arrive in two ways. A MoveEvent goes straight to MovePlayer, while a SnapshotEvent can
  // hold the moves of several fighters and must first pass the checks in OnSnapshotEvent.
  WhilePlayed(listener.OnMoveEvent, [=](const MoveEvent& event) { battle->MovePlayer(event); });
  WhilePlayed(listener.OnSnapshotEvent, [this](const SnapshotEvent& snapshot) { OnSnapshotEvent(snapshot); });
  WhilePlayed(listener.OnAnimationStateEvent,
              [=](const auto& event) { battle->ProcessAnimationEvent(event.ActorNr, event.State, event.TimeStamp); });
  WhilePlayed(listener.OnUpdatePlayerSpeedMovementMultiplierEvent, [=](const auto& event) {
    // The test is for presence, not for the number: a multiplier of 0 is still passed on, while a
    // missing one causes no call and so leaves the current speed alone.
    if (event.TotalSpeedMultiplier)
      battle->UpdatePlayerSpeedMovementMultiplier(event.ActorNr, *event.TotalSpeedMultiplier);
  });

  WhilePlayed(listener.OnShotEvent,
              [=](const ShotEvent& event) { battle->PlayerShot(event.ActorNr, Shot::FromShotEvent(event)); });
  WhilePlayed(listener.OnImpactEvent, [=](const ImpactEvent& event) { battle->PlayerImpact(event); });
  WhilePlayed(listener.OnUpdatedPlayerHealthEvent, [=](const auto& event) { battle->UpdatePlayerEnergy(event); });
  WhilePlayed(listener.OnKillPlayerEvent, [=](const KillPlayerEvent& event) { battle->KillPlayer(event); });
  WhilePlayed(listener.OnApplyRewardsEvent, [this](const auto& event) { OnApplyRewardsEvent(event); });
}

// Applies one tick of the server to the fighters it lists. ActorIDs and MoveDatas are parallel
// lists: entry i of one belongs to entry i of the other.
void BattleNetworkManager::OnSnapshotEvent(const SnapshotEvent& snapshot) {
  // The moves cannot be scaled without the configuration. This check comes before the monitor is
  // updated, so a snapshot dropped here is not recorded as the newest tick.
  const SimulationConfig* const config = BattleServerConfigsController::SimulationConfig();
  if (!config) return;
  ServerNetworkSyncMonitor& monitor = ServerNetworkSyncMonitor::Instance();
  // Ignore a snapshot that arrives after a newer one. Otherwise its old positions would be taken for those of the
  // newest tick.
  if (!monitor.UpdateServerTickID(snapshot, _battleListener->Ping())) return;
  // If the lists differ in length, the surplus is ignored: with 5 IDs and 4 moves, only the first
  // 4 fighters move. Without the minimum, the loop would read past the end of the shorter list.
  const size_t count = std::min(snapshot.ActorIDs.size(), snapshot.MoveDatas.size());
  for (size_t i = 0; i < count; ++i) {
    // The time is read from the monitor only after it has accepted this snapshot, so the moves are
    // not applied with the time of the tick before.
    _battleMngr->MovePlayerNew(snapshot.ActorIDs[i], snapshot.MoveDatas[i], monitor.LastServerSimTime(),
                               config->PosQuantReverseScale());
  }
}

// An event without a bot ID is meant for the player, whose ID is then taken from the battle.
void BattleNetworkManager::OnApplyRewardsEvent(const ApplyRewardsEvent& event) {
  // Rewards of bots are ignored.
  if (!event.BotActorID) _battleMngr->ApplyReward(_battleMngr->LocalPlayer()->ActorID(), event.RewardsTypes);
}

// --- Weapons and boosters

void BattleNetworkManager::SubscribeToWeapons(BattleListener& listener) {
  // The battle must exist before this call, and must keep the same SessionWeapons object as long
  // as the subscriptions last, because the handlers copy this pointer.
  SessionWeapons* const weapons = &_battleMngr->Weapons();
  // The handlers that go through a member function call a virtual one, so a derived class can
  // treat the message differently, for example when it concerns a bot. For a response with an
  // IsSuccessful field, WhilePlayed has already informed the sender of the request when the member
  // function starts.
  WhilePlayed(listener.OnSwitchWeaponResponse, [this](const auto& response) { OnSwitchWeaponResponse(response); });
  WhilePlayed(listener.OnSwitchWeaponEvent, [this](const auto& event) { OnSwitchWeaponEvent(event); });
  WhilePlayed(listener.OnReloadWeaponResponse, [this](const auto& response) { OnReloadWeaponResponse(response); });
  // This event is handled as the reload of another fighter, without a check for the local player.
  // The answer to a reload requested by this client takes the path through OnReloadWeaponResponse.
  WhilePlayed(listener.OnReloadWeaponEvent,
              [=](const auto& event) { weapons->ReloadWeaponByThirdPerson(event.ActorID); });
  WhilePlayed(listener.OnLaunchColdWeaponResponse,
              [this](const auto& response) { OnLaunchColdWeaponResponse(response); });
  WhilePlayed(listener.OnLaunchColdWeaponEvent,
              [=](const auto& event) { weapons->LaunchColdWeaponByThirdPerson(event.ActorID, event.IsQuickShot); });
  WhilePlayed(listener.OnActivateBoosterResponse,
              [this](const auto& response) { OnActivateBoosterResponse(response); });
  WhilePlayed(listener.OnActivateBoosterEvent, [this](const auto& event) { OnActivateBoosterEvent(event); });

  WhilePlayed(listener.OnSpecialShotEvent, [=, this](const SpecialShotEvent& event) {
    // For the local player the slot is enough. For other fighters the battle must also be told who
    // fired.
    if (IsLocalPlayer(event.ActorID)) return weapons->MakeSpecialShot(event.WpnSlotIndex);
    weapons->MakeSpecialShotForThirdLook(event.ActorID, event.WpnSlotIndex);
  });
  WhilePlayed(listener.OnPickWeaponEvent, [=, this](const PickWeaponEvent& event) {
    IsLocalPlayer(event.ActorID) ? weapons->PickWeapon(event) : weapons->PickWeaponForThirdLook(event);
  });
  WhilePlayed(listener.OnAttachWeaponPartResponse, [=](const AttachWeaponPartResponse& response) {
    // The finish time decides here: a response without one changes nothing, and the value may only
    // be dereferenced after this test. Detaching below follows the same rule.
    if (!response.WhenAttachingWillFinish) return;
    weapons->AttachWeaponPart(response.WeaponID, response.WeaponPartType, *response.WhenAttachingWillFinish);
  });
  WhilePlayed(listener.OnDetachWeaponPartResponse, [=](const DetachWeaponPartResponse& response) {
    if (!response.WhenDetachingWillFinish) return;
    weapons->DetachWeaponPart(response.WeaponID, response.WeaponPartType, *response.WhenDetachingWillFinish);
  });
}

void BattleNetworkManager::OnSwitchWeaponResponse(const SwitchWeaponResponse& response) {
  // The client switched weapons when it sent the request. If the server agrees, only the ammunition of the weapon whose
  // reload was interrupted needs an update.
  if (response.IsSuccessful) return _battleMngr->Weapons().InterruptReloading(response.InterruptedReloadingWpnData);
  // The server refused, but the client has already switched. The selection is therefore forced to
  // the slot that the server names, and the data of the interrupted reload goes along in the same
  // call.
  _battleMngr->Weapons().HardSwitchWeapon(response.WpnSlotIndexToSelect, response.InterruptedReloadingWpnData);
}

void BattleNetworkManager::OnSwitchWeaponEvent(const SwitchWeaponEvent& event) {
  IsLocalPlayer(event.ActorID) ? _battleMngr->Weapons().SwitchWeapon(event)
                               : _battleMngr->Weapons().SwitchingWeaponByThirdPerson(event);
}

// The response is passed on whole and untested, so telling a success from a refusal is left to
// SessionWeapons.
void BattleNetworkManager::OnReloadWeaponResponse(const ReloadWeaponResponse& response) {
  _battleMngr->Weapons().ReloadWeapon(response);
}

// A refusal is not just dropped, as it is for a booster: it has its own call, which gets the same
// quick-shot flag as the launch would have.
void BattleNetworkManager::OnLaunchColdWeaponResponse(const LaunchColdWeaponResponse& response) {
  if (response.IsSuccessful) return _battleMngr->Weapons().LaunchColdWeapon(response.IsQuickShot);
  _battleMngr->Weapons().DiscardLaunchColdWeapon(response.IsQuickShot);
}

// The number of used boosters comes from the server's response and is not counted here. A refusal
// needs no action, because WhilePlayed has already ended the wait of the requester.
void BattleNetworkManager::OnActivateBoosterResponse(const ActivateBoosterResponse& response) {
  if (response.IsSuccessful) _battleMngr->Weapons().ActivateBooster(response.BoosterId, response.BoosterUsedCount);
}

// The player's own booster is activated by the response. An event that names the player is
// skipped, so that one activation is not handled twice.
void BattleNetworkManager::OnActivateBoosterEvent(const ActivateBoosterEvent& event) {
  if (!IsLocalPlayer(event.ActorID)) _battleMngr->Weapons().ActivateBoosterForThirdLook(event.ActorID);
}

// --- Grenades. Bots do not throw any.

void BattleNetworkManager::SubscribeToGrenades(BattleListener& listener) {
  // The three responses below are dropped if they name a bot. Otherwise they are passed on whole,
  // without a test for success, so SessionGrenades has to deal with a refusal itself.
  SessionGrenades* const grenades = &_battleMngr->Grenades();
  WhilePlayed(listener.OnLaunchGrenadeBattleUnitResponse, [=](const LaunchGrenadeBattleUnitResponse& response) {
    if (!response.BotActorNr) grenades->LaunchGrenadeBattleUnit(response);
  });
  WhilePlayed(listener.OnThrowGrenadeBattleUnitThrowTrajectoryResponse,
              [=](const ThrowGrenadeBattleUnitThrowTrajectoryResponse& response) {
                if (!response.BotActorNr) grenades->ThrowGrenadeBattleUnit(response);
              });
  WhilePlayed(listener.OnLaunchRemoteExplosiveBattleUnitBlowResponse,
              [=](const LaunchRemoteExplosiveBattleUnitBlowResponse& response) {
                if (!response.BotActorNr) grenades->LaunchRemoteExplosiveBattleUnitBlow(response);
              });
  WhilePlayed(listener.OnGrenadeBattleUnitLaunchedEvent, [=](const auto& event) {
    grenades->LaunchGrenadeBattleUnitByThirdPerson(event.ActorNr, event.GrenadeSlotIndex);
  });
  WhilePlayed(listener.OnLaunchRemoteExplosiveBattleUnitBlowEvent, [=](const auto& event) {
    grenades->LaunchRemoteExplosiveBattleUnitBlowByThirdPerson(event.ActorNr, event.GrenadeSlotIndex);
  });
  // Unlike the picking of weapons, this makes no difference between the local player and others:
  // PickGrenade gets the whole event and must tell them apart itself if it needs to.
  WhilePlayed(listener.OnPickGrenadeEvent, [=](const PickGrenadeEvent& event) { grenades->PickGrenade(event); });
}

// --- Weapons on the ground

void BattleNetworkManager::SubscribeToDrops(BattleListener& listener) {
  BattleManager* const battle = _battleMngr.get();
  SessionDrops* const drops = &battle->Drops();
  // This does not use WhilePlayed, because the message may arrive before the game state has been
  // processed and must not be lost. Until then it is stored, and a second early message replaces
  // the first. The cast to void gives both branches of the conditional the same type.
  listener.OnDroppedPickedWeaponsStateEvent.Add(_subscriptions, [this](const DroppedPickedWeaponsStateEvent& state) {
    IsGameStateProcessed() ? _battleMngr->Drops().InitDroppedPickedWeapons(state)
                           : (void)(_droppedPickedWeaponsState = state);
  });
  WhilePlayed(listener.OnDropWeaponResponse, [=](const DropWeaponResponse& response) {
    if (!response.IsSuccessful) return;
    // Without a bot ID the weapon was dropped by the player. LocalPlayer() is called even if there
    // is a bot ID, because the argument of value_or is evaluated in both cases. The last argument
    // is false because an answer to a drop request is not treated as a weapon replacement, whereas
    // the event below carries its own flag for that.
    drops->DropWeapon(response.BotActorID.value_or(battle->LocalPlayer()->ActorID()), response.DropData, false);
  });
  WhilePlayed(listener.OnDropWeaponEvent, [=](const DropWeaponEvent& event) {
    drops->DropWeapon(event.ActorID, event.DropData, event.IsDroppedDueToWeaponReplacing);
  });
  WhilePlayed(listener.OnPickDroppedWeaponResponse,
              [=](const PickDroppedWeaponResponse& response) { drops->PickDroppedWeapon(response); });
  WhilePlayed(listener.OnPickDroppedWeaponEvent,
              [=](const PickDroppedWeaponEvent& event) { drops->PickDroppedWeaponForThirdLook(event); });
  // Nothing to do here: the server sends the items in separate events.
  WhilePlayed(listener.OnPickProvisionBattleUnitResponse, [](const auto&) {});
}

// --- Battle units

void BattleNetworkManager::SubscribeToBattleUnits(BattleListener& listener) {
  SessionUnits* const units = &_battleMngr->Units();
  WhilePlayed(listener.OnBattleUnitAddedEvent, [=](const auto& event) { units->AddBattleUnit(event); });
  // The event reports an activation that has taken place, so it passes true. The response passes
  // on its own result, so ActivateBattleUnit is also called for a refusal.
  WhilePlayed(listener.OnBattleUnitActivateEvent,
              [=](const auto& event) { units->ActivateBattleUnit(event.UnitID, true); });
  WhilePlayed(listener.OnBattleUnitActivateResponse,
              [=](const auto& response) { units->ActivateBattleUnit(response.UnitID, response.IsSuccessful); });
  WhilePlayed(listener.OnBattleUnitBrokenEvent, [=](const auto& event) { units->BreakBattleUnit(event.UnitID); });
  WhilePlayed(listener.OnBattleUnitDestroyedEvent,
              [=](const auto& event) { units->DestroyBattleUnit(event.UnitID, event.DestroyReason); });
  WhilePlayed(listener.OnBattleUnitRemovedEvent, [=](const auto& event) { units->RemoveBattleUnit(event.UnitID); });
  WhilePlayed(listener.OnAllBattleUnitsRemovedEvent,
              [=](const auto& event) { units->RemoveAllBattleUnit(event.ExceptionsBattleUnitIDs); });
  WhilePlayed(listener.OnBattleUnitMovedEvent, [=](const auto& event) { units->ProcessBattleUnitMovement(event); });
  WhilePlayed(listener.OnBattleUnitMadeShotEvent,
              [=](const auto& event) { units->ProcessBattleUnitShotTarget(event); });
  WhilePlayed(listener.OnBattleUnitMadeSpecialShotEvent,
              [=](const auto& event) { units->ProcessBattleUnitSpecialShot(event.UnitWhoMadeShot); });
  // A blow can be reported by this event or by the response below. Both end in the same function,
  // where HitPoint of the event and BlowPos of the response fill the same parameter.
  WhilePlayed(listener.OnBattleUnitMadeBlowEvent, [=](const auto& event) {
    units->ProcessBattleUnitBlowTargets(event.UnitID, event.ShotTargets, event.HitPoint, event.NextTimeToBlow);
  });
  WhilePlayed(listener.OnBattleUnitBlowResponse, [=](const auto& response) {
    if (!response.IsSuccessful) return;
    units->ProcessBattleUnitBlowTargets(response.UnitID, response.ShotTargets, response.BlowPos,
                                        response.NextTimeToBlow);
  });
}

// --- Killstreaks

// Passes on the messages about killstreaks. Responses are for fighters that this client controls: the player, or the
// bot with `BotActorID`. Launches and activations by other fighters arrive as events. OnFinishKillstreakEvent is sent
// to all clients.
void BattleNetworkManager::SubscribeToKillstreaks(BattleListener& listener) {
  BattleManager* const battle = _battleMngr.get();
  BattleKillstreaksManager* const killstreaks = &battle->KillstreakMngr();
  // Finds the fighter that a response is about: with a BotActorID of 7 it gives ActorId(7), and
  // without one the ID of the player. The player is looked up when a response arrives, not when
  // subscribing. The handlers copy this function, so it may be used after SubscribeToKillstreaks
  // has returned.
  const auto actorOf = [=](const auto& response) {
    return response.BotActorID ? ActorId(*response.BotActorID) : battle->LocalPlayer()->ActorID();
  };
  WhilePlayed(listener.OnLaunchKillstreakResponse, [=](const auto& response) {
    if (!response.IsSuccessful) return killstreaks->RefuseLaunch();
    killstreaks->Launch(actorOf(response), response.KillstreakSlotIndex);
  });
  WhilePlayed(listener.OnLaunchKillstreakEvent,
              [=](const auto& event) { killstreaks->Launch(event.ActorID, event.KillstreakSlotIndex); });
  WhilePlayed(listener.OnActivateKillstreakResponse, [=](const auto& response) {
    // The actor is needed on both paths, because a refused activation is reported for the fighter
    // that asked for it.
    const ActorId actor = actorOf(response);
    if (!response.IsSuccessful) return killstreaks->Refuse(actor);
    killstreaks->Activate(actor, response.KillstreakSlotIndex, response.TimeOfFinishing);
    // The response holds rewards as plain bytes, while ApplyReward takes a list of RewardType.
    // Order and duplicates are kept: the bytes 3, 3, 5 become three entries. The list may be
    // empty, and ApplyReward is called even then.
    std::vector<RewardType> rewards;
    for (const uint8_t reward : response.Rewards) rewards.push_back(RewardType{reward});
    battle->ApplyReward(actor, rewards);
  });
  // Activations reported by this event bring no rewards here. TimeOfFinishingMSec fills the same
  // parameter as TimeOfFinishing of the response, so both must use the same unit.
  WhilePlayed(listener.OnActivateKillstreakEvent, [=](const auto& event) {
    killstreaks->Activate(event.ActorID, event.KillstreakSlotIndex, event.TimeOfFinishingMSec);
  });
  // The client that asked for the finish can get this response as well as the event below, so
  // Finish may be called twice for one killstreak and has to tolerate that.
  WhilePlayed(listener.OnFinishKillstreakResponse, [=](const auto& response) {
    if (response.IsSuccessful) killstreaks->Finish(actorOf(response), response.KillstreakID);
  });
  WhilePlayed(listener.OnFinishKillstreakEvent,
              [=](const auto& event) { killstreaks->Finish(event.ActorID, event.KillstreakID); });
  WhilePlayed(listener.OnSetTempKillstreakEvent,
              [=](const auto& event) { killstreaks->SetTempKillstreak(event.ActorID, event.TempKillstreakData); });
  WhilePlayed(listener.OnIncreaseKillstreakScoresEvent, [=](const auto& event) {
    // A missing actor stays missing. It is not replaced by the player as in actorOf, so the battle
    // must handle an empty value.
    std::optional<ActorId> actor;
    if (event.ActorID) actor = *event.ActorID;
    battle->ProcessIncreaseKillstreakScoresEvent(actor, event.ScoresToAdd);
  });
}

// --- Game mode and scores

void BattleNetworkManager::SubscribeToGameMode(BattleListener& listener) {
  BattleManager* const battle = _battleMngr.get();
  WhilePlayed(listener.OnUpdateScoreEvent, [=](const UpdateScoreEvent& scores) { battle->UpdateScore(scores); });
  WhilePlayed(listener.OnResetPlayersScoresEvent, [=](const auto&) { battle->ResetPlayersScores(); });
  WhilePlayed(listener.OnResetTeamsScoresEvent, [=](const auto&) { battle->ResetTeamsScores(); });

  // The game mode is fetched from the battle for each message instead of being kept as a pointer,
  // so the handlers do not rely on the mode that existed when they were subscribed.
  WhilePlayed(listener.OnUpdateWarmupTimeEvent,
              [=](const auto& event) { battle->GameMode().ProcessUpdateWarmupTimeEvent(event); });
  WhilePlayed(listener.OnGameModeUniqueEvent,
              [=](const auto& event) { battle->GameMode().ProcessGameModeUniqueEvent(event); });
  // This message is a pointer, so the check for IsSuccessful in WhilePlayed does not match it and
  // the wait is not ended there. It is ended here by hand, after the null check. Without that
  // call, the requester would not learn of the answer.
  WhilePlayed(listener.OnGameModeUniqueOperationResponse, [=, this](const GameModeUniqueOperationResponse* response) {
    if (!response) return;
    EndWaiting(*response);
    battle->GameMode().ProcessGameModeUniqueOperationResponse(*response);
  });

  // Subscribes a handler for the start of one phase of the game mode. It differs from WhilePlayed
  // in that a message at the wrong time is logged as an error instead of being dropped silently.
  // The event and the function of BaseGameMode must use the same Start type, or the call does not
  // compile. The two names are used only in the log and are kept as pointers, so they must be
  // string literals or live as long as the subscription.
  const auto state = [=, this]<class Start>(Event<const Start&>& event, void (BaseGameMode::*process)(const Start&),
                                            const char* handler, const char* record) {
    event.Add(_subscriptions, [=, this](const Start& start) {
      if (IsPlayed()) return (battle->GameMode().*process)(start);
      Log::Error("[BattleNetworkManager.{0}] {1} event has come before game state, so will be ignored! ev={2}", handler,
                 record, start);
    });
  };
  state(listener.OnEquipmentChoosingEvent, &BaseGameMode::ProcessStartEquipmentChoosingEvent,
        "OnEquipmentChoosingEvent", "StartEquipmentChoosingStateEvent");
  state(listener.OnWarmupEvent, &BaseGameMode::ProcessStartWarmupEvent, "OnWarmupEvent", "StartWarmupStateEvent");
  state(listener.OnRoundEvent, &BaseGameMode::ProcessStartRoundEvent, "OnRoundEvent", "StartRoundStateEvent");
  state(listener.OnEndRoundEvent, &BaseGameMode::ProcessStartEndRoundEvent, "OnEndRoundEvent",
        "StartEndRoundStateEvent");
  state(listener.OnTeamSwappingEvent, &BaseGameMode::ProcessStartTeamSwappingEvent, "OnTeamSwappingEvent",
        "StartTeamSwappingStateEvent");
}
