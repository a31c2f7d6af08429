#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/views/UIHoverControllerV2.h"

class CCItem;
class ItemCardView;
class RankBadgeView;
class StepTrack;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A clickable tile (template "Kit/RewardTile") for an item that a level unlocks.
class LevelInfoNewAvaliableItem : public engine::Component {
 public:
  using Handler = engine::Callback<LevelInfoNewAvaliableItem&>;

  void Fill(CCItem& item, Handler onItemClicked);
  CCItem* ItemModel() const;
  void OnItemClicked() { _onItemClicked(*this); }
  static void Describe(engine::ClassBuilder<LevelInfoNewAvaliableItem>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<CCItem> _itemModel;
  Handler _onItemClicked;
};

// The tooltip of a LevelInfoNewAvaliableItem.
class LevelInfoNewAvailableHoverInfo : public UIHoverControllerV2 {
 public:
  void Fill(LevelInfoNewAvaliableItem& item);
  static void Describe(engine::ClassBuilder<LevelInfoNewAvailableHoverInfo>& is);

 private:
  engine::Ref<engine::LocalisedText> _localizeName, _rarity, _kind;
  engine::Ref<engine::Image> _itemType;
};

// All levels with their rewards and the items that they unlock.
class LevelInfoWindow : public WindowBaseV2 {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<LevelInfoWindow>& is);

 private:
  void FillUserRank();
  void FillLevels();
  void OnItemClicked(int index);

  engine::Ref<RankBadgeView> _rank;
  engine::Ref<engine::Image> _expSlider;
  engine::Ref<engine::Text> _expLabel;
  engine::Ref<StepTrack> _levels;
  engine::Ref<engine::LocalisedText> _levelParams;
  engine::ListOf<ItemCardView> _rewardContainer;
  engine::ListOf<LevelInfoNewAvaliableItem> _newItemContainer;
  engine::Ref<LevelInfoNewAvailableHoverInfo> _itemInfo;
  engine::Ref<engine::SceneObject> _newItemPanel;
};
