#include "backend/battle/kits/Bots.h"

#include <algorithm>

#include "backend/rules/Catalogue.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

bool Chance(float share) {
  return Random::Value() < share;
}

template <class T>
const T& AnyOf(const std::vector<T>& choice) {
  return choice[Random::Range(0, static_cast<int>(choice.size()))];
}

// Returns the id of a random item that players of this level can buy, or 0 if no item fits. Upgrades are not included.
int DrawItem(CRCType document, int level, const std::function<bool(const Json&)>& fits) {
  std::vector<int> ids;
  for (const Json& item : ItemRecords(document)) {
    const bool isSold = ItemStateType{item["ena"].Int()} == ItemStateType::Enable;
    if (isSold && item["nl"].Int() <= level && fits(item)) ids.push_back(item["i"].Int());
  }
  return ids.empty() ? 0 : AnyOf(ids);
}

std::function<bool(const Json&)> Having(const char* key, auto value) {
  return [=](const Json& item) { return item[key].Int() == static_cast<int>(value); };
}

std::string DrawName(std::span<const std::string> taken) {
  const std::vector<std::string>& names = Tuning::Get().bots.names;
  // Compares names without the numbers at their end. "Wolf" and "Wolf7" in one room would reveal both as bots.
  const auto isFree = [&](const std::string& name) {
    return std::ranges::none_of(taken, [&](const std::string& other) { return other.starts_with(name); });
  };
  std::vector<std::string> free;
  std::ranges::copy_if(names, std::back_inserter(free), isFree);
  if (free.empty()) return Format("{0}{1}", AnyOf(names), Random::Range(100, 1000));
  return Chance(0.3f) ? Format("{0}{1}", AnyOf(free), Random::Range(2, 100)) : AnyOf(free);
}

// Draws a kit without grenades, because bots throw none.
Loadout DrawKit(int level, bool maySnipe) {
  const auto isMainWeapon = [&](const Json& item) {
    const auto type = static_cast<WeaponType>(item["wt"].Int());
    return item["ws"].Int() == 1 && type != WeaponType::GRENADE_LAUNCHER &&
           (maySnipe || type != WeaponType::SNIPER_RIFLE);
  };
  // Only a few bots may jam the enemies' radar. If two bots did so in turns, the other team would never have a radar.
  const bool mayJamRadar = Chance(0.2f);
  const auto isUsable = [mayJamRadar](const Json& item) {
    const auto type = static_cast<KillStreakType>(item["t"].Int());
    return std::ranges::count(Tuning::Get().bots.killstreaks, type) > 0 &&
           (mayJamRadar || type != KillStreakType::AntiRadar);
  };
  constexpr int kMedkit = 1;
  Loadout kit;
  // The blade must be a one-handed one, because bots use two-handed blades like rifles.
  kit.weapons = {DrawItem(CRCType::WEAPONS, level, isMainWeapon),
                 DrawItem(CRCType::WEAPONS, level, Having("wt", WeaponType::HAND_GUN)),
                 DrawItem(CRCType::WEAPONS, level, Having("wt", WeaponType::ONE_HANDED_COLD_ARMS))};
  kit.boosters = {kMedkit};
  kit.killStreaks = {DrawItem(CRCType::KILLSTREAK, level, isUsable)};
  return kit;
}

std::vector<int> DrawLook(int level) {
  constexpr std::pair<CCWearType, float> kChances[] = {{CCWearType::Shirts, 1},
                                                       {CCWearType::Pants, 1},
                                                       {CCWearType::Gloves, 1},
                                                       {CCWearType::Masks, 0.5f},
                                                       {CCWearType::Others, 0.4f}};
  std::vector<int> wears;
  for (const auto& [type, chance] : kChances) {
    if (Random::Value() <= chance) wears.push_back(DrawItem(CRCType::WEARS, level, Having("wt", type)));
  }
  return wears;
}

