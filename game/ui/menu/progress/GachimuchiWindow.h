#pragma once

#include "engine/ui/List.h"
#include "game/progression/gacha/GachaManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/PopupInfoV2.h"

class BigPriceViewV2;
class CharacteristicValueV2;
class ItemCardView;
class SmallNotificationViewV2;
namespace engine {
class Button;
class Image;
class LayoutElement;
class LocalisedText;
class Text;
}  // namespace engine

// The tab of a running gacha (template "Menu/GachaTab").
class GachimuchiTabView : public engine::Component {
 public:
  void Fill(const GachaToSpin& gacha, bool isSelected, engine::Callback<int> itemClicked);
  void OnItemClicked() { _itemClicked(_gacha); }
  static void Describe(engine::ClassBuilder<GachimuchiTabView>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::LocalisedText> _name;
  engine::Ref<engine::SceneObject> _selectedState;
  engine::Ref<SmallNotificationViewV2> _notificationView;
  engine::Callback<int> _itemClicked;
  int _gacha = 0;
};

// A prize of a gacha (template "Menu/GachaPrize").
class GachimuchiRewardItemView : public engine::Component {
 public:
  void Fill(const GachaToSpin& gacha, int index, engine::Callback<int> onItemClicked);
  void SetSelected(bool isSelected) { _selectedState->SetActive(isSelected); }
  void SetHighlight(bool isLit) { _highlight->SetActive(isLit); }
  bool IsReceived() const { return _recievedState->IsActiveSelf(); }
  void OnItemClicked() { _onItemClicked(_index); }
  static void Describe(engine::ClassBuilder<GachimuchiRewardItemView>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<engine::SceneObject> _selectedState, _recievedState, _highlight;
  engine::Ref<engine::Text> _dropRate;  // may be missing
  engine::Callback<int> _onItemClicked;
  int _index = 0;
};

// Moves a highlight over the prizes, faster and faster until the server has replied. Then it slows down and stops at
// the prize that the player has won.
class GachaSpinAnimation : public engine::Component {
 public:
  using Slots = std::vector<engine::Ref<GachimuchiRewardItemView>>;

  void SpinAcrossSlots(Slots slots, engine::Callback<> onCompleted);
  void SetReward(const GachimuchiRewardItemView& slot);
  void Stop();
  void OnDisable() override { Stop(); }
  static void Describe(engine::ClassBuilder<GachaSpinAnimation>& is);

 private:
  engine::Routine SpinProcess();
  void MoveToNext();

  Slots _slots;
  size_t _current = 0;
  std::optional<size_t> _result;
  engine::Callback<> _onCompleted;
};

// Details of the selected prize: type, rarity and, for battle equipment, characteristics.
class SelectedItemView : public engine::Component {
 public:
  void Fill(const Reward& reward);
  static void Describe(engine::ClassBuilder<SelectedItemView>& is);

 private:
  engine::Ref<engine::LocalisedText> _subTypeLocLabel, _rarityView;
  engine::ListOf<CharacteristicValueV2> _characteristics;
};

// The running gachas, where the player spends tickets on prizes.
class GachimuchiWindow : public WindowBaseV2 {
 public:
  void OnSpinClicked();
  void OnInfoClicked();
  bool IsBusy() const override { return _isSpinning; }
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GachimuchiWindow>& is);

 private:
  void RefreshUI();
  void OnGachaTabClicked(int gacha);
  void OnRewardClicked(int index);
  void OnSpun(int id, int index);
  void OnAnimationCompleted();
  static void ShowWon(const Reward& reward);
  engine::Routine ShowTimeLeft();
  std::vector<GachimuchiRewardItemView*> Slots() const;

  engine::ListOf<GachimuchiTabView> _gachasTabGrid;
  engine::ListOf<GachimuchiRewardItemView> _gachaRewardGrid;
  engine::Ref<engine::LocalisedText> _gachaNameLoc, _timer, _dropRate;
  engine::Ref<BigPriceViewV2> _priceView;
  engine::Ref<engine::Button> _chances;
  engine::Ref<ItemCardView> _preview;
  engine::Ref<SelectedItemView> _selectedItemView;
  engine::Ref<engine::SceneObject> _rewardsRecieved;
  engine::Ref<GachaSpinAnimation> _gachaSpinAnimation;
  int _selected = 0;  // id of the selected gacha; 0: none is running
  bool _isSpinning = false;
  std::optional<Reward> _reward;  // the prize to show when the animation ends
};

// All prizes of a gacha with their drop rates.
class GachaInfoPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::GachaInfoPopup;

  void Fill(const GachaToSpin& gacha);
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<GachaInfoPopup>& is);

 private:
  engine::Ref<engine::LocalisedText> _title;
  engine::ListOf<GachimuchiRewardItemView> _content;
};

// A page indicator below the banner. The one of the current page is wider.
class GachaLobbyBannerDots : public engine::Component {
 public:
  void SetActive(bool isActive);
  static void Describe(engine::ClassBuilder<GachaLobbyBannerDots>& is);

 private:
  engine::Ref<engine::SceneObject> _active, _inactive;
  engine::Ref<engine::LayoutElement> _layout;
};

// The lobby's banner, which crossfades through the running gachas.
class GachaLobbyBanner : public engine::Component {
 public:
  void OnClicked();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GachaLobbyBanner>& is);

 private:
  void Fill();
  engine::Routine Rotate();
  engine::Routine Crossfade();
  void ShowFade(float progress);  // progress of the crossfade, 0 to 1

  engine::Ref<engine::SceneObject> _panel, _notificationView;
  engine::Ref<engine::Image> _bannerImage, _fadeImage;
  engine::Ref<engine::LocalisedText> _name, _fadeName;
  engine::ListOf<GachaLobbyBannerDots> _paginationContainer;
  float _rotateInterval = 2, _fadeDuration = 0.5f;
  size_t _currentIndex = 0;
  int _shownId = 0;  // id of the gacha shown; 0: none yet
  engine::RoutineHandle _crossfade;
};
