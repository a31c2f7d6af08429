/*
 * Turns the server's records of grenades into battle units, and gives each kind its own look,
 * sound and movement. Two makers are registered with the factory when the program starts. For a
 * record, they choose the flight settings and build the matching class. The base class then
 * handles the flight, while the overrides here keep hold of lingering effects, end them, and move
 * a mine through its jump. CreateControl supplies the separate object that decides on the
 * explosion; it reads the state of the unit, such as whether a mine has jumped.
 */
#include "game/battle/units/grenades/GrenadeBattleUnits.h"

#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "game/assets/effects/FireGrenadeExplosionEffectView.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/BlastEffects.h"
#include "game/battle/units/grenades/GrenadeControls.h"
#include "game/battle/units/grenades/ThrowableViews.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/platform/VibrationController.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/catalogue/ShopManagerUtils.h"
#include "game/profile/items/Grenade.h"

using namespace engine;
using battle::BattleUnitDataContract;
using battle::DestroyReason;

// Missing settings end in an exception rather than in default values, because each client must
// compute the same path. The result refers to the caller's settings, so callers copy it before
// they change anything.
static const ThrowTrajectoryConfig& Known(const ThrowTrajectoryConfig* flight) {
  return flight ? *flight : throw std::runtime_error("The battle server has not told how grenades fly!");
}

// --- Cluster grenades

ClusterExploGBU_Uncontrollable::ClusterExploGBU_Uncontrollable(const BattleUnitDataContract& record, IBattle& battle,
                                                               Parameters parameters)
    : BaseThrowableBU(record, battle, std::move(parameters)),
      _blowCount(BattleUnitsFactory::Required(record.BlowCounts, "BlowCounts")) {}

// A bomblet has no grenade ID, so its flight settings are found by the unit type of the record.
// The launcher is left out of the braces and is therefore empty. The time of explosion may be
// absent here; only CreateControl requires it.
ClusterExploGBUChild_Uncontrollable::ClusterExploGBUChild_Uncontrollable(const BattleUnitDataContract& record,
                                                                         IBattle& battle)
    : BaseThrowableBU(record, battle,
                      {GrenadeType::None, PREFAB_SYSTEM_NAME,
                       Known(BattleServerConfigsController::BattleUnitThrowTrajectoryDataConfig().Get(record.Type))}),
      _timeToBlow(record.TimeToBlow) {}

LoadedBattleUnitInfo ClusterExploGBUChild_Uncontrollable::LoadView() const {
  return PersonModelLoader::LoadBattleUnit(PREFAB_SYSTEM_NAME, -1);
}

// --- Flash grenades

void FlashbangGBU_Uncontrollable::PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const Vec3&, int) {
  constexpr int kVibrationMSec = 50, kVibrationAmplitude = 50;
  VibrationController::Instance().Vibrate(kVibrationMSec, kVibrationAmplitude);
}

// --- Clouds and fires

void LingeringGBU::PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const Vec3&, int) {
  constexpr int kVibrationMSec = 100, kVibrationAmplitude = 100;
  VibrationController::Instance().Vibrate(kVibrationMSec, kVibrationAmplitude);
}

void LingeringGBU::PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer& victim,
                                                                 IBattlePlayer* unitOwner, const Vec3& hitPoint,
                                                                 PlayerHitZone hz, int totalDamage) {
  BlastEffects::ShowOn(victim, unitOwner, hitPoint, hz, totalDamage, false);
}

// Remembers the effect, because it goes on after the explosion and must be stopped later by
// ShowEnd or ReleaseView.
void LingeringGBU::OnEffectLaunched(BaseBattleUnitParticleEffect& effect) {
  _effect = &effect;
}

void LingeringGBU::ShowEnd(DestroyReason) {
  // The exchange empties _effect, so a later ReleaseView finds nothing to stop and does not cut
  // the fading short.
  if (BaseBattleUnitParticleEffect* const effect = std::exchange(_effect, nullptr).Get()) {
    effect->StopParticlesSmoothly();
  }
}

void LingeringGBU::ReleaseView(BattleUnitViewBase& view) {
  // An effect that is still held after this call means that ShowEnd has not taken it.
  BaseThrowableBU::ReleaseView(view);
  if (BaseBattleUnitParticleEffect* const effect = std::exchange(_effect, nullptr).Get())
    effect->StopParticlesForcely();
}

