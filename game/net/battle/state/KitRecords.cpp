/*
 * Converts a fighter's kit and its contents to and from dictionaries with numeric keys. The kit
 * holds slots of weapons, grenades, boosters, killstreaks and wear, each described as its own
 * record, so the same key number may mean different things in different records. Weapons outside a
 * kit arrive with fewer values; LooseWeaponDC::From fills the gaps, reads them through the
 * description of WeaponDC, and remembers whether spread was sent so that ToDictionary can leave it
 * out again.
 */
#include "game/net/battle/state/KitRecords.h"

#include "engine/base/Format.h"
#include "game/net/battle/Messages.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(AdditionalValueDC) {
  is.Table();
  is.Key<&AdditionalValueDC::ValueType>(97);
  is.OptionalKey<&AdditionalValueDC::Value>(94);
}

ENGINE_DESCRIBE(WeaponPartsDC) {
  using Self = WeaponPartsDC;
  is.Table();
  is.OptionalKey<&Self::PartID>(4);
  // These two depend on whether there is an id, which a plain key cannot express, so ReadRest and
  // WriteRest deal with them.
  is.Fields<&Self::PartType, &Self::SystemName>();
  is.OptionalKey<&Self::AVList>(3);
}

constexpr uint8_t kPartTypeKey = 1, kPartNameKey = 2;

void WeaponPartsDC::ReadRest(const Dictionary& table) {
  // An id is enough to identify the part, so type and name are not looked at. PartID must already
  // have been read at this point.
  if (PartID) return;
  // Without an id the type is required, while a missing name just keeps the current one.
  PartType = table.Get<WeaponPartType>(kPartTypeKey);
  SystemName = table.GetOr(kPartNameKey, SystemName);
}
void WeaponPartsDC::WriteRest(Dictionary& table) const {
  // Mirrors ReadRest: type and name are written only for a part that has a type and no id.
  if (PartID || !PartType) return;
  table.Set(kPartTypeKey, *PartType);
  table.Set(kPartNameKey, SystemName);
}

ENGINE_DESCRIBE(GrenadeForGrenadeLauncherDC) {
  is.Key<&GrenadeForGrenadeLauncherDC::GrenadeID>(1);
  is.Key<&GrenadeForGrenadeLauncherDC::GType>(67);
}

ENGINE_DESCRIBE(WeaponDC) {
  is.Table();
  is.Key<&WeaponDC::WeaponID>(80);
  is.OptionalKey<&WeaponDC::Type>(98).TakesAnyNumber();
  is.OptionalKey<&WeaponDC::Velocity>(97).TakesAnyNumber();
  is.Key<&WeaponDC::ShotInterval>(94);
  is.Key<&WeaponDC::BoltAction>(103);
  is.Key<&WeaponDC::MaxLoadedAmmo>(92);
  is.Key<&WeaponDC::MaxReservedAmmo>(91);
  is.Key<&WeaponDC::ShowingDurationMSec>(45);
  is.Key<&WeaponDC::HidingDurationMSec>(44);
  is.OptionalKey<&WeaponDC::ZoomInDurationMSec>(43);
  is.OptionalKey<&WeaponDC::ZoomOutDurationMSec>(46);
  is.Key<&WeaponDC::ReloadingType>(42);
  is.Key<&WeaponDC::ReloadTime>(93);
  is.OptionalKey<&WeaponDC::AVList>(79);
  is.Key<&WeaponDC::ShortRange>(74);
  is.Key<&WeaponDC::MediumRange>(73);
  is.Key<&WeaponDC::LongRange>(72);
  is.Key<&WeaponDC::MinStandOptics>(67);
  is.Key<&WeaponDC::MinMovingStandOptics>(66);
  is.Key<&WeaponDC::MaxStandOptics>(65);
  is.Key<&WeaponDC::IncreaseStandOptics>(64);
  is.Key<&WeaponDC::MinCrouchOptics>(71);
  is.Key<&WeaponDC::MinMovingCrouchOptics>(70);
  is.Key<&WeaponDC::MaxCrouchOptics>(69);
  is.Key<&WeaponDC::IncreaseCrouchOptics>(68);
  is.Key<&WeaponDC::MinStand>(59);
  is.Key<&WeaponDC::MinMovingStand>(58);
  is.Key<&WeaponDC::MaxStand>(57);
  is.Key<&WeaponDC::IncreaseStand>(56);
  is.Key<&WeaponDC::MinCrouch>(63);
  is.Key<&WeaponDC::MinMovingCrouch>(62);
  is.Key<&WeaponDC::MaxCrouch>(61);
  is.Key<&WeaponDC::IncreaseCrouch>(60);
  is.OptionalKey<&WeaponDC::WeaponParts>(53);
  is.OptionalKey<&WeaponDC::GrenadeForGLData>(41);
}

