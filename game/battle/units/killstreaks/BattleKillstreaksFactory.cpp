#include "game/battle/units/killstreaks/BattleKillstreaksFactory.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/units/killstreaks/InfoKillstreaks.h"
#include "game/battle/units/killstreaks/UnitKillstreaks.h"
#include "game/battle/units/killstreaks/WeaponKillstreaks.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

namespace {

using KillstreakMaker = std::unique_ptr<BattleKillstreakBase> (*)(const battle::KillstreakDC&, IBattlePlayer&,
                                                                  IBattle&);

template <class Killstreak>
std::unique_ptr<BattleKillstreakBase> MakeKillstreak(const battle::KillstreakDC& ksData, IBattlePlayer& owner,
                                                     IBattle& battle) {
  return std::make_unique<Killstreak>(ksData, owner, battle);
}

struct KillstreakKindRow {
  KillStreakType type;
  KillstreakMaker make;
};

constexpr KillstreakKindRow kKillstreakKinds[] = {
    {KillStreakType::Radar, &MakeKillstreak<BattleKillstreakRadar>},
    {KillStreakType::AntiRadar, &MakeKillstreak<BattleKillstreakAntiRadar>},
    {KillStreakType::Spy, &MakeKillstreak<BattleKillstreakSpy>},

    {KillStreakType::Turret, &MakeKillstreak<BattleKillstreakTurret>},
    {KillStreakType::Wall, &MakeKillstreak<BattleKillstreakWall>},
    {KillStreakType::RCBombCar, &MakeKillstreak<BattleKillstreakRadioCar>},
    {KillStreakType::Dog, &MakeKillstreak<BattleKillstreakDog>},
    {KillStreakType::WeaponPursuer, &MakeKillstreak<BattleKillstreakWeaponPursuer>},
    {KillStreakType::Copter, &MakeKillstreak<BattleKillstreakCopter>},
    {KillStreakType::MGPlane, &MakeKillstreak<BattleKillstreakMGPlane>},
    {KillStreakType::PlaneBombingLine, &MakeKillstreak<BattleKillstreakPlaneBombingLine>},
    {KillStreakType::RocketArtillery, &MakeKillstreak<BattleKillstreakRocketArtillery>},
    {KillStreakType::EnergyShield, &MakeKillstreak<BattleKillstreakEnergyShield>},

    {KillStreakType::RocketLauncher, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::RocketHomingLauncher, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::Shield, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::Juggernaut, &MakeKillstreak<BattleKillstreakJuggernaut>},
    {KillStreakType::Flamer, &MakeKillstreak<BattleKillstreakJuggernaut>},
    {KillStreakType::SnowStorm, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::SnowGrenadeLauncher, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::BioStorm, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::FlameGrenadeLauncher, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::Cannon, &MakeKillstreak<BattleKillstreakWeaponBase>},
    {KillStreakType::Samurai, &MakeKillstreak<BattleKillstreakWeaponBase>},
};

}  // namespace

std::unique_ptr<BattleKillstreakBase> BattleKillstreaksFactory::CreateKillStreak(const battle::KillstreakDC& ksData,
                                                                                 IBattlePlayer& player,
                                                                                 IBattle& battle) {
  const auto* const kind = std::ranges::find(kKillstreakKinds, ksData.Type, &KillstreakKindRow::type);
  if (kind == std::end(kKillstreakKinds)) {
    Log::Error("[BattleKillStreak.CreateKillStreak] Unknown killstreak type '{0}'! ksData={1}", ksData.Type, ksData);
    return nullptr;
  }
  try {
    return kind->make(ksData, player, battle);
  } catch (const std::exception& e) {
    Log::Error("[BattleKillStreak.CreateKillStreak] {0} ksData={1}", e.what(), ksData);
    return nullptr;
  }
}
