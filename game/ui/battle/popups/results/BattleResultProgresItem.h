#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/modes/score/GameScore.h"

struct RewardData;
struct TotalRewardsValues;
namespace engine {
class Image;
class Text;
class Tween;
}  // namespace engine

// The progress bar between the player's level and the next. When it is first visible, a blue bar grows by the battle's
// experience. Then the yellow bar grows to the same length, and the number with it.
class BattleResultProgresItem : public engine::Component {
 public:
  void Fill(const PlayerBattleStartData& localPlayerBattleStartData, float addExp);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BattleResultProgresItem>& is);

 private:
  void StartAmountChanging();
  engine::Routine AnimateBars();
  void FillBlueSliderValue(int exp);
  void FillYellowSliderValue(int exp);  // also updates the text with the experience
  float FractionOfLevel(int exp) const;
  bool HasNextLevel() const;

  engine::Ref<engine::Image> _curRankImage, _nextRankImage, _blueSlider, _yellowSlider;
  engine::Ref<engine::Text> _curLevelLabel, _nextLevelLabel, _expSliderLabel, _expLvlLabel;
  engine::Ref<engine::Tween> _glowTween;
  engine::Ref<engine::SceneObject> _newLevelGo;

  PlayerBattleStartData _start;
  int _gain = 0;
  bool _hasShownGain = false;
  engine::RoutineHandle _routine;
};

// A progress bar without animation, with the player's experience before and after the battle. The account must already
// contain the battle's reward. All widgets are optional.
class UserLevelPanelInfoViewVosk : public engine::Component {
 public:
  void Fill(const TotalRewardsValues& totalRewardsValues, const RewardData& premiumKoefs);
  static float GetProgress(int minExp, int currentExp, int levelExp);
  static void Describe(engine::ClassBuilder<UserLevelPanelInfoViewVosk>& is);

 private:
  engine::Ref<engine::Image> _previousProgressValue, _currentProgressValue;
  engine::Ref<engine::Text> _totalExperienceText, _experienceText, _rankLevel;
};
