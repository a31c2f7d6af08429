#include "game/battle/units/drops/DroppedWeaponController.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Visual.h"
#include "engine/scene/Template.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/ThirdLookWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/WeaponSettings.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;
using battle::DroppedWeaponDC;

// --- A dropped weapon

ENGINE_DESCRIBE(DropWeaponBehaviour) {}

void DropWeaponBehaviour::Init(DroppedWeaponData dropData, std::string modelName, std::string systemName) {
  _dropData = std::move(dropData);
  _modelName = std::move(modelName);
  _systemName = std::move(systemName);
  const auto* const settings = GetComponent<WeaponSettings>();
  _body = settings ? settings->RigidBody : nullptr;
  _view = GetComponent<ThirdLookWeaponViewController>();
  _stillSteps = _pushes = 0;
}

std::string DropWeaponBehaviour::ToString() const {
  return Format("[DropWeaponBehaviour] ModelName={0}, SystemName={1}, DropData={2}", _modelName, _systemName,
                _dropData ? _dropData->ToString() : "");
}

bool DropWeaponBehaviour::UpdateFall() {
  constexpr float kMinAudibleSpeed = 1.5f;
  if (!_view || !_body || _body->IsSleeping()) return false;
  const float before = std::exchange(_fallSpeed, -_body->Velocity().y);
  if (before > kMinAudibleSpeed && _fallSpeed < before / 2) _view->PlayDropSound();
  ToppleIfStanding();
  return true;
}

// Pushes the weapon over if it has come to rest upright: it collides as a box, which can stand on its sight or its
// muzzle. Weapons that a mode lays out for its players stay upright, because they are easier to recognise so.
void DropWeaponBehaviour::ToppleIfStanding() {
  if (_dropData->DisableDropAcceleration) return;
  constexpr int kMaxPushes = 4;   // there may be no room to fall over, for example between two walls
  constexpr int kStillSteps = 4;  // it may also be slow for a moment, such as at the start of its fall
  constexpr float kMaxSpeed = 0.35f, kMaxTurnSpeed = 1.5f, kMinSlope = 0.7f, kPushSpeed = 6;
  const bool isStill = _body->Velocity().Length() < kMaxSpeed && _body->AngularVelocity().Length() < kMaxTurnSpeed;
  _stillSteps = isStill ? _stillSteps + 1 : 0;
  const Vec3 side = Owner().TransformDirection(Vec3::Right());  // across the weapon, where it is thinnest
  if (_stillSteps < kStillSteps || std::abs(side.y) > kMinSlope || _pushes == kMaxPushes) return;
  ++_pushes;
  _stillSteps = 0;
  _body->SetAngularVelocity(Cross(side.y < 0 ? -side : side, Vec3::Up()).Normalized() * kPushSpeed * _pushes);
}

namespace {

constexpr std::string_view kDroppedSuffix = "_dropped";

// Adds a collider and a rigid body when a weapon is first dropped, because the model in a hand has none.
void GiveBody(WeaponSettings& settings) {
  if (settings.Box && settings.RigidBody) return;
  constexpr float kDrag = 0.2f, kAngularDrag = 0.8f;
  SceneObject& weapon = settings.Owner();
  weapon.SetPosition({});
  weapon.SetRotation({});
  std::optional<Bounds> bounds;
  for (const MeshRenderer* const part : weapon.GetComponentsInChildren<MeshRenderer>()) {
    bounds ? bounds->Encapsulate(part->WorldBounds()) : (void)(bounds = part->WorldBounds());
  }
  settings.Box = &weapon.AddComponent<BoxCollider>();
  if (bounds) settings.Box->SetBox(bounds->center, bounds->extents * 2);
  settings.RigidBody = &weapon.AddComponent<Rigidbody>();
  settings.RigidBody->drag = kDrag;
  settings.RigidBody->angularDrag = kAngularDrag;
  settings.RigidBody->interpolates = true;
  auto* const view = weapon.GetComponent<ThirdLookWeaponViewController>();
  SceneObject* const sound = view ? Templates::Instantiate("Units/DroppedWeapon", &weapon) : nullptr;
  if (sound) view->dropWeaponAudioSource = sound->GetComponent<AudioSource>();
}

void SetPhysicsState(const SceneObject& weapon, bool active) {
  auto* const settings = weapon.GetComponentInChildren<WeaponSettings>(true);
  if (!settings || !settings->RigidBody || !settings->Box) {
    return Log::Error("[DroppedWeaponController.SetPhysicsState] Error! bwi is null! active={0}", active);
  }
  settings->RigidBody->SetEnabled(active);
  settings->RigidBody->SetKinematic(!active);
  settings->Box->SetEnabled(active);
}

}  // namespace

// --- Adding

DroppedWeaponController::DroppedWeaponController(IBattle& battle, const Rules& rules)
    : _battle(battle),
      _rules(rules),
      _maxSqrDistToPickWpn(Configuration::DroppedWeaponPickRadiusInUnits *
                           Configuration::DroppedWeaponPickRadiusInUnits) {}

