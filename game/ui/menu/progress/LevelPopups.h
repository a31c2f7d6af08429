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

// A rank's badge with its number and name.
class RankBadgeView : public engine::Component {
 public:
  void Fill(int level);
  static void Describe(engine::ClassBuilder<RankBadgeView>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Text> _level;
  engine::Ref<engine::LocalisedText> _rank;  // may be missing
};

// The moment of a new level: its badge takes the place of the one before. A click anywhere skips the movement.
class NewLevelVideoPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewLevelVideoPopup;
  static constexpr const char* SHOWED_LEVEL_UP_ADS = "SHOWED_LEVEL_UP_ADS";

  void Show(int newLevel, bool showAds);
  void OnButtonClicked();  // with an advert
  void OnFreeBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<NewLevelVideoPopupV2>& is);

 private:
  engine::Ref<RankBadgeView> _prevRank, _rank;
  engine::Ref<engine::SceneObject> _confirmBtn, _confirmFreeBtn;
  bool _isPlaying = true;
};

// What a level brings. Its button confirms the level; when the servers have answered, the next one that waits follows.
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

// The items that new levels have opened.
class NewAvailableEquipmentPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewAvailableEquipmentPopup;

  // One level's items by their kinds, in the catalogue's order. Upgrades are none of their own.
  static std::vector<CCItem*> ItemsOfLevel(int level);

  void Fill(const std::vector<CCItem*>& items);
  void OnConfirmBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<NewAvailableEquipmentPopupV2>& is);

 private:
  engine::ListOf<ItemCardView> _content;
};
