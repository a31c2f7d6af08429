#include "game/profile/items/ChestInfoParser.h"

#include <algorithm>
#include <map>

#include "engine/json/Json.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/assets/AssetManager.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/UtilsItems.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

using Drop = ChestInfoParser::FakeChestDrop;
using ParsedItem = ChestInfoParser::ParsedItem;

constexpr std::string_view RES_ICONS_PATH = "FakeChestDropItems/";

const std::map<Drop, CCItemType> kItemKinds = {
    {Drop::WEAPON, CCItemType::WEAPON},
    {Drop::WEAPON_PART, CCItemType::WEAPON_PART},
    {Drop::WEAR, CCItemType::WEAR},
    {Drop::GRENADE, CCItemType::GRENADE},
    {Drop::BOOSTER, CCItemType::BOOSTER},
    {Drop::KILLSTREAK, CCItemType::KILLSTREAK},
    {Drop::CARD, CCItemType::CARD},
    {Drop::MEDAL, CCItemType::MEDAL},
    {Drop::BLUEPRINT_WEAPON, CCItemType::BLUEPRINT},
    {Drop::BLUEPRINT_WEAR, CCItemType::BLUEPRINT},
    {Drop::BLUEPRINT_KILLSTREAK, CCItemType::BLUEPRINT},
    {Drop::BLUEPRINT_ABILITY, CCItemType::BLUEPRINT},
};

void FillIco(ParsedItem& drop, Ico& ico) {
  drop.Texture = ico.Texture2D();
  drop.Sprite = ico.Sprite();
}

void FillPicture(ParsedItem& drop, const std::string& name) {
  Ico ico(AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons), name);
  FillIco(drop, ico);
}

void FillItem(ParsedItem& drop, CCItem& item) {
  drop.Name = item.Name;
  drop.Rarity = item.RarityType;
  FillIco(drop, item.Ico());
  if (auto* weapon = dynamic_cast<Weapon*>(&item)) {
    drop.Texture = Utils::ParseTextureForWeapon(weapon);
    drop.Sprite = Utils::ParseSpriteForWeapon(weapon);
  } else if (auto* wear = dynamic_cast<Wear*>(&item); wear && Utils::IsStubTexture(drop.Texture.Get())) {
    drop.Texture = Utils::ParseTextureForWear(wear);
    drop.Sprite = Utils::ParseSpriteForWear(wear);
  }
}

void FillBlueprint(ParsedItem& drop, const Blueprint& blueprint) {
  if (blueprint.ContainedItem) return FillItem(drop, *blueprint.ContainedItem);
  drop.Name = Format("Ability/a_{0}_name", blueprint.ContainedItemID);
  FillPicture(drop, Format("Abilities/{0}", blueprint.ContainedItemID));
}

void FillRealItem(ParsedItem& drop) {
  ShopManager& shop = ShopManager::Instance();
  const auto kind = kItemKinds.find(drop.DropType);
  if (kind == kItemKinds.end()) {
    ExceptionAnalytic::Instance().AddException(
        "[ChestInfoParser.Parse(string json)] Cant process FakeDropType={0}. It can be not a real item.",
        drop.DropType);
  } else if (kind->second == CCItemType::BLUEPRINT) {
    if (const Blueprint* blueprint = shop.GetBlueprintByID(drop.ID)) FillBlueprint(drop, *blueprint);
  } else if (CCItem* item = shop.GetItemByID(kind->second, drop.ID)) {
    FillItem(drop, *item);
  }
}

void FillFakeItem(ParsedItem& drop) {
  const Drop type = drop.DropType;
  if (EnumName(type).empty()) {
    return ExceptionAnalytic::Instance().AddException(
        "[ChestInfoParser.Parse(string json)] Cant process FakeDropType={0}. It can be not a fake item.", type);
  }
  const bool hasRarity =
      type >= Drop::FAKE_MASKS && type != Drop::FAKE_KILLSTRIKE && type != Drop::FAKE_BLUEPRINT_KILLSTREAK;
  drop.Name = Format(hasRarity ? "ChestsDrop/name_{0}_{1}" : "ChestsDrop/name_{0}", type, drop.Rarity);
  FillPicture(drop, Format("{0}{1}", RES_ICONS_PATH, type));
}

}  // namespace

bool ChestInfoParser::ParsedItem::IsBlueprint() const {
  const auto kind = kItemKinds.find(DropType);
  return kind != kItemKinds.end() && kind->second == CCItemType::BLUEPRINT;
}

std::string ChestInfoParser::ParsedItem::ToString() const {
  return Format("t:{0} id:{1} ", DropType, ID);
}

void ChestInfoParser::InitLoc(const JSON_CHEST_LOC& locs) {
  _locs = locs.d;
  std::ranges::stable_sort(_locs, {}, &JSON_ChestLoc::l);
}

std::vector<ParsedItem> ChestInfoParser::GetChestItems(ChestType chestType) const {
  const int level = LocalUser::Level();
  const JSON_ChestLoc* fallback = nullptr;
  for (const JSON_ChestLoc& loc : _locs) {
    if (loc.t != static_cast<int>(chestType)) continue;
    if (loc.l <= level && level <= loc.lm) return Parse(loc.i);
    if (!fallback && loc.l == 0 && loc.lm == 0) fallback = &loc;
  }
  return fallback ? Parse(fallback->i) : std::vector<ParsedItem>();
}

std::vector<ParsedItem> ChestInfoParser::Parse(std::string_view json) {
  JSON_ChestPossibleDrop possible;
  try {
    possible = FromJson<JSON_ChestPossibleDrop>(json);
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException(
        "[ChestInfoParser.Parse(string json={0}) JSON_ChestPossibleDrop parsing error. Exception={1}]", json,
        error.what());
  }
  std::vector<ParsedItem> drops;
  for (const auto& item : possible.items) {
    ParsedItem& drop = drops.emplace_back();
    drop.ID = item.i;
    drop.DropType = static_cast<Drop>(item.t);
    drop.Rarity = ItemRarityTypeHelper::ConvertOldToNew(static_cast<ItemRarityType>(item.r));
    drop.CountInfo = item.c;
    drop.Chance = item.p;
    (drop.IsRealItem() ? FillRealItem : FillFakeItem)(drop);
  }
  return drops;
}
