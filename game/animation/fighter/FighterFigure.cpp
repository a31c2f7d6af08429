/*
 * Builds and animates a fighter, either as a whole figure or as the arms seen in first person. Two
 * state machines share one pose: `_body` moves the legs and trunk, and `_arms` plays the
 * controller of the weapon in hand. OnFrame turns the motion into their parameters; Process, a
 * layer of `_body`, then corrects the feet, advances the arms and fits the hands to the weapon.
 * Actions set triggers or fade to states, and events of the clips finish them, such as the
 * exchange of a weapon or the release of a grenade. Prepare must have run before any of this.
 */
#include "game/animation/fighter/FighterFigure.h"

#include <algorithm>

#include "engine/animation/AnimatorController.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/Visual.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/fighter/WeaponHold.h"
#include "game/animation/weapon/Holds.h"

using namespace engine;

namespace {

// A layer of `_arms`, whereas kSwayLayers are layers of `_body`.
constexpr int kUpperLayer = 1;
constexpr int kSwayLayers[] = {0, 1};  // of the arms: steps and crouching

// Metres a second: below the first he stands; beyond the others the fastest gait is only played faster.
constexpr float kSlowestWalk = 0.15f, kFastestRun = 6, kFastestScurry = 3;
constexpr float kTurnThatNeedsSteps = 45;               // degrees a second
constexpr float kMostLag = 2.6f, kRateOfMuchLag = 160;  // degrees, and a second
constexpr float kReadySeconds = 3, kAimSeconds = 0.16f;
constexpr float kReloadClipSeconds = 2.2f;

const AnimatorName kSpeed = "Speed", kPace = "Pace", kDeltaX = "DeltaX", kDeltaY = "DeltaY", kDeltaZ = "DeltaZ",
                   kIsMove = "IsMove", kCrouch = "Crouch", kIsGrounded = "IsGrounded", kReady = "Ready", kAim = "Aim",
                   kRelaxed = "Relaxed", kShot = "Shot", kReload = "Reload", kChangeWeapon = "ChangeWeapon",
                   kAway = "Away", kBolt = "Bolt";

std::string SkinPath(std::string_view skin, bool isFirstLook) {
  return (isFirstLook ? "Models/Fighters/Arms/" : "Models/Fighters/") + std::string(skin);
}
std::string WeaponPath(std::string_view weapon) {
  return "Models/Weapons/" + std::string(weapon);
}
AnimatorController* ControllerOf(std::string_view name, bool isFirstLook) {
  return Resources::Load<AnimatorController>((isFirstLook ? "Animations/Arms/" : "Animations/Figure/") +
                                             std::string(name));
}

// A skin's name comes from a server, and the fighters' folder also holds their pieces.
bool IsFighter(const std::string& path, bool isFirstLook) {
  const Model* const model = Model::Load(path);
  if (model && model->FindNode(isFirstLook ? "HandPelvis" : "CATRigPelvis") >= 0) return true;
  Log::Error("[FighterFigure] {0} is no fighter", path);
  return false;
}

// Returns null if the model is no fighter or cannot be instantiated.
FighterFigure* Make(std::string_view skin, bool isFirstLook, SceneObject* parent) {
  const std::string model = SkinPath(skin, isFirstLook);
  SceneObject* const object = IsFighter(model, isFirstLook) ? Templates::Instantiate(model, parent) : nullptr;
  return object ? &object->AddComponent<FighterFigure>() : nullptr;
}

// The player's own arms would cast the shadow of a weapon that floats.
void TakeOver(SceneObject& object, int layer, bool isFirstLook) {
  object.SetLayer(layer);
  for (Visual* visual : object.GetComponents<Visual>()) {
    // This can only switch a shadow off: a visual that casts none keeps it that way.
    visual->castsShadow &= !isFirstLook;
    visual->liesInFront = isFirstLook;
  }
  for (SceneObject& child : object.Children()) TakeOver(child, layer, isFirstLook);
}

// The share of the way to its goal that something covers which follows with this delay.
float Following(float delaySeconds, float deltaSeconds) {
  // The result does not depend on the frame rate: two half steps cover as much as a whole one.
  // With a delay of 0.07 s, a frame of 0.016 s covers about 0.2 of the way. The delay must not be
  // 0.
  return 1 - std::exp(-deltaSeconds / delaySeconds);
}

}  // namespace

