#include "backend/battle/kits/GearBuilder.h"

#include <algorithm>

#include "backend/battle/kits/Perks.h"
#include "backend/rules/Catalogue.h"
#include "engine/base/Math.h"
#include "game/net/battle/config/BattleServerConfig.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

constexpr float kPercent = 0.01f;

// The stats of clothes that affect each type of weapon. `bonus` raises the damage that the fighter does with it.
// `protection` reduces the damage that he takes from it.
constexpr struct {
  WeaponType type;
  float JSON_Wear::*bonus, JSON_Wear::*protection;
} kWearStatsByWeapon[] = {{WeaponType::ONE_HANDED_COLD_ARMS, &JSON_Wear::stD01, &JSON_Wear::stPD01},
                          {WeaponType::TWO_HANDED_COLD_ARMS, &JSON_Wear::stD01, &JSON_Wear::stPD01},
                          {WeaponType::HAND_GUN, &JSON_Wear::stD03, &JSON_Wear::stPD03},
                          {WeaponType::MACHINE_GUN, &JSON_Wear::stD04, &JSON_Wear::stPD04},
                          {WeaponType::GATLING_GUN, &JSON_Wear::stD06, &JSON_Wear::stPD06},
                          {WeaponType::SHOT_GUN, &JSON_Wear::stD07, &JSON_Wear::stPD07},
                          {WeaponType::SNIPER_RIFLE, &JSON_Wear::stD10, &JSON_Wear::stPD10},
                          {WeaponType::SUB_MACHINE_GUN, &JSON_Wear::stD17, &JSON_Wear::stPD17}};

template <class Item>
using Items = std::vector<const Item*>;
using Wears = Items<JSON_Wear>;
using Parts = Items<JSON_WeaponPart>;

template <class Item>
float Total(const Items<Item>& items, float Item::*stat) {
  float sum = 0;
  for (const Item* const item : items) sum += item->*stat;
  return sum;
}

// Returns an item of the catalogue, or null. Caches it, because fighters spawn often.
template <class Item>
const Item* FindCached(CRCType document, int id) {
  static auto& known = *new std::map<int, Item>;
  if (const auto found = known.find(id); found != known.end()) return &found->second;
  auto item = id != 0 ? FindItem<Item>(document, id) : std::nullopt;
  return item ? &known.emplace(id, std::move(*item)).first->second : nullptr;
}

// Returns the items with these ids. Ignores ids that are not in the catalogue.
template <class Item>
Items<Item> FindAllCached(CRCType document, const std::vector<int>& ids) {
  Items<Item> items;
  for (const int id : ids) {
    if (const Item* const item = FindCached<Item>(document, id)) items.push_back(item);
  }
  return items;
}

// Adds the entry. Returns false if the slot is taken.
template <class Entry>
bool PutInSlot(KitSlots<Entry>& slots, int slot, const Entry& entry) {
  if (slot < 0 || FindInSlot(slots, static_cast<uint8_t>(slot))) return false;
  slots.emplace_back(static_cast<uint8_t>(slot), entry);
  return true;
}

int16_t CountLeft(const std::map<int, int>& owned, const std::map<int, int>& used, int id) {
  const auto count = [id](const std::map<int, int>& items) { return items.contains(id) ? items.at(id) : 0; };
  return static_cast<int16_t>(std::clamp<int>(count(owned) - count(used), 0, std::numeric_limits<int16_t>::max()));
}

// --- weapons

Parts PartsOf(const JSON_Weapon& weapon, const OwnedGear& ownedGear) {
  const auto owned = std::ranges::find(ownedGear.weapons, weapon.i, &JSON_InventoryWeapon::id);
  const int isFixed[] = {weapon.bS1d, weapon.bS2d, weapon.bS3d, weapon.bS4d,
                         weapon.bS5d, weapon.bS6d, weapon.bS7d, weapon.bS8d};
  std::vector<int> ids{weapon.bS1, weapon.bS2, weapon.bS3, weapon.bS4, weapon.bS5, weapon.bS6, weapon.bS7, weapon.bS8};
  for (size_t slot = 0; owned != ownedGear.weapons.end() && slot < ids.size(); ++slot) {
    const int fitted = (*owned).*kPartSlots[slot];
    if (fitted != 0 || !isFixed[slot]) ids[slot] = fitted;
  }
  return FindAllCached<JSON_WeaponPart>(CRCType::WEAPON_PARTS, ids);
}

