/*
 * Plays the part of the battle server, so that the battle runs without one.
 * RequestCurrentGameState fills the battle with the player and the enemies. After that,
 * OperationRequest takes what the client sends, decodes it and passes it to the Answer overload
 * for its type. An answer works out its result from the request and fixed values, and applies it
 * to the battle a few frames later through After. Requests are gone by then, so the delayed
 * lambdas hold copies of what they need.
 */
#include "game/tutorial/battle/TutorialBattleNetworkManager.h"

#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/session/SessionGrenades.h"
#include "game/battle/session/SessionUnits.h"
#include "game/battle/session/SessionWeapons.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/net/battle/responses/UnitResponses.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/TutorialBattleManager.h"
#include "game/tutorial/battle/TutorialKit.h"

using namespace engine;
using namespace battle;
using Config = TutorialConfiguration;

namespace {

BattleServerConfig MakeServerConfig() {
  constexpr ThrowTrajectoryConfig kThrow{.SimulationDurationMSec = 3000,
                                         .Velocity = 2.3f,
                                         .MoveSpeedScale = 1,
                                         .Radius = 0.02f,
                                         .Gravity = 0.17f,
                                         .ReflectVectorGravityPercent = 0.35f,
                                         .RotationType = ThrowRotationType::InfiniteRotation,
                                         .RotationValue = 0.2f,
                                         .DirUpAdditionalAngleDeg = 8};
  constexpr float kPositionStepsPerMetre = 50;  // resolution of sent positions, in steps per metre
  BattleServerConfig config;
  // A tick of 50 ms gives 20 ticks a second, and 50 steps per metre make one step 1 / 50 = 0.02 m.
  config.SimulationConfig = SimulationConfig{.TickIntervalMSec = 50, .PosQuantScale = kPositionStepsPerMetre};
  config.Rewards[GameModeType::TUTORIAL][0];  // adds an empty entry, because this battle has no rewards
  // Thrown and launched units share one trajectory, so a change to kThrow affects both.
  config.BattleUnitThrowTrajectoryDataConfig.Thrown.Default = kThrow;
  config.BattleUnitThrowTrajectoryDataConfig.Launched.Default = kThrow;
  config.KillstreaksLimitForTeamConfig.Limits.emplace();
  config.WpnSpreadRandomArrayLength = Config::WEAPON_RANDOM_SPREAD_ARRAY_LENGTH;
  config.ShotIndexToCheckWpnSpread = Config::SHOT_INDEX_TO_CHECK_WPN_SPREAD;
  return config;
}

// Armour is stored as Energy, which is why the answers below put armour damage into EnergyDamage.
// The player and the enemies get the same kit and motor settings; only the identity, team, health
// and armour differ.
PlayerDataDataContract RecordOf(int userID, std::string name, BattleTeam team, int health, int armour) {
  return {.ActorInfo = PlayerInfoDataContract{.Health = health,
                                              .Energy = armour,
                                              .Team = team,
                                              .CurrentKit = TutorialUtils::GenerateCurrentKitDataContract(),
                                              .MotorSettingDC = Config::MotorSettings()},
          .AuthID = userID,
          .UserName = std::move(name)};
}

}  // namespace

// Needs the local player, so it can be used only after RequestCurrentGameState has set the game
// state.
ActorId TutorialBattleNetworkManager::Player() const {
  return Battle().LocalPlayer()->ActorID();
}

int TutorialBattleNetworkManager::GetServerTimestamp() const {
  // Clears the sign bit, so that the time stays between 0 and 2147483647 even when the tick count
  // has overflowed into negative numbers. A count of -2147483648, for example, becomes 0.
  return Time::TickCount() & std::numeric_limits<int>::max();
}

// --- The battle

std::unique_ptr<BattleManager> TutorialBattleNetworkManager::CreateBattleManager(
    std::shared_ptr<const RoomSettingsResponse> room) {
  // Registered before the battle is constructed, and in serialised form, so a field that Serialize
  // leaves out does not reach the battle.
  BattleServerConfigsController::AddConfig("TutorialConfigs", MakeServerConfig().Serialize(), true);
  return std::make_unique<TutorialBattleManager>(*this, std::move(room), *_globalRoutineHost);
}