namespace {

// The slot and the system name are not described by WeaponDC. The other keys repeat numbers from
// its table and must change together with it.
constexpr uint8_t kSlotKey = 89, kSystemNameKey = 99, kTypeKey = 98, kVelocityKey = 97;
constexpr uint8_t kReloadingTypeKey = 42, kHidingKey = 44, kShowingKey = 45;
constexpr uint8_t kShortRangeKey = 74, kMediumRangeKey = 73, kLongRangeKey = 72;
// A weapon has either all keys from kFirstSpreadKey to kLastSpreadKey, or none. Only kSpreadIndicatorKey is checked.
constexpr uint8_t kFirstSpreadKey = 56, kLastSpreadKey = 71, kSpreadIndicatorKey = 67;
}  // namespace

LooseWeaponDC LooseWeaponDC::From(const Dictionary& data) {
  // Adds defaults for the keys that may be missing, so that the weapon can be read like that of a kit.
  Dictionary whole = data;
  // Touches only absent keys, so a value that was sent always wins over the default.
  const auto fill = [&](uint8_t key, const Value& value) {
    if (!whole.Has(key)) whole.Set(key, value);
  };
  fill(kReloadingTypeKey, uint8_t{0});
  fill(kHidingKey, 0);
  fill(kShowingKey, 0);
  // The short range stands for all three: if it is missing, the whole set is replaced by 0, 100
  // and 0.
  if (!data.Has(kShortRangeKey))
    AddEntries(whole, {{kShortRangeKey, 0.f}, {kMediumRangeKey, 100.f}, {kLongRangeKey, 0.f}});
  // Tests the received data rather than the filled copy, which is about to get zeros under these
  // keys.
  const bool hasSpread = data.Has(kSpreadIndicatorKey);
  // Keys 56 to 71 are the sixteen spread values, which WeaponDC requires. If spread was sent, the
  // condition is false at once and nothing is overwritten.
  for (uint8_t key = kFirstSpreadKey; !hasSpread && key <= kLastSpreadKey; ++key) whole.Set(key, 0.f);

  // The initialisers go by position: the WeaponDC base, the slot, the name and the spread flag.
  // The slot starts at 0 and stays so if the data has none.
  LooseWeaponDC weapon{ReadRecord<WeaponDC>(whole), 0, data.Get<std::string>(kSystemNameKey), hasSpread};
  // Type and velocity are taken from the received data once more, and Number converts them from
  // the numeric type in which they arrived.
  weapon.Type = data.At(kTypeKey).Number<WeaponType>();
  weapon.Velocity = data.At(kVelocityKey).Number<int16_t>();
  if (data.Has(kSlotKey)) weapon.WeaponSlot = data.At(kSlotKey).Number<uint8_t>();
  return weapon;
}

Dictionary LooseWeaponDC::ToDictionary() const {
  // Slot and name have to be added by hand because WriteRecord only knows the fields of WeaponDC.
  Dictionary data{{kSlotKey, WeaponSlot}, {kSystemNameKey, SystemName}, {kTypeKey, Type}, {kVelocityKey, Velocity}};
  for (const auto& [key, value] : WriteRecord<WeaponDC>(*this)) {
    const auto number = key.Number<uint8_t>();
    // Without spread, keys 56 to 71 are dropped while neighbours such as 53 and 72 are kept. From
    // then finds no key 67 and sets HasSpread to false again, so the zeros are not mistaken for
    // real spread.
    if (HasSpread || number < kFirstSpreadKey || number > kLastSpreadKey) data.Set(number, value);
  }
  return data;
}

