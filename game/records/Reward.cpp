/*
 * Translates the reward types of the various server records into one common Reward. The same
 * number means different things in different sources, so each source is assigned a constant table
 * of rows, and RowsOf selects it. Read finds the row for the type, and the row's kind then decides
 * whether `value` and `count` are an id, an amount or a duration. ToString turns the result into
 * text. The tables are never changed, so calls share no mutable state and need no order.
 */
#include "game/records/Reward.h"

#include <algorithm>
#include <span>

#include "engine/base/Format.h"

using namespace engine;

namespace {

using Kind = Reward::Kind;
using Money = ShopCost::Currency;

// What a type number means in the records of one RewardSource.
struct RewardRow {
  // The key that Read searches for. It must be unique within a table, because the search stops at
  // the first match.
  int type;
  Kind kind;
  int id = 0;  // only for currencies: the ShopCost::Currency
  // Stays NONE in rows for currencies, experience, premium, chests and season passes.
  CCItemType itemType = CCItemType::NONE;
  int seconds = 0;  // duration of one unit of premium

  // The type of the second argument selects the constructor, which keeps the tables short. A
  // currency stores its number in `id`, the field that Read copies into the reward.
  constexpr RewardRow(int type, Money currency) : type(type), kind(Kind::Currency), id(static_cast<int>(currency)) {}
  // Without a third argument the row is an item. {20, CCItemType::WEAR, Kind::Blueprint} is
  // instead a blueprint for that item type. The item's id is not in the row, because it comes from
  // the record's `value`.
  constexpr RewardRow(int type, CCItemType item, Kind kind = Kind::Item) : type(type), kind(kind), itemType(item) {}
  // For kinds that need neither a currency nor an item type. `seconds` matters only for premium;
  // with its default of 0 the duration would be 0 too.
  constexpr RewardRow(int type, Kind kind, int seconds = 0) : type(type), kind(kind), seconds(seconds) {}
};

constexpr int kSecondsPerMinute = 60, kSecondsPerHour = 3600;

// The only table with Experience. Gaps such as 8 to 11 are types without a meaning here, and Read
// returns no reward for them.
constexpr RewardRow kChest[] = {{1, Money::VCur},
                                {2, Money::RCur},
                                {3, Kind::Experience},
                                {4, Money::PVPCur},
                                {5, Money::SCur},
                                {6, Money::BCur},
                                {7, Money::GCur},
                                {12, CCItemType::WEAPON_PART},
                                {17, CCItemType::LOGO},
                                {18, CCItemType::BOOSTER},
                                {19, CCItemType::CARD},
                                {20, CCItemType::WEAR, Kind::Blueprint},
                                {21, CCItemType::WEAPON, Kind::Blueprint},
                                {22, CCItemType::WEAPON},
                                {23, CCItemType::WEAR},
                                {24, CCItemType::GRENADE},
                                {25, CCItemType::ABILITY, Kind::Blueprint},
                                {26, CCItemType::KILLSTREAK},
                                {27, CCItemType::MEDAL},
                                {28, CCItemType::KILLSTREAK, Kind::Blueprint}};

// The numbering differs from the other tables: currencies begin at 20, and low numbers are items.
// Type 5 is a blueprint whose row names no item type, so the reward's itemType stays NONE. This is
// also the only table with SeasonPass.
constexpr RewardRow kBankPack[] = {{1, CCItemType::WEAPON},
                                   {3, CCItemType::WEAR},
                                   {5, CCItemType::NONE, Kind::Blueprint},
                                   {7, CCItemType::GRENADE},
                                   {8, CCItemType::WEAPON_PART},
                                   {9, CCItemType::BOOSTER},
                                   {10, CCItemType::KILLSTREAK},
                                   {11, CCItemType::CARD},
                                   {12, CCItemType::LOGO},
                                   {13, CCItemType::MEDAL},
                                   {14, Kind::Premium, kSecondsPerHour},
                                   {15, Kind::SeasonPass},
                                   {20, Money::VCur},
                                   {21, Money::RCur},
                                   {22, Money::PVPCur},
                                   {23, Money::BCur},
                                   {24, Money::SCur},
                                   {25, Money::GCur},
                                   {26, Money::TCur},
                                   {27, Money::ACur},
                                   {28, Money::DCur},
                                   {29, Money::FCur}};

// Premium is counted in minutes here, but in hours in the other tables that have it. A value of 90
// becomes 90 * 60 = 5400 seconds.
constexpr RewardRow kSubscription[] = {{1, Money::VCur},
                                       {2, Money::RCur},
                                       {3, Money::PVPCur},
                                       {4, Money::SCur},
                                       {5, Money::BCur},
                                       {6, Money::GCur},
                                       {10, CCItemType::BOOSTER},
                                       {11, CCItemType::GRENADE},
                                       {12, Kind::Chest},
                                       {13, Kind::Premium, kSecondsPerMinute},
                                       {15, CCItemType::WEAR, Kind::Blueprint},
                                       {16, CCItemType::WEAPON, Kind::Blueprint}};

// Type 4 is a booster here, although it is a currency in the tables for chests, seasons and gacha.
constexpr RewardRow kNewLevel[] = {{1, Money::VCur},         {2, Money::RCur},         {3, Money::PVPCur},
                                   {4, CCItemType::BOOSTER}, {5, CCItemType::GRENADE}, {6, Kind::Chest},
                                   {8, Money::SCur},         {9, Money::BCur},         {10, Money::GCur},
                                   {22, CCItemType::WEAPON}, {23, CCItemType::WEAR},   {26, CCItemType::KILLSTREAK}};

// Close to kGlory but not interchangeable with it: 27 is a grenade here and a WEAR blueprint
// there, and 28 is a WEAR blueprint here and a WEAPON blueprint there.
constexpr RewardRow kSeason[] = {{1, Money::VCur},
                                 {2, Money::RCur},
                                 {3, Money::PVPCur},
                                 {4, Money::SCur},
                                 {5, Money::BCur},
                                 {6, Money::GCur},
                                 {12, CCItemType::WEAPON_PART},
                                 {17, CCItemType::LOGO},
                                 {19, CCItemType::CARD},
                                 {20, CCItemType::BOOSTER},
                                 {21, CCItemType::MEDAL},
                                 {22, CCItemType::WEAPON},
                                 {23, CCItemType::WEAR},
                                 {24, Kind::Chest},
                                 {25, Kind::Premium, kSecondsPerHour},
                                 {26, CCItemType::KILLSTREAK},
                                 {27, CCItemType::GRENADE},
                                 {28, CCItemType::WEAR, Kind::Blueprint},
                                 {29, CCItemType::WEAPON, Kind::Blueprint},
                                 {30, CCItemType::KILLSTREAK, Kind::Blueprint}};

// The numbers agree with kSeason, but there are fewer of them: type 20, a booster in a season, has
// no row here and gives no reward.
constexpr RewardRow kGacha[] = {{1, Money::VCur},
                                {2, Money::RCur},
                                {3, Money::PVPCur},
                                {4, Money::SCur},
                                {5, Money::BCur},
                                {6, Money::GCur},
                                {12, CCItemType::WEAPON_PART},
                                {17, CCItemType::LOGO},
                                {19, CCItemType::CARD},
                                {22, CCItemType::WEAPON},
                                {23, CCItemType::WEAR},
                                {24, Kind::Chest},
                                {26, CCItemType::KILLSTREAK}};

// The reward types of RewardSource::Glory and RewardSource::Armory.
constexpr RewardRow kGlory[] = {{1, Money::VCur},
                                {2, Money::RCur},
                                {3, Money::PVPCur},
                                {4, Money::SCur},
                                {5, Money::BCur},
                                {6, Money::GCur},
                                {7, Money::TCur},
                                {8, Money::ACur},
                                {9, Money::DCur},
                                {10, Money::FCur},
                                {12, CCItemType::WEAPON_PART},
                                {19, CCItemType::CARD},
                                {20, CCItemType::BOOSTER},
                                {21, CCItemType::MEDAL},
                                {22, CCItemType::WEAPON},
                                {23, CCItemType::WEAR},
                                {24, Kind::Chest},
                                {25, Kind::Premium, kSecondsPerHour},
                                {26, CCItemType::KILLSTREAK},
                                {27, CCItemType::WEAR, Kind::Blueprint},
                                {28, CCItemType::WEAPON, Kind::Blueprint}};

// Timed and circular events have the same reward types.
constexpr RewardRow kGameEvent[] = {{1, Money::VCur},
                                    {2, Money::RCur},
                                    {3, Money::PVPCur},
                                    {4, Money::SCur},
                                    {5, Money::BCur},
                                    {6, Money::GCur},
                                    {7, Money::TCur},
                                    {8, Money::ACur},
                                    {9, Money::DCur},
                                    {10, Money::FCur},
                                    {12, CCItemType::WEAPON_PART},
                                    {19, CCItemType::CARD},
                                    {20, CCItemType::BOOSTER},
                                    {21, CCItemType::MEDAL},
                                    {22, CCItemType::WEAPON},
                                    {23, CCItemType::WEAR},
                                    {24, Kind::Chest},
                                    {25, Kind::Premium, kSecondsPerHour},
                                    {26, CCItemType::KILLSTREAK},
                                    {27, CCItemType::GRENADE},
                                    {28, CCItemType::WEAR, Kind::Blueprint},
                                    {29, CCItemType::WEAPON, Kind::Blueprint}};

// Type 3 is a chest, as in kQuest, and not the currency that the tables for seasons, gacha and
// events have at 3.
constexpr RewardRow kAchievement[] = {
    {1, Money::VCur},   {2, Money::RCur}, {3, Kind::Chest}, {4, CCItemType::MEDAL}, {5, CCItemType::WEAPON_PART},
    {6, Money::PVPCur}, {7, Money::SCur}, {8, Money::BCur}, {9, Money::GCur}};

constexpr RewardRow kQuest[] = {{1, Money::VCur}, {2, Money::RCur}, {3, Kind::Chest}};

struct SourceRows {
  // A view of one of the constant tables above. They exist for the whole run of the program, so
  // the view stays valid after RowsOf returns.
  std::span<const RewardRow> rows;
  bool usesCountAsAmount;  // true: currencies and premium have their amount in `count`; false: in `value`
};

// Pairs each source with its table and with the field that holds its amounts. A new source needs a
// case here; without one it would get the empty result at the end, and Read would find no reward
// for it.
SourceRows RowsOf(RewardSource source) {
  switch (source) {
    case RewardSource::Chest:
      return {kChest, true};
    case RewardSource::BankPack:
      return {kBankPack, true};
    case RewardSource::Subscription:
      return {kSubscription, false};
    case RewardSource::NewLevel:
      return {kNewLevel, true};
    case RewardSource::Season:
      return {kSeason, false};
    case RewardSource::Gacha:
      return {kGacha, false};
    case RewardSource::Glory:
    case RewardSource::Armory:
      // Both reward tracks use the same types and put their amounts in `value`, so one table
      // serves them.
      return {kGlory, false};
    case RewardSource::GameEvent:
      return {kGameEvent, false};
    case RewardSource::Achievement:
      return {kAchievement, false};
    case RewardSource::Quest:
      return {kQuest, false};
  }
  // For a source without a case: an empty table, in which no type is found.
  return {};
}

}  // namespace

