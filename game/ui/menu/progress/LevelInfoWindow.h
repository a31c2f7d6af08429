#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class CCItem;
class ItemCardView;
class RankBadgeView;
class StepTrack;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The levels, with what each brings and what it opens.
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
  engine::ListOf<ItemCardView> _rewardContainer, _newItemContainer;
  engine::Ref<engine::SceneObject> _newItemPanel;
};
