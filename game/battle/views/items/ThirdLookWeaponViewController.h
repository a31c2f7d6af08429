#pragma once

#include <vector>

#include "game/animation/flow/WeaponViewBinds.h"
#include "game/animation/rig/TransformVersion.h"
#include "game/battle/views/items/BaseWeaponViewController.h"

// A weapon in the hand of a fighter that other players see. The body's animation moves it; the weapon itself can only
// be shown or hidden.
class ThirdLookWeaponViewController : public BaseWeaponViewController {
 public:
  TransformVersion thirdLookTransformVersion;  // relative to the hand
  bool IsLeftHandedWeapon = false;
  engine::Ref<engine::AudioSource> dropWeaponAudioSource;

  // --- Parts that the fighter's clips may animate; both may be null
  engine::Ref<ConstraintBindDeferred> constraint;
  engine::Ref<RenderersVisibleBindContainer> RenderersVisible;
  std::vector<FlowAnimatedBindingData> GetAnimationProperties() const;  // returns the property of `constraint` first
  // The model's objects whose names contain "dummy", including inactive ones.
  std::vector<engine::SceneObject*> GetAnimationTransforms() const;

  // ShowWeapon and HideWeapon call back before they return.
  using BaseWeaponViewController::HideWeapon;
  using BaseWeaponViewController::ShowWeapon;
  void ShowWeapon(Done onShow) override;
  void HideWeapon(Done onHide) override;
  void OnAttachToCharacter(const ICharacterContainer& container) override;
  void ApplyTransformVersion();  // moves the model to its pose in the hand
  void Inspect() override;
  // Call it when the dropped weapon hits something.
  void PlayDropSound() const;

  int GetWeaponLayer() const override;
  static void Describe(engine::ClassBuilder<ThirdLookWeaponViewController>& is);

 protected:
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kThird; }
};

class ThirdLookWeaponWithShieldViewController : public ThirdLookWeaponViewController {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookWeaponWithShieldViewController>& is);
};

// The local player's own weapon in the over-the-shoulder view, with more detailed parts.
class TopDownWeaponViewController : public ThirdLookWeaponViewController {
 public:
  float BoltToShotRatio = 0, BoltToReloadRatio = 0;
  std::optional<BoltRatios> FirstLookBoltRatios() const override {
    return BoltRatios{BoltToShotRatio, BoltToReloadRatio};
  }
  void Inspect() override {}  // there is no such animation for the whole body
  static void Describe(engine::ClassBuilder<TopDownWeaponViewController>& is);

 private:
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kFirst; }
};

// One weapon in each hand.
class DoubleHandedWeaponViewController : public ThirdLookWeaponViewController {
 public:
  bool VisualState() const override;
  void SetVisualState(bool isSeen) override;
  using ThirdLookWeaponViewController::HideWeapon;
  using ThirdLookWeaponViewController::ShowWeapon;
  void ShowWeapon(Done onShow) override;
  void HideWeapon(Done onHide) override;  // calls `onHide` once for each hand
  void OnAttachToCharacter(const ICharacterContainer& container) override;
  void AddToPool() override;

  static void Describe(engine::ClassBuilder<DoubleHandedWeaponViewController>& is);

 private:
  engine::Ref<ThirdLookWeaponViewController> _leftHandView;
};