void ToxicGBU_Uncontrollable::ShowEnd(DestroyReason reason) {
  // The sound must be stopped before the base method runs, because that method empties _effect.
  // The cast gives null if there is no effect or it is of another type, and then only the base
  // method acts.
  if (auto* const gas = dynamic_cast<ToxicSmokeParticleEffect*>(_effect.Get())) gas->StopActionAudioSource();
  LingeringGBU::ShowEnd(reason);
}

void FireGBU_Uncontrollable::OnEffectLaunched(BaseBattleUnitParticleEffect& effect) {
  // The base method stores the effect, which ShowEnd needs to play the closing sound.
  LingeringGBU::OnEffectLaunched(effect);
  const bool isBottle = SystemName() == "MolotovSoviet" || SystemName() == "MolotovWhiskey";
  if (auto* const fire = dynamic_cast<FireGrenadeExplosionEffectView*>(&effect)) fire->PlayActionAudio(isBottle);
}

// Plays the sound of the fire's end. If smoke has extinguished the grenade before it exploded, there was no fire yet.
// The fire is then shown for a moment, so that the player sees it go out.
void FireGBU_Uncontrollable::ShowEnd(DestroyReason reason) {
  const bool isExtinguished = reason == DestroyReason::SuppressedByOtherUnit;
  // LaunchEffect only returns the effect, so it is stored here by hand. OnEffectLaunched is not
  // used, as it would also start the sound of burning.
  if (!_effect && isExtinguished && !IsBlown()) _effect = LaunchEffect(CurrentPosition(), BlowNormal());
  if (auto* const fire = dynamic_cast<FireGrenadeExplosionEffectView*>(_effect.Get())) {
    isExtinguished ? fire->PlaySuppressingAudio() : fire->PlayFinishingAudio();
  }
  // This comes last because it empties _effect, which the lines above still need.
  LingeringGBU::ShowEnd(reason);
}

// --- Mines

void MineGBU_Uncontrollable::Activate(bool success) {
  // A refusal, a second permission and a mine without a view change nothing. The view is needed
  // for the sound here, and for the curve and speed in CustomUpdateView.
  if (!success || _isJumpAnimationActive || _hasJumped || !View()) return;
  // The flight ends before the start of the jump is recorded, so that the two do not compete for
  // the position.
  StopFlight();
  _jumpStartPos = CurrentPosition();
  _jumpTargetPos = _jumpStartPos + BlowNormal() * JUMP_HEIGHT;
  // Casts a sphere of the mine's own radius over the whole height of the jump, to find whatever
  // would stop its body on the way. It uses the normal of the ground, so it must run before
  // _blowNormal is replaced.
  const RaycastHit ceiling =
      Physics::SphereCast({_jumpStartPos, BlowNormal()}, Flight().Radius, JUMP_HEIGHT, LayersHelper::kMapLayers);
  if (ceiling) {
    constexpr float kMinHeight = 0.05f;
    _jumpTargetPos = ceiling.point;
    // Progress runs from 0 to 1 whatever the height, so a shorter way needs faster progress. With
    // a ceiling at 0.85, the multiplier is 1.7 / 0.85 = 2, and the jump takes half the time. The
    // minimum height prevents a division by zero and limits the multiplier to 34.
    _additionalJumpSpeedMultiplier = JUMP_HEIGHT / std::max(Distance(_jumpStartPos, ceiling.point), kMinHeight);
    // The explosion now happens at the ceiling, so its effect must point away from that surface
    // and no longer away from the ground.
    _blowNormal = ceiling.normal;
  }
  _isJumpAnimationActive = true;
  static_cast<MineGBU_View*>(View())->PlayJumpSound();
}

