#include "backend/battle/kits/Tuning.h"

#include "engine/base/Format.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace backend {

ENGINE_DESCRIBE(WeaponTuning) {
  using Self = WeaponTuning;
  is.Fields<&Self::showingMSec, &Self::hidingMSec, &Self::zoomInMSec, &Self::zoomOutMSec, &Self::boltAction,
            &Self::reloading, &Self::velocity, &Self::aim, &Self::pellets, &Self::shortRange, &Self::mediumRange,
            &Self::longRange, &Self::mediumDamage, &Self::longDamage, &Self::beyondDamage, &Self::head, &Self::nuts,
            &Self::limbs, &Self::penetration, &Self::spread, &Self::hipSpread, &Self::cone, &Self::grenade>();
}

ENGINE_DESCRIBE(GrenadeTuning) {
  using Self = GrenadeTuning;
  is.Fields<&Self::cooldownMSec, &Self::swingMSec, &Self::releaseMSec, &Self::flightVelocity, &Self::blows,
            &Self::blowsIntervalMSec, &Self::stopsOnGround, &Self::lifeMSec>();
}

ENGINE_DESCRIBE(KillstreakTuning) {
  using Self = KillstreakTuning;
  is.Fields<&Self::sentAs, &Self::unit, &Self::endsWithOwner, &Self::seconds, &Self::teamLimit, &Self::gun,
            &Self::unitGun, &Self::moveSpeed, &Self::turnSpeed, &Self::aimSpeed, &Self::maxTurn, &Self::projectileSpeed,
            &Self::reach, &Self::intervalMSec, &Self::blastDamage, &Self::blastRadius>();
}

ENGINE_DESCRIBE(FighterTuning) {
  using Self = FighterTuning;
  is.Fields<&Self::health, &Self::armour, &Self::walk, &Self::crouch, &Self::run, &Self::sprint, &Self::jump,
            &Self::jumpSpread, &Self::defaultWeapons>();
}

ENGINE_DESCRIBE(BotTuning::Stretch) {
  is.Fields<&Stretch::from, &Stretch::to, &Stretch::level>();
}

ENGINE_DESCRIBE(BotTuning) {
  using Self = BotTuning;
  is.Fields<&Self::weak, &Self::strong, &Self::skills, &Self::slotWeights, &Self::killstreaks, &Self::names,
            &Self::clanTags>();
}

ENGINE_DESCRIBE(Tuning) {
  is.Fields<&Tuning::flight, &Tuning::bomblets, &Tuning::killstreaks, &Tuning::fighter, &Tuning::rewards,
            &Tuning::levels, &Tuning::bots>();
}

namespace {

const Json& TuningDocument() {
  static const Json document = [] {
    std::string text;
    if (!Resources::ReadText("Config/Battle", text)) throw std::runtime_error("Config/Battle is missing");
    return Json::ParseAuthored(text);
  }();
  return document;
}

// Combines several rows of the table into one. Each row overrides the values of those before it.
template <class Row>
Row Layered(const Json& table, std::initializer_list<std::string_view> rows) {
  Row row;
  for (const std::string_view name : rows) {
    if (table.Has(name)) ReadJson(table[name], TypeOf<Row>(), &row);
  }
  return row;
}

}  // namespace

const Tuning& Tuning::Get() {
  static const Tuning tuning = [] {
    Tuning read;
    ReadJson(TuningDocument(), TypeOf<Tuning>(), &read);
    return read;
  }();
  return tuning;
}

WeaponTuning Tuning::OfWeapon(WeaponType type, std::string_view systemName) {
  return Layered<WeaponTuning>(TuningDocument()["weapons"], {"any", EnumName(type), systemName});
}

GrenadeTuning Tuning::OfGrenade(GrenadeType type) {
  return Layered<GrenadeTuning>(TuningDocument()["grenades"], {"any", EnumName(type)});
}

}  // namespace backend
