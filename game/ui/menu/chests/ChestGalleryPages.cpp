// Gallery pages of the chests.

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/chests/ChestInfoPopupV2.h"
#include "game/ui/menu/chests/ChestOpeningWindowV2.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

using Kind = Reward::Kind;

// The first entry sets no kind, so it keeps the default of Reward, and its id is a currency cast
// to a number. The drop view looks up 1204 among the weapon parts and 120 among the blueprints. An
// id that the catalogue lacks leaves the caption blank or the copy counter hidden.
const ChestResult kFewDrops = {{.id = static_cast<int>(ShopCost::Currency::VCur), .count = 420},
                               {.kind = Kind::Item, .itemType = CCItemType::GRENADE, .id = 2, .count = 4},
                               {.kind = Kind::Item, .itemType = CCItemType::WEAPON_PART, .id = 1204, .count = 1},
                               {.kind = Kind::Blueprint, .itemType = CCItemType::WEAPON, .id = 120, .count = 6}};

// Repeats the four drops `pallets` times, so 5 gives 20 tiles, for which the window has to choose
// its rows and scale.
void ShowOpened(ChestType type, int pallets) {
  ChestResult drops;
  for (int i = 0; i < pallets; ++i) drops.insert(drops.end(), kFewDrops.begin(), kFewDrops.end());
  WindowBaseV2& window = MenuGallery::ShowOnStage(
      WindowType::ChestOpening, SamplePlayer::kNewcomer,
      [&](WindowBaseV2& opening) { dynamic_cast<ChestOpeningWindowV2&>(opening).Fill(type, drops, false); });
  // Jumps to the end of the animation, so that the page shows all drops and the buttons. It has to
  // follow Fill, which sets the time back to 0.
  dynamic_cast<ChestOpeningWindowV2&>(window).OnSkipClicked();
}

void ShowContents() {
  SamplePlayer::SignIn(SamplePlayer::kVeteran);
  const auto& chests = ShopManager::Instance().Chests;
  const auto chest = std::ranges::find(chests, ChestType::RARE, [](const auto& each) { return each->Type; });
  PopupManagerV2::Instance().Show<ChestInfoPopupV2>()->Fill(**chest);
}

const Gallery::Pages chestPages = {
    {"MenuBlackMarket", [] { MenuGallery::ShowWindow(WindowType::BlackMarket, SamplePlayer::kNewcomer); }},
    {"MenuChestOpened", [] { ShowOpened(ChestType::COMMON, 1); }},
    {"MenuChestOpenedMany", [] { ShowOpened(ChestType::RARE_X3, 5); }},
    {"PopupChestContents", &ShowContents},
};

}  // namespace
