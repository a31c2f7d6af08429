#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/core/types/BattleUnitType.h"
#include "game/core/types/GameModeType.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"
#include "game/net/battle/config/RewardData.h"
#include "game/net/battle/config/ThrowTrajectories.h"
#include "game/records/ItemRecords.h"

// This folder calculates the equipment of fighters from their accounts and the catalogue: the stats that are sent to
// clients, and those that only the server uses. It also creates bots.
namespace backend {

// How a weapon finds its targets. Bullet: one ray. Pellets: several rays. Blade: everything in front of the fighter.
// Spray: a ray with a cone around it.
ENGINE_ENUM(Aim, uint8_t, Bullet, Pellets, Blade, Spray);

struct WeaponTuning {
  int showingMSec = 0, hidingMSec = 0, zoomInMSec = 0, zoomOutMSec = 0;
  bool boltAction = false;
  uint8_t reloading = 0;  // see WeaponDC::ReloadingType
  int16_t velocity = 0;   // speed of the projectile, in hundredths of a metre per 100 ms
  Aim aim = Aim::Bullet;
  int pellets = 1;                                           // the damage is divided among them
  float shortRange = 0, mediumRange = 0, longRange = 0;      // range limits, as multiples of the catalogue's range
  float mediumDamage = 0, longDamage = 0, beyondDamage = 0;  // fraction of the damage at these ranges, and beyond
  float head = 1, nuts = 1, limbs = 1;                       // damage to these parts, as a multiple of that to the body
  float penetration = 0;                                     // fraction of the armour that it ignores
  float spread = 0;                                          // degrees for each point of accuracy below 100
  float hipSpread = 0;  // degrees; replaces the usual spread while the weapon is not zoomed
  float cone = 0;       // half the angle of a spray, in radians
  int grenade = 0;      // catalogue id of the grenade that a launcher fires
  static void Describe(engine::ClassBuilder<WeaponTuning>& is);
};

struct GrenadeTuning {
  int cooldownMSec = 0;
  int16_t swingMSec = 0, releaseMSec = 0;
  // In hundredths of a metre per 100 ms, before the factor ThrowTrajectoryConfig::MoveSpeedScale.
  int16_t flightVelocity = 0;
  std::optional<int16_t> blows;
  std::optional<int> blowsIntervalMSec;
  bool stopsOnGround = false;
  int lifeMSec = 0;  // how long a mine or remote charge stays
  static void Describe(engine::ClassBuilder<GrenadeTuning>& is);
};

struct KillstreakTuning {
  std::optional<KillStreakType> sentAs;
  std::optional<BattleUnitType> unit;
  bool endsWithOwner = false;
  float seconds = 0;               // duration, if the catalogue has none
  uint8_t teamLimit = 0;           // how many a team can have active at the same time; 0: unlimited
  std::optional<JSON_Weapon> gun;  // for a killstreak that is a weapon; damage and rounds come from the catalogue

  // For the killstreak's unit. Health, damage and radius come from the catalogue.
  std::optional<JSON_Weapon> unitGun;  // fully loaded, without a reserve
  float moveSpeed = 0;                 // metres a second
  // How fast the body and the gun turn to a target: this factor times the remaining angle, per second.
  float turnSpeed = 0, aimSpeed = 0;
  float maxTurn = 0;  // maximum turn of a homing rocket, in radians per update
  float projectileSpeed = 0;
  // Explosion of a unit that also has a gun. The catalogue only has the values of the gun. 0: the catalogue's values.
  float blastDamage = 0, blastRadius = 0;
  float reach = 0;       // range of a bite in metres
  int intervalMSec = 0;  // time between two bites
  static void Describe(engine::ClassBuilder<KillstreakTuning>& is);
};

struct FighterTuning {
  int health = 0, armour = 0;
  float walk = 0, crouch = 0, run = 0, sprint = 0;  // metres a second
  float jump = 0, jumpSpread = 0;
  std::vector<int> defaultWeapons;  // weapons of a kit that has none of its own
  static void Describe(engine::ClassBuilder<FighterTuning>& is);
};

ENGINE_ENUM(BotSkill, uint8_t, Easy, Normal, Hard);

struct BotTuning {
  struct Stretch {
    float from = 0, to = 0;  // range of the bots' strength; 0 is the weakest bot, 1 the strongest
    int level = 0;           // the level from which players meet these bots
    static void Describe(engine::ClassBuilder<Stretch>& is);
  };
  // skill values of the weakest and the strongest bot, by field name of AIDataContract
  std::map<std::string, float> weak, strong;
  std::map<BotSkill, Stretch> skills;
  std::vector<uint8_t> slotWeights;  // how often a bot spawns with the weapon of each slot, relative to the others
  std::vector<KillStreakType> killstreaks;  // the types that bots can use
  std::vector<std::string> names, clanTags;
  static void Describe(engine::ClassBuilder<BotTuning>& is);
};

// Battle settings that the catalogue lacks, from assets/Config/Battle.json. Only servers read it.
struct Tuning {
  static const Tuning& Get();  // throws std::runtime_error if the file cannot be read

  static WeaponTuning OfWeapon(WeaponType type, std::string_view systemName);
  static GrenadeTuning OfGrenade(GrenadeType type);

  ThrowTrajectoryConfig flight;                         // flight of grenades and all other thrown objects
  ThrowTrajectoryConfig bomblets;                       // flight of the bomblets of a cluster grenade
  std::map<std::string, KillstreakTuning> killstreaks;  // by system name
  FighterTuning fighter;
  RewardTable rewards;
  std::vector<int> levels;  // the experience at which each level begins, from level 1
  BotTuning bots;
  static void Describe(engine::ClassBuilder<Tuning>& is);
};

}  // namespace backend
