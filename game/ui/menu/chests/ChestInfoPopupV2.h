#pragma once

#include "engine/ui/List.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/frame/MainMenuHeadV2.h"
#include "game/uikit/PopupInfoV2.h"

class BigPriceViewV2;
class ItemCardView;
class ShopChest;
namespace engine {
class Image;
class LayoutElement;
class LocalisedText;
class Text;
}  // namespace engine

// Lists the possible contents of a chest, and the probability of each rarity. Also shows the player's money, because
// the popup covers the top bar.
class ChestInfoPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ChestInfoPopup;

  static void Show(ChestType type);  // does nothing if the catalogue has no such chest
  void Fill(ShopChest& chest);
  void OnBuyBtnClicked();
  void OnPlusButtonClicked(ShopCost::Currency currency);
  void OnCloseBtnClicked() override { Destroy(); }
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ChestInfoPopupV2>& is);

 private:
  void FillRates(ChestType type);

  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Image> _chestSprite, _canFindTextBackgroundSprite;
  engine::ListOf<ItemCardView> _grid;
  engine::Ref<engine::LayoutElement> _gridView;  // the visible area of the grid
  engine::Ref<engine::Text> _commonRate, _rareRate, _legendaryRate, _supremeRate;
  std::vector<MainMenuHeadV2::Balance> _balances;
  engine::Ref<BigPriceViewV2> _priceView;  // hidden if the chest is not for sale
  engine::Ref<ShopChest> _chest;
};
