#include "game/uikit/UIUtils.h"

#include "engine/base/Log.h"
#include "engine/render/Visual.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Text.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace UIUtils {

namespace {

constexpr uint32_t kWhite = 0xFFFFFFFF;
constexpr float kMillionth = 0.000001f;

template <class Key>
Color ColorOf(Key key, std::initializer_list<std::pair<Key, uint32_t>> rows, uint32_t other) {
  const auto found = std::ranges::find(rows, key, &std::pair<Key, uint32_t>::first);
  return ParseColorFromHEX(found != rows.end() ? found->second : other);
}

struct Rank {
  int from;
  std::string_view term, icon;
};
const Rank& RankOf(int rank) {
  static constexpr Rank ranks[] = {{0, "Recruit", "1Recruit"},
                                   {1, "Private I", "2PrivateI"},
                                   {5, "Private II", "3PrivateII"},
                                   {10, "Private III", "4PrivateIII"},
                                   {15, "Private IV", "5PrivateIV"},
                                   {20, "Corporal I", "6CorporalI"},
                                   {25, "Corporal II", "7CorporalII"},
                                   {30, "Corporal III", "8CorporalIII"},
                                   {35, "Sergeant I", "9SergeantI"},
                                   {40, "Sergeant II", "10SergeantII"},
                                   {45, "Sergeant III", "11SergeantIII"},
                                   {50, "Master Sergeant", "12MasterSergeant"},
                                   {55, "Sergeant Major", "13SergeantMajor"},
                                   {60, "Lieutenant", "14Lieutenant"},
                                   {65, "Captain", "15Captain"},
                                   {70, "Major", "16Major"},
                                   {75, "Colonel", "17Colonel"},
                                   {76, "Brigadier General", "18BrigadierGeneral"},
                                   {77, "MajorGeneral", "19MajorGeneral"},
                                   {78, "Lieutenant General", "20LieutenantGeneral"},
                                   {79, "General", "21General"},
                                   {80, "Legend General", "22LegendGeneral"}};
  return *std::prev(rank < 0 ? std::end(ranks) : std::ranges::upper_bound(ranks, rank, {}, &Rank::from));
}

}  // namespace

// --- colours

Color HexToColor(std::string_view hex, float alpha) {
  Color color{0, 0, 0};
  if (!Color::Parse(hex, color)) Log::Error("Failed to convert HEX string '{0}' to a color.", hex);
  return color.WithAlpha(alpha);
}

Color GetColorByRarityType(ItemRarityType rarityType) {
  if (rarityType == ItemRarityType::RARE) return RARE_NAME_COLOR;
  if (rarityType == ItemRarityType::EPIC) return LEGENDARY_NAME_COLOR;
  return rarityType == ItemRarityType::LEGENDARY ? SUPREME_NAME_COLOR : COMMON_NAME_COLOR;
}

void SetLabelColorByRarityTypeV2(Text* label, ItemRarityType rarityType) {
  if (label) label->SetColor(GetColorByRarityType(rarityType));
}

void SetLabelColorByRarityTypeV2(Text* label, const CCItem* item) {
  SetLabelColorByRarityTypeV2(label, item ? item->RarityType : ItemRarityType::COMMON);
}

Color GetFogRarityTexColor(ItemRarityType rarityType) {
  using enum ItemRarityType;
  return ColorOf(
      rarityType,
      {{RARE, 0x8F47BDFF}, {EPIC, 0xE45B18FF}, {LEGENDARY, 0xCA2110FF}, {SUPREME, 0xCA2110FF}, {None, kWhite}},
      0x446EB4FF);
}

Color GetBattleRewardsRarityColorForFog(ItemRarityType rarityType) {
  if (rarityType == ItemRarityType::RARE) return BATTLE_REWARD_RARITY_RARE;
  return rarityType == ItemRarityType::EPIC ? BATTLE_REWARD_RARITY_LEGENDARY : BATTLE_REWARD_RARITY_COMMON;
}

std::array<Color, 2> GetMedalRarityGradientColors(ItemRarityType rarityType) {
  if (rarityType == ItemRarityType::EPIC) return {MEDAL_RARITY_LEGENDARY_LEFT, MEDAL_RARITY_LEGENDARY_RIGHT};
  const Color& color = rarityType == ItemRarityType::RARE ? MEDAL_RARITY_RARE : MEDAL_RARITY_COMMON;
  return {color, color};
}

std::array<float, 2> GetMedalRarityGradientsPower(ItemRarityType rarityType) {
  return rarityType == ItemRarityType::EPIC ? std::array{0.8f, 0.9f} : std::array{0.4f, 0.4f};
}

Color GetAchievementRankTextColor(int rank) {
  if (rank == 2) return ACHIEVEMENT_RANK_TEXT_RARE;
  return rank == 3 ? ACHIEVEMENT_RANK_TEXT_LEGENDARY : ACHIEVEMENT_RANK_TEXT_COMMON;
}