FighterFigure::FighterFigure() = default;
FighterFigure::~FighterFigure() = default;

FighterFigure* FighterFigure::Create(std::string_view skin, SceneObject* parent) {
  return Make(skin, false, parent);
}
FighterFigure* FighterFigure::CreateArms(std::string_view skin, SceneObject* camera) {
  return Make(skin, true, camera);
}

void FighterFigure::OnCreate() {
  Prepare();
}

// A figure may be dressed and armed while it still sleeps.
void FighterFigure::Prepare() {
  // `_hold` marks a prepared figure, so each public action can call this first at no cost.
  if (_hold) return;
  _model = GetComponent<ModelInstance>();
  _isFirstLook = _model->FindNode("HandPelvis");
  if (_isFirstLook) TakeOver(Owner(), Owner().Layer(), true);
  _body = GetComponent<Animator>();
  if (!_body) _body = &Owner().AddComponent<Animator>();
  _body->keepsState = true;
  _body->SetController(ControllerOf("Body", _isFirstLook));
  Pose& pose = _body->GetPose();
  _arms = std::make_unique<StateMachine>(pose);
  _hold = std::make_unique<WeaponHold>(pose, _isFirstLook);
  for (const std::string side : {"Right", "Left"}) {
    if (_isFirstLook) break;
    // For "Right" this gives "CATRigRLeg", and so the bones "CATRigRLeg1" and "CATRigRLeg2"; the
    // target is "IK_RightFoot".
    const std::string leg = std::string("CATRig") + side[0] + "Leg";
    _legs.push_back({{pose.Require(leg + "1"), pose.Require(leg + "2"), pose.Require(leg + "Ankle"),
                      pose.Require(side + "Ball"), Vec3::Forward()},
                     pose.Require("IK_" + side + "Foot")});
  }
  _limpValue = pose.FindValue("Limp");
  // The first frame then measures no turn from an angle of zero.
  _look = Owner().EulerAngles();
  if (_isFirstLook) _armsRoot = pose.Find("HandPelvis");
  // Process uses `_arms`, `_hold` and the legs, so the layer is added after they are set up.
  _body->AddLayer(this);
  _body->Update(0);
}

// --- what he wears and holds

bool FighterFigure::SetSkin(std::string_view skin) {
  Prepare();
  const std::string model = SkinPath(skin, _isFirstLook);
  if (!IsFighter(model, _isFirstLook) || !_model->SetModel(model, _model->SkinPath())) return false;
  if (_isFirstLook) TakeOver(Owner(), Owner().Layer(), true);
  return true;
}

// Replaces what is worn at a socket; an empty model takes it off. The new object is made before
// the old one is destroyed, so a missing socket or model returns false and leaves the old one on.
bool FighterFigure::PutOn(std::string_view socket, std::string_view model, Ref<SceneObject>& worn) {
  Prepare();
  SceneObject* const place = _model->FindNode(socket);
  SceneObject* const made = place && !model.empty() ? Templates::Instantiate(model, place) : nullptr;
  if (!made && !model.empty()) return false;
  if (made) TakeOver(*made, Owner().Layer(), _isFirstLook);
  SceneObject::DestroyNow(std::exchange(worn, made).Get());
  return true;
}

bool FighterFigure::SetMask(std::string_view model) {
  if (!PutOn("Mask", model, _mask)) return false;
  // The skin's own face gear is hidden as long as a mask is on.
  if (SceneObject* const ownGear = _model->FindNode("Face")) ownGear->SetActive(!_mask);
  return true;
}

bool FighterFigure::SetBackpack(std::string_view model) {
  return PutOn("Backpack", model, _backpack);
}

