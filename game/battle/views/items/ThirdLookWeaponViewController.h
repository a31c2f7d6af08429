#pragma once

#include <vector>

#include "game/animation/flow/WeaponViewBinds.h"
#include "game/animation/rig/TransformVersion.h"
#include "game/battle/views/items/BaseWeaponViewController.h"

// A weapon as others see it. The body moves it; by itself it only lies in the right hand, and is there or not.
class ThirdLookWeaponViewController : public BaseWeaponViewController {
 public:
  TransformVersion thirdLookTransformVersion;  // within the hand
  bool IsLeftHandedWeapon = false;
  engine::Ref<engine::AudioSource> dropWeaponAudioSource;

  // --- what of it the fighter's clips may move; either may be none
  engine::Ref<ConstraintBindDeferred> constraint;
  engine::Ref<RenderersVisibleBindContainer> RenderersVisible;
  std::vector<FlowAnimatedBindingData> GetAnimationProperties() const;  // the constraint's comes first
  std::vector<engine::SceneObject*> GetAnimationTransforms() const;     // the model's "dummies", also those that sleep

  // Both call back before they return.
  using BaseWeaponViewController::HideWeapon;
  using BaseWeaponViewController::ShowWeapon;
  void ShowWeapon(Done onShow) override;
  void HideWeapon(Done onHide) override;
  void OnAttachToCharacter(const ICharacterContainer& container) override;
  void ApplyTransformVersion();
  void Inspect() override;
  // For whoever lets it fall, when it hits something.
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

// The player's own, seen over his shoulder: it takes the finer parts.
class TopDownWeaponViewController : public ThirdLookWeaponViewController {
 public:
  float BoltToShotRatio = 0, BoltToReloadRatio = 0;
  std::optional<BoltRatios> FirstLookBoltRatios() const override {
    return BoltRatios{BoltToShotRatio, BoltToReloadRatio};
  }
  void Inspect() override {}  // a whole figure has no clip for it
  static void Describe(engine::ClassBuilder<TopDownWeaponViewController>& is);

 private:
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kFirst; }
};

// One in each hand.
class DoubleHandedWeaponViewController : public ThirdLookWeaponViewController {
 public:
  bool VisualState() const override;
  void SetVisualState(bool isSeen) override;
  using ThirdLookWeaponViewController::HideWeapon;
  using ThirdLookWeaponViewController::ShowWeapon;
  void ShowWeapon(Done onShow) override;
  void HideWeapon(Done onHide) override;  // calls back for each hand
  void OnAttachToCharacter(const ICharacterContainer& container) override;
  void AddToPool() override;

  static void Describe(engine::ClassBuilder<DoubleHandedWeaponViewController>& is);

 private:
  engine::Ref<ThirdLookWeaponViewController> _leftHandView;
};
