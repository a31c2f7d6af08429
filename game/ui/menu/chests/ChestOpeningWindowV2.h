#pragma once

#include <cfloat>
#include <optional>

#include "engine/ui/List.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class BigPriceViewV2;
class ChestOpeningWindowDropItemViewV2;
class ShopChest;
namespace engine {
class LocalisedText;
}  // namespace engine

// Plays the opening of a chest, and reveals its contents one by one. A click reveals all of them. The animation waits
// while a popup is open.
class ChestOpeningWindowV2 : public WindowBaseV2 {
 public:
  struct Opened {
    ChestType type;
    ChestResult drops;
  };
  // Replaces the active window, which returns afterwards. If the menu is closed, or another chest is still being
  // revealed, the result is kept for TakeUnseen instead.
  static void Open(ChestType type, const ChestResult& result, bool forceShowAutoOpened = false);
  static std::optional<Opened> TakeUnseen();  // the next chest that has not been shown yet
  // If the contents are not fully revealed yet, keeps them for TakeUnseen. Call this before the menu closes.
  void KeepUnseen() const;
  void Fill(ChestType type, const ChestResult& result, bool forceShowAutoOpened);
  // `handler` replaces the button's usual action, which returns to the previous window. It is called once.
  void OverrideOnGetSupplyChestRewardBtnClicked(engine::Callback<> handler) { _customHandler = std::move(handler); }

  std::string WindowTitle() const override;
  void OnSkipClicked();
  void OnGetSupplyChestRewardBtnClicked();
  void OnOpenNextChestBtnClicked();

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ChestOpeningWindowV2>& is);

 private:
  void FindNextChest(bool isOffered);
  void FitDrops();
  void ShowAt(float time);  // `time`: seconds since the start of the animation
  void ShowHead(bool isShown);
  float EndTime() const;
  void SetHaze(bool isShown) const;
  void OnBack();

  engine::ListOf<ChestOpeningWindowDropItemViewV2> _grid;
  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Graphic> _glow;
  engine::Ref<engine::SceneObject> _buttons, _skipArea;
  engine::Ref<BigPriceViewV2> _openNextChestBtnPrice;

  ChestType _type = ChestType::COMMON;
  ChestResult _drops;
  engine::Ref<ShopChest> _nextChest;  // the chest that the player can buy and open next, or null
  engine::Callback<> _customHandler;
  // Seconds since the start of the animation, now and at the last update; FLT_MAX: it is over.
  float _time = FLT_MAX, _shownTime = FLT_MAX;
};
