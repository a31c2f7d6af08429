#include "game/battle/units/objects/WornBattleUnits.h"

#include "engine/base/Time.h"
#include "engine/model/HumanBone.h"
#include "engine/model/ModelInstance.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Template.h"
#include "game/animation/rig/PlayerSceleton.h"
#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"

using namespace engine;

// --- Views

ENGINE_DESCRIBE(WornBattleUnitView) {
  using Self = WornBattleUnitView;
  is.Base<BattleUnitViewBase>();
  is.Fields<&Self::_collidersRoot, &Self::_thirdLookLocalPos, &Self::_thirdLookLocalRot, &Self::_firstLookLocalPos,
            &Self::_firstLookLocalRot>();
}

void WornBattleUnitView::AttachTo(SceneObject& container, bool isFirstLook) {
  Owner().SetParent(&container, false);
  Owner().SetLocalPosition(isFirstLook ? _firstLookLocalPos : _thirdLookLocalPos);
  Owner().SetLocalRotation(Quat::Euler(isFirstLook ? _firstLookLocalRot : _thirdLookLocalRot));
}

void WornBattleUnitView::SetDepth(float metres) {
  Owner().SetLocalPosition(_thirdLookLocalPos - Vec3::Up() * metres);
}

void WornBattleUnitView::SetIsLocalPlayers(bool isOwn) {
  Utils::SetLayerRecursively(*_collidersRoot,
                             isOwn ? LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER : LayersHelper::BATTLE_UNIT);
}

ENGINE_DESCRIBE(EnergyShieldBattleUnitView) {
  is.Base<WornBattleUnitView>();
  is.Fields<&EnergyShieldBattleUnitView::_light>();
}

void EnergyShieldBattleUnitView::AttachTo(SceneObject& container, bool isFirstLook) {
  WornBattleUnitView::AttachTo(container, isFirstLook);
  _light->SetActive(!isFirstLook);
}

ENGINE_DESCRIBE(ShieldBattleUnitView) {
  is.Base<WornBattleUnitView>();
  is.Fields<&ShieldBattleUnitView::_shieldBattleUnitBrokenView>();
}

// Attaches the shield to the hand. In the first-person view, its model is too large to be used for hits, so another
// collider represents it.
void ShieldBattleUnitView::AttachTo(SceneObject& container, bool isFirstLook) {
  WornBattleUnitView::AttachTo(container, isFirstLook);
  CollidersRoot()->SetActive(!isFirstLook);
  // Remove the paints, because a spy may have had the pooled model before.
  if (auto* const model = Owner().GetComponentInChildren<ModelInstance>()) model->SetSkin({});
}

void ShieldBattleUnitView::CloneAndShowBrokenShieldView(int layer) const {
  if (!_shieldBattleUnitBrokenView) return;
  const SceneObject& model = *_shieldBattleUnitBrokenView;
  SceneObject& pieces = SceneObject::Clone(model);
  pieces.SetPosition(model.Position());
  pieces.SetRotation(model.Rotation());
  Utils::SetLayerRecursively(pieces, layer);
  pieces.GetComponent<ShieldBattleUnitBrokenView>()->Break();
}

ENGINE_DESCRIBE(ShieldBattleUnitBrokenView) {
  using Self = ShieldBattleUnitBrokenView;
  is.Fields<&Self::_breakExploPower, &Self::_brealExploRadius, &Self::_upwardsModifier,
            &Self::_brokenShieldRigidBodies>();
}

void ShieldBattleUnitBrokenView::Break() {
  Owner().SetActive(true);
  for (const Ref<Rigidbody>& piece : _brokenShieldRigidBodies) {
    piece->SetKinematic(false);
    piece->Explode(_breakExploPower * Time::PhysicsDelta(), Owner().Position(), _brealExploRadius, _upwardsModifier);
  }
  StartRoutine(WaitAndDestroy());
}

Routine ShieldBattleUnitBrokenView::WaitAndDestroy() {
  co_await WaitSeconds(10);
  for (const Ref<Rigidbody>& piece : _brokenShieldRigidBodies) {
    if (piece) SceneObject::Destroy(&piece->Owner());
    co_await WaitSeconds(1);
  }
  SceneObject::Destroy(&Owner());
}

ENGINE_DESCRIBE(ShieldBattleUnitHitColliderForBots) {
  is.Base<BattleUnitHitCollider>();
}

void ShieldBattleUnitHitColliderForBots::Set(BattleUnitViewBase* shield) {
  SetView(shield);
  Owner().SetActive(shield != nullptr);
}

// --- Units

namespace {

// Null if `bearer` has only first-person arms.
const ICharacterContainer* HandsOf(const IBattlePlayer& bearer) {
  return bearer.Body().GetComponentInChildren<ICharacterContainer>(true);
}

class WornBattleUnit : public BattleUnitBase {
 public:
  WornBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, const char* systemName)
      : BattleUnitBase(record, battle),
        _systemName(systemName),
        _armor(BattleUnitsFactory::Required(record.Armor, "Armor")),
        _maxArmor(BattleUnitsFactory::Required(record.MaxArmor, "MaxArmor")) {}

  Vec3 CurrentPosition() const override {
    return UnitOwner() ? UnitOwner()->WorldPosition() : BattleUnitBase::CurrentPosition();
  }

