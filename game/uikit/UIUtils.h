#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/net/protocol/ClanProtocol.h"

class CCItem;

namespace engine {
class LocalisedText;
class Text;
}  // namespace engine

// The colours, names and number forms that the menus share.
namespace UIUtils {

using engine::Color;

constexpr Color ParseColorFromHEX(uint32_t rgba) {
  return Color::FromBytes(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255);
}
// Black, with an error, for what is no colour.
Color HexToColor(std::string_view hex, float alpha);

// --- colours. The names of the rarities are the old ones: an EPIC item has the "legendary" colour.

inline constexpr Color COMMON_NAME_COLOR = ParseColorFromHEX(0xB2B2B2FF);
inline constexpr Color RARE_NAME_COLOR = ParseColorFromHEX(0xC6ADF1FF);
inline constexpr Color LEGENDARY_NAME_COLOR = ParseColorFromHEX(0xD7B27AFF);
inline constexpr Color SUPREME_NAME_COLOR = ParseColorFromHEX(0xFF0000FF);
inline constexpr Color ANCIENT_NAME_COLOR = ParseColorFromHEX(0xFF0000FF);
inline constexpr Color BATTLE_REWARD_RARITY_COMMON = ParseColorFromHEX(0x9AA9B66E);
inline constexpr Color BATTLE_REWARD_RARITY_RARE = ParseColorFromHEX(0xD7B27A6E);
inline constexpr Color BATTLE_REWARD_RARITY_LEGENDARY = ParseColorFromHEX(0xF43D2A6E);
inline constexpr Color ACHIEVEMENT_RANK_TEXT_COMMON = ParseColorFromHEX(0xCDCDCD6E);
inline constexpr Color ACHIEVEMENT_RANK_TEXT_RARE = ParseColorFromHEX(0xFF99006E);
inline constexpr Color ACHIEVEMENT_RANK_TEXT_LEGENDARY = ParseColorFromHEX(0xFD41006E);
inline constexpr Color MEDAL_RARITY_COMMON = ParseColorFromHEX(0xFFFFFFFF);
inline constexpr Color MEDAL_RARITY_RARE = ParseColorFromHEX(0xF1D66BFF);
inline constexpr Color MEDAL_RARITY_LEGENDARY_LEFT = ParseColorFromHEX(0xE924E7FF);
inline constexpr Color MEDAL_RARITY_LEGENDARY_RIGHT = ParseColorFromHEX(0x0BFF3BFF);

Color GetColorByRarityType(ItemRarityType rarityType);
// A missing label is left alone; a missing item is a common one.
void SetLabelColorByRarityTypeV2(engine::Text* label, ItemRarityType rarityType);
void SetLabelColorByRarityTypeV2(engine::Text* label, const CCItem* item);
Color GetFogRarityTexColor(ItemRarityType rarityType);  // white for None
Color GetBattleRewardsRarityColorForFog(ItemRarityType rarityType);
// The left and the right one.
std::array<Color, 2> GetMedalRarityGradientColors(ItemRarityType rarityType);
std::array<float, 2> GetMedalRarityGradientsPower(ItemRarityType rarityType);

Color GetAchievementRankTextColor(int rank);
Color GetQuestRarityColor(std::optional<int> questIndex);  // magenta without a quest
Color GetLeagueColor(std::optional<int> leagueIndex);      // leagues count from 1; white without one
Color GetChestTypeColor(ChestType chestType);
Color GetClanAccessTypeColor(ClanAccessType type);
Color GetClanMemberLevelColor(MemberAccessLevel level);  // unseen for plain members

struct PopularityStyleData {
  Color gradientStartColor, gradientEndColor, textColor;
  std::string_view localizationKey;
};
PopularityStyleData GetStyleData(PopularityType popularityType);

// --- names

// Ranks go from 0 to 80; any other is the highest.
std::string_view GetUserRankTerm(int rank);
std::string_view GetUserRankIconSpriteName(int rank);
std::string GetLocalizationTerm(ItemRarityType rarityType);
// A grenade of a season shows the name and the picture of the one that it is made of.
std::string GetGrenadeSystemNameForUI(std::string_view grenadeSystemName);

// For those who may see ids, "[12]" follows the term's text.
void SetTermWithId(engine::LocalisedText& label, std::string_view term, std::string_view id);

// --- numbers

std::string ToRoman(int n);        // up to X; figures beyond
std::string AddSign(float value);  // "+" before what is above 0

// What stands in a store's price beside the figure: "€", "USD". False when there is nothing.
bool TryParseFormatedPriceForCurrency(std::string_view formatedPrice, std::string& currency);
// "4.99 €". Prices are in millionths.
std::string ParseFormatedPrice(std::string_view formatedPrice, int64_t price);
// The whole price before a discount in percent. Without a discount the label's parent is hidden.
void FillRealCurrencyDiscountLabelV2(engine::Text& label, int realDiscount, std::string_view isoCurrencyCode,
                                     int64_t price);

// How many letters must be added, dropped, changed or swapped to make one of the other; -1 where one is blank.
int StringIsLike(std::string_view input, std::string_view comparedTo, bool caseSensitive);
int FindMinimum(std::span<const int> values);  // the largest int for none

// --- scene objects

// Around the root's place and all that is seen from it down.
engine::Bounds GetRealBounds(const engine::SceneObject& root);

template <class T>
T& AddMissingComponent(engine::SceneObject& obj) {
  T* const found = obj.GetComponent<T>();
  return found ? *found : obj.AddComponent<T>();
}

}  // namespace UIUtils