// Moves the mine along its jump, one step per frame, after the base class has done its own update.
// Activate prepares the values that are used here.
void MineGBU_Uncontrollable::CustomUpdateView() {
  BaseThrowableBU::CustomUpdateView();
  if (!_isJumpAnimationActive || !View()) return;
  constexpr float kProgressToEndJump = 0.95f;
  const auto& view = static_cast<const MineGBU_View&>(*View());
  // With a JumpLerpPower of 2 and no ceiling, progress passes 0.95 after about 0.475 seconds. A
  // multiplier of 2 halves that.
  _jumpLerpProgress += view.JumpLerpPower * _additionalJumpSpeedMultiplier * Time::Delta();
  SetPositionAndRotation(Lerp(_jumpStartPos, _jumpTargetPos, view.JumpCurve.Evaluate(_jumpLerpProgress)), {});
  if (_jumpLerpProgress <= kProgressToEndJump) return;
  // The jump ends a little before full progress, so the mine is set exactly on its target. The
  // control takes this position as the point of the explosion.
  SetPositionAndRotation(_jumpTargetPos, {});
  _isJumpAnimationActive = false;
  // The control waits for this flag before it requests the explosion. It also keeps Activate from
  // starting a second jump.
  _hasJumped = true;
}

// --- Remote charges

void RemoteExploGBU_Uncontrollable::OnMovementHasBeenFinished() {
  // The base class does nothing when the movement ends. A charge whose flight ends goes through
  // the same handling as one that hits an obstacle, but without a hit zone.
  OnHitObstacle(WallHitZone::NONE);
}

// --- Controls

template <class Control, class Unit, class... Args>
static std::unique_ptr<IBattleUnitControllable> ControlOf(const Unit& unit, IBattle& battle, Args... args) {
  // The control keeps references to the unit and the battle, so it must not outlive either of
  // them.
  return std::make_unique<Control>(unit, battle, args...);
}

std::unique_ptr<IBattleUnitControllable> ExplosiveGBU_Uncontrollable::CreateControl() {
  return ControlOf<ExplosiveGBU_Controllable>(*this, Battle());
}
std::unique_ptr<IBattleUnitControllable> ClusterExploGBU_Uncontrollable::CreateControl() {
  return ControlOf<ClusterExploGBU_Controllable>(*this, Battle(), _blowCount);
}
std::unique_ptr<IBattleUnitControllable> ClusterExploGBUChild_Uncontrollable::CreateControl() {
  // The time is required only here, so a bomblet without one can still be built and shown where no
  // control is created.
  return ControlOf<ClusterExploGBUChild_Controllable>(*this, Battle(),
                                                      BattleUnitsFactory::Required(_timeToBlow, "TimeToBlow"));
}
std::unique_ptr<IBattleUnitControllable> FlashbangGBU_Uncontrollable::CreateControl() {
  return ControlOf<FlashbangGBU_Controllable>(*this, Battle());
}
std::unique_ptr<IBattleUnitControllable> SmokeGBU_Uncontrollable::CreateControl() {
  return ControlOf<SmokeGBU_Controllable>(*this, Battle());
}
std::unique_ptr<IBattleUnitControllable> ToxicGBU_Uncontrollable::CreateControl() {
  return ControlOf<ToxicGBU_Controllable>(*this, Battle());
}
std::unique_ptr<IBattleUnitControllable> FireGBU_Uncontrollable::CreateControl() {
  return ControlOf<FireGBU_Controllable>(*this, Battle());
}
std::unique_ptr<IBattleUnitControllable> MineGBU_Uncontrollable::CreateControl() {
  // The unit is passed with its own type, because this control reads HasJumped, which the base
  // class lacks.
  return ControlOf<MineGBU_Controllable>(*this, Battle());
}
std::unique_ptr<IBattleUnitControllable> RemoteExploGBU_Uncontrollable::CreateControl() {
  return ControlOf<RemoteExploGBU_Controllable>(*this, Battle());
}

// --- Creation from the server's records