// Returns a weapon part in the form that clients get. It has only the three stats that clients apply themselves. All
// others are already included in the weapon's stats.
WeaponPartsDC SentPart(const JSON_WeaponPart& part) {
  constexpr float kSilencedRadarMetres = 10;
  WeaponPartsDC sent{.PartID = static_cast<int16_t>(part.i)};
  if (part.stOp != 0) sent.AVList.push_back({ItemValueType::WeaponOptic, part.stOp});
  if (part.stVi != 0) sent.AVList.push_back({ItemValueType::EffectAntiradar, kSilencedRadarMetres});
  if (part.stDeR != 0) sent.AVList.push_back({ItemValueType::WeaponSpreadRun, -part.stDeR});
  return sent;
}

void SetSpreads(WeaponDC& weapon, const WeaponTuning& kind, float accuracy) {
  constexpr float kMovingFactor = 2, kMaxFactor = 4, kGrowthFactor = 0.25f, kCrouchedFactor = 0.8f,
                  kZoomedFactor = 0.4f;
  const auto set = [&](float minimum, float& still, float& moving, float& maximum, float& growth) {
    still = minimum, moving = minimum * kMovingFactor, maximum = minimum * kMaxFactor, growth = minimum * kGrowthFactor;
    // For a spray, clients use the maximum spread as the angle of its cone.
    if (kind.cone > 0) still = moving = maximum = kind.cone, growth = 0;
  };
  const float own = std::max(100 - accuracy, 0.f) * kind.spread;
  const float hip = kind.hipSpread > 0 ? kind.hipSpread : own, zoomed = own * kZoomedFactor;
  WeaponDC& w = weapon;
  set(hip, w.MinStand, w.MinMovingStand, w.MaxStand, w.IncreaseStand);
  set(hip * kCrouchedFactor, w.MinCrouch, w.MinMovingCrouch, w.MaxCrouch, w.IncreaseCrouch);
  set(zoomed, w.MinStandOptics, w.MinMovingStandOptics, w.MaxStandOptics, w.IncreaseStandOptics);
  set(zoomed * kCrouchedFactor, w.MinCrouchOptics, w.MinMovingCrouchOptics, w.MaxCrouchOptics, w.IncreaseCrouchOptics);
}

std::optional<ImpactStats> ImpactOf(const JSON_BaseItem& item) {
  constexpr int kDurationType = 50, kDamageType = 51;
  ImpactStats impact;
  for (const auto& value : FromJson<std::vector<JSON_AdditionalValues::JSON_Value>>(item.val)) {
    impact.type = static_cast<uint8_t>(value.it);
    if (value.t == kDurationType) impact.durationMSec = value.v * 1000;
    if (value.t == kDamageType) impact.damagePerSecond = static_cast<float>(value.v);
  }
  return impact.durationMSec > 0 ? std::optional(impact) : std::nullopt;
}

