// The decorations of a profile: cards, logos, medals and flags. Their documents have the same format.

#include <algorithm>
#include <stdexcept>

#include "engine/base/Format.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Flag.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace {

constexpr int kAchievementGivesMedal = 4;  // the reward type of achievements that give a medal

// Reads the fields that the records of cards, logos and medals share. Unlike weapons, for example, decorations that are
// only in chests or seasons stay hidden until the player owns them.
void ReadCommonKeys(CCItem& item, const auto& json) {
  item.ItemID = json.i;
  item.Order = json.ord;
  // RarityType holds the converted rarity, while the names of cards and logos are built from the
  // unconverted json.rar.
  item.RarityType = ItemRarityTypeHelper::ConvertOldToNew(static_cast<ItemRarityType>(json.rar));
  item.State = static_cast<ItemStateType>(json.ena);
  item.IsEnabled = item.State == ItemStateType::Enable;
}

template <class Item, class Record>
ItemList<Item> MakeSorted(const std::optional<std::vector<Record>>& records, std::string_view listName) {
  // A missing list throws, but an empty one gives an empty result, which makes the callers keep
  // their old items.
  if (!records) throw std::invalid_argument(Format("[{0}] The document holds no list", listName));
  ItemList<Item> items;
  for (const Record& record : *records) items.push_back(std::make_unique<Item>(record));
  // The sort is stable, so items with the same Order keep the order of the document. Orders 2, 1,
  // 2 give the second record, then the first, then the third.
  std::ranges::stable_sort(items, {}, [](const auto& item) { return item->Order; });
  return items;
}

std::string TextOf(const CCItem& item) {
  return Format("[{0}] ItemID={1} IsEnabled={2} Order={3} RarityType={4} _icoFileName={5}", item.TypeName(),
                item.ItemID, item.IsEnabled, item.Order, item.RarityType, item.IcoFileName);
}

}  // namespace

// --- cards and logos, whose names depend on their rarity

Card::Card(const JSON_Card& json) {
  // This has to come first, because the icon path below uses ItemID.
  ReadCommonKeys(*this, json);
  Name = Format("Card/{0}_name", json.rar);
  IcoFileName = Format("Card/{0}", ItemID);
}

std::string Card::ToString() const {
  return TextOf(*this);
}

void CardList::Init(const JSON_CARDS& json) {
  // If the document is empty, keep the old cards.
  if (ItemList<Card> cards = MakeSorted<Card>(json.d, "CardList"); !cards.empty()) Cards = std::move(cards);
}

Logo::Logo(const JSON_Logo& json) {
  ReadCommonKeys(*this, json);
  SystemName = json.sn;
  Name = Format("Logo/{0}_name", json.rar);
  IcoFileName = Format("Logo/{0}", ItemID);
}

std::string Logo::ToString() const {
  return TextOf(*this);
}

void LogoList::Init(const JSON_LOGOS& json) {
  // The new list is complete before it replaces the old one, so an exception in MakeSorted leaves
  // Logos as it was.
  if (ItemList<Logo> logos = MakeSorted<Logo>(json.d, "LogoList"); !logos.empty()) Logos = std::move(logos);
}

Logo* LogoList::GetLogo(int logoID) const {
  // An unknown id gives the default logo, unlike MedalsList::GetMedal, which returns null for an
  // unknown medal.
  Logo* logo = FindItem(Logos, logoID);
  return logo ? logo : DefaultLogo();
}

// --- medals

Medal::Medal(const JSON_Medal& json) {
  ReadCommonKeys(*this, json);
  SystemName = json.sn;
  Name = "Gui/txtMedal";
  IcoFileName = "Medals/" + SystemName;
}

std::string Medal::ToString() const {
  return Format("[Medal] ItemID={0}, State={1}, Order={2}, SystemName={3}, Rarity={4}\nConnectedAchievement={5}",
                ItemID, State, Order, SystemName, RarityType,
                ConnectedAchievement ? ToText(*ConnectedAchievement) : "");
}

void MedalsList::Init(const JSON_MEDALS& json) {
  // The new medals have no ConnectedAchievement yet, so LinkAchievements must run again after each
  // Init that replaces the list.
  if (ItemList<Medal> medals = MakeSorted<Medal>(json.d, "MedalsList"); !medals.empty()) Medals = std::move(medals);
}

void MedalsList::LinkAchievements(const JSON_ACHIEVEMENTS& json) {
  for (const JSON_AchievementBase& achievement : json.d) {
    // The field r is used as a medal id only for this reward type. For other types the same number
    // could match an unrelated medal.
    Medal* medal = achievement.rT == kAchievementGivesMedal ? FindItem(Medals, achievement.r) : nullptr;
    // The first achievement wins. If achievements 7 and 9 both give medal 3, the medal stays
    // connected to 7.
    if (medal && !medal->ConnectedAchievement) medal->ConnectedAchievement = achievement.id;
  }
}

Medal* MedalsList::GetMedal(int medalID, MedalSlotType slot) const {
  // Both default ids mean an empty slot, so from here on the slot decides and not the id. For
  // example, id 0 with Second gives the medal with id -1, and either default id with None gives
  // null.
  if (!IsDefaultID(medalID)) return FindItem(Medals, medalID);
  if (slot == MedalSlotType::First) return DefaultMedal_1();
  return slot == MedalSlotType::Second ? DefaultMedal_2() : nullptr;
}

// --- flags

std::string Flag::IcoFileName() const {
  return Format("Flags/{0}", ID);
}

std::string Flag::ToString() const {
  return Format("[Flag] ID={0} Enabled={1} Order={2} _icoFileName={3}", ID, Enabled, Order, IcoFileName());
}

void FlagList::Init(const JSON_FLAGS& json) {
  // Unlike the other lists, this one does not keep its old content: an empty document leaves no
  // flags.
  AllFlags.clear();
  // The four values are matched by position, so their order here must agree with what Flag
  // expects.
  for (const JSON_Flag& flag : json.d) AllFlags.push_back({flag.i, flag.ena, flag.ord, flag.c});
  std::ranges::stable_sort(AllFlags, {}, &Flag::Order);
}