namespace {

using Record = BattleUnitDataContract;
using ThrownMaker = std::unique_ptr<BattleUnitBase> (*)(const Record&, IBattle&, BaseThrowableBU::Parameters);

// Gives all the constructors one signature, so that the table below can hold them as plain
// function pointers.
template <class Unit>
std::unique_ptr<BattleUnitBase> MakeThrown(const Record& record, IBattle& battle,
                                           BaseThrowableBU::Parameters parameters) {
  return std::make_unique<Unit>(record, battle, std::move(parameters));
}

// A new grenade type needs an entry here, since MakeGrenade looks it up with at(), which throws if
// there is none. GrenadeType::None has no entry, because bomblets have their own maker.
const std::map<GrenadeType, ThrownMaker> kMakersByType{
    {GrenadeType::Explosive, &MakeThrown<ExplosiveGBU_Uncontrollable>},
    {GrenadeType::Flashbang, &MakeThrown<FlashbangGBU_Uncontrollable>},
    {GrenadeType::Smoke, &MakeThrown<SmokeGBU_Uncontrollable>},
    {GrenadeType::Fire, &MakeThrown<FireGBU_Uncontrollable>},
    {GrenadeType::Toxic, &MakeThrown<ToxicGBU_Uncontrollable>},
    {GrenadeType::Mine, &MakeThrown<MineGBU_Uncontrollable>},
    {GrenadeType::RemoteExplosive, &MakeThrown<RemoteExploGBU_Uncontrollable>},
    {GrenadeType::ClusterExplosive, &MakeThrown<ClusterExploGBU_Uncontrollable>}};

// Mines and remote charges come to rest long before they explode, so their flight does not last until the explosion.
int FlightMSecOf(const Record& record, GrenadeType type, const ThrowTrajectoryConfig& flight) {
  // If the record has a delay of 3000 and the settings say 5000, a thrown grenade flies for up to
  // 3000 and a mine for up to 5000. Without a delay in the record, both use 5000.
  const bool isLaid = type == GrenadeType::Mine || type == GrenadeType::RemoteExplosive;
  return isLaid ? flight.SimulationDurationMSec : record.BlowDelayMSec.value_or(flight.SimulationDurationMSec);
}

// The system name of the weapon that fired the grenade. Empty if it was thrown.
std::string LauncherOf(const Record& record, const IBattle& battle) {
  if (!record.IsGrenadeLauncherGrenade.value_or(false) || !record.OwnerActorID) return {};
  // The record names only the owner, so the launcher is taken to be the weapon in the owner's
  // hands at this moment. If any link of this chain is missing, the name stays empty.
  const IBattlePlayer* const owner = battle.GetPlayer(*record.OwnerActorID);
  const IWeaponController* const weapons = owner ? owner->WeaponController() : nullptr;
  const BattleWeapon* const launcher = weapons ? weapons->CurrentWeapon() : nullptr;
  return launcher ? launcher->SystemName : "";
}

std::unique_ptr<BattleUnitBase> MakeGrenade(const Record& record, IBattle& battle) {
  const int16_t id = BattleUnitsFactory::Required(record.GrenadeID, "GrenadeID");
  const std::string systemName = ShopManagerUtils::GetGrenadeSystemName(id);
  // Without a system name no unit is made. A grenade that has a name but no shop item is treated
  // as explosive below.
  if (systemName.empty()) return nullptr;
  const Grenade* const item = FindItem(ShopManager::Instance().Grenades, id);
  const GrenadeType type = item ? item->GrenadeType : GrenadeType::Explosive;
  const auto& flights = BattleServerConfigsController::BattleUnitThrowTrajectoryDataConfig();
  // This is a copy, because the speed and duration of this throw are written into it. The shared
  // settings must stay as they are for later throws.
  ThrowTrajectoryConfig flight =
      Known(record.IsGrenadeLauncherGrenade.value_or(false) ? flights.GetForGrenadeLauncher(type, id)
                                                            : flights.Get(type, id));
  flight.Velocity = BattleUnitsFactory::Required(record.Velocity, "Velocity").Units();
  // The duration from the settings is read before this assignment replaces it.
  flight.SimulationDurationMSec = FlightMSecOf(record, type, flight);
  return kMakersByType.at(type)(record, battle, {type, systemName, flight, LauncherOf(record, battle)});
}

// The array exists only so that its initialisation registers both makers; its values are not used.
[[maybe_unused]] const bool areGrenadesDefined[] = {
    BattleUnitsFactory::Define(BattleUnitType::Grenade, BattleUnitsFactory::Owned::ByPlayer, &MakeGrenade),
    BattleUnitsFactory::Define(BattleUnitType::ClusterExplosiveGrenadeChild, BattleUnitsFactory::Owned::ByPlayer,
                               [](const Record& record, IBattle& battle) -> std::unique_ptr<BattleUnitBase> {
                                 return std::make_unique<ClusterExploGBUChild_Uncontrollable>(record, battle);
                               })};

}  // namespace
