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

// Plays the opening of a chest, and deals out what it gave. A click shows all at once.
class ChestOpeningWindowV2 : public WindowBaseV2 {
 public:
  struct Opened {
    ChestType type;
    ChestResult drops;
  };
  // In place of whatever window is open, which comes back afterwards. Where the menu has gone meanwhile, the next one
  // takes it with TakeUnseen.
  static void Open(ChestType type, const ChestResult& result, bool forceShowAutoOpened = false);
  static std::optional<Opened> TakeUnseen();
  void Fill(ChestType type, const ChestResult& result, bool forceShowAutoOpened);
  // Done by the button in place of going back.
  void OverrideOnGetSupplyChestRewardBtnClicked(engine::Callback<> handler) { _customHandler = std::move(handler); }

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
  void ShowAt(float time);  // since the chest came down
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
  engine::Ref<ShopChest> _nextChest;  // another one of the same kind, for sale
  engine::Callback<> _customHandler;
  float _time = FLT_MAX, _shownTime = FLT_MAX;  // nothing to show before the first chest
};
