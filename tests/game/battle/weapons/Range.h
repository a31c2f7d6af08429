#pragma once

#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/config/Settings.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/PlayerBodyPart.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/state/KitRecords.h"
#include "tests/game/Support.h"
#include "tests/game/battle/Fakes.h"

// A minimal battle of two teams in which weapons can be tested. `now` is its clock.
struct RangeBattle : engine::Object, IBattle, IGameMode, IBattleRequests {
  int now = 5000;
  std::vector<float> spreads;
  std::vector<engine::Ref<IBattlePlayer>> players;

  const std::vector<engine::Ref<IBattlePlayer>>& BattlePlayers() const override { return players; }
  int GetLayerMaskForShooting(const IBattlePlayer&) const override { return engine::Physics::kDefaultLayers; }
  IGameMode& GameMode() const override { return const_cast<RangeBattle&>(*this); }
  std::span<const float> WpnSpreadRandomArray() const override { return spreads; }
  int GetServerTimestamp() const override { return now; }
  bool ArePlayersEnemies(const IBattlePlayer& a, const IBattlePlayer& b) const override { return a.Team() != b.Team(); }

  // Weapons do not call the functions below.
  [[noreturn]] static void ThrowUnexpectedCall() { throw std::logic_error("Not on the range"); }
  const RoomSettingsResponse& RoomSettings() const override { ThrowUnexpectedCall(); }
  const std::vector<engine::Ref<BattleUnitBase>>& BattleUnits() const override { ThrowUnexpectedCall(); }
  BattleUnitBase* GetBattleUnit(UnitId) const override { ThrowUnexpectedCall(); }
  IBattleRequests& Requests() const override { ThrowUnexpectedCall(); }
  IBattleRequests* RequestsOf(ActorId) const override { ThrowUnexpectedCall(); }
  const MapWaypointsManager& MapWaypointsMngr() const override { ThrowUnexpectedCall(); }
  const NavMeshSurfacesController& NavMeshSurfacesCtrl() const override { ThrowUnexpectedCall(); }
  GameGlobalRoutineHost& RoutineHost() const override { ThrowUnexpectedCall(); }
  BattleKillstreaksManager& KillstreakMngr() const override { ThrowUnexpectedCall(); }
  IFirstLookBattlePlayer* LocalPlayer() const override { ThrowUnexpectedCall(); }
  BattleCameraManager* BattleCameraController() const override { ThrowUnexpectedCall(); }
  IBattleInputController* InputCtrl() const override { ThrowUnexpectedCall(); }
  bool SendSpawnRequest(uint8_t, std::optional<uint8_t>) override { ThrowUnexpectedCall(); }
  BattleUnitBase* AddBattleUnit(const battle::BattleUnitDataContract&) override { ThrowUnexpectedCall(); }
  void UpdateTargets() override { ThrowUnexpectedCall(); }
  void KillAllPlayers(bool) override { ThrowUnexpectedCall(); }
  void LeaveRoomByTimeout() override { ThrowUnexpectedCall(); }
  GameModeType Type() const override { return GameModeType::TEAM_DEATHMATCH; }
  GameModeState CurrentState() const override { ThrowUnexpectedCall(); }
  int CurrentRound() const override { ThrowUnexpectedCall(); }
  int SecondsToCurrentStateFinishing() const override { ThrowUnexpectedCall(); }
  bool IsPlaying() const override { ThrowUnexpectedCall(); }
  ::GameScore& GameScore() const override { ThrowUnexpectedCall(); }
  ::PlayerVisibilityManager& PlayerVisibilityManager() const override { ThrowUnexpectedCall(); }
  bool CanPlayerSendSpawnRequest(const IBattlePlayer&) const override { ThrowUnexpectedCall(); }
  bool AreEnemies(const BaseCombatUnit&, const BaseCombatUnit&) const override { ThrowUnexpectedCall(); }
  bool IsPlayerEnemyForCombatUnit(const IBattlePlayer& player, const BaseCombatUnit& unit) const override {
    return player.Team() != unit.Team();
  }
  bool IsEnemyForLocalPlayer(const BaseCombatUnit&) const override { ThrowUnexpectedCall(); }
  bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer&) const override { ThrowUnexpectedCall(); }
  bool OperationRequest(battle::OperationCode, const engine::Dictionary&, battle::Delivery) override {
    ThrowUnexpectedCall();
  }
};

// The local player stands at the origin and looks along z, with auto-shot off.
class ShootingRange : public testing::Test {
 protected:
  ShootingRange() {
    Settings::Instance().Init();
    OptionsManager::EnableAutoshot.Set(false);
    BattleServerTimeManager::Instance().StartWork(world);
    shooter.isLocal = true;
    eye.SetPosition({0, 1.35f, 0});
  }

  static battle::WeaponDC RecordOf(WeaponType type) {
    battle::WeaponDC record;
    record.Type = type;
    record.ShotInterval = 100;
    record.MaxLoadedAmmo = 30;
    record.MaxReservedAmmo = 120;
    record.ReloadingType = 1;
    record.ReloadTime = 2000;
    record.ShortRange = 2;
    record.MediumRange = 20;
    record.LongRange = 50;
    return record;
  }
  std::unique_ptr<BattleWeapon> Make(const battle::WeaponDC& record, uint8_t slotIndex = 0) {
    return BattleWeapon::CreateBattleWeapon({slotIndex, "Test", record, shooter, world});
  }

  FakeFighter& AddFighter(const engine::Vec3& feet, BattleTeam team) {
    FakeFighter& fighter = engine::SceneObject::Create("Fighter").AddComponent<FakeFighter>();
    fighter.Owner().SetPosition(feet);
    fighter.SetTeam(team);
    fighter._profile.ActorID = world.players.size() + 1;
    world.players.emplace_back(&fighter);
    AddBox(fighter.Owner(), "PlayerCollider", {0, 0.9f, 0}, {0.5f, 1.8f, 0.5f})
        .AddComponent<ThirdLookPlayerBodyPart>()
        .SetHitZone(PlayerHitZone::NUTS);
    return fighter;
  }
  FakeFighter& AddEnemy(const engine::Vec3& feet) { return AddFighter(feet, BattleTeam::Terror); }
  static engine::SceneObject& AddWall(float z, const char* tag = "") {
    return AddBox(engine::SceneObject::Create("Wall"), tag, {0, 0, z}, {40, 40, 0.1f});
  }

  WeaponState UpdateAt(int time, BattleWeapon& weapon) {
    world.now = time;
    weapon.UpdateWeapon(nullptr);
    return weapon.CurrentState();
  }
  Shot Fire(BattleWeapon& weapon, const PlayerMotionState& motion = {}) {
    engine::Ray aim;
    return weapon.Fire(motion, eye, aim).value();
  }
  static std::vector<int> FightersHitBy(const Shot& shot) {
    std::vector<int> actors;
    for (const ShotTarget& target : shot.Targets) {
      if (target.TargetType == ShotTargetType::PLAYER) actors.push_back(target.TargetID);
    }
    return actors;
  }

  RangeBattle world;
  FakeFighter& shooter = AddFighter({}, BattleTeam::Swat);
  engine::SceneObject& eye = engine::SceneObject::Create("Eye");
  LoggedLines log;

 private:
  static engine::SceneObject& AddBox(engine::SceneObject& parent, const char* tag, const engine::Vec3& center,
                                     const engine::Vec3& size) {
    engine::SceneObject& box = engine::SceneObject::Create("Box", &parent);
    box.SetTag(tag);
    box.AddComponent<engine::BoxCollider>().SetBox(center, size);
    return box;
  }
};