bool FighterFigure::Hold(std::string_view weapon) {
  // An unknown weapon is refused before the wanted one changes.
  if (!weapon.empty() && !Templates::Load(WeaponPath(weapon))) return false;
  _wantedWeapon = weapon;
  // Without a weapon to put away, or if no clip can play (dead, inactive, no controller), the
  // exchange happens at once. Otherwise the trigger starts it, and GlobalEvent calls TakeWanted at
  // the right moment of the clip. If the old weapon is already going away, the new name is enough:
  // TakeWanted reads it only then, so the last request wins.
  if (!_weapon || _isDead || !IsActiveAndEnabled() || !_arms->Controller()) {
    TakeWanted();
  } else if (!NewestAction().IsName(kAway)) {
    _arms->SetTrigger(kChangeWeapon);
  }
  return true;
}

void FighterFigure::TakeWanted() {
  // Must be read before HoldAtOnce replaces `_weapon`. The first weapon appears without the "Get"
  // clip.
  const bool isExchange = static_cast<bool>(_weapon);
  HoldAtOnce(_wantedWeapon.empty() ? nullptr : Templates::Instantiate(WeaponPath(_wantedWeapon)), _wantedWeapon);
  if (!isExchange) return;
  _arms->Play("Get", kUpperLayer, 0);
  _body->Update(0);
}

// Takes ownership of the weapon and destroys the former one; passing the same object again keeps
// it. Null empties the hands.
void FighterFigure::HoldAtOnce(SceneObject* weapon, std::string_view systemName) {
  Prepare();
  if (_weapon != weapon) SceneObject::DestroyNow(std::exchange(_weapon, weapon).Get());
  SceneObject::DestroyNow(_grenade.Get());
  if (weapon) {
    weapon->SetParent(_model->FindNode(_isFirstLook ? "HandRWeapons" : "CATRigRWeapons"), false);
    weapon->SetLocalPosition({});
    weapon->SetLocalRotation({});
    TakeOver(*weapon, Owner().Layer(), _isFirstLook);
  }
  _hold->SetWeapon(weapon);
  const ::Hold& hold = Holds::Of(systemName);
  _arms->SetController(weapon ? ControllerOf(hold.style, _isFirstLook) : nullptr);
  _arms->SetBool(kBolt, hold.needsBolt);
  _arms->Play(_isRelaxed && !_isFirstLook ? "Menu" : "Idle", kUpperLayer);
  // A step of zero seconds sets the new controller's parameters without moving the aim or the
  // ready time.
  DriveArms(0);
  _body->Update(0);
}

SceneObject* FighterFigure::Muzzle() const {
  return _weapon ? FindBelow(*_weapon, "Dummy_target") : nullptr;
}

// --- what he does

void FighterFigure::Shoot() {
  Prepare();
  _readySeconds = kReadySeconds;
  _arms->SetTrigger(kShot);
  // Alternates between two blows. The counter is shared with Strike, so a mixed series alternates
  // too.
  if (!IsBusy()) _arms->CrossFadeInFixedTime(++_blowCount % 2 ? "Hit1" : "Hit2", 0.06f, kUpperLayer);
}

void FighterFigure::Reload(float seconds) {
  Prepare();
  // A reload of 1.1 s plays the clip at speed 2. The lower limit of 0.1 s prevents a division by
  // zero and caps the speed at 22.
  _arms->SetFloat("ReloadSpeed", kReloadClipSeconds / std::max(seconds, 0.1f));
  _arms->SetTrigger(kReload);
}

void FighterFigure::Throw(std::string_view model) {
  _grenadeModel = model;
  BeginAction("Throw");
}

void FighterFigure::Strike() {
  BeginAction(++_blowCount % 2 ? "QuickHit1" : "QuickHit2");
}

// A change of weapons is not broken off: it would never be finished.
void FighterFigure::BeginAction(AnimatorName state) {
  Prepare();
  if (_isDead || NewestAction().IsName(kAway)) return;
  // A throw that is broken off may never reach OnGrenadeHide, so its grenade is removed here.
  SceneObject::DestroyNow(_grenade.Get());
  _arms->CrossFadeInFixedTime(state, 0.1f, kUpperLayer);
}