void DroppedWeaponController::InitDroppedWeaponsFromServerData(const Dictionary& data) {
  for (const auto& [dropID, record] : data) DropWeapon(ReadRecord<DroppedWeaponDC>(record.As<Dictionary>()));
}

void DroppedWeaponController::InitDroppedWeaponsFromServerDataAsync(const Dictionary& data) {
  for (const auto& [dropID, record] : data) _dropsToAdd.push_back(ReadRecord<DroppedWeaponDC>(record.As<Dictionary>()));
}

void DroppedWeaponController::PlaceNext() {
  constexpr float kPauseSeconds = 0.1f;
  if (_dropsToAdd.empty() || Time::RealSinceStart() < _nextAddTime) return;
  _nextAddTime = Time::RealSinceStart() + kPauseSeconds;
  const DroppedWeaponDC next = _dropsToAdd.front();
  _dropsToAdd.erase(_dropsToAdd.begin());
  DropWeapon(next);
}

void DroppedWeaponController::DropWeapon(const DroppedWeaponDC& record) {
  if (const DropWeaponBehaviour* const known = Find(record.DropID)) {
    Log::Error(
        "[DroppedWeaponController.DropWeapon] Dropped wpn with DropID {0} is already exist in list! WpnType={1}. Exist "
        "dropped wpn={2}",
        record.DropID, record.WpnType, known->ToString());
    if (_rules.ignoresKnownDrops) return;
    RemoveDrop(record.DropID);
  }
  Place(DroppedWeaponData(record));
  if (record.OldDropIDToRemove) RemoveDrop(*record.OldDropIDToRemove);
}

void DroppedWeaponController::Place(DroppedWeaponData dropData) {
  const Weapon* const item = FindItem(ShopManager::Instance().Weapons, dropData.WpnID);
  if (!item) {
    return Log::Error("[DroppedWeaponController.DropWeapon] Can't find weapon with type={0} and id={1} in shop!",
                      dropData.WpnType, dropData.WpnID);
  }
  std::string model = item->ModelName;
  LoadedWeaponInfo loaded =
      PersonModelLoader::LoadWeapon(model, dropData.WpnType, nullptr, LayersHelper::DROPPED_WEAPON);
  if (!loaded.object) {
    model = BaseWeapon::GetSystemName(dropData.WpnType);
    loaded = PersonModelLoader::LoadWeapon(model, dropData.WpnType, nullptr, LayersHelper::DROPPED_WEAPON);
  }
  WeaponSettings* const settings =
      loaded.object ? loaded.object->GetComponentInChildren<WeaponSettings>(true) : nullptr;
  if (!settings) {
    ExceptionAnalytic::Instance().AddException("[DroppedWeaponController.DropWeapon] Dropped weapon not found!");
    return;
  }
  SceneObject& weapon = *loaded.object;
  weapon.SetName(weapon.Name() + std::string(kDroppedSuffix));
  weapon.SetActive(true);
  if (loaded.view) {
    loaded.view->ShowWeapon({});
    for (const auto& [type, name] : dropData.Parts) loaded.view->Attach(name, type, LayersHelper::DROPPED_WEAPON);
    loaded.view->RefreshView();
  }
  GiveBody(*settings);
  weapon.SetPosition(dropData.DropTrajectoryData.Origin);
  weapon.SetEulerAngles(dropData.DropTrajectoryData.Rotation);
  SetPhysicsState(weapon, true);
  if (_rules.alwaysTosses || !dropData.DisableDropAcceleration)
    settings->RigidBody->AddRelativeImpulse({0, -3, 3}, {3, 0, 1});
  auto* const known = weapon.GetComponent<DropWeaponBehaviour>();
  DropWeaponBehaviour& drop = known ? *known : weapon.AddComponent<DropWeaponBehaviour>();
  drop.Init(std::move(dropData), model, item->SystemName);
  _droppedWpns.emplace_back(&drop);
  _falling.emplace_back(&drop);
}

// --- Removing

void DroppedWeaponController::RemoveDrop(uint8_t dropID) {
  for (size_t i = 0; i < _droppedWpns.size(); ++i) {
    if (_droppedWpns[i] && _droppedWpns[i]->DropData().DropID == dropID) return RemoveAt(i);
  }
  std::erase_if(_dropsToAdd, [dropID](const DroppedWeaponDC& drop) { return drop.DropID == dropID; });
}

