#include "backend/battle/fight/Arsenal.h"

#include <algorithm>

#include "backend/battle/BattleTime.h"

using namespace battle;

namespace backend {

WeaponAmmoData Arsenal::Weapon::Rounds() const {
  return {stats.sent.WeaponID, static_cast<int16_t>(loaded), static_cast<int16_t>(reserve)};
}

Arsenal::Arsenal(const Gear& gear, std::optional<uint8_t> slot) {
  for (const WeaponStats& stats : gear.weapons) {
    if (stats.sent.WeaponSlot == slot) _inHand = _weapons.size();
    const int loaded = std::min(stats.sent.MaxLoadedAmmo, stats.sent.MaxReservedAmmo);
    _weapons.push_back({stats, loaded, stats.sent.MaxReservedAmmo - loaded});
  }
  for (const BoosterStats& stats : gear.boosters) _boosters.push_back({stats});
  for (const GrenadeStats& stats : gear.grenades) {
    _grenades.push_back({stats, std::min<int>(stats.sent.MaxCountForSpawn, stats.sent.TotalGrenadesCount)});
  }
}

const Arsenal::Weapon* Arsenal::InSlot(uint8_t slot) const {
  const auto found = std::ranges::find(_weapons, slot, &Weapon::Slot);
  return found != _weapons.end() ? &*found : nullptr;
}

const Arsenal::Weapon* Arsenal::WithID(int id) const {
  const auto found = std::ranges::find(_weapons, id, [](const Weapon& weapon) { return weapon.stats.sent.WeaponID; });
  return found != _weapons.end() ? &*found : nullptr;
}

Arsenal::Weapon* Arsenal::FindBlade() {
  if (_weapons[_inHand].stats.kind.aim == Aim::Blade) return &_weapons[_inHand];
  const auto found = std::ranges::find(_weapons, Aim::Blade, [](const Weapon& held) { return held.stats.kind.aim; });
  return found != _weapons.end() ? &*found : nullptr;
}

bool Arsenal::MayFireReplaced(int now) const {
  return _replacedAt && now - *_replacedAt < BattleTime::kMaxEventDelayMSec;
}

bool Arsenal::IsReceivedTooSoon(uint8_t slot, int now) const {
  constexpr int kJitterMSec = 150;
  const Weapon& gun = InHand();
  return gun.Slot() == slot && gun.stats.kind.aim != Aim::Blade && now < _busyUntil - kJitterMSec;
}

// Records when the gun may fire again. After a long delay, the true time of this shot is unknown. The next shot is then
// accepted whatever its timestamp says.
void Arsenal::NoteShot(int now, int time) {
  Weapon& gun = _weapons[_inHand];
  _busyUntil = std::max(_busyUntil, now) + gun.stats.sent.ShotInterval;
  if (now - time >= BattleTime::kMaxActionAgeMSec) gun.nextShot = time + BattleTime::kEarlyToleranceMSec + 1;
}

Verdict Arsenal::Fire(uint8_t slot, int time) {
  if (Weapon* const blade = FindBlade(); blade && blade->Slot() == slot) {
    const std::optional<int> until = std::exchange(_strokeUntil, std::nullopt);
    if (!until) return Verdict::NoStrike;
    if (blade->killstreak != 0) --blade->loaded;  // a killstreak's blade has a limited number of strokes
    return time <= *until ? Verdict::Fair : Verdict::Void;
  }
  Weapon& gun = _weapons[_inHand];
  if (gun.Slot() != slot) return slot == _justRemoved ? Verdict::Void : Verdict::NotInHand;
  // The client subtracts a round only when it receives the server's event, so it may fire past its magazine. It may
  // also fire during a reload, because aiming cuts the reload short.
  if (gun.loaded == 0 || (_reloading && time < _reloading->until - BattleTime::kEarlyToleranceMSec))
    return Verdict::Void;
  // A shot before the weapon is drawn is no foul, because the client may think that it is ready. This happens after a
  // weapon switch that has cancelled a reload: the server's response makes the client consider the reloading weapon
  // ready, even if the player is already drawing it again.
  if (time < _drawnAt - BattleTime::kEarlyToleranceMSec) return Verdict::Void;
  if (time < gun.nextShot - BattleTime::kEarlyToleranceMSec) return Verdict::TooEarly;
  gun.nextShot = std::max(gun.nextShot, time) + gun.stats.sent.ShotInterval;
  --gun.loaded;
  _reloading.reset();  // the reload has ended, so a weapon switch can no longer undo it
  return Verdict::Fair;
}

Verdict Arsenal::LaunchBlade(bool isQuick, int now) {
  constexpr int kQuickDrawMSec = 300, kMaxStrokeDelayMSec = 700;
  Weapon* const blade = FindBlade();
  if (!blade) return Verdict::NotInHand;
  // `now` is when the request arrived, because requests have no timestamp. Jitter cannot make one arrive too early: the
  // client counts the interval from when it received the response to its previous attack.
  if (now < blade->nextShot - BattleTime::kEarlyToleranceMSec) return Verdict::TooEarly;
  const int interval = blade->stats.sent.ShotInterval;
  blade->nextShot = std::max(blade->nextShot, now) + interval + (isQuick ? kQuickDrawMSec : 0);
  _strokeUntil = now + interval + kMaxStrokeDelayMSec;
  return Verdict::Fair;
}

std::optional<int> Arsenal::Reload(int time) {
  constexpr uint8_t kReloadsRoundByRound = 2;
  Weapon& gun = _weapons[_inHand];
  const WeaponDC& has = gun.stats.sent;
  const int room = has.MaxLoadedAmmo - gun.loaded;
  const int rounds = std::min(has.ReloadingType == kReloadsRoundByRound ? std::min(room, 1) : room, gun.reserve);
  if (rounds <= 0) return std::nullopt;
  // The player may request a reload before the previous one has ended. It then starts when the previous one ends, and a
  // weapon switch undoes both.
  if (!_reloading || time >= _reloading->until - BattleTime::kEarlyToleranceMSec) {
    _reloading = {std::max(time, _reloading ? _reloading->until : time), gun.loaded, gun.reserve};
  }
  _reloading->until += has.ReloadTime;
  gun.loaded += rounds;
  gun.reserve -= rounds;
  return _reloading->until;
}

std::optional<Arsenal::Switch> Arsenal::SwitchTo(uint8_t slot, int time, int now) {
  const Weapon* const next = InSlot(slot);
  if (!next) return std::nullopt;
  if (next == &InHand()) return Switch{.readyAt = std::max(time, _drawnAt)};
  Weapon& last = _weapons[_inHand];
  const int hiding = last.stats.sent.HidingDurationMSec, showing = next->stats.sent.ShowingDurationMSec;
  Switch done{.readyAt = time + hiding + showing};
  if (const auto reloading = std::exchange(_reloading, std::nullopt); reloading && time < reloading->until) {
    last.loaded = reloading->loadedBefore;
    last.reserve = reloading->reserveBefore;
    done.undoneReload = last.Rounds();
  }
  _drawnAt = done.readyAt;
  _busyUntil = now + hiding + showing;
  ForgiveStroke();
  _inHand = next - _weapons.data();
  // A weapon may fire as soon as it is drawn, even if the interval since its last shot is not over. The client has the
  // same rule, so players can avoid the wait for a slow bolt by switching weapons twice.
  _weapons[_inHand].nextShot = 0;
  return done;
}

std::optional<Arsenal::Switch> Arsenal::HandOver(uint8_t slot, int now) {
  if (InHand().Slot() != slot) _justRemoved = InHand().Slot();
  return SwitchTo(slot, now, now);
}

bool Arsenal::MayDrop(uint8_t slot) const {
  const Weapon* const weapon = InSlot(slot);
  // The weapon of a killstreak does not count here, because the fighter loses it when the killstreak ends.
  const auto ownWeapons = std::ranges::count(_weapons, 0, &Weapon::killstreak);
  return weapon && weapon->stats.kind.aim != Aim::Blade && weapon->killstreak == 0 && ownWeapons > 1;
}

// Allows the next stroke immediately. Called when the fighter changes weapons, because this cancels the current stroke.
void Arsenal::ForgiveStroke() {
  Weapon* const blade = _strokeUntil ? FindBlade() : nullptr;
  if (blade) blade->nextShot = 0;
}

void Arsenal::Draw(int now) {
  ForgiveStroke();
  _reloading.reset();
  _drawnAt = _busyUntil = now + InHand().stats.sent.ShowingDurationMSec;
}

Arsenal::Weapon Arsenal::Remove(uint8_t slot, int now) {
  const uint8_t held = InHand().Slot();
  const auto removed = std::ranges::find(_weapons, slot, &Weapon::Slot);
  Weapon weapon = std::move(*removed);
  _weapons.erase(removed);
  const auto kept = std::ranges::find(_weapons, held, &Weapon::Slot);
  _inHand = kept != _weapons.end() ? kept - _weapons.begin() : 0;
  if (slot == held) Draw(now);
  _justRemoved = slot;
  _justRemovedID = weapon.stats.sent.WeaponID;
  return weapon;
}

void Arsenal::Take(Weapon weapon, int now) {
  const uint8_t held = InHand().Slot(), slot = weapon.Slot();
  if (const Weapon* const replaced = InSlot(slot)) _justRemovedID = replaced->stats.sent.WeaponID;
  std::erase_if(_weapons, [slot](const Weapon& other) { return other.Slot() == slot; });
  _weapons.insert(std::ranges::upper_bound(_weapons, slot, {}, &Weapon::Slot), std::move(weapon));
  const auto kept = std::ranges::find(_weapons, held, &Weapon::Slot);
  _inHand = kept - _weapons.begin();
  if (slot != held) return;
  Draw(now);
  _replacedAt = now;
}

// Sets the counts of loaded and reserved rounds. Also ends a reload of the selected weapon, as the client does when it
// receives new counts.
void Arsenal::SetRounds(int id, int loaded, int reserve) {
  if (InHand().stats.sent.WeaponID == id) _reloading.reset();
  for (Weapon& weapon : _weapons) {
    if (weapon.stats.sent.WeaponID == id) weapon.loaded = loaded, weapon.reserve = reserve;
  }
}

Arsenal::Grenade* Arsenal::GrenadeInSlot(uint8_t slot) {
  const auto found = std::ranges::find(_grenades, slot, [](const Grenade& grenade) { return grenade.stats.slot; });
  return found != _grenades.end() ? &*found : nullptr;
}

const Arsenal::Grenade& Arsenal::Take(const GrenadeStats& grenade) {
  Grenade* held = GrenadeInSlot(grenade.slot);
  if (!held) held = &_grenades.emplace_back();
  const bool isSame = held->stats.sent.GrenadeID == grenade.sent.GrenadeID;
  if (!isSame) *held = {grenade};
  ++held->left;
  ++held->given;
  return *held;
}

const BoosterStats* Arsenal::FindBooster(int id) const {
  const auto found = std::ranges::find(_boosters, id, [](const Booster& booster) { return booster.stats.id; });
  return found != _boosters.end() ? &found->stats : nullptr;
}

ReturnCode Arsenal::UseBooster(int id, const Vitals& missing, int now) {
  const auto booster = std::ranges::find(_boosters, id, [](const Booster& held) { return held.stats.id; });
  if (booster == _boosters.end()) return ReturnCode::BoosterIsNull;
  BoosterStats& stats = booster->stats;
  if (stats.charges <= 0) return ReturnCode::BoosterLoadedAmmoIsZero;
  if (now < booster->readyAt - BattleTime::kEarlyToleranceMSec) return ReturnCode::BoosterIsInCooldown;
  if (missing.health <= 0 && (stats.armour == 0 || missing.armour <= 0)) return ReturnCode::CantLaunchBoosterByHPAndAP;
  --stats.charges;
  booster->readyAt = now + stats.cooldownMSec;
  return ReturnCode::Ok;
}

}  // namespace backend
