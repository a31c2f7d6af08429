/*
 * Keeps a unit and its view together from loading to the return to the pool. Movement comes either
 * from a Follower, which passes the reports of other clients to the view's interpolator, or from a
 * control on this client. Taking control ends the following, and reports are ignored as long as a
 * control exists. If no model could be loaded, the unit lives on without a view, and movement,
 * damage and removal skip their work on it.
 */
#include "game/battle/units/core/BattleUnitBase.h"

#include "engine/physics/Collider.h"
#include "engine/render/Visual.h"
#include "game/assets/AssetManager.h"
#include "game/assets/RenderController.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/world/motion/NetworkInterpolators.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

// Moves the view according to the movement reports of another client.
class BattleUnitBase::Follower : public Object, public IInterpolatedUnit {
 public:
  Follower(BattleUnitBase& unit, INetworkInterpolator& interpolator) : _unit(unit), _interpolator(&interpolator) {
    // The interpolator belongs to a pooled view and may have served another unit, so it is cleaned
    // before it is bound to this one. It then starts from the pose that the view has now.
    _interpolator->Clean();
    _interpolator->Init(*this);
    _interpolator->StartReceiving(unit._view->Owner().Position(), unit.CurrentRotation());
  }
  ~Follower() override {
    // The reference can be empty by now if the view's interpolator is gone.
    if (!_interpolator) return;
    _interpolator->StopReceiving();
    _interpolator->Clean();
  }
  INetworkInterpolator* Interpolator() const { return _interpolator.Get(); }

  void ProcessInterpolationResults(const Vec3& position, const Vec3& rotation) override {
    _unit.SetPositionAndRotation(position, rotation);
  }

 private:
  BattleUnitBase& _unit;  // the unit that owns this object
  const Ref<INetworkInterpolator> _interpolator;
};

BattleUnitBase::BattleUnitBase(const battle::BattleUnitDataContract& record, IBattle* battle)
    : _unitID(record.UnitID),
      _type(record.Type),
      _ownerActorID(record.OwnerActorID),
      _battle(battle),
      _owner(battle && record.OwnerActorID ? battle->GetPlayer(*record.OwnerActorID) : nullptr) {}

BattleUnitBase::~BattleUnitBase() = default;

std::string BattleUnitBase::ToString() const {
  return Format("[{0}] OwnerActorID={1}, UnitID={2}, Type={3}", TypeName(),
                _ownerActorID ? _ownerActorID->ToString() : "", _unitID, _type);
}

Vec3 BattleUnitBase::CurrentPosition() const {
  return _view ? _view->WorldPosition() : Vec3();
}

// --- Life cycle

namespace {

// Loads the unit's material, if its template has a RenderController. Pooled models keep their material.
void LoadSkin(const BattleUnitViewBase& view) {
  RenderController* const renderers = view.GetComponent<RenderController>();
  if (!renderers) return;
  // The name is copied into the callback because loading may finish after the view reference has
  // become invalid.
  AssetManager::Instance()
      .GetLoader(AssetGroupType::BattleUnitMaterial)
      ->LoadAsync<Material>(view.SystemName, {renderers, [renderers, name = view.SystemName](Material* skin) {
                                                if (skin) return renderers->ApplyMaterial(skin);
                                                Log::Error("Material for battle unit '{0}' is null!", name);
                                              }});
}

// Moves the visible parts from the map's layer to the fighters'. At the lowest quality, the shadows of the map's layer
// are drawn only once. A unit's shadow would remain there after the unit has left.
void SeparateFromMap(const SceneObject& model) {
  for (const Visual* visual : model.GetComponentsInChildren<Visual>(true)) {
    SceneObject& part = visual->Owner();
    const bool isOnMapLayer = part.Layer() == LayersHelper::DEFAULT;
    // Parts with a collider keep their layer, since changing it would change which physics queries
    // hit them.
    if (isOnMapLayer && !part.GetComponent<Collider>()) part.SetLayer(LayersHelper::IGNORE_PHYSICS);
  }
}

}  // namespace