AnimatorStateInfo FighterFigure::NewestAction() const {
  // During a transition the goal counts, so a state that is just fading in is already the current
  // action.
  return _arms->IsInTransition(kUpperLayer) ? _arms->NextState(kUpperLayer) : _arms->CurrentState(kUpperLayer);
}

bool FighterFigure::IsBusy() const {
  if (!_arms || !_arms->Controller()) return false;
  const AnimatorStateInfo state = NewestAction();
  // A trigger that is still waiting counts as busy, before its state begins. Looping states, shots
  // and the bolt do not, so firing does not lower the aim.
  return _arms->GetBool(kChangeWeapon) || _arms->GetBool(kReload) ||
         !(state.isLooping || state.IsName(kShot) || state.IsName(kBolt));
}

void FighterFigure::Hit() {
  Prepare();
  _body->SetTrigger("Hit");
}

void FighterFigure::Die() {
  Prepare();
  _isDead = true;
  _body->SetBool("IsDead", true);
  // A dead fighter's arms fire no more throw events, so nothing else would remove the grenade.
  SceneObject::DestroyNow(_grenade.Get());
}

void FighterFigure::Revive() {
  Prepare();
  _isDead = false;
  _body->SetBool("IsDead", false);
  // The new life starts at rest, not with the remaining speed of the old one.
  _velocity = {};
  _readySeconds = 0;
}

// --- a frame

void FighterFigure::OnFrame() {
  if (Time::Delta() <= 0) return;
  DriveLegs(Time::Delta());
  DriveArms(Time::Delta());
}

void FighterFigure::DriveLegs(float deltaSeconds) {
  // In the fighter's own axes, as the gaits are blended by sideways and forward speed. A dead one
  // slows down to zero.
  const Vec3 wanted = _isDead ? Vec3() : Owner().InverseTransformDirection(_motion.velocity);
  _velocity = Lerp(_velocity, wanted, Following(0.07f, deltaSeconds));
  const Vec3 look = Owner().EulerAngles(), before = std::exchange(_look, look);
  // DeltaAngle takes the short way round: from 359 to 1 degree is a turn of 2, not of -358.
  const Vec2 turned{DeltaAngle(before.x, look.x), DeltaAngle(before.y, look.y)};
  _turnRate = Lerp(_turnRate, turned / deltaSeconds, Following(0.1f, deltaSeconds));

  const Vec2 level{_velocity.x, _velocity.z};
  const float speed = level.Length();
  const bool turnsOnTheSpot = std::fabs(_turnRate.y) > kTurnThatNeedsSteps && !_isFirstLook && !_isRelaxed && !_isDead;
  _body->SetFloat(kSpeed, speed);
  // Running at 9 m/s gives 9 / 6 = 1.5; up to 6 m/s the pace stays 1.
  _body->SetFloat(kPace, std::max(1.0f, speed / (_motion.isCrouching ? kFastestScurry : kFastestRun)));
  _body->SetFloat(kDeltaX, level.x);
  _body->SetFloat(kDeltaZ, level.y);
  // On the ground it keeps the value of the fall, which the landing fades from.
  if (!_motion.isGrounded) _body->SetFloat(kDeltaY, _motion.velocity.y);
  // Uses the wanted velocity, not the smoothed one, so that starting and stopping show without
  // delay.
  _body->SetBool(kIsMove, Vec2{wanted.x, wanted.z}.Length() > kSlowestWalk || turnsOnTheSpot);
  _body->SetBool(kCrouch, _motion.isCrouching);
  _body->SetBool(kIsGrounded, _motion.isGrounded);
}

