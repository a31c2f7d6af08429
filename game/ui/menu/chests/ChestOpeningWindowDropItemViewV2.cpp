/*
 * Displays one reward from an opened chest: its tile, a caption and, for a blueprint, a counter of
 * copies. Fill reads the catalogue once and stores two numbers. ShowCounted redraws the counter
 * from these at each step of the window's animation, so Fill has to come first.
 */
#include "game/ui/menu/chests/ChestOpeningWindowDropItemViewV2.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/records/Reward.h"
#include "game/uikit/controls/BlueprintProgressPanels.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;
using DropView = ChestOpeningWindowDropItemViewV2;

namespace {

// The caption below the item. For weapon parts it includes the weapon's name. Currencies need none.
std::string CaptionOfDrop(const Reward& drop) {
  const auto kind = [](const auto&... words) { return Localisation::Translate(Format(words...)); };
  if (drop.kind == Reward::Kind::Blueprint) return kind("ChestsDrop/type_BLUEPRINT_{0}", drop.itemType);
  if (drop.kind != Reward::Kind::Item) return "";
  if (drop.itemType != CCItemType::WEAPON_PART) return kind("ChestsDrop/type_{0}", drop.itemType);
  // The id may be absent from the catalogue; the caption then stays empty.
  const WeaponPart* const part = ShopManager::Instance().GetItemByID(ShopManager::Instance().WeaponParts, drop.id);
  if (!part) return "";
  const std::string type = kind("ChestsDrop/type_WEAPON_PART_{0}", part->PartType);
  // The tile of a weapon skin already shows the weapon's name, so do not repeat it.
  if (part->AllowedWeapons.empty() || part->PartType == WeaponPartType::SKIN) return type;
  // Names only the first allowed weapon, even if the part fits several.
  return Format("{0}: {1}", Localisation::Translate(part->AllowedWeapons.front()->Name), type);
}

}  // namespace

ENGINE_DESCRIBE(ChestOpeningWindowDropItemViewV2) {
  is.Fields<&DropView::_tile, &DropView::_kind, &DropView::_copies>();
}

void DropView::Fill(const Reward& drop) {
  ShowReward(*_tile, drop);
  _kind->SetText(CaptionOfDrop(drop));
  const Blueprint* const blueprint =
      drop.kind == Reward::Kind::Blueprint ? ShopManager::Instance().GetBlueprintByID(drop.id) : nullptr;
  _localValue = blueprint ? blueprint->CurrentCount() : 0;
  // An item that is already crafted counts towards its next upgrade that is not bought yet, any
  // other towards crafting. A result of 0 hides the counter below, as it does for drops that are
  // not blueprints.
  _maxValue = !blueprint               ? 0
              : blueprint->IsCrafted() ? blueprint->BlueprintsNeededCountToNextNotBuyedUpgrade()
                                       : blueprint->NeededToCraftCount;
  _copies->Owner().SetActive(_maxValue > 0);
}

void DropView::ShowCounted(float part) {
  // Only the owned number grows; the maximum stays fixed. With 7 copies, a part of 0.5 gives 3.5,
  // which is rounded to 4, and a part of 1 gives exactly 7.
  _copies->Fill(static_cast<int>(std::lround(static_cast<float>(_localValue) * part)), _maxValue);
}