Color GetQuestRarityColor(std::optional<int> questIndex) {
  if (!questIndex) return ParseColorFromHEX(0xFF00FFFF);
  return ColorOf(*questIndex, {{0, 0x40BFFFFF}, {1, 0xCF57FFFF}, {2, 0xE7C30EFF}}, kWhite);
}

Color GetLeagueColor(std::optional<int> leagueIndex) {
  constexpr uint32_t LEAGUE_COLORS[] = {0xE5E5E5FF, 0xC78C52FF, 0xC0BCB5FF, 0xD3A507FF, 0xC0BCB5FF,
                                        0xEFE6DBFF, 0xFFDDA1FF, 0xD0B031FF, 0xE5E5E5FF, 0xE1330DFF,
                                        0xFFE27AFF, 0xFFE27AFF, 0xFF8A78FF, 0xFF8A78FF, 0xFF8A78FF};
  if (!leagueIndex) return {};
  if (*leagueIndex >= 1 && *leagueIndex <= std::ssize(LEAGUE_COLORS))
    return ParseColorFromHEX(LEAGUE_COLORS[*leagueIndex - 1]);
  Log::Error("Have no color for league with index {0}", int64_t{*leagueIndex} - 1);
  return {};
}

Color GetChestTypeColor(ChestType chestType) {
  using enum ChestType;
  return ColorOf(chestType,
                 {{VIDEO, 0xCAD3F3FF},
                  {COMMON, 0xCAD3F3FF},
                  {SUPPLY, 0xCAD3F3FF},
                  {SUPPLY_VIDEO, 0xCAD3F3FF},
                  {RARE, 0xC6ADF1FF},
                  {LEGENDARY, 0xF9A520FF},
                  {ELITE, 0xF70C1CFF},
                  {COMMON_X3, 0xEDA20CFF},
                  {RARE_X3, 0x6479ECFF},
                  {LEGENDARY_X3, 0xF2385CFF},
                  {ELITE_X3, 0x5BC849FF},
                  {CHEST_TYPE_HOLLIDAY, 0x00AD5DFF},
                  {CHEST_TYPE_HOLLIDAY_X3, 0x00AD5DFF}},
                 kWhite);
}

Color GetClanAccessTypeColor(ClanAccessType type) {
  using enum ClanAccessType;
  return ColorOf(type, {{Open, 0x00AD5DFF}, {ByInvite, 0x468AFAFF}, {Disable, 0xFF3A2BFF}}, kWhite);
}

Color GetClanMemberLevelColor(MemberAccessLevel level) {
  using enum MemberAccessLevel;
  return ColorOf(level, {{Moder, 0xC196FBFF}, {Admin, 0x00AD5DFF}, {Owner, 0x00AD5DFF}}, 0);
}

PopularityStyleData GetStyleData(PopularityType popularityType) {
  struct Row {
    uint32_t start, end;
    std::string_view term;
    uint32_t text = 0xFFFFFF;
  };
  // The index of a row is the value of its PopularityType.
  static constexpr Row rows[] = {
      {0xC0BCB5, 0xC0BCB5, "", 0x000000},
      {0xAF101B, 0xAF101B, "Gui/txtHit"},
      {0xFECA18, 0xFECA18, "Gui/txtBestPurchase"},
      {0xFF7E00, 0xFF7E00, "Gui/txtProfitable"},
      {0xF70C1C, 0xF70C1C, "Gui/txtNewBank"},
      {0xAF101B, 0xAF101B, "Gui/txtLastChance"},
      {0xFF6C00, 0xFF6C00, "Gui/txtTodayOnly"},
      {0x000000, 0x000000, "Gui/txtBlackFriday", 0xFBC900},
      {0x00E26B, 0x00E26B, "Gui/txtChristmas"},
      {0x9A68DA, 0x9A68DA, "Gui/txtValentinesDay"},
      {0x96C93D, 0x00B09B, "Gui/txtSaintPatricksDay"},
      {0xC96BAF, 0x6780A8, "Gui/txtEaster"},
      {0xFF512F, 0x5A0A0A, "Gui/txtHalloween"},
      {0xB33F08, 0xF79D00, "Gui/txtThanksgivingDay"},
      {0x2C5364, 0x00FBFF, "Gui/txtCyberMonday"},
      {0xC0BCB5, 0x000000, "Gui/txtMemorialDay"},
      {0x3B00A6, 0xFF0018, "Gui/txtIndependenceDay"},
      {0x002F4B, 0xBF0A30, "Gui/txtFlagDay"},
      {0xC0BCB5, 0x000000, "Gui/txtChineseNewYear"},
      {0xF7971E, 0xBF0A30, "Gui/txtSummerSale"},
      {0xC0BCB5, 0x000000, "Gui/txtAutumnSale"},
      {0xC0BCB5, 0x000000, "Gui/txtWinterSale"},
      {0xFFD700, 0xFF7D00, "Gui/txtAnniversary", 0x754C24},
      {0xF83600, 0xF9D423, "Gui/txtFlashSale"},
      {0x333C29, 0x6EA24F, "Gui/txtBattleReady"},
      {0x346192, 0x4ECDC4, "Gui/txtTacticalDeal"},
      {0x00DAC8, 0x00FF60, "Gui/txtBackToSchool"},
      {0x00DAC8, 0x00FF60, "Gui/txtBackInStock"},
      {0xBF0A30, 0x8A52E7, "Gui/txtEndsSoon"},
      {0xC0BCB5, 0x000000, "Gui/txtNowOrNever"},
      {0xC0BCB5, 0x000000, "Error Localization Key"},  // for all unknown types
  };
  const Row& row = rows[std::min(static_cast<size_t>(popularityType), std::size(rows) - 1)];
  const auto opaque = [](uint32_t rgb) { return ParseColorFromHEX(rgb << 8 | 255); };
  return {opaque(row.start), opaque(row.end), opaque(row.text), row.term};
}

