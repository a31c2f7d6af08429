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

// This folder makes fighters of accounts and of the catalogue: what they carry, in the client's numbers and in the
// server's, and the bots with theirs.
namespace backend {

// How a weapon finds its targets: one ray, several, a sweep before the body, or a ray with a cone around it.
ENGINE_ENUM(Aim, uint8_t, Bullet, Pellets, Blade, Spray);

struct WeaponTuning {
  int showingMSec = 0, hidingMSec = 0, zoomInMSec = 0, zoomOutMSec = 0;
  bool boltAction = false;
  uint8_t reloading = 0;  // see WeaponDC::ReloadingType
  int16_t velocity = 0;   // of a projectile, in hundredths
  Aim aim = Aim::Bullet;
  int pellets = 1;                                           // they share the damage
  float shortRange = 0, mediumRange = 0, longRange = 0;      // times the catalogue's range
  float mediumDamage = 0, longDamage = 0, beyondDamage = 0;  // the share that is left at these ranges, and further
  float head = 1, nuts = 1, limbs = 1;                       // times the damage to the body
  float penetration = 0;                                     // 1 passes all armour
  float spread = 0;                                          // degrees for each point of accuracy that it lacks
  float hipSpread = 0;                                       // degrees, in place of that while it is not zoomed
  float cone = 0;                                            // of a spray: half its width, in radians
  int grenade = 0;                                           // the catalogue's, which a launcher fires
  static void Describe(engine::ClassBuilder<WeaponTuning>& is);
};

struct GrenadeTuning {
  int cooldownMSec = 0;
  int16_t swingMSec = 0, releaseMSec = 0;
  int16_t flightVelocity = 0;  // in hundredths
  std::optional<int16_t> blows;
  std::optional<int> blowsIntervalMSec;
  bool stopsOnGround = false;
  int lifeMSec = 0;  // of one that waits for somebody
  static void Describe(engine::ClassBuilder<GrenadeTuning>& is);
};

struct KillstreakTuning {
  std::optional<KillStreakType> sentAs;
  std::optional<BattleUnitType> unit;
  bool endsWithOwner = false;
  float seconds = 0;               // where the catalogue names no duration
  uint8_t teamLimit = 0;           // at one time; 0: none
  std::optional<JSON_Weapon> gun;  // of one that is a weapon; damage and rounds are the catalogue's

  // Of its unit. Health, damage, range and radius are the catalogue's.
  std::optional<JSON_Weapon> unitGun;  // all its rounds are loaded, and it gets no others
  float moveSpeed = 0;                 // metres a second
  float turnSpeed = 0, aimSpeed = 0;   // the share of the way that its body and its gun turn in a second
  float maxTurn = 0;                   // of a rocket that follows: radians an update
  float projectileSpeed = 0;
  float blastDamage = 0, blastRadius = 0;  // where the catalogue's are its gun's
  float reach = 0;                         // metres, of a bite
  int intervalMSec = 0;                    // between two bites
  static void Describe(engine::ClassBuilder<KillstreakTuning>& is);
};

struct FighterTuning {
  int health = 0, armour = 0;
  float walk = 0, crouch = 0, run = 0, sprint = 0;  // metres a second
  float jump = 0, jumpSpread = 0;
  std::vector<int> defaultWeapons;  // for a kit that has none
  static void Describe(engine::ClassBuilder<FighterTuning>& is);
};

ENGINE_ENUM(BotSkill, uint8_t, Easy, Normal, Hard);

struct BotTuning {
  struct Stretch {
    float from = 0, to = 0;  // 0 is weak, 1 strong
    int level = 0;           // of the players, from which they meet it
    static void Describe(engine::ClassBuilder<Stretch>& is);
  };
  std::map<std::string, float> weak, strong;  // by the names of AIDataContract
  std::map<BotSkill, Stretch> skills;
  std::vector<uint8_t> slotWeights;         // how often a bot fights with the weapon of each slot
  std::vector<KillStreakType> killstreaks;  // those that bots can use
  std::vector<std::string> names, clanTags;
  static void Describe(engine::ClassBuilder<BotTuning>& is);
};

// The numbers of a battle that the catalogue lacks: assets/Config/Battle.json, which only servers read.
struct Tuning {
  static const Tuning& Get();  // std::runtime_error when the file cannot be read

  static WeaponTuning OfWeapon(WeaponType type, std::string_view systemName);
  static GrenadeTuning OfGrenade(GrenadeType type);

  ThrowTrajectoryConfig flight;                         // of all that is thrown
  ThrowTrajectoryConfig bomblets;                       // and of what a cluster grenade throws
  std::map<std::string, KillstreakTuning> killstreaks;  // by system name
  FighterTuning fighter;
  RewardTable rewards;
  std::vector<int> levels;  // the experience at which each begins, from level 1
  BotTuning bots;
  static void Describe(engine::ClassBuilder<Tuning>& is);
};

}  // namespace backend
