#pragma once

#include "engine/ui/List.h"
#include "game/profile/items/Medal.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/views/UIHoverControllerV2.h"

class BattleRewardInfoHoverV2;
class SmallNotificationViewV2;
namespace engine {
class Image;
class LocalisedText;
class ScrollView;
}  // namespace engine

// Shows what a medal is for, without selecting it. Hidden for "no medal".
class MedalRewardInfoBtn : public engine::Component {
 public:
  void Init(class Medal& medal);
  class Medal& Medal() const {
    return *_medal;
  }
  void OnClicked();
  static void Describe(engine::ClassBuilder<MedalRewardInfoBtn>& is);

 private:
  engine::Ref<class Medal> _medal;
};

// Shows the achievement that awards the medal, or says that it is the reward of a season.
class MedalRewardInfoHoverV2 : public UIHover {
 public:
  void Fill(const Medal& medalModel);
  static void Describe(engine::ClassBuilder<MedalRewardInfoHoverV2>& is);

 private:
  engine::Ref<BattleRewardInfoHoverV2> _achievementView;
  engine::Ref<engine::SceneObject> _seasonContainer;
};

// Shows the hover above a medal until the next click, or until the list is scrolled.
class MedalRewardsInfoHoverControllerV2 : public UIHoverControllerV2 {
 public:
  void ShowHover(MedalRewardInfoBtn& medalReward);
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<MedalRewardsInfoHoverControllerV2>& is);

 private:
  engine::Ref<engine::ScrollView> _scroll;
};

class MedalScrollViewItemV2 : public engine::Component {
 public:
  void Fill(Medal& medal, engine::Callback<Medal&> onItemClicked);
  Medal* ItemModel() const { return _medal.Get(); }
  void SetSelectedState(bool isSelected) { _selectedState->SetActive(isSelected); }
  void OnItemClicked() { _onItemClicked(*_medal); }
  static void Describe(engine::ClassBuilder<MedalScrollViewItemV2>& is);

 private:
  engine::Ref<engine::Image> _tex;
  engine::Ref<engine::SceneObject> _selectedState;
  engine::Ref<SmallNotificationViewV2> _newNotification;
  engine::Ref<MedalRewardInfoBtn> _infoBtn;
  engine::Ref<Medal> _medal;
  engine::Callback<Medal&> _onItemClicked;
};

// Lets the player select which of his medals the profile shows, or none. The profile applies the selection when this
// window is closed.
class MedalsWindowV2 : public WindowBaseV2 {
 public:
  Medal* Selected() const { return _selected.Get(); }  // null if the player has not selected one
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<MedalsWindowV2>& is);

 private:
  void Fill();
  void OnMedalItemClicked(Medal& clicked);
  void ShowMedal(Medal& medal);

  engine::ListOf<MedalScrollViewItemV2> _grid;
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::LocalisedText> _name, _description;
  engine::Ref<Medal> _selected;
};
