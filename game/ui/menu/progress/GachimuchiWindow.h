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
class Image;
class LayoutElement;
class LocalisedText;
class Text;
}  // namespace engine

// One of the draws that run now: "Menu/GachaTab".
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

// A prize: "Menu/GachaPrize".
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

// A light that runs over the prizes, ever faster, until the server has drawn; then it slows down to what he has won.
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

// Tells about the chosen prize: what it is, and the figures of whatever is used in battles.
class SelectedItemView : public engine::Component {
 public:
  void Fill(const Reward& reward);
  static void Describe(engine::ClassBuilder<SelectedItemView>& is);

 private:
  engine::Ref<engine::LocalisedText> _subTypeLocLabel, _rarityView;
  engine::ListOf<CharacteristicValueV2> _characteristics;
};

// Where tickets are drawn.
class GachimuchiWindow : public WindowBaseV2 {
 public:
  void OnSpinClicked();
  void OnInfoClicked();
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
  engine::Ref<ItemCardView> _preview;
  engine::Ref<SelectedItemView> _selectedItemView;
  engine::Ref<engine::SceneObject> _rewardsRecieved;
  engine::Ref<GachaSpinAnimation> _gachaSpinAnimation;
  int _selected = 0;  // the draw that is shown; 0: none runs
  bool _isSpinning = false;
  std::optional<Reward> _reward;  // that the light has yet to reach
};

// Every prize of a draw, with its chance.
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

// One of the dots below the banner. That of the draw which is shown is long.
class GachaLobbyBannerDots : public engine::Component {
 public:
  void SetActive(bool isActive);
  static void Describe(engine::ClassBuilder<GachaLobbyBannerDots>& is);

 private:
  engine::Ref<engine::SceneObject> _active, _inactive;
  engine::Ref<engine::LayoutElement> _layout;
};

// In the lobby: the draws that run, one after the other. The next one comes in while the last one fades.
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
  void ShowFade(float way);  // 0: nothing of the next one yet

  engine::Ref<engine::SceneObject> _panel, _notificationView;
  engine::Ref<engine::Image> _bannerImage, _fadeImage;
  engine::Ref<engine::LocalisedText> _name, _fadeName;
  engine::ListOf<GachaLobbyBannerDots> _paginationContainer;
  float _rotateInterval = 2, _fadeDuration = 0.5f;
  size_t _currentIndex = 0;
  int _shown = 0;  // the draw; 0: none yet
  engine::RoutineHandle _crossfade;
};