// The order matters. `_view` is set first, because SetPositionAndRotation does nothing without it.
// PrepareView then finds the team and the position in place, and activation comes last, so that a
// half-prepared model is never shown.
void BattleUnitBase::InstantiateAndPrepareView(std::optional<Vec3> position, std::optional<Vec3> rotation) {
  const LoadedBattleUnitInfo loaded = LoadView();
  if (!loaded.view) return;
  if (!loaded.isFromPool) LoadSkin(*loaded.view);
  _model = loaded.object;
  _view = loaded.view;
  _view->BattleUnitID = _unitID;
  _view->UnitType = _type;
  _view->BattleUnitOwner = _owner;
  if (_owner) _view->SetTeam(_owner->Team());
  _view->SetIsDeadFlag(false);
  // The player may have seen this pooled body when its last unit ended. The radar would then show the new unit, too.
  _view->VisibilityInfo = {};
  SetPositionAndRotation(position, rotation);
  PrepareView(*_view);
  SeparateFromMap(*_model);
  _model->SetActive(ActivatesAtOnce());
}

void BattleUnitBase::SetPositionAndRotation(std::optional<Vec3> position, std::optional<Vec3> rotation) {
  // An empty position or rotation leaves that part of the pose as it is.
  if (!_view) return;
  SceneObject& body = _view->Owner();
  if (position) body.SetPosition(*position);
  if (rotation) body.SetEulerAngles(*rotation);
}

Vec3 BattleUnitBase::CurrentRotation() const {
  return _view->Owner().EulerAngles();
}

void BattleUnitBase::ProcessNewPositionAndRotation(const NetworkTransformData& move) {
  // A controlled unit is moved by its control, and reports would pull it back.
  if (!_view || _control) return;
  if (!_follower) {
    auto* const interpolator = _view->GetComponent<INetworkInterpolator>();
    if (!interpolator) return;
    _follower = std::make_unique<Follower>(*this, *interpolator);
  }
  if (INetworkInterpolator* const interpolator = _follower->Interpolator()) interpolator->ReceiveTransform(move);
}

void BattleUnitBase::StopFollowing() {
  _follower = nullptr;
}

void BattleUnitBase::CustomUpdateView() {
  // Following comes first, so that the view's own update works with the position of this frame.
  if (_follower && _follower->Interpolator()) _follower->Interpolator()->UpdateInterpolator(false);
  if (_view) _view->CustomUpdate();
}

void BattleUnitBase::ApplyDamage(int healthDmg, int armorDmg, const BaseCombatUnit* shooter) {
  // Damage to armour alone is enough: 0 and 5 pass, 0 and 0 do not.
  if (!_view || !_view->IsDamageable() || healthDmg + armorDmg < 1) return;
  _view->ApplyDamage(healthDmg, armorDmg);
  if (_control) _control->OnDamaged(shooter);
}

// The end is shown while the view still exists, and control stops in either case. If HasLeft is
// still false, for example while a rocket's smoke remains, the view stays and RemoveUnit has to be
// called later.
void BattleUnitBase::DestroyUnit(battle::DestroyReason reason) {
  if (_view) Log::Guard("BattleUnitBase.ShowEnd", [&] { ShowEnd(reason); });
  LoseControl();
  if (HasLeft()) RemoveUnit();
}

// Control and follower go first, because both work on the view. A second call finds no view and
// returns, so the same model is not put into the pool twice.
void BattleUnitBase::RemoveUnit() {
  LoseControl();
  StopFollowing();
  if (!_view) return;
  _view->SetIsDeadFlag(true);
  Log::Guard("BattleUnitBase.ReleaseView", [&] { ReleaseView(*_view); });
  _model->SetActive(false);
  ReturnModel(*_model, *_view);
  _view = nullptr;
  _model = nullptr;
}

void BattleUnitBase::ReturnModel(SceneObject& model, BattleUnitViewBase& view) {
  PoolWrapper::Instance().AddObjectToPool(GroupKey::BattleUnit, &model, view.SystemName, true);
}

// --- Control

void BattleUnitBase::TakeUnderControl() {
  StopFollowing();
  // An existing control is kept together with its state, such as the number of rockets left. If
  // CreateControl returns null, the unit remains uncontrolled and can follow reports again.
  if (!_control) _control = CreateControl();
}

void BattleUnitBase::LoseControl() {
  _control = nullptr;
}

IBattleRequests* BattleUnitBase::Requests() const {
  // Asked anew for each request and not stored, because the answer changes when the owner leaves
  // or is handed over.
  return _battle && _ownerActorID ? _battle->RequestsOf(*_ownerActorID) : nullptr;
}
