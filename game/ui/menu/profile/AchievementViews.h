#pragma once

#include <string>
#include <vector>

#include "engine/ui/List.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/PopupInfoV2.h"

class ItemCardView;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// An achievement with how far the player is, and its reward: "Menu/AchievementRow".
class AchievementsTabItemViewV2 : public engine::Component {
 public:
  void Fill(const Achievement& achievement, engine::Callback<int> onTake);
  void OnTakeRewardClicked() { _onTake(_achievement); }
  static void Describe(engine::ClassBuilder<AchievementsTabItemViewV2>& is);

 private:
  engine::Ref<engine::Image> _icon, _progress;
  engine::Ref<engine::LocalisedText> _name, _description;
  engine::Ref<engine::Text> _value;
  engine::Ref<ItemCardView> _reward;
  engine::Ref<engine::SceneObject> _takeBtn;  // while there is something to take
  engine::Callback<int> _onTake;
  int _achievement = 0;
};

// The rewards that wait when the menu opens. It closes with the last one.
class CompleteAchievementsPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::CompleteAchievmentsPopup;

  void OnCloseBtnClicked() override { Destroy(); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<CompleteAchievementsPopupV2>& is);

 private:
  void Fill();
  void OnGetAchievementRewardBtnClicked(int achievement);

  engine::ListOf<AchievementsTabItemViewV2> _grid;
};

// New medals, one after the other. Each is the player's when he has seen it.
class NewMedalPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewMedalPopup;

  void OnContinueBtnClicked();
  void OnCloseBtnClicked() override { OnContinueBtnClicked(); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<NewMedalPopupV2>& is);

 private:
  void Fill();

  engine::Ref<engine::LocalisedText> _achNameLocLabel, _description;
  engine::Ref<engine::Image> _medalTexture;
  std::vector<int> _queue;  // of achievements
};

// All that the player works towards, and what he has earned.
class AchievementsWindowV2 : public WindowBaseV2 {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<AchievementsWindowV2>& is);

 private:
  void Fill();
  void OnTake(int achievement);

  engine::ListOf<AchievementsTabItemViewV2> _grid, _medals;
};