void TutorialBattleNetworkManager::RequestCurrentGameState() {
  // The player's health and armour. Even at 300 a hit, the highest damage in the tutorial, it
  // would take more than seven million hits to use up either one.
  constexpr int kForever = std::numeric_limits<int>::max();
  // The only fighter's record passed here is the player's. The enemies join one by one below, once
  // the battle has its state.
  Battle().SetGameState(GameStateRequestDataContract::CreateForTutorial(
                            Config::LOCAL_PLAYER_TUTOR_ACTOR_ID,
                            RecordOf(Config::LOCAL_PLAYER_TUTOR_USER_ID, "LocalPlayer", Config::LOCAL_PLAYER_TUTOR_TEAM,
                                     kForever, kForever),
                            {}, Config::ShotAssistData(), BaseGameModeData::CreateForTutorial(GetServerTimestamp())),
                        {});
  const std::string target = Localisation::Translate("TutorialLoc/Target");
  const auto initEnemy = [this](int actorID, int userID, const std::string& name, int health, int armour) {
    // The cast suits the tutorial's enemy ids, 2 to 4. An id above 255 would be cut off and could
    // match another fighter.
    Battle().InitEnemy(static_cast<uint8_t>(actorID), RecordOf(userID, name, Config::ENEMY_TEAM, health, armour));
  };
  initEnemy(Config::FIRST_TUTOR_ENEMY_ACTOR_ID, Config::FIRST_TUTOR_ENEMY_USER_ID, target,
            Config::FIRST_TUTOR_ENEMY_HEALTH, Config::FIRST_TUTOR_ENEMY_ARMOR);
  initEnemy(Config::SECOND_TUTOR_ENEMY_ACTOR_ID, Config::SECOND_TUTOR_ENEMY_USER_ID, target,
            Config::SECOND_TUTOR_ENEMY_HEALTH, Config::SECOND_TUTOR_ENEMY_ARMOR);
  initEnemy(Config::THIRD_TUTOR_ENEMY_ACTOR_ID, Config::THIRD_TUTOR_ENEMY_USER_ID,
            Localisation::Translate("TutorialLoc/Tank"), Config::THIRD_TUTOR_ENEMY_HEALTH,
            Config::THIRD_TUTOR_ENEMY_ARMOR);
  // Comes last, so that the battle is declared ready only when the player and the three enemies
  // are known to it.
  Battle().OnBattleIsReadyToPlay();
}

// --- Replies

template <class Request>
void TutorialBattleNetworkManager::AnswerTo(TutorialBattleNetworkManager& server, const Dictionary& data) {
  // The type of the decoded request selects the Answer overload. A new operation therefore needs
  // its own overload and a row in kAnswers; without the row, its requests are ignored.
  server.Answer(Decode<Request>(data));
}

// Ignores all other requests, such as moving or changing the weapon, because the client has already carried them out
// without waiting for a reply.
bool TutorialBattleNetworkManager::OperationRequest(OperationCode code, const Dictionary& data, Delivery) {
  static constexpr std::pair<OperationCode, void (*)(TutorialBattleNetworkManager&, const Dictionary&)> kAnswers[] = {
      {OperationCode::Shot, &AnswerTo<ShotRequest>},
      {OperationCode::SpecialShot, &AnswerTo<SpecialShotRequest>},
      {OperationCode::ReloadWeapon, &AnswerTo<ReloadWeaponRequest>},
      {OperationCode::LaunchGrenadeBattleUnit, &AnswerTo<LaunchGrenadeBattleUnitRequest>},
      {OperationCode::ThrowGrenadeBattleUnitThrowTrajectory, &AnswerTo<ThrowGrenadeBattleUnitThrowTrajectoryRequest>},
      {OperationCode::BattleUnitBlow, &AnswerTo<BattleUnitBlowRequest>},
      {OperationCode::BattleUnitUtilize, &AnswerTo<BattleUnitUtilizeRequest>},
      {OperationCode::LaunchKillstreak, &AnswerTo<LaunchKillstreakRequest>},
      {OperationCode::ActivateKillstreak, &AnswerTo<ActivateKillstreakRequest>},
      {OperationCode::FinishKillstreak, &AnswerTo<FinishKillstreakRequest>}};
  if (code == OperationCode::LaunchColdWeapon) return false;  // the player has no melee weapon
  for (const auto& [known, answer] : kAnswers) {
    // The loop goes on after a match, but each code has one row, so a request gets one answer at
    // most.
    if (known == code) answer(*this, data);
  }
  return true;
}