LooseWeaponDC SentWeapon(const JSON_Weapon& item, const WeaponTuning& kind, const Parts& parts) {
  using Part = JSON_WeaponPart;
  const auto changed = [&](float value, float Part::*percent) {
    return value * (1 + Total(parts, percent) * kPercent);
  };
  constexpr uint8_t kRoundByRound = 2;
  constexpr float kUsualPace = 12, kPercentPerPace = 1.5f;

  LooseWeaponDC weapon{{.WeaponID = item.i, .Type = static_cast<WeaponType>(item.wt), .Velocity = kind.velocity},
                       static_cast<uint8_t>(item.ws - 1),
                       item.sn};
  weapon.ShotInterval = RoundToInt(60'000 / std::max(changed(item.stRa, &Part::stRa), 1.f));
  weapon.BoltAction = kind.boltAction;
  weapon.MaxLoadedAmmo = RoundToInt(changed(item.am, &Part::stAm) + Total(parts, &Part::stAmM));
  weapon.MaxReservedAmmo = RoundToInt(changed(item.amt, &Part::stAm));
  weapon.ShowingDurationMSec = kind.showingMSec;
  weapon.HidingDurationMSec = kind.hidingMSec;
  weapon.ZoomInDurationMSec = RoundToInt(changed(kind.zoomInMSec, &Part::stDl));
  weapon.ZoomOutDurationMSec = RoundToInt(changed(kind.zoomOutMSec, &Part::stDl));
  weapon.ReloadingType = kind.reloading;
  const float steps = kind.reloading == kRoundByRound ? std::max<float>(item.am, 1) : 1;
  weapon.ReloadTime = RoundToInt(changed(item.stRt, &Part::stRt) * 1000 / steps);

  const float range = item.stDi + Total(parts, &Part::stDi);
  weapon.ShortRange = range * kind.shortRange;
  weapon.MediumRange = range * kind.mediumRange;
  weapon.LongRange = range * kind.longRange;
  SetSpreads(weapon, kind, item.stDe + Total(parts, &Part::stDe));
  // A part's effect is shown in percent, so it is not converted.
  weapon.AVList = {
      {ItemValueType::CharacterSpeed, (item.stSp - kUsualPace) * kPercentPerPace + Total(parts, &Part::stSp)}};
  for (const Part* const part : parts) weapon.WeaponParts.push_back(SentPart(*part));
  if (const auto* const grenade = FindCached<JSON_Grenade>(CRCType::GRENADES, kind.grenade)) {
    weapon.GrenadeForGLData = {static_cast<int16_t>(grenade->i), static_cast<GrenadeType>(grenade->gt)};
  }
  return weapon;
}

WeaponStats MakeWeapon(const JSON_Weapon& item, const Parts& parts, const Wears& wears) {
  using Part = JSON_WeaponPart;
  const auto type = static_cast<WeaponType>(item.wt);
  WeaponStats weapon{.kind = Tuning::OfWeapon(type, item.sn), .impact = ImpactOf(item)};
  weapon.sent = SentWeapon(item, weapon.kind, parts);
  weapon.damage = item.stDa / weapon.kind.pellets;
  weapon.bonus = Total(parts, &Part::stDa) * kPercent;
  for (const auto& row : kWearStatsByWeapon) {
    if (row.type == type) weapon.bonus += Total(wears, row.bonus) * kPercent;
  }
  weapon.headBonus = (item.krit + Total(parts, &Part::stDaH) + Total(wears, &JSON_Wear::stDHe)) * kPercent;
  weapon.farBonus = Total(parts, &Part::stDaM) * kPercent;
  weapon.penetration =
      Clamp01(weapon.kind.penetration + (Total(parts, &Part::stPe) + Total(wears, &JSON_Wear::stPen)) * kPercent);
  weapon.speedFactor = 1 + weapon.sent.AVList.front().Value * kPercent;
  return weapon;
}

void AddWeapons(Gear& gear, const std::vector<int>& ids, const OwnedGear& ownedGear, const Wears& wears,
                const Perks& perks) {
  auto items = FindAllCached<JSON_Weapon>(CRCType::WEAPONS, ids);
  if (items.empty()) items = FindAllCached<JSON_Weapon>(CRCType::WEAPONS, Tuning::Get().fighter.defaultWeapons);
  std::ranges::stable_sort(items, {}, &JSON_Weapon::ws);
  KitWeaponsDC& slots = gear.kit.Weapons.emplace();
  for (const JSON_Weapon* const item : items) {
    WeaponStats weapon = MakeWeapon(*item, PartsOf(*item, ownedGear), wears);
    perks.Improve(weapon);
    if (PutInSlot<WeaponDC>(slots, item->ws - 1, weapon.sent)) gear.weapons.push_back(std::move(weapon));
  }
}

// --- grenades, boosters and killstreaks

// Returns the grenade without counts, because these depend on the fighter.
GrenadeStats MakeGrenade(const JSON_Grenade& item, const Wears& wears) {
  const auto type = static_cast<GrenadeType>(item.gt);
  const GrenadeTuning kind = Tuning::OfGrenade(type);
  return {.slot = static_cast<uint8_t>(item.ws - 1),
          .sent = {.GrenadeID = static_cast<int16_t>(item.i),
                   .CooldownMSec = kind.cooldownMSec,
                   .MaxCountForSpawn = static_cast<uint8_t>(item.am + Total(wears, &JSON_Wear::stAGr)),
                   .BlowDelayMSec = static_cast<int16_t>(item.lt),
                   .FlightVelocity = kind.flightVelocity,
                   .GType = type,
                   .LaunchingAnimationDurationMSec = kind.swingMSec,
                   .BattleUnitGenerationDelayMSec = kind.releaseMSec,
                   .Radius = static_cast<float>(item.stDi),
                   .BlowCounts = kind.blows,
                   .BlowsIntervalMSec = kind.blowsIntervalMSec},
          .blast = {.damage = static_cast<float>(item.stDa),
                    .radius = static_cast<float>(item.stDi),
                    .bonus = Total(wears, &JSON_Wear::stDGr) * kPercent,
                    .impact = ImpactOf(item)},
          .delayMSec = kind.lifeMSec > 0 ? kind.lifeMSec : static_cast<int>(item.lt)};
}

void AddGrenades(Gear& gear, const Loadout& kit, const OwnedGear& has, const UsedItems& used, const Wears& wears,
                 const Perks& perks) {
  KitGrenadesDC& slots = gear.kit.Grenades.emplace();
  for (const JSON_Grenade* const item : FindAllCached<JSON_Grenade>(CRCType::GRENADES, kit.grenades)) {
    GrenadeStats grenade = MakeGrenade(*item, wears);
    perks.Improve(grenade);
    grenade.sent.TotalGrenadesCount = CountLeft(has.grenades, used.grenades, item->i);
    if (PutInSlot(slots, grenade.slot, grenade.sent)) gear.grenades.push_back(std::move(grenade));
  }
}

void AddBoosters(Gear& gear, const Loadout& kit, const OwnedGear& has, const UsedItems& used) {
  KitBoostersDC& slots = gear.kit.Boosters.emplace();
  for (const JSON_Booster* const known : FindAllCached<JSON_Booster>(CRCType::BOOSTERS, kit.boosters)) {
    const JSON_Booster& item = *known;
    const BoosterDC sent{.ID = static_cast<int16_t>(item.i),
                         .Index = static_cast<int16_t>(item.bs - 1),
                         .TotalCount = CountLeft(has.boosters, used.boosters, item.i),
                         .MaxLoadedAmmoForSpawn = static_cast<int16_t>(item.am),
                         .Type = static_cast<BoosterType>(item.bt),
                         .CooldownTime = item.bc / 1000};  // in seconds, unlike all other times
    if (!PutInSlot(slots, sent.Index, sent)) continue;
    gear.boosters.push_back({.id = item.i,
                             .health = item.bv,
                             .armour = sent.Type == BoosterType::First_AidKit_Armor ? item.bv : 0,
                             .cooldownMSec = sent.CooldownTime * 1000,
                             .charges = std::min(sent.MaxLoadedAmmoForSpawn, sent.TotalCount)});
  }
}

// Makes the weapon that a killstreak puts into the fighter's hands. The catalogue says how many rounds it has in total.
WeaponStats MakeKillstreakWeapon(const JSON_KillStreak& item, JSON_Weapon gun, const Wears& wears) {
  gun.i = -item.i;  // the id must differ from those in the catalogue, because reload messages name the weapon by it
  gun.stDa = item.stDa;
  gun.amt = static_cast<uint32_t>(item.stAm);
  gun.val = item.val;  // effects of a hit, such as burning or freezing
  return MakeWeapon(gun, {}, wears);
}

// Makes the gun of a killstreak's unit. It is fully loaded and never reloads.
WeaponStats MakeUnitsGun(const JSON_KillStreak& item, JSON_Weapon gun) {
  // Clients find the model of a carried gun by its id.
  const auto& weapons = ItemRecords(CRCType::WEAPONS);
  const auto same = std::ranges::find(weapons, gun.sn, [](const Json& weapon) { return weapon["sn"].Text(); });
  gun.i = same != weapons.end() ? (*same)["i"].Int() : -item.i;
  gun.stDa = item.stDa;
  if (item.stAm > 0) gun.am = static_cast<decltype(gun.am)>(item.stAm);
  gun.amt = gun.am;
  return MakeWeapon(gun, {}, {});
}

// Makes the dog's bite.
WeaponStats MakeBite(const JSON_KillStreak& item, const KillstreakTuning& kind) {
  WeaponStats bite{.kind = {.aim = Aim::Blade, .mediumDamage = 1, .longDamage = 1}, .damage = item.stDa};
  bite.sent.Type = WeaponType::ONE_HANDED_COLD_ARMS;
  bite.sent.ShotInterval = kind.intervalMSec;
  bite.sent.MaxLoadedAmmo = std::numeric_limits<int>::max();
  bite.sent.ShortRange = bite.sent.MediumRange = bite.sent.LongRange = kind.reach;
  bite.penetration = 1;
  return bite;
}

KillstreakStats MakeKillstreak(const JSON_KillStreak& item, const KillstreakTuning& kind, const Wears& wears) {
  KillstreakStats killstreak{.sent = {.ID = item.i,
                                      .Type = kind.sentAs.value_or(static_cast<KillStreakType>(item.t)),
                                      .CoolDown = item.cd * 1000,
                                      .Cost = static_cast<int16_t>(item.c),
                                      .InterruptOnOwnersDeath = kind.endsWithOwner,
                                      .BType = kind.unit},
                             .nameHash = SystemNameHash(item.sn),
                             .kind = kind,
                             .health = static_cast<int>(item.stHe),
                             .armour = static_cast<int>(item.stAr + item.stSt),
                             .blast = {.damage = kind.blastDamage > 0 ? kind.blastDamage : item.stDa,
                                       .radius = kind.blastRadius > 0 ? kind.blastRadius : item.stDi},
                             .shots = static_cast<int>(item.stAm)};
  if (const float seconds = item.stDu > 0 ? item.stDu : kind.seconds; seconds > 0) {
    killstreak.sent.DurationMSec = RoundToInt(seconds * 1000);
  }
  if (kind.gun) {
    killstreak.gun = MakeKillstreakWeapon(item, *kind.gun, wears);
    killstreak.sent.WeaponData = killstreak.gun->sent.ToDictionary();
  } else if (kind.unitGun) {
    killstreak.gun = MakeUnitsGun(item, *kind.unitGun);
  } else if (kind.reach > 0) {
    killstreak.gun = MakeBite(item, kind);
  }
  return killstreak;
}

void AddKillstreaks(Gear& gear, const Loadout& kit, const Wears& wears) {
  const auto& kinds = Tuning::Get().killstreaks;
  KitKillstreaksDC& slots = gear.kit.Killstreaks.emplace();
  for (int slot = 0; slot < std::ssize(kit.killStreaks); ++slot) {
    const auto* const item = FindCached<JSON_KillStreak>(CRCType::KILLSTREAK, kit.killStreaks[slot]);
    const auto kind = item ? kinds.find(item->sn) : kinds.end();
    if (kind == kinds.end()) continue;
    KillstreakStats killstreak = MakeKillstreak(*item, kind->second, wears);
    killstreak.slot = static_cast<uint8_t>(slot);
    if (PutInSlot(slots, slot, killstreak.sent)) gear.killstreaks.push_back(std::move(killstreak));
  }
}

// --- clothes and their effects

// Puts on the clothes of a kit, and returns those that have effects. Clients get the clothes for both teams, because a
// mode may move the fighter to the other team. Only those for `team` have effects.
Wears PutOn(Gear& gear, const Loadout& kit, BattleTeam team) {
  Wears wears = FindAllCached<JSON_Wear>(CRCType::WEARS, kit.wears);
  KitWearsDC& slots = gear.kit.Wears.emplace();
  const CCWearType otherLook = team == BattleTeam::Terror ? CCWearType::Shirts : CCWearType::Pants;
  std::erase_if(wears, [&](const JSON_Wear* wear) {
    return !PutInSlot(slots, wear->wt, {wear->i}) || CCWearType{wear->wt} == otherLook;
  });
  return wears;
}

void BuildBody(Gear& gear, const Wears& wears) {
  const FighterTuning& plain = Tuning::Get().fighter;
  gear.health = plain.health + static_cast<int>(Total(wears, &JSON_Wear::stAHe));
  gear.armour = plain.armour + static_cast<int>(Total(wears, &JSON_Wear::stArm));
  gear.protection = {.all = Total(wears, &JSON_Wear::stPDa) * kPercent,
                     .head = Total(wears, &JSON_Wear::stPHe) * kPercent,
                     .blasts = Total(wears, &JSON_Wear::stPEx) * kPercent};
  for (const auto& row : kWearStatsByWeapon)
    gear.protection.byWeapon[row.type] = Total(wears, row.protection) * kPercent;

  // Changes the speeds themselves, because clients reset a TotalSpeedMultiplier at each death.
  const float speedFactor = 1 + Total(wears, &JSON_Wear::stMSp) * kPercent;
  gear.motor.Speed = gear.kit.Speed = plain.walk * speedFactor;
  gear.motor.CrouchSpeed = gear.kit.CrouchSpeed = plain.crouch * speedFactor;
  gear.motor.RunSpeed = gear.kit.RunSpeed = plain.run * speedFactor;
  gear.motor.SprintSpeed = gear.kit.SprintSpeed = plain.sprint * speedFactor;
  gear.motor.Jump = plain.jump;
  gear.motor.JumpSpread = plain.jumpSpread;
}

}  // namespace