ENGINE_DESCRIBE(GrenadeDC) {
  is.Table();
  // Several numbers here, such as 67, 91, 92 and 94, also occur in WeaponDC with other meanings.
  // The two tables are separate, so a key must be looked up in the right one.
  is.Key<&GrenadeDC::GrenadeID>(1);
  is.Key<&GrenadeDC::CooldownMSec>(94);
  is.Key<&GrenadeDC::MaxCountForSpawn>(92);
  is.Key<&GrenadeDC::BlowDelayMSec>(71);
  is.Key<&GrenadeDC::FlightVelocity>(70);
  is.Key<&GrenadeDC::GType>(67);
  is.Key<&GrenadeDC::LaunchingAnimationDurationMSec>(100);
  is.Key<&GrenadeDC::BattleUnitGenerationDelayMSec>(101);
  is.Key<&GrenadeDC::TotalGrenadesCount>(91);
  is.Key<&GrenadeDC::Radius>(96);
  is.OptionalKey<&GrenadeDC::BlowCounts>(69);
  is.OptionalKey<&GrenadeDC::BlowsIntervalMSec>(68);
}

ENGINE_DESCRIBE(BoosterDC) {
  is.Table();
  is.Key<&BoosterDC::ID>(6);
  is.Key<&BoosterDC::Index>(8);
  is.Key<&BoosterDC::TotalCount>(5);
  is.Key<&BoosterDC::MaxLoadedAmmoForSpawn>(7);
  is.Key<&BoosterDC::Type>(1);
  is.Key<&BoosterDC::CooldownTime>(4);
}

ENGINE_DESCRIBE(KillstreakDC) {
  is.Key<&KillstreakDC::ID>(1);
  is.Key<&KillstreakDC::Type>(2);
  is.Key<&KillstreakDC::CoolDown>(3);
  is.Key<&KillstreakDC::Cost>(4);
  is.Key<&KillstreakDC::InterruptOnOwnersDeath>(22);
  is.Key<&KillstreakDC::IsTempKillstreak>(26);
  is.OptionalKey<&KillstreakDC::DurationMSec>(254);
  is.OptionalKey<&KillstreakDC::BType>(250);
  is.OptionalKey<&KillstreakDC::WeaponData>(253);
}

ENGINE_DESCRIBE(WearDC) {
  is.Table();
  is.Key<&WearDC::WearID>(100);
}

ENGINE_DESCRIBE(KitDC) {
  is.Table();
  // The slot numbers are single bytes in memory but travel as int.
  is.OptionalKey<&KitDC::Grenades>(117).TravelsAs<int>();
  is.OptionalKey<&KitDC::Weapons>(94).TravelsAs<int>();
  is.OptionalKey<&KitDC::Boosters>(123).TravelsAs<int>();
  is.OptionalKey<&KitDC::Killstreaks>(53).TravelsAs<Dictionary>();
  is.OptionalKey<&KitDC::Wears>(30).TravelsAs<int>();
  is.Key<&KitDC::Speed>(95);
  is.Key<&KitDC::CrouchSpeed>(3);
  is.Key<&KitDC::RunSpeed>(2);
  is.Key<&KitDC::SprintSpeed>(7);
  is.OptionalKey<&KitDC::TotalSpeedMultiplier>(10);
}

void KitDC::ReadRest(const Dictionary& table) {
  // Walks the described fields, so a key that is added to the table above is checked without a
  // change here.
  for (const FieldInfo& field : ClassOf<KitDC>().Fields()) {
    const Value* value = table.Find(field.key);
    // A missing key is not an error here, but a key that is present with a null value is. No entry
    // under 117 passes, while 117 with null throws and names the field.
    if (value && value->IsNull()) throw WireError(Format("[KitDC] {0} ({1}): null", field.name, field.key));
  }
}

}  // namespace battle