void DroppedWeaponController::RemoveAt(size_t index) {
  const Ref<DropWeaponBehaviour> drop = _droppedWpns[index];
  _droppedWpns.erase(_droppedWpns.begin() + static_cast<ptrdiff_t>(index));
  if (!drop) return;
  std::erase(_falling, drop);
  SceneObject& weapon = drop->Owner();
  if (weapon.Name().ends_with(kDroppedSuffix)) {
    weapon.SetName(weapon.Name().substr(0, weapon.Name().size() - kDroppedSuffix.size()));
  }
  if (auto* const view = weapon.GetComponentInChildren<BaseWeaponViewController>(true)) {
    for (const auto& [type, name] : drop->DropData().Parts) view->Dettach(type);
    view->RefreshView();
  }
  SetPhysicsState(weapon, false);
  PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookWeapon, &weapon, drop->ModelName(), true);
  weapon.SetActive(false);
}

void DroppedWeaponController::Clean() {
  _dropsToAdd.clear();
  while (!_droppedWpns.empty()) RemoveAt(_droppedWpns.size() - 1);
}

// --- Searching

DropWeaponBehaviour* DroppedWeaponController::Find(uint8_t dropID) const {
  for (const Ref<DropWeaponBehaviour>& drop : _droppedWpns) {
    if (drop && drop->DropData().DropID == dropID) return drop.Get();
  }
  return nullptr;
}

DropWeaponBehaviour* DroppedWeaponController::CheckIfPlayerHasNearbyDroppedWeapon(
    const IBattlePlayer& pl, const std::function<bool(const DroppedWeaponData&)>& filter) const {
  DropWeaponBehaviour* nearest = nullptr;
  float best = _maxSqrDistToPickWpn;
  for (const Ref<DropWeaponBehaviour>& drop : _droppedWpns) {
    const float sqrDist = drop ? (drop->Owner().Position() - pl.WorldPosition()).SqrLength() : best;
    if (sqrDist >= best) continue;
    best = sqrDist;
    nearest = drop.Get();
  }
  return nearest && (!filter || filter(nearest->DropData())) ? nearest : nullptr;
}

std::vector<DropWeaponBehaviour*> DroppedWeaponController::CollectDroppedWeaponsInRange(
    const Vec3& position, float sqrDist, const std::function<bool(const DropWeaponBehaviour&)>& filter) const {
  std::vector<DropWeaponBehaviour*> found;
  for (const Ref<DropWeaponBehaviour>& drop : _droppedWpns) {
    if (!drop || (filter && !filter(*drop))) continue;
    if ((drop->Owner().Position() - position).SqrLength() < sqrDist) found.push_back(drop.Get());
  }
  return found;
}

void DroppedWeaponController::UpdateFalls() {
  if (_fallCheckTimer.IsDue()) _falling = _droppedWpns;  // check all weapons, because one that lay still may fall again
  std::erase_if(_falling, [](const Ref<DropWeaponBehaviour>& drop) { return !drop || !drop->UpdateFall(); });
}

void DroppedWeaponController::CustomFixedUpdate() {
  PlaceNext();
  UpdateFalls();
  const IFirstLookBattlePlayer* const player = _battle.LocalPlayer();
  if (!player || !_searchTimer.IsDue()) return;
  for (size_t i = _droppedWpns.size(); _rules.expires && i-- > 0;) {
    const auto endsAt = _droppedWpns[i] ? _droppedWpns[i]->DropData().TimeWhenDropWillDisappear : std::optional(0);
    if (endsAt && *endsAt < BattleTimeMSec()) RemoveAt(i);
  }
  DropWeaponBehaviour* const near = player->IsDead() ? nullptr : CheckIfPlayerHasNearbyDroppedWeapon(*player);
  if (near != _thrownAway.Get()) _thrownAway = nullptr;
  if (near && near != _thrownAway.Get() && TryPickAutomatically(near)) return;
  _targetDroppedWpn = nullptr;
  OnFoundDroppedWeaponEvent(near);
}

// Requests the weapon if the player has none for its slot. Returns false if it is not picked up automatically.
bool DroppedWeaponController::TryPickAutomatically(DropWeaponBehaviour* drop) {
  const IFirstLookBattlePlayer& player = *_battle.LocalPlayer();
  if (!_rules.autoPicks || !Configuration::EnableDroppedWeaponAutoPicking || !player.WeaponController()) return false;
  if (player.WeaponController()->HasSlot(drop->DropData().WpnSlotIndex)) return false;
  if (drop != _targetDroppedWpn.Get() && player.ShotController()->PickDroppedWeapon(*drop)) _targetDroppedWpn = drop;
  return true;
}

bool DroppedWeaponController::NeedToAutoswitchToPickedWeapon(const BattleWeapon& wpnToPick) const {
  if (!_rules.autoPicks) return true;
  const IFirstLookBattlePlayer& player = *_battle.LocalPlayer();
  if (player.IsDead()) return false;
  const IWeaponController& weapons = *player.WeaponController();
  // The new weapon is for the slot of the weapon in hand, and replaces that weapon.
  if (weapons.CurrentWeaponIndex() == wpnToPick.SlotIndex) return true;
  return !player.ShotController()->IsBusyWithAnything() && (wpnToPick.SlotIndex == 0 || !weapons.HasSlot(0));
}
