#pragma once

#include "engine/ui/List.h"
#include "game/core/types/ItemTypes.h"
#include "game/platform/ADSSource.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

// This folder has the windows that sell, open and describe chests, and the lobby's panel of free chests.

class BigPriceViewV2;
class ChestTimerPanelV2;
class DiscountOrHitViewV2;
class IItemWithDuration;
class InventoryChest;
class ShopChest;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// A chest that is for sale (template "Menu/ChestCard"). The common chest can also be opened by watching an advert, with
// a wait in between.
class BlackMarketChestItemViewV2 : public engine::Component {
 public:
  struct Callbacks {
    engine::Callback<ShopChest&> onBuy, onInfo;
    engine::Callback<> onOpenByVideo;
  };
  void InitCallbacks(Callbacks callbacks) { _callbacks = std::move(callbacks); }
  void Fill(ShopChest& chest);
  ShopChest* ChestModel() const;
  // Shows the button that opens a chest for an advert, or the time until the next one. Null hides both.
  void SetOpenWithVideoChest(InventoryChest* videoChest);

  void OnBuyBtnClicked();
  void OnClickInfo();
  void OnOpenByVideoBtnClicked() { _callbacks.onOpenByVideo(); }
  static void Describe(engine::ClassBuilder<BlackMarketChestItemViewV2>& is);

 private:
  engine::Ref<engine::Image> _chestSprite, _caseBackground;
  engine::Ref<engine::LocalisedText> _nameLocLabel, _descLocLabel, _contentLocLabel;
  engine::Ref<BigPriceViewV2> _priceView;
  engine::Ref<DiscountOrHitViewV2> _salePanelView;
  engine::Ref<engine::SceneObject> _openByVideoBtnGO, _eventGo;
  engine::Ref<ChestTimerPanelV2> _openByVideoTimer;
  engine::Ref<ShopChest> _chest;
  Callbacks _callbacks;
};

// Sells chests. ChestOpeningWindowV2 shows what a bought chest contained.
class BlackMarketWindowV2 : public WindowBaseV2 {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BlackMarketWindowV2>& is);

 private:
  void Fill();
  void FillGrid(const engine::ListOf<BlackMarketChestItemViewV2>& grid, const std::vector<ShopChest*>& chests);
  void UpdateFreeChest();
  void OnBtnInfoClicked(ShopChest& chest);
  void OnOpenByVideoBtnClicked();
  void DurationManager_OnTick(IItemWithDuration& sender);

  engine::ListOf<BlackMarketChestItemViewV2> _grid, _gridX3;  // _grid: the four basic types; _gridX3: all others
  engine::Ref<BlackMarketChestItemViewV2> _freeChest;         // the card that also offers a chest for an advert
};