// Returns the weapon with the parts that it is sold with. Some weapons also get paint or a sight.
JSON_InventoryWeapon DrawFittings(int weapon, int level) {
  JSON_InventoryWeapon owned;
  owned.id = weapon;
  const std::vector<int> included = IncludedParts(weapon);
  for (size_t slot = 0; slot < included.size(); ++slot) owned.*kPartSlots[slot] = included[slot];
  for (const WeaponPartType type : {WeaponPartType::OPTIC, WeaponPartType::SKIN}) {
    int& fitted = owned.*kPartSlots[static_cast<int>(type) - 1];
    if (fitted != 0 || !Chance(0.4f)) continue;
    fitted = DrawItem(CRCType::WEAPON_PARTS, level, [&](const Json& part) {
      return part["wpt"].Int() == static_cast<int>(type) &&
             std::ranges::count(part["wids"].Items(), weapon, &Json::Int) > 0;
    });
  }
  return owned;
}

int DrawAny(CRCType document) {
  return AnyOf(ItemRecords(document))["i"].Int();
}

}  // namespace

Dossier Bots::Make(const Order& order) {
  const int lastLevel = static_cast<int>(Tuning::Get().levels.size());
  const int level = std::clamp(order.level + Random::Range(-2, 4), 1, lastLevel);
  constexpr int kMaxTrophiesPerLevel = 120, kMedkits = 1000;
  const int league = LeagueOf(Random::Range(0, level * kMaxTrophiesPerLevel));
  PlayerInfoDataContract info{
      .CardId = DrawAny(CRCType::CARD), .LogoId = DrawAny(CRCType::LOGO), .League = league, .Level = level};
  if (Chance(0.25f)) info.ClanTag = AnyOf(Tuning::Get().bots.clanTags);

  Dossier bot{.profile = {.ActorInfo = std::move(info),
                          .AuthID = -order.actor,  // negative, because scores need an id that no user has
                          .UserName = DrawName(order.takenNames),
                          .League = league,
                          .BotData = true,
                          .BotActorID = order.actor}};
  const std::vector<int> look = DrawLook(level);
  for (const int number : {1, 2}) {
    Loadout& kit = bot.ownedGear.kits[number] = DrawKit(level, order.maySnipe);
    kit.wears = look;
    for (const int weapon : kit.weapons) bot.ownedGear.weapons.push_back(DrawFittings(weapon, level));
    for (const int booster : kit.boosters) bot.ownedGear.boosters[booster] = kMedkits;
  }
  return bot;
}

bool Bots::IsSniper(const OwnedGear& ownedGear) {
  return std::ranges::any_of(ownedGear.weapons, [](const JSON_InventoryWeapon& weapon) {
    return ItemRecord(CRCType::WEAPONS, weapon.id)["wt"].Int() == static_cast<int>(WeaponType::SNIPER_RIFLE);
  });
}

BotSkill Bots::SkillFor(int playersLevel) {
  BotSkill chosen = BotSkill::Easy;
  for (const auto& [skill, stretch] : Tuning::Get().bots.skills) {
    if (playersLevel >= stretch.level) chosen = skill;
  }
  return chosen;
}

AIDataContract Bots::RangesOf(BotSkill skill) {
  const BotTuning& bots = Tuning::Get().bots;
  const BotTuning::Stretch& stretch = bots.skills.at(skill);
  // In the protocol, Min is always the smaller number, although for some values the smaller number means a stronger
  // bot.
  const auto set = [&]<class T>(AIDegrateValueDataContract<T>& range, const char* name) {
    const auto at = [&](float share) {
      const float value = Lerp(bots.weak.at(name), bots.strong.at(name), share);
      return static_cast<T>(std::is_integral_v<T> ? Round(value) : value);
    };
    range = {std::min(at(stretch.from), at(stretch.to)), std::max(at(stretch.from), at(stretch.to))};
  };
  AIDataContract data;
  set(data.ShotDelayMSec, "ShotDelayMSec");
  set(data.Reaction, "Reaction");
  set(data.MaxAngle, "MaxAngle");
  set(data.MinPower, "MinPower");
  set(data.RealMiss, "RealMiss");
  set(data.Spread, "Spread");
  set(data.Headshot, "Headshot");
  set(data.BattleMovement, "BattleMovement");
  set(data.BattleMovementApproach, "BattleMovementApproach");
  set(data.LastTargetMemoryDurMSec, "LastTargetMemoryDurMSec");
  set(data.DefaultAttackRange, "DefaultAttackRange");
  set(data.KnifeQuickShotChance, "KnifeQuickShotChance");
  set(data.CrouchChance, "CrouchChance");
  set(data.KillstreakUseChance, "KillstreakUseChance");
  set(data.BoosterUseChance, "BoosterUseChance");
  return data;
}

}  // namespace backend