// Puts the answer off, so that the code that sent the request can finish before the battle
// changes, as it would with a real server. The delay is counted in frames and so depends on the
// frame rate: 3 frames are 50 ms at 60 frames a second.
void TutorialBattleNetworkManager::After(int frames, std::function<void()> answer) {
  _globalRoutineHost->WaitSomeFrames(frames, {this, std::move(answer)});
}

// --- weapons

void TutorialBattleNetworkManager::Answer(const ShotRequest& request) {
  Shot shot{.HitPoint = request.Position,
            .Rotation = request.Rotation.Vector(),
            .WpnSlotIndex = request.WeaponSlotIndex,
            .Targets = request.Targets};
  const BattleWeapon* const weapon = Battle().LocalPlayer()->WeaponController()->CurrentWeapon();
  const bool isKnown =
      weapon && (weapon->WeaponID == Config::FIRST_WEAPON_ID || weapon->WeaponID == Config::SECOND_WEAPON_ID);
  // A miss is passed on whatever the weapon is. A hit needs the first or second weapon, because
  // damage is set for those alone; with weapon 410, or with none in hand, a shot that has targets
  // gets no answer.
  if (!shot.Targets.empty() && !isKnown) return;
  // Overwrites the damage of each entry with the same 10 and 10, whichever of the two weapons
  // fired. An enemy listed twice gets both entries.
  for (ShotTarget& target : shot.Targets) {
    target.HealthDamage = Config::FIRST_WEAPON_HEALTH_DAMAGE;
    target.EnergyDamage = Config::FIRST_WEAPON_ARMOR_DAMAGE;
  }
  After(1, [this, shot = std::move(shot)] { Battle().PlayerShot(Player(), shot); });
}

void TutorialBattleNetworkManager::Answer(const SpecialShotRequest& request) {
  // The request must hold a trajectory with at least one point, as the rocket starts from the
  // first. The unit's id is drawn now and not when the rocket appears, so ids follow the order of
  // the requests.
  const BattleUnitDataContract rocket{.UnitID = NextUnitID(),
                                      .OwnerActorID = static_cast<uint8_t>(Player()),
                                      .Type = BattleUnitType::Rocket,
                                      .Position = request.Trajectory.value().front().Position,
                                      .Rotation = request.Rotation,
                                      .MoveVector3TimeTrajectory = *request.Trajectory,
                                      .BlowNormal = request.Normal,
                                      .BlowRadius = TutorialFirstLookWeaponsConfig::ROCKET_BLOW_RADIUS,
                                      .KillstreakID = request.KillstreakID};
  After(1, [this, slot = request.WpnSlotIndex, rocket] {
    // The weapon fires and the rocket appears within the same frame.
    Battle().Weapons().MakeSpecialShot(slot);
    Battle().AddBattleUnit(rocket);
  });
}

void TutorialBattleNetworkManager::Answer(const ReloadWeaponRequest& request) {
  const BattleWeapon* const weapon = Battle().LocalPlayer()->WeaponController()->CurrentWeapon();
  // Without a weapon in hand the request stays unanswered.
  if (!weapon) return;
  ReloadWeaponResponse response;
  response.WeaponID = request.WpnID;
  // The end is counted from the client's own start time, so the delay of the answer does not
  // lengthen the reload. A start at 10000 with a duration of 2500 ms ends at 12500.
  response.TimeWhenReloadingWillBeFinished = request.TimeWhenReloadingWasStarted + weapon->ReloadDurMSec;
  // The magazine comes back full, and the reserve is sent as the weapon states it, without taking
  // off the rounds just loaded. Both counts must fit into 16 bits, so 32767 is the highest.
  response.LoadedAmmo = static_cast<int16_t>(weapon->MaxLoadedAmmo);
  response.ReservedAmmo = static_cast<int16_t>(weapon->AmmoReserve);
  After(1, [this, response] { Battle().Weapons().ReloadWeapon(response); });
}

