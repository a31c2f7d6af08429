#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "game/core/types/ItemTypes.h"
#include "game/profile/items/Grenade.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class BattleBooster;
class HUDBtnWithPulseAnimationV2;
class IBattlePlayer;
class OnScreenButton_Custom;
namespace engine {
class Graphic;
class Image;
class Text;
}  // namespace engine

// The button of consumable gear: its icon, the number left, and a ring for the cooldown.
class HUDButtonWithRadialProgressBarV2 : public BaseHUDObjectV2 {
 public:
  ENGINE_NESTED_ENUM(ViewState, int32_t, None = -1, Active, Cooldown, Inactive);

  ViewState CurrentViewState() const { return _currentViewState; }
  float CooldownProgress() const;  // the fraction of the ring that is left; 0: ready
  virtual void ResetView();        // hides the button until it is filled again

  static void Describe(engine::ClassBuilder<HUDButtonWithRadialProgressBarV2>& is);

 protected:
  // `cooldownProgress` is 1 when the next item is ready. `isUseful`: whether the item would have an effect now.
  void UpdateViewState(int loadedAmmo, float cooldownProgress, bool isUseful = true);
  void SetCount(int count);
  void SetButtonCompState(bool active);
  void SetButtonGOState(bool active) { _btnObj->SetActive(active); }

  engine::Ref<engine::Image> _icon;

 private:
  void SetViewState(ViewState vs);

  std::vector<engine::Ref<engine::SceneObject>> _viewStates;  // indexed by ViewState
  engine::Ref<engine::SceneObject> _btnObj;
  engine::Ref<engine::Image> _cooldownSprite;
  engine::Ref<engine::Text> _countLabel;
  engine::Ref<OnScreenButton_Custom> _button;
  engine::Color _activeCountColor, _inactiveCountColor = engine::Color::FromBytes(255, 106, 84);
  float _inactiveIconAlpha = 0.4f;
  ViewState _currentViewState = ViewState::None;
};

class HUDGrenadeBtnV2 : public HUDButtonWithRadialProgressBarV2 {
 public:
  struct Carried {
    std::string_view SystemName;
    GrenadeType Type = GrenadeType::Explosive;
    int LoadedGrenadesCount = 0;
    float CooldownProgress = 1;
  };

  GrenadeSlotType Slot() const { return _slot; }
  void Fill(const Carried* grenade);  // null: the slot is empty and the button hidden
  void UpdateCooldown(const Carried& grenade);
  // Shows whether the button throws a grenade, or detonates a remote charge that the player has placed.
  void UpdateRemoteExplosiveBlowState(bool hasReadyToBlow);
  void ResetView() override;

  static void Describe(engine::ClassBuilder<HUDGrenadeBtnV2>& is);

 private:
  GrenadeSlotType _slot = GrenadeSlotType::None;
  engine::Ref<engine::SceneObject> _launchState, _blowState;
};

// The button of the booster. Only enabled while the booster would have an effect. Pulses while the player's health is
// low.
class HUDBoosterBtnV2 : public HUDButtonWithRadialProgressBarV2 {
 public:
  void Init(IBattlePlayer& localPlayer);
  void Fill();  // shows the player's booster; hides the button if he has none
  void Fill(int loadedAmmo, float cooldownProgress, bool isLowHP);
  void SetAnimationState(bool active);  // no effect if no booster is left
  void UpdateTweenScaleFromToValues();
  void ResetView() override;

  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<HUDBoosterBtnV2>& is);

 private:
  engine::Ref<HUDBtnWithPulseAnimationV2> _pulseAnimCtrl;
  engine::Ref<IBattlePlayer> _localPlayer;
  engine::Ref<BattleBooster> _bb;
  int _loadedAmmo = 0;
};
