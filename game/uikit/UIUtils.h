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

// Colours, names and number formats used by the menus.
namespace UIUtils {

using engine::Color;

constexpr Color ParseColorFromHEX(uint32_t rgba) {
  return Color::FromBytes(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255);
}
// Logs an error and returns black if `hex` is not a colour.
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
// Ignores a null label. A missing item counts as common.
void SetLabelColorByRarityTypeV2(engine::Text* label, ItemRarityType rarityType);
void SetLabelColorByRarityTypeV2(engine::Text* label, const CCItem* item);
Color GetFogRarityTexColor(ItemRarityType rarityType);  // white for ItemRarityType::None
Color GetBattleRewardsRarityColorForFog(ItemRarityType rarityType);
// The left and the right colour of the gradient.
std::array<Color, 2> GetMedalRarityGradientColors(ItemRarityType rarityType);
std::array<float, 2> GetMedalRarityGradientsPower(ItemRarityType rarityType);

Color GetAchievementRankTextColor(int rank);
Color GetQuestRarityColor(std::optional<int> questIndex);  // magenta if there is no quest
Color GetLeagueColor(std::optional<int> leagueIndex);      // league indices start at 1; white without a league
Color GetChestTypeColor(ChestType chestType);
Color GetClanAccessTypeColor(ClanAccessType type);
Color GetClanMemberLevelColor(MemberAccessLevel level);  // transparent for ordinary members

struct PopularityStyleData {
  Color gradientStartColor, gradientEndColor, textColor;
  std::string_view localizationKey;
};
PopularityStyleData GetStyleData(PopularityType popularityType);

// --- names

// Valid ranks are 0 to 80; all others return the highest rank.
std::string_view GetUserRankTerm(int rank);
std::string_view GetUserRankIconSpriteName(int rank);
std::string GetLocalizationTerm(ItemRarityType rarityType);
// Seasonal grenades use the name and the image of the grenade that they are based on.
std::string GetGrenadeSystemNameForUI(std::string_view grenadeSystemName);

// Appends the id, as "[12]", for players with the permission to see ids.
void SetTermWithId(engine::LocalisedText& label, std::string_view term, std::string_view id);

// --- numbers

std::string ToRoman(int n);        // Roman numerals up to 10, digits above
std::string AddSign(float value);  // adds "+" to positive values

// Extracts the currency of a store price, such as "€" or "USD". Returns false if there is none.
bool TryParseFormatedPriceForCurrency(std::string_view formatedPrice, std::string& currency);
// Formats a price such as "4.99 €". `price` is in millionths of the currency.
std::string ParseFormatedPrice(std::string_view formatedPrice, int64_t price);
// Shows the original price before a discount of `realDiscount` percent. Without a discount, hides the label's parent.
void FillRealCurrencyDiscountLabelV2(engine::Text& label, int realDiscount, std::string_view isoCurrencyCode,
                                     int64_t price);

// The edit distance of two texts: the number of letters to insert, delete, replace or swap. -1 if one of them is blank.
int StringIsLike(std::string_view input, std::string_view comparedTo, bool caseSensitive);
int FindMinimum(std::span<const int> values);  // INT_MAX if empty

// --- scene objects

// The bounds of the root's position and everything visible below it.
engine::Bounds GetRealBounds(const engine::SceneObject& root);

template <class T>
T& AddMissingComponent(engine::SceneObject& obj) {
  T* const found = obj.GetComponent<T>();
  return found ? *found : obj.AddComponent<T>();
}

}  // namespace UIUtils
