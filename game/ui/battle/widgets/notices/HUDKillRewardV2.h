#pragma once

#include <deque>

#include "game/core/types/RewardType.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// One medal on the screen: its sign, and its name, typed in letter by letter.
class BaseHUDKillRewardItemV2 : public BaseHUDObjectV2 {
 public:
  static constexpr float HUDdelayBetweenCharTyping = 0.005f, HUDCentrMedalActivationDuration = 0.5f;  // seconds

  void ImmidiateFill(RewardType type);
  engine::Routine FillWithActivation(RewardType type);  // the sign lands while the name is typed
  engine::Routine SimpleDeactivate(float seconds);      // fades where it stands
  engine::Routine ComplicateDeactivate(float seconds);  // fades on its way out
  virtual void SetDefaultState();                       // hidden, at its place

  static void Describe(engine::ClassBuilder<BaseHUDKillRewardItemV2>& is);

 protected:
  void Slide(float seconds);  // along its object's TweenPositionV2

 private:
  void Activate(RewardType type);
  void FadeOut(float seconds);
  engine::Routine TypingRoutine(std::string translatedText);

  engine::Ref<engine::Image> _graphic;
  engine::Ref<engine::Text> _text;
  engine::Ref<engine::CanvasGroup> _mainWidget;
};

// Brings a further medal in from the side.
class HUDKillRewardRollingItemV2 : public BaseHUDKillRewardItemV2 {
 public:
  engine::Routine Roll(float rollDuration);
  static void Describe(engine::ClassBuilder<HUDKillRewardRollingItemV2>& is);
};

// The one in the middle.
class HUDKillRewardItemV2 : public BaseHUDKillRewardItemV2 {
 public:
  static constexpr float HUDRollDuration = 0.2f;

  engine::Routine RollFill(RewardType type);  // in place of the one that stands there
  void SetDefaultState() override;
  static void Describe(engine::ClassBuilder<HUDKillRewardItemV2>& is);

 private:
  engine::Ref<HUDKillRewardRollingItemV2> _rollingItem;
};

// Shows the medals that the player earns, one after another.
class HUDKillRewardV2 : public BaseHUDObjectV2 {
 public:
  float AnimationInterval = 0.8f;  // seconds for which each stands

  // One that comes while the widget sleeps is shown with the next.
  void Add(RewardType type);

  void OnDisable() override;
  static void Describe(engine::ClassBuilder<HUDKillRewardV2>& is);

 private:
  engine::Routine ShowQueue();

  engine::Ref<HUDKillRewardItemV2> _rewardItem;
  std::deque<RewardType> _medalsQueue;
  bool _isShowing = false;
};
