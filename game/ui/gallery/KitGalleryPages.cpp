/*
 * Fills pages of the gallery with fixed sample data. Each page function loads a template through
 * Gallery::Show, looks up components in it by type or by the name of a part, and fills them, so
 * the template must contain what its function asks for. The table at the end registers the
 * functions during static initialization; they run when their page is opened.
 */
#include "engine/base/Format.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/List.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Text.h"
#include "game/core/types/Currencies.h"
#include "game/ui/gallery/Gallery.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/motion/BaseSideActionMenuV2.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/ButtonWithLimitedAccessV2.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/ItemCharacteristicItemV2.h"
#include "game/uikit/views/ItemPanels.h"
#include "game/uikit/views/MainMenuHeadItemV2.h"
#include "game/uikit/views/PlayerRowView.h"
#include "game/uikit/views/SmallNotificationViewV2.h"
#include "game/uikit/views/SmallPriceViewV2.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

namespace {

// The flag includes hidden objects in the search. The result is dereferenced at once, so the page
// must hold a T.
template <class T>
T& First(const SceneObject& page) {
  return *page.GetComponentInChildren<T>(true);
}

// The list entry holds a pointer to the member of ShopCost to set, so the index must be within
// CurrencyInfo::All(). The other members keep their defaults.
ShopCost PriceIn(int currency, uint32_t amount) {
  ShopCost price;
  price.*CurrencyInfo::All()[currency].amount = amount;
  return price;
}

void ShowControls() {
  const SceneObject& page = Gallery::Show("Gallery/Controls");
  int count = 0;
  // The counter picks from four values, so the template can have at most four badges.
  for (auto* badge : page.GetComponentsInChildren<SmallNotificationViewV2>(true))
    badge->SetCount(std::array{3, 0, 250, 0}[count++]);
  // The count runs on from the badges, and the condition raises it before the other branch reads
  // it. After four badges the first amount is 128 500 and the second 40 * 6 = 240.
  for (auto* amount : page.GetComponentsInChildren<MainMenuHeadItemV2>())
    amount->Fill(count++ == 4 ? 128'500 : 40 * count);
  const auto rows = page.GetComponentsInChildren<ItemCharacteristicItemV2>();
  rows[0]->Fill(12, TextFormat::Percent, true);
  rows[1]->Fill(-5, TextFormat::Meters, true);
  First<MaxUpgradeRankPanelV2>(page).Fill(5);
  First<CurrentItemPanel>(page).Fill("Badger");
  First<SaleOldPriceViewV2>(page).Fill(PriceIn(0, 2400));
  // Index 6 shows real money. The others use their index as the currency, up to 7, with amounts
  // that fall from 12 000 to 6 000, 2 400 and at last 12 000 / 50 = 240.
  FillList<BigPriceViewV2>(*First<BigPriceViewV2>(page).Owner().Parent(), 8, [](int i, BigPriceViewV2& price) {
    i == 6 ? price.FillWithRealCurrency("4.99 €")
           : price.FillWithInGameCurrency(PriceIn(i, 12'000 / (i * i + 1)), false, true);
  });
  auto& locked = First<ButtonWithLimitedAccessV2>(*Templates::FindPart(page, "Clan"));
  locked.FillAccessMinLevel(5);
  locked.SetLockState(true);
}

SceneObject& ShowWindow() {
  struct SampleItem {
    const char *name, *sign;
    ItemRarityType rarity;
    const char* note;
  };
  using enum ItemRarityType;
  static constexpr SampleItem weapons[] = {{"Badger", "class_MACHINE_GUN", COMMON, "Assault rifle"},
                                           {"Wasp", "class_SUB_MACHINE_GUN", COMMON, "Submachine gun"},
                                           {"Boar", "class_SHOT_GUN", RARE, "Shotgun"},
                                           {"Osprey", "class_SNIPER_RIFLE", EPIC, "Sniper rifle"},
                                           {"Mammoth", "class_GATLING_GUN", LEGENDARY, "Heavy"},
                                           {"Salamander", "class_FLAMER", EPIC, "Heavy"},
                                           {"Sparrow", "class_HAND_GUN", COMMON, "Pistol"}};
  static constexpr SampleItem rewards[] = {{"Credits", "IconMoney", COMMON, "1 500"},
                                           {"Gold", "IconGold", EPIC, "25"},
                                           {"Blueprints", "IconBlueprint", RARE, "10"},
                                           {"Experience", "IconExp", COMMON, "320"},
                                           {"Elite chest", "img_ELITE", LEGENDARY, "1"}};
  const auto fill = [](ItemCardView& card, const SampleItem& item) {
    card.Fill(item.name, SpriteAtlasCache::Sign(item.sign), item.rarity, item.note);
  };
  SceneObject& page = Gallery::Show("Gallery/Window");
  First<SmallNotificationViewV2>(page).SetCount(2);
  // Seven weapons repeat over sixteen cards, so card 7 is the Badger again.
  FillList<ItemCardView>(*Templates::FindPart(page, "Cards/Content"), 16, [&](int i, ItemCardView& card) {
    fill(card, weapons[i % std::size(weapons)]);
    card.SetSelected(i == 0);
    card.SetLockedUntil(i == 4 ? 12 : 0);
    // Even cards use currency 0 and odd ones currency 1. The first two cost 0, card 2 costs 2500 *
    // 2 = 5000 and card 3 costs 45 * 3 = 135.
    First<SmallPriceViewV2>(card.Owner()).Fill(PriceIn(i % 2, i < 2 ? 0 : i % 2 ? 45 * i : 2500 * i), false, false);
    First<SmallNotificationViewV2>(card.Owner()).SetCount(i == 1);
  });
  FillList<ItemCardView>(*Templates::FindPart(page, "Rewards"), std::size(rewards),
                         [&](int i, ItemCardView& tile) { fill(tile, rewards[i]); });
  FillList<PlayerRowView>(*Templates::FindPart(page, "Rows/Content"), 14, [](int i, PlayerRowView& row) {
    row.Fill(Format("Ranger_{0:00}", i + 1), i % 3 ? "" : "OWL", ToText(980 - i * 57));
    // The rank falls by 6 a row, from 80 to 2 in row 13. One more row would take it below zero.
    row.SetPicture({SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(80 - i * 6))});
    row.SetHighlighted(i == 2);
  });
  return page;
}

// The table below needs one ShowSigns row for each of these pages, so change both together.
constexpr int kSignPages = 5;

template <int kPage>
void ShowSigns() {
  std::vector<Sprite*> signs;
  for (const auto& sign : Signs::All().Sprites()) signs.push_back(sign.get());
  // The extra 1 takes up the remainder of the division. With 102 signs a share is 20 + 1 = 21, and
  // the last page starts at 84 and shows the remaining 18.
  const int share = static_cast<int>(signs.size()) / kSignPages + 1, first = kPage * share;
  FillList<Text>(Gallery::Show("Gallery/Signs"), std::min<int>(share, signs.size() - first), [&](int i, Text& cell) {
    cell.SetText(signs[first + i]->Name());
    First<Image>(cell.Owner()).SetSprite(signs[first + i]);
  });
}

const Gallery::Pages pages = {
    {"KitControls", &ShowControls},
    {"KitCards", [] { ShowWindow(); }},
    {"KitLists", [] { First<TabStripView>(ShowWindow()).ShowTab(1); }},
    {"KitSideMenu", [] { First<BaseSideActionMenuV2>(Gallery::Show("Gallery/SideMenu")).Show(); }},
    {"KitSigns1", &ShowSigns<0>},
    {"KitSigns2", &ShowSigns<1>},
    {"KitSigns3", &ShowSigns<2>},
    {"KitSigns4", &ShowSigns<3>},
    {"KitSigns5", &ShowSigns<4>},
};

}  // namespace
