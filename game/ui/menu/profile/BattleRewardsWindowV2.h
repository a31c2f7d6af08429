#pragma once

#include <vector>

#include "engine/ui/List.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

namespace engine {
class Graphic;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A medal for achievements in battles (template "Menu/BattleReward").
class BattleRewardScrollViewItemV2 : public engine::Component {
 public:
  // `isLocalReward`: false for other players, who are shown only with the medals that they have.
  void Fill(const Achievement& achievement, bool isLocalReward, engine::Callback<int> onItemClicked);
  void SetSelectedState(bool isSelected) { _selectedState->SetActive(isSelected); }
  int AchievementID() const { return _achievement; }
  void OnItemClicked() { _onItemClicked(_achievement); }
  static void Describe(engine::ClassBuilder<BattleRewardScrollViewItemV2>& is);

 private:
  engine::Ref<engine::Image> _achTex, _progressBar;
  engine::Ref<engine::Graphic> _fog;  // has the colour of the medal's rarity
  engine::Ref<engine::SceneObject> _lockedState, _selectedState;
  engine::Callback<int> _onItemClicked;
  int _achievement = 0;
};

// Describes the selected medal's achievement, with the player's progress.
class BattleRewardInfoHoverV2 : public engine::Component {
 public:
  void Fill(const Achievement& achievement, bool isLocalReward);
  static void Describe(engine::ClassBuilder<BattleRewardInfoHoverV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _nameLabel, _descLocLabel;
  engine::Ref<engine::Text> _progressBarText;
  engine::Ref<engine::Image> _medalTex, _progressBar;
  engine::Ref<engine::SceneObject> _progress, _receivedState;
};

// The medals of a player. For the local player, the next grade of each medal is also shown.
class BattleRewardsWindowV2 : public WindowBaseV2 {
 public:
  static void Open(int userID);

  // Shows the medals of this player. Can be called before the window is shown, or later.
  void FillUser(int userID);
  void OnEnable() override { FillUser(_userID); }
  static void Describe(engine::ClassBuilder<BattleRewardsWindowV2>& is);

 private:
  bool IsLocal() const;
  void Fill(const std::vector<const Achievement*>& medals);
  void OnMedalItemClicked(int achievement);

  engine::ListOf<BattleRewardScrollViewItemV2> _grid;
  engine::Ref<BattleRewardInfoHoverV2> _info;
  engine::Ref<engine::SceneObject> _waiting;
  int _userID = 0;  // 0: the local player
};