void FighterFigure::DriveArms(float deltaSeconds) {
  _readySeconds = std::max(_readySeconds - deltaSeconds, 0.0f);
  // The goal is 1 or 0. The full way takes 0.16 s, and a busy fighter lowers the weapon even while
  // aiming is requested.
  _aim = MoveTowards(_aim, _motion.isAiming && !IsBusy(), deltaSeconds / kAimSeconds);
  _arms->SetFloat(kAim, SmoothStep(0, 1, _aim));
  _arms->SetBool(kReady, _motion.isAiming || _readySeconds > 0);
  _arms->SetBool(kRelaxed, _isRelaxed);
  // A dead fighter's clips fire no events, except that a weapon change under way may still finish,
  // since it needs GlobalEvent.
  _arms->firesEvents = !_isDead || NewestAction().IsName(kAway);
  if (!_isFirstLook) return;
  // The sights must stay before the eye.
  _body->SetLayerWeight(kSwayLayers[0], Lerp(1, 0.12f, _aim));
  // At full aim the crouching layer is gone, while 0.12 of the steps remains.
  _body->SetLayerWeight(kSwayLayers[1], 1 - _aim);
}

void FighterFigure::Process(Pose& pose, float deltaSeconds) {
  // A blend of two poses of a leg lifts the foot or presses it into the ground; a blend of its two places does not.
  for (const Leg& leg : _legs) leg.limb.Reach(pose, pose.PlaceOf(leg.target), leg.limb.Bend(pose));
  if (_isFirstLook) {
    // The weapon has weight: it trails behind a turn of the view, and leans into it and into a sidestep.
    const auto lag = [](float rate) { return -kMostLag * std::tanh(rate / kRateOfMuchLag); };
    // tanh keeps the lag below 2.6 degrees however fast the view turns: at 160 degrees a second it
    // is about 2. Roll gets 1.4 times the lag of a sideways turn, plus half a degree for each m/s
    // of sidestep.
    const Vec3 trail{lag(_turnRate.x), lag(_turnRate.y), lag(_turnRate.y) * 1.4f - _velocity.x * 0.5f};
    pose.Turn(_armsRoot, Quat::Euler(trail * Lerp(1, 0.08f, _aim)));
  }
  // Must come before the resets below, so that triggers set since the last frame are seen once.
  // The factor keeps the arms in time with the body.
  _arms->Advance(deltaSeconds * _body->speed);
  // What could not be done now is not done later.
  _arms->ResetTrigger(kShot);
  // kChangeWeapon is not reset: a requested exchange waits until it can start.
  _arms->ResetTrigger(kReload);
  // As "Limp" rises to 1, the arms' clips and the hold lose their influence on the pose.
  const float alive = 1 - pose.Value(_limpValue);
  _arms->Apply(alive);
  _hold->Apply(pose, _motion.pitch, alive);
}

void FighterFigure::OnLateFrame() {
  _arms->Tell(Owner());
}

// --- the clips' events

// Where two gaits blend, the same foot may come down twice.
void FighterFigure::FirstStepHandle() {
  if (!std::exchange(_wasLeftStep, true)) OnStep(true);
}
void FighterFigure::SecondStepHandle() {
  // Left, left, right raises OnStep(true) once, then OnStep(false).
  if (std::exchange(_wasLeftStep, false)) OnStep(false);
}

void FighterFigure::GlobalEvent(const std::string& isWeaponUp) {
  // The text "false" marks the moment the old weapon is down; any other text does nothing.
  if (isWeaponUp == "false") TakeWanted();
}

void FighterFigure::OnGrenadeShow() {
  PutOn(_isFirstLook ? "HandLWeapons" : "CATRigLWeapons", _grenadeModel, _grenade);
}

void FighterFigure::OnGrenadeHide() {
  SceneObject::DestroyNow(_grenade.Get());
  const SceneObject* const hand = _model->FindNode(_isFirstLook ? "HandLWeapons" : "CATRigLWeapons");
  // Without a hand node, the throw starts at the figure's own position.
  OnThrown((hand ? *hand : Owner()).Position());
}

void FighterFigure::OnHitEventHandler() {
  OnStruck();
}

ENGINE_DESCRIBE(FighterFigure) {
  is.Base<Component>();
  is.Fields<&FighterFigure::_isRelaxed>();
  is.Methods<&FighterFigure::FirstStepHandle, &FighterFigure::SecondStepHandle, &FighterFigure::GlobalEvent,
             &FighterFigure::OnGrenadeShow, &FighterFigure::OnGrenadeHide, &FighterFigure::OnHitEventHandler>();
}