Gear GearBuilder::Equip(const OwnedGear& ownedGear, int kitNumber, BattleTeam team, const UsedItems& used) {
  const auto found = ownedGear.kits.find(kitNumber);
  const Loadout kit = found != ownedGear.kits.end() ? found->second : Loadout();
  Gear gear;
  const Wears wears = PutOn(gear, kit, team);
  const Perks perks(ownedGear.abilities);
  BuildBody(gear, wears);
  perks.ImproveBody(gear);
  AddWeapons(gear, kit.weapons, ownedGear, wears, perks);
  AddGrenades(gear, kit, ownedGear, used, wears, perks);
  AddBoosters(gear, kit, ownedGear, used);
  AddKillstreaks(gear, kit, wears);
  return gear;
}

std::optional<WeaponStats> GearBuilder::WeaponOf(int id) {
  const auto* const item = FindCached<JSON_Weapon>(CRCType::WEAPONS, id);
  return item ? std::optional(MakeWeapon(*item, PartsOf(*item, {}), {})) : std::nullopt;
}

std::optional<GrenadeStats> GearBuilder::GrenadeOf(int id) {
  const auto* const item = FindCached<JSON_Grenade>(CRCType::GRENADES, id);
  return item ? std::optional(MakeGrenade(*item, {})) : std::nullopt;
}

std::optional<KillstreakStats> GearBuilder::KillstreakOf(int id) {
  const auto& kinds = Tuning::Get().killstreaks;
  const auto* const item = FindCached<JSON_KillStreak>(CRCType::KILLSTREAK, id);
  const auto kind = item ? kinds.find(item->sn) : kinds.end();
  return kind != kinds.end() ? std::optional(MakeKillstreak(*item, kind->second, {})) : std::nullopt;
}

int GearBuilder::ArmourOf(int wear) {
  const auto* const item = FindCached<JSON_Wear>(CRCType::WEARS, wear);
  return item ? static_cast<int>(item->stArm) : 0;
}

}  // namespace backend