// --- grenades and projectiles

void TutorialBattleNetworkManager::Answer(const LaunchGrenadeBattleUnitRequest& request) {
  LaunchGrenadeBattleUnitResponse response;
  // Confirms just the slot. The grenade itself is added by the answer to the throw request.
  response.GrenadeSlotIndex = request.GrenadeSlotIndex;
  After(3, [this, response] { Battle().Grenades().LaunchGrenadeBattleUnit(response); });
}

void TutorialBattleNetworkManager::Answer(const ThrowGrenadeBattleUnitThrowTrajectoryRequest& request) {
  const GrenadeDC grenade = TutorialFirstLookGrenadesConfig::ExplosiveTutorialGrenade();
  // The request supplies the origin and the grenade's id, while radius, speed and delay come from
  // the tutorial's own grenade. The factor 0.01 turns a FlightVelocity of 250 into 2.5.
  const BattleUnitDataContract unit{.UnitID = NextUnitID(),
                                    .OwnerActorID = static_cast<uint8_t>(Player()),
                                    .Type = BattleUnitType::Grenade,
                                    .ThrowOriginData = request.ThrowingOriginData,
                                    .GrenadeID = request.GrenadeID,
                                    .BlowRadius = grenade.Radius,
                                    .Velocity = Hundredths(grenade.FlightVelocity * 0.01f),
                                    .BlowDelayMSec = grenade.BlowDelayMSec};
  ThrowGrenadeBattleUnitThrowTrajectoryResponse response;
  response.GrenadeSlotIndex = request.GrenadeSlotIndex;
  After(3, [this, unit, response] {
    // The unit is added first and the throw confirmed right after it, so no frame has one without
    // the other.
    Battle().AddBattleUnit(unit);
    Battle().Grenades().ThrowGrenadeBattleUnit(response);
  });
}

void TutorialBattleNetworkManager::Answer(const BattleUnitBlowRequest& request) {
  // Copied, because the request is const and the damage has to be filled in. The client has
  // already found the targets; they are taken over as sent.
  std::vector<BattleUnitShotTarget> targets = request.BlowTargets;
  for (BattleUnitShotTarget& target : targets) {
    // The same 300 goes to each target, regardless of its distance and of the kind of unit that
    // blew up. That is more than the 200 health or the 200 armour of the tank, the strongest
    // enemy.
    target.HealthDamage = Config::EXPLOSIVE_GRENADE_HEALTH_DAMAGE;
    target.EnergyDamage = Config::EXPLOSIVE_GRENADE_ARMOR_DAMAGE;
  }
  After(1, [this, unit = request.UnitID, place = request.BlowPoint, targets = std::move(targets)] {
    Battle().Units().ProcessBattleUnitBlowTargets(unit, targets, place, std::nullopt);
  });
}

void TutorialBattleNetworkManager::Answer(const BattleUnitUtilizeRequest& request) {
  // Waits longer than the single frame of a blow, so that a blow reported together with this
  // request is handled while the unit still exists.
  After(10, [this, unit = request.UnitID] { Battle().Units().DestroyBattleUnit(unit, DestroyReason::Utilized); });
}

// --- killstreaks

void TutorialBattleNetworkManager::Answer(const LaunchKillstreakRequest& request) {
  After(1, [this, slot = request.Index] {
    // Delivers the reply that the client waits for before the launch itself, in the same frame.
    EndWaiting(LaunchKillstreakResponse());
    Battle().KillstreakMngr().Launch(Player(), slot);
  });
}

void TutorialBattleNetworkManager::Answer(const ActivateKillstreakRequest& request) {
  // Launching and activating name the killstreak by its slot, but finishing names it by its id.
  After(1, [this, slot = request.Index] { Battle().KillstreakMngr().Activate(Player(), slot, std::nullopt); });
}

void TutorialBattleNetworkManager::Answer(const FinishKillstreakRequest& request) {
  After(1, [this, id = request.ID] { Battle().KillstreakMngr().Finish(Player(), id); });
}