  // Attaches the shield when the bearer has the object to attach it to. For example, the weapon with the shield may not
  // have been raised yet.
  void CustomUpdateView() override {
    BattleUnitViewBase* const view = BattleUnitView();
    if (view && !_isAttached && Attach()) {
      _isAttached = true;
      view->Owner().SetActive(true);
    }
    BattleUnitBase::CustomUpdateView();
  }

 protected:
  // Returns the object that the shield is attached to, or null if it is not available now.
  virtual SceneObject* FindContainer() const = 0;
  virtual void OnAttached() {}

  bool Attach() {
    SceneObject* const container = UnitOwner() ? FindContainer() : nullptr;
    if (!container) return false;
    auto& view = static_cast<WornBattleUnitView&>(*BattleUnitView());
    view.AttachTo(*container, !HandsOf(*UnitOwner()));
    view.SetIsLocalPlayers(UnitOwner()->IsLocalPlayer());
    OnAttached();
    return true;
  }

  LoadedBattleUnitInfo LoadView() const override { return PersonModelLoader::LoadBattleUnit(_systemName, -1); }
  void PrepareView(BattleUnitViewBase& view) override {
    view.SetVitals(0, 0, _armor, _maxArmor);
    _isAttached = Attach();
  }
  bool ActivatesAtOnce() const override { return _isAttached; }

 private:
  const char* const _systemName;
  const float _armor, _maxArmor;
  bool _isAttached = false;
};

class EnergyShieldBattleUnitUncontrollable : public WornBattleUnit {
 public:
  EnergyShieldBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : WornBattleUnit(record, battle, "EnergyShield") {}

  // Lowers the shield while its bearer crouches. Only in the first-person view does the container move with him.
  void CustomUpdateView() override {
    constexpr float kCrouchMetres = 0.45f;
    WornBattleUnit::CustomUpdateView();
    if (!_figure || !BattleUnitView()) return;
    static_cast<WornBattleUnitView&>(*BattleUnitView()).SetDepth(kCrouchMetres * _figure->crouchStateProgress());
  }

 protected:
  SceneObject* FindContainer() const override {
    const ICharacterContainer* const hands = HandsOf(*UnitOwner());
    return hands ? hands->EnergyShieldContainer() : Templates::FindPart(UnitOwner()->Body(), "EnergyShieldContainer");
  }
  void OnAttached() override { _figure = UnitOwner()->Body().GetComponent<ThirdLookPlayerAnimator>(); }

 private:
  Ref<ThirdLookPlayerAnimator> _figure;  // of the bearer; null in the first-person view
};

class ShieldBattleUnitUncontrollable : public WornBattleUnit {
 public:
  ShieldBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : WornBattleUnit(record, battle, "Shield") {}

 protected:
  LoadedBattleUnitInfo LoadView() const override {
    return PersonModelLoader::LoadShieldBattleUnit(
        "Shield", HandsOf(*UnitOwner()) ? LayersHelper::IGNORE_PHYSICS : LayersHelper::WEAPON_CAMERA);
  }

  SceneObject* FindContainer() const override {
    if (const ICharacterContainer* const hands = HandsOf(*UnitOwner())) return hands->ShieldContainer();
    const BattleWeapon* const weapon = UnitOwner()->WeaponController()->CurrentWeapon();
    const auto* const view =
        weapon ? dynamic_cast<FirstLookHandGunShieldViewController*>(weapon->WeaponView()) : nullptr;
    return view ? view->ShieldContainer.Get() : nullptr;
  }

  void OnAttached() override { SetForearmsCovered(true); }
  void ShowEnd(battle::DestroyReason) override {
    constexpr int kMinQuality = 2;
    if (OptionsManager::QualityLevelIndex() < kMinQuality) return;
    static_cast<ShieldBattleUnitView*>(BattleUnitView())->CloneAndShowBrokenShieldView(LayersHelper::SHIELD_PIECE);
  }
  void ReleaseView(BattleUnitViewBase&) override { SetForearmsCovered(false); }

 private:
  // Disables the colliders of the bearer's forearms, which stick out in front of the shield and would be hit instead of
  // it.
  void SetForearmsCovered(bool isCovered) const {
    if (!UnitOwner()) return;
    const SceneObject& body = UnitOwner()->Body();
    if (const auto* const bones = body.GetComponentInChildren<PlayerSceleton>(true)) {
      for (const HumanBone forearm : {HumanBone::LeftLowerArm, HumanBone::RightLowerArm}) {
        const PlayerBone* const bone = (*bones)[forearm];
        if (bone && bone->collider) bone->collider->SetEnabled(!isCovered);
      }
    }
    for (auto* const shield : body.GetComponentsInChildren<ShieldBattleUnitHitColliderForBots>(true)) {
      shield->Set(isCovered ? BattleUnitView() : nullptr);
    }
  }
};

const bool areShieldsDefined[] = {BattleUnitsFactory::Define<ShieldBattleUnitUncontrollable>(
                                      BattleUnitType::Shield, BattleUnitsFactory::Owned::ByPlayer),
                                  BattleUnitsFactory::Define<EnergyShieldBattleUnitUncontrollable>(
                                      BattleUnitType::EnergyShield, BattleUnitsFactory::Owned::ByPlayer)};

}  // namespace