// `value` and `count` change their roles with the source and the kind. For type 1, a chest with
// count 500 and a season with value 500 both give 500 of Money::VCur. For type 22 in a season,
// value 310 and count 2 give two weapons with id 310.
std::optional<Reward> Reward::Read(RewardSource source, int type, int value, int count) {
  const SourceRows from = RowsOf(source);
  const auto row = std::ranges::find(from.rows, type, &RewardRow::type);
  // A type that the source does not know gives no reward instead of a wrong one, so callers must
  // handle an empty result.
  if (row == from.rows.end()) return std::nullopt;
  // Applies to currencies, experience and premium. Items and blueprints do not use it, since their
  // `value` is an id in all sources.
  const int amount = from.usesCountAsAmount ? count : value;
  switch (row->kind) {
    case Kind::Currency:
    case Kind::Experience:
      // For a currency, the id is the number of the currency from the table, not the record's
      // `value`. For experience it is 0.
      return Reward{.kind = row->kind, .id = row->id, .count = amount};
    case Kind::Premium:
      // The count of a premium reward is its duration in seconds: a season's type 25 with value 24
      // gives 24 * 3600 = 86400.
      return Reward{.kind = row->kind, .count = amount * row->seconds};
    case Kind::Chest:
    case Kind::SeasonPass:
      // `value` is already used as the id, so sources that keep amounts in `value` give exactly
      // one. A quest with type 3 and value 2 gives one chest with id 2, while a new level with
      // type 6, value 2 and count 3 gives three.
      return Reward{.kind = row->kind, .id = value, .count = from.usesCountAsAmount ? count : 1};
    // Items and blueprints: the count comes straight from the record, whatever the source, so a
    // count of 0 stays 0.
    default:
      return Reward{.kind = row->kind, .itemType = row->itemType, .id = value, .count = count};
  }
}

// The text depends on the kind, because `id` and `count` do not mean the same for all kinds.
std::string Reward::ToString() const {
  switch (kind) {
    case Kind::Currency:
      return Format("{0} {1}", count, Currency());
    // The number of chests is not part of the text.
    case Kind::Chest:
      return Format("{0} {1}", Chest(), kind);
    case Kind::Item:
      return Format("{0} {1} x{2}", itemType, id, count);
    default:
      // Blueprints, premium, experience and season passes. The item type of a blueprint is not
      // shown, and for premium the number after the x is in seconds.
      return Format("{0} {1} x{2}", kind, id, count);
  }
}
