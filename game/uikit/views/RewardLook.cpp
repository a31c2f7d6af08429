/*
 * Converts a reward into the name term, picture, rarity and amount text that the UI displays.
 * LookOf chooses by the kind of the reward and leaves items and blueprints to helpers, which look
 * them up in ShopManager first. A bare chest type is wrapped in a Reward, so it takes the same
 * path. ShowReward passes the result on to a tile.
 */
#include "game/uikit/views/RewardLook.h"
#include "game/uikit/GUIHelperV2.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/types/Currencies.h"
#include "game/core/types/TeamUtils.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/WeaponPart.h"
#include "game/profile/items/Wear.h"
#include "game/records/Reward.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

namespace {

RewardLook LookOfItem(CCItem* item, int count) {
  // An item that was not found still gets a visible tile: a question mark with an empty name and
  // no amount.
  if (!item) return {.picture = SpriteAtlasCache::Sign("Question")};
  RewardLook look{.name = item->Name,
                  .picture = PlainItemPicture(*item),
                  .rarity = item->RarityType,
                  .amount = count > 1 ? Format("x{0}", count) : ""};
  // For a paint, show the name of its weapon.
  const auto* const part = dynamic_cast<const WeaponPart*>(item);
  // The weapon's name replaces the count, and only the first allowed weapon is used. It is
  // translated here because `amount` is displayed as finished text, whereas `name` remains a term.
  if (part && part->PartType == WeaponPartType::SKIN && !part->AllowedWeapons.empty())
    look.amount = Localisation::Translate(part->AllowedWeapons.front()->Name);
  // Comes last, so a team takes precedence over the count.
  if (const std::string team = TeamOfUniform(*item); !team.empty()) look.amount = team;
  return look;
}

RewardLook LookOfBlueprint(const Reward& reward) {
  const Blueprint* const blueprint = ShopManager::Instance().GetBlueprintByID(reward.id);
  // The count passed here has no effect, because the amount is replaced below. That also drops a
  // weapon or team name set by LookOfItem, and a single blueprint shows "x1", unlike a single
  // item. If the blueprint is unknown, the question mark gets the count and the blueprint flag as
  // well.
  RewardLook look = LookOfItem(blueprint ? blueprint->ContainedItem.Get() : nullptr, 1);
  look.amount = Format("x{0}", reward.count);
  look.isBlueprint = true;
  return look;
}

ItemRarityType RarityOf(ChestType chest) {
  using enum ChestType;
  constexpr std::pair<ChestType, ItemRarityType> kRarities[] = {
      {RARE, ItemRarityType::RARE},           {RARE_X3, ItemRarityType::RARE},
      {ELITE, ItemRarityType::EPIC},          {ELITE_X3, ItemRarityType::EPIC},
      {LEGENDARY, ItemRarityType::LEGENDARY}, {LEGENDARY_X3, ItemRarityType::LEGENDARY}};
  // A chest type without a row counts as COMMON, so a new type needs a row only if its rarity is
  // different.
  const auto found = std::ranges::find(kRarities, chest, [](const auto& row) { return row.first; });
  return found == std::end(kRarities) ? ItemRarityType::COMMON : found->second;
}

std::string AmountOfPremium(int seconds) {
  constexpr int kSecondsPerDay = 86'400;
  if (seconds < kSecondsPerDay) return TimeUtils::GetTimeTranslationStr(seconds);
  // Rounds down to whole days: 90,000 seconds give 1 day, and 172,800 give 2. The check above
  // ensures at least 1, and exactly 1 uses the singular term.
  const int days = seconds / kSecondsPerDay;
  return Localisation::Translate(days == 1 ? "Gui/txtDayValue" : "Gui/txtDaysValue", {{"value", ToText(days)}});
}

}  // namespace

std::string TeamOfUniform(const CCItem& item) {
  // The cast of a pointer gives null for an item of another class, which then counts as no
  // uniform.
  const auto* const wear = dynamic_cast<const Wear*>(&item);
  if (!wear || !Utils::IsCCWearTypeReservedForSkin(wear->WearType)) return "";
  return Localisation::Translate(Format("Gui/txt_{0}", Utils::GetTeamByWear(wear->WearType)));
}

RewardLook LookOf(const Reward& reward) {
  switch (reward.kind) {
    case Reward::Kind::Currency: {
      const CurrencyInfo& currency = CurrencyInfo::Of(reward.Currency());
      return {.name = Format("ChestsDrop/name_{0}", ToUpper(currency.key)),
              .picture = SpriteAtlasCache::Sign(currency.icon),
              .rarity = currency.rarity,
              .amount = Utils::GetMoneyFormattedStr(reward.count)};
    }
    case Reward::Kind::Experience:
      // The rarity is not set, so it keeps the default of RewardLook, COMMON.
      return {.name = "ChestsDrop/name_EXP",
              .picture = SpriteAtlasCache::Sign("IconExp"),
              .amount = Utils::GetMoneyFormattedStr(reward.count)};
    case Reward::Kind::Item:
      return LookOfItem(ShopManager::Instance().GetItemByID(reward.itemType, reward.id), reward.count);
    case Reward::Kind::Blueprint:
      return LookOfBlueprint(reward);
    case Reward::Kind::Chest:
      return {.name = BaseChest::GetNameTerm(reward.Chest()),
              .picture = GUIHelperV2::GetSpriteFromLoader(Format("Chests/{0}", reward.Chest())),
              .rarity = RarityOf(reward.Chest()),
              .amount = reward.count > 1 ? Format("x{0}", reward.count) : ""};
    case Reward::Kind::Premium:
      return {.name = "Gui/btnPremium",
              .picture = SpriteAtlasCache::Sign("IconPremium"),
              .rarity = ItemRarityType::EPIC,
              .amount = AmountOfPremium(reward.count)};
    case Reward::Kind::SeasonPass:
      return {.name = "Gui/titleSeasonPass",
              .picture = SpriteAtlasCache::Sign("IconSPoints"),
              .rarity = ItemRarityType::LEGENDARY};
  }
  // A kind without a case above gets the defaults: an empty name and a null picture.
  return {};
}

RewardLook LookOf(ChestType chest) {
  // The chest type travels in `id`, and the count of 1 leaves the amount empty.
  return LookOf({.kind = Reward::Kind::Chest, .id = static_cast<int>(chest), .count = 1});
}

void ShowReward(ItemCardView& tile, const Reward& reward) {
  const RewardLook look = LookOf(reward);
  tile.Fill(look.name, look.picture, look.rarity, look.amount);
  // Called for other rewards too, so that a reused tile does not remain marked as a blueprint.
  tile.SetBlueprint(look.isBlueprint);
}
