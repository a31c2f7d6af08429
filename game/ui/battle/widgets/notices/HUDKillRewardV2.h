#pragma once

#include <deque>

#include "game/core/types/RewardType.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// One medal: its icon and its name, which appears letter by letter.
class BaseHUDKillRewardItemV2 : public BaseHUDObjectV2 {
 public:
  static constexpr float HUDdelayBetweenCharTyping = 0.005f, HUDCentrMedalActivationDuration = 0.5f;  // seconds

  void ImmidiateFill(RewardType type);
  engine::Routine FillWithActivation(RewardType type);  // animates the icon and the name
  engine::Routine SimpleDeactivate(float seconds);      // fades out
  engine::Routine ComplicateDeactivate(float seconds);  // fades out and moves away
  virtual void SetDefaultState();                       // hides the medal

  static void Describe(engine::ClassBuilder<BaseHUDKillRewardItemV2>& is);

 protected:
  void Slide(float seconds);  // plays the object's TweenPositionV2

 private:
  void Activate(RewardType type);
  void FadeOut(float seconds);
  engine::Routine TypingRoutine(std::string translatedText);

  engine::Ref<engine::Image> _graphic;
  engine::Ref<engine::Text> _text;
  engine::Ref<engine::CanvasGroup> _mainWidget;
};

// A medal that moves in from the side, and replaces the one in the centre.
class HUDKillRewardRollingItemV2 : public BaseHUDKillRewardItemV2 {
 public:
  engine::Routine Roll(float rollDuration);
  static void Describe(engine::ClassBuilder<HUDKillRewardRollingItemV2>& is);
};

// The medal in the centre.
class HUDKillRewardItemV2 : public BaseHUDKillRewardItemV2 {
 public:
  static constexpr float HUDRollDuration = 0.2f;

  engine::Routine RollFill(RewardType type);  // replaces the current medal
  void SetDefaultState() override;
  static void Describe(engine::ClassBuilder<HUDKillRewardItemV2>& is);

 private:
  engine::Ref<HUDKillRewardRollingItemV2> _rollingItem;
};

// Shows the player's new medals, one after another.
class HUDKillRewardV2 : public BaseHUDObjectV2 {
 public:
  float AnimationInterval = 0.8f;  // seconds for which each medal is visible

  // Queues a medal. One that is added while the widget is inactive is shown together with the next one.
  void Add(RewardType type);

  void OnDisable() override;
  static void Describe(engine::ClassBuilder<HUDKillRewardV2>& is);

 private:
  engine::Routine ShowQueue();

  engine::Ref<HUDKillRewardItemV2> _rewardItem;
  std::deque<RewardType> _medalsQueue;
  bool _isShowing = false;
};
