#pragma once

#include "engine/ui/List.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/uikit/PopupInfoV2.h"

class ItemCardView;
namespace engine {
class Button;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The badge of a player level, with its number and the name of its rank.
class RankBadgeView : public engine::Component {
 public:
  void Fill(int level);
  static void Describe(engine::ClassBuilder<RankBadgeView>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Text> _level;
  engine::Ref<engine::LocalisedText> _rank;  // may be missing
};

// Announces a new level: its badge replaces the previous one. A click anywhere skips the animation.
class NewLevelVideoPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewLevelVideoPopup;
  static constexpr const char* SHOWED_LEVEL_UP_ADS = "SHOWED_LEVEL_UP_ADS";

  void Show(int newLevel, bool showAds);
  void OnButtonClicked();  // shows an advert, then closes
  void OnFreeBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<NewLevelVideoPopupV2>& is);

 private:
  engine::Ref<RankBadgeView> _prevRank, _rank;
  engine::Ref<engine::SceneObject> _confirmBtn, _confirmFreeBtn;
  bool _isPlaying = true;
};

// The rewards of a new level. The button confirms the level; after the reply, the popup shows the next pending one.
class NewLevelPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewLevelPopup;

  void ProcessNewLvlData(const NewLvlSEvent& newLvl);
  const NewLvlSEvent& CurrentNewLvlEvent() const { return _current; }
  void OnButtonClicked();
  void OnCloseBtnClicked() override { OnButtonClicked(); }
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<NewLevelPopupV2>& is);

 private:
  engine::Ref<RankBadgeView> _rank;
  engine::Ref<engine::Text> _localUserNameLabel;
  engine::Ref<engine::Image> _localUserCardSprite;
  engine::ListOf<ItemCardView> _content;
  engine::Ref<engine::Button> _confirmBtn;
  NewLvlSEvent _current;
};

// The items that new levels have unlocked.
class NewAvailableEquipmentPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewAvailableEquipmentPopup;

  // The items that a level unlocks, by type and in the order of the catalogue, without upgrades.
  static std::vector<CCItem*> ItemsOfLevel(int level);

  void Fill(const std::vector<CCItem*>& items);
  void OnConfirmBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<NewAvailableEquipmentPopupV2>& is);

 private:
  engine::ListOf<ItemCardView> _content;
};
