#pragma once

#include <functional>

#include "backend/battle/ServerConfig.h"
#include "backend/battle/kits/Dossier.h"
#include "backend/battle/kits/GearBuilder.h"
#include "engine/animation/AnimatorController.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/render/Visual.h"
#include "engine/scene/FindBelow.h"
#include "engine/storage/Preferences.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/assets/AssetManager.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/motor/LayerCollisions.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/ItemRecords.h"
#include "tests/game/battle/weapons/Range.h"

// The real body of a remote player on a floor, with the real catalogue and the kit that the server would send.
class RemotePlayerTest : public testing::Test {
 protected:
  // Catalogue ids of weapons, each at its first level.
  static constexpr int kBadger = 110, kBoar = 160, kOsprey = 180, kFlamer = 210, kSparrow = 310, kFang = 410;
  static constexpr int kGuns[] = {110, 120, 130, 140, 150, 160, 170, 180, 190, 200, 210, 310, 320};
  static constexpr int kCap = 101, kVisor = 211, kGripGloves = 311, kWarden = 411, kRadio = 711;

  RemotePlayerTest() {
    engine::Time::UseManualClock();
    engine::Preferences::Open(":memory:");
    AssetManager::Instance().Init();
    Settings::Instance().Init();
    PoolWrapper::Instance().Init();
    ReadCatalogue();
    SetUpLayerCollisions();
    Configuration::ENABLE_SIM_TICK = true;
    BattleServerConfigsController::AddConfig("127.0.0.1", backend::ServerConfigParameters(), true);
    BattleServerTimeManager::Instance().StartWork(world);
    engine::SceneObject::Create("Floor").AddComponent<engine::BoxCollider>().SetBox({0, -0.5f, 0}, {400, 1, 400});
    engine::FrameLoop::Run(0.1f);
  }

  static battle::KitDC KitOf(std::vector<int> weapons, std::vector<int> wears = {}) {
    backend::OwnedGear ownedGear;
    ownedGear.kits[1].weapons = std::move(weapons);
    ownedGear.kits[1].wears = std::move(wears);
    ownedGear.kits[1].boosters = {1};
    ownedGear.boosters[1] = 10000;
    return backend::GearBuilder::Equip(ownedGear, 1, BattleTeam::Swat).kit;
  }

  // Returns the previous fighter to the pool, and initialises another, who has not spawned yet.
  void Enter(const battle::KitDC& kit) {
    if (fighter) fighter->AddToPool();
    fighter =
        FighterManager::GetRemotePlayer(LayersHelper::IGNORE_PHYSICS, nullptr)->GetComponent<ThirdLookBattlePlayer>();
    battle::PlayerDataDataContract data;
    data.ActorInfo.emplace().CurrentKit = kit;
    fighter->Init(2, data, world);
  }

  void Spawn(uint8_t slot = 0, BattleTeam team = BattleTeam::Swat) {
    place = {};
    fighter->Spawn(battle::SpawnDC::CreateOffline(team, 100, 35, {}), slot, 0);
  }

  // Spawns a fighter with this weapon in hand, and waits until it is raised.
  void Arm(int weapon) {
    const battle::KitDC kit = KitOf({weapon});
    Enter(kit);
    Spawn(kit.Weapons->front().first);
    Pass(1);
  }

  void Kill(const engine::Vec3& direction, PlayerHitZone zone) {
    fighter->Kill(false, direction * 1200, zone, battle::KillerType::Weapon);
  }

  void Step() {
    _clockMSec += frameSeconds * 1000;
    world.now = static_cast<int>(_clockMSec);
    engine::FrameLoop::Step(frameSeconds);
  }
  void Pass(
      float seconds, const std::function<void()>& afterEachFrame = [] {}) {
    for (float time = 0; time < seconds; time += frameSeconds) {
      Step();
      afterEachFrame();
    }
  }
  // Returns the seconds until the condition is true, or 10 if that does not happen.
  float Until(const std::function<bool()>& condition) {
    float seconds = 0;
    for (; seconds < 10 && !condition(); seconds += frameSeconds) Step();
    return seconds;
  }

  engine::SceneObject& Part(std::string_view name) const { return *engine::FindBelow(fighter->Owner(), name); }
  BattleWeapon& Weapon() const { return *fighter->WeaponController()->CurrentWeapon(); }
  AnimatorLayer& Hands() const { return *fighter->GetComponent<AnimatorLayer>(); }
  // The current animation state of the hands, or the next one during a transition.
  engine::AnimatorStateInfo Action() const {
    return Hands().IsInTransition(1) ? Hands().GetNextAnimatorStateInfo(1) : Hands().GetCurrentAnimatorStateInfo(1);
  }
  // The system names of the visible weapons.
  std::vector<std::string> SeenWeapons() const {
    std::vector<std::string> names;
    for (auto* view : fighter->Owner().GetComponentsInChildren<BaseWeaponViewController>())
      names.push_back(view->SystemName);
    return names;
  }
  std::vector<std::string> Errors() {
    std::vector<std::string> lines = log.Take(engine::LogLevel::Error);
    std::ranges::copy(log.Take(engine::LogLevel::Exception), std::back_inserter(lines));
    return lines;
  }

  struct Battle : RangeBattle {
    bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer&) const override { return areEnemies; }
    bool areEnemies = true;
  } world;
  engine::Ref<ThirdLookBattlePlayer> fighter;
  LoggedLines log;
  float frameSeconds = 1.0f / 60;

  // If true, the test moves the fighter, as a client moves its bots. If false, snapshots move him.
  bool isSteered = true;
  engine::Vec3 place, velocity;
  float yaw = 0, pitch = 0;  // degrees; a positive pitch is down

 private:
  // Updates the fighter within the frame, as the battle does.
  struct Driver : engine::Component {
    RemotePlayerTest* stage = nullptr;
    void OnFrame() override { stage->Drive(); }
  };
  void Drive() {
    if (!fighter) return;
    if (isSteered) fighter->TransformPlayer(place += velocity * frameSeconds, yaw, (pitch + 90) / 180, 1, frameSeconds);
    fighter->CustomUpdate();
  }

  template <class Document>
  static Document Read(int number) {
    return engine::FromJson<Document>(
        engine::Resources::Load<engine::TextAsset>(engine::Format("Config/CRC/CRCD{0}", number))->text);
  }
  static void ReadCatalogue() {
    ShopManager& shop = ShopManager::Instance();
    shop.InitBegin();
    shop.InitWeapons(Read<JSON_WEAPONS>(27));
    shop.InitWeaponsParts(Read<JSON_WEAPON_PARTS>(31));
    shop.InitWears(Read<JSON_WEARS>(28));
    shop.InitGrenades(Read<JSON_GRENADES>(29));
    shop.InitBoosters(Read<JSON_BOOSTERS>(30));
    shop.InitEnd();
  }

  double _clockMSec = 5000;
  [[maybe_unused]] const RemotePlayerTest* const _driven =
      engine::SceneObject::Create("Battle").AddComponent<Driver>().stage = this;
};
