/*
 * Finds a shop chest that can contain a given item and shows its picture, name and colour.
 * Initialization asks FindChestWith, which goes through the chests for sale and compares their
 * drops with the item by CanBeDrop. The drops come from DropsOf, a cache shared by all panels,
 * which Preload can fill in advance. The chest found stays in _chest, where a click on the info
 * button picks it up.
 */
#include "game/ui/menu/items/ItemInChestPanel.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/WeaponPart.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

using Drop = ChestInfoParser::FakeChestDrop;

// A drop that does not name an item, but stands for all items of one type and rarity.
struct DropGroup {
  Drop drop;
  CCItemType items;
  bool isBlueprint = false;
};
constexpr DropGroup kDropGroups[] = {
    {Drop::FAKE_WEAPON, CCItemType::WEAPON},
    {Drop::FAKE_BLUEPRINT_WEAPON, CCItemType::WEAPON, true},
    {Drop::FAKE_BLUEPRINT_WEAR, CCItemType::WEAR, true},
    {Drop::FAKE_KILLSTRIKE, CCItemType::KILLSTREAK},
    {Drop::FAKE_BLUEPRINT_KILLSTREAK, CCItemType::KILLSTREAK, true},
    {Drop::FAKE_WEAPON_PART, CCItemType::WEAPON_PART},
    {Drop::FAKE_WEAPON_PART_SKIN, CCItemType::WEAPON_PART},
};

// A drop with the item's own name matches at once. Otherwise it must be a group with the same item
// type, rarity and blueprint flag. For example, FAKE_BLUEPRINT_WEAPON matches a weapon of the
// drop's rarity that has a blueprint, while FAKE_WEAPON matches one without.
bool CanBeDrop(const ChestInfoParser::ParsedItem& drop, const CCItem& item) {
  if (drop.Name == item.Name) return true;
  const auto* const group = std::ranges::find(kDropGroups, drop.DropType, &DropGroup::drop);
  if (group == std::end(kDropGroups) || group->items != item.ItemType() || drop.Rarity != item.RarityType) return false;
  const auto* const part = dynamic_cast<const WeaponPart*>(&item);
  const bool isPaint = part && part->PartType == WeaponPartType::SKIN;
  // For items that are not weapon parts, both sides of the second comparison are false. It
  // separates parts of the type SKIN from other parts, since both groups have the type
  // WEAPON_PART.
  return group->isBlueprint == static_cast<bool>(item.BlueprintRel) &&
         isPaint == (drop.DropType == Drop::FAKE_WEAPON_PART_SKIN);
}

// Returns the possible drops of a chest. They depend on the player's level, so they are cached for each level.
const std::vector<ChestInfoParser::ParsedItem>& DropsOf(ChestType type) {
  static std::map<std::pair<int, ChestType>, std::vector<ChestInfoParser::ParsedItem>> known;
  std::vector<ChestInfoParser::ParsedItem>& drops = known[{LocalUser::Level(), type}];
  // An empty result is not remembered as such: the parser is asked again at the next call. The
  // returned reference stays valid when other entries are added, because a std::map does not move
  // its elements.
  if (drops.empty()) drops = ChestInfoParser::Instance().GetChestItems(type);
  return drops;
}

// The order of ChestsToBuy decides: if several chests can contain the item, the first one wins.
ShopChest* FindChestWith(const CCItem& item) {
  const auto& chests = ShopManager::Instance().Chests;
  for (const ChestType type : ShopManager::ChestsToBuy) {
    const auto chest = std::ranges::find(chests, type, [](const auto& each) { return each->Type; });
    if (chest == chests.end() || !(*chest)->Enabled || !(*chest)->IsShop) continue;
    const auto& drops = DropsOf(type);
    if (std::ranges::any_of(drops, [&](const auto& drop) { return CanBeDrop(drop, item); })) return chest->get();
  }
  return nullptr;
}

}  // namespace

ENGINE_DESCRIBE(ItemInChestPanel) {
  using Self = ItemInChestPanel;
  is.Fields<&Self::_chestIcon, &Self::_chestName, &Self::_chestNameColor>();
  is.Methods<&Self::OnBtnInfoClicked>();
}

// Fills the cache for the current level. After a level change the keys differ, so the next use
// parses the chests again.
void ItemInChestPanel::Preload() {
  for (const ChestType type : ShopManager::ChestsToBuy) DropsOf(type);
}

ChestType ItemInChestPanel::Initialization(const CCItem& item) {
  _chest = FindChestWith(item);
  Owner().SetActive(static_cast<bool>(_chest));
  // _chest is null from here on, so a click does not open the chest of an earlier item.
  if (!_chest) return ChestType::NONE;
  _chestIcon->SetSprite(LookOf(_chest->Type).picture);
  _chestName->SetTerm(BaseChest::GetNameTerm(_chest->Type));
  _chestNameColor->SetColor(UIUtils::GetChestTypeColor(_chest->Type));
  return _chest->Type;
}

void ItemInChestPanel::OnBtnInfoClicked() {
  if (_chest) ItemSources::ShowChest(*_chest);
}