// --- names

std::string_view GetUserRankTerm(int rank) {
  return RankOf(rank).term;
}

std::string_view GetUserRankIconSpriteName(int rank) {
  return RankOf(rank).icon;
}

std::string GetLocalizationTerm(ItemRarityType rarityType) {
  return Format("Gui/txtSubTypeRarity_{0}", rarityType);
}

std::string GetGrenadeSystemNameForUI(std::string_view grenadeSystemName) {
  return std::string(grenadeSystemName == "Halloween" || grenadeSystemName == "M67_NewYear" ? "M67"
                                                                                            : grenadeSystemName);
}

void SetTermWithId(LocalisedText& label, std::string_view term, std::string_view id) {
  label.SetEnabled(true);
  label.SetTerm(term);
  if (!LocalUser::Permission().ExtraIdInfo) return;
  label.SetEnabled(false);  // otherwise the label would replace the text when activated
  Text& text = *label.GetComponent<Text>();
  text.SetText(Format("{0} <color=#4aa8ff>[{1}]</color>", text.GetText(), id));
}

// --- numbers

std::string ToRoman(int n) {
  constexpr const char* numerals[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
  return n >= 1 && n <= std::ssize(numerals) ? numerals[n - 1] : ToText(n);
}

std::string AddSign(float value) {
  return (value > 0 ? "+" : "") + ToText(value);
}

bool TryParseFormatedPriceForCurrency(std::string_view formatedPrice, std::string& currency) {
  static const Regex figure(R"([\p{Nd}\p{P}\p{Z}])");
  currency = figure.Replace(formatedPrice, "");
  return !currency.empty();
}

std::string ParseFormatedPrice(std::string_view formatedPrice, int64_t price) {
  std::string currency;
  if (!TryParseFormatedPriceForCurrency(formatedPrice, currency)) return std::string(formatedPrice);
  return Format("{0} {1}", static_cast<float>(static_cast<double>(price) / 1e6), currency);
}

void FillRealCurrencyDiscountLabelV2(Text& label, int realDiscount, std::string_view isoCurrencyCode, int64_t price) {
  // With a discount of 100 %, the original price cannot be computed.
  const bool hasOldPrice = realDiscount >= 1 && realDiscount < 100;
  label.Owner().Parent()->SetActive(hasOldPrice);
  if (!hasOldPrice) return;
  const float oldPrice = static_cast<float>(price) * kMillionth / (1 + static_cast<float>(realDiscount) * -0.01f);
  label.SetText(Format("{0} {1}", RoundToInt(oldPrice), isoCurrencyCode));
}

int StringIsLike(std::string_view input, std::string_view comparedTo, bool caseSensitive) {
  static const Regex letter(R"(\S)");
  if (!letter.Matches(input) || !letter.Matches(comparedTo)) return -1;
  const auto lettersOf = [&](std::string_view text) {
    return ToCharacters(caseSensitive ? std::string(text) : ToLower(text));
  };
  const std::u32string a = lettersOf(input), b = lettersOf(comparedTo);
  // d[i][j] is the distance between the first i letters of `a` and the first j letters of `b`.
  std::vector<std::vector<int>> d(a.size() + 1, std::vector<int>(b.size() + 1));
  for (size_t i = 0; i <= a.size(); ++i) {
    for (size_t j = 0; j <= b.size(); ++j) {
      if (i == 0 || j == 0) {
        d[i][j] = static_cast<int>(i + j);
        continue;
      }
      d[i][j] = FindMinimum(std::array{d[i - 1][j] + 1, d[i][j - 1] + 1, d[i - 1][j - 1] + (a[i - 1] != b[j - 1])});
      if (i < 2 || j < 2) continue;
      d[i][j] = std::min(d[i][j], d[i - 2][j - 2] + 1 + (a[i - 2] != b[j - 1]) + (a[i - 1] != b[j - 2]));
    }
  }
  return d.back().back();
}

int FindMinimum(std::span<const int> values) {
  return values.empty() ? INT32_MAX : std::ranges::min(values);
}

// --- scene objects

Bounds GetRealBounds(const SceneObject& root) {
  Bounds bounds{root.Position(), {}};
  for (const Visual* visual : root.GetComponentsInChildren<Visual>()) {
    const Bounds seen = visual->WorldBounds();
    if (seen.extents != Vec3{}) bounds.Encapsulate(seen);
  }
  return bounds;
}

}  // namespace UIUtils
