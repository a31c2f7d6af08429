/*
 * Shows set packs in two lists of rows, explains in colour why a pack is or is not offered, and
 * lets a tester buy or force one. Show chooses the packs and stores them in `_currentList` and
 * `_currentNonCachedList`; sorting and searching then change these lists and call FillPacks to
 * redraw the rows. A click on a row leads to ShowPack, which stores the pack in `_pack` for the
 * buy and add buttons. The result of a purchase comes back through an event of BankManager.
 */
#include "game/ui/menu/shop/BankSetsInfoPopup_DEV.h"

#include "engine/base/Parse.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/items/StoreCheckout.h"

using namespace engine;
using PacksPopup = BankSetsInfoPopup_DEV;
using PacksRow = BankSetsInfoScrollItem;

namespace {

constexpr const char *kFine = "#73BCFF", *kWrong = "#FF5040", *kField = "#80E0E0";

template <class T>
std::string Marked(const T& value, bool isFine) {
  // The colour depends on `isFine` alone, not on the value. A value of false can therefore be
  // fine, as with IsLocked.
  return Format("<color={0}>{1}</color>", isFine ? kFine : kWrong, value);
}

template <class T>
std::string Wrap(std::string_view desc, const T& value) {
  return Format("<color={0}>{1}:</color> {2}\n", kField, desc, value);
}
template <class T>
std::string Wrap(std::string_view desc, const std::optional<T>& value) {
  // Without a value, the word "null" goes through the general overload, so the line keeps the same
  // layout.
  return value ? Wrap(desc, *value) : Wrap(desc, "null");
}

// Whether the event that starts the pack's offer has happened, such as a new player level. Also true for packs that do
// not need such an event.
bool IsFired(const BankSetPack& pack) {
  return pack.Triggers.empty() || pack.IsTriggered();
}

std::string ListOfIds(const std::vector<int>& ids) {
  std::string text;
  // The comma is written before each id except the first, so 3, 5 and 8 give "3,5,8". An empty
  // list gives an empty string.
  for (const int id : ids) text += Format("{0}{1}", text.empty() ? "" : ",", id);
  return text;
}

// What starts the pack's offer, and whether it has happened. Empty for packs that do not need such an event.
std::string TriggerOf(const BankSetPack& pack) {
  using enum BankSetPack::PackType;
  if (pack.Type != TriggerTemporary && pack.Type != TriggerPermanent) return "";
  if (pack.Triggers.empty()) {
    // With an empty trigger list, IsFired is true, so the other conditions decide whether the pack
    // is active. The text tells the two cases apart: "Trigger cleaned" in the fine colour for an
    // active pack, "Trigger is NULL" in the wrong one otherwise.
    const bool isActive = BankSetsInfoScrollItem::IsActivePack(pack);
    return "  " + Marked(isActive ? "Trigger cleaned" : "Trigger is NULL", isActive);
  }
  return Format("  Trigger: {0} [{1}], IsTriggered={2}", pack.Type == TriggerTemporary ? "Levels" : "IDs",
                ListOfIds(pack.Triggers), Marked(pack.IsTriggered(), pack.IsTriggered()));
}

std::string ItemsOfPack(const BankSetPack& pack) {
  std::string text = Wrap("Items", pack.Items.size());
  for (size_t i = 0; i < pack.Items.size(); ++i) text += "   " + Wrap(Format("[{0}]", i), pack.Items[i].ToString());
  return text;
}

std::string FieldsOf(const BankSetPack& pack) {
  return Wrap("Enabled", pack.Enabled) + Wrap("ItemID", pack.ItemID) + Wrap("LevelMin", pack.LevelMin) +
         Wrap("LevelMax", pack.LevelMax) + Wrap("Type", pack.Type) +
         Wrap("StartDate", TimeUtils::CustomDateTimeToString(pack.StartDate)) +
         Wrap("EndDate", TimeUtils::CustomDateTimeToString(pack.EndDate)) + Wrap("ShopCost", pack.ShopCost) +
         Wrap("PrevShopCost", pack.PrevShopCost) + Wrap("IAP", pack.IAP ? pack.IAP->SystemName : "null") +
         Wrap("Order", pack.Order) + Wrap("BannerType", pack.BannerType()) +
         Wrap("BannerPriority", pack.BannerPriority()) + Wrap("BankPackNameTerm", pack.BankPackNameTerm) +
         Wrap("BankPackDescTerm", pack.BankPackDescTerm) + Wrap("Discount", pack.Discount) +
         Wrap("Popularity", pack.Popularity) + Wrap("BankPackShowType", pack.BankPackShowType) +
         Wrap("IsLocked", pack.IsLocked()) +
         Wrap("IsAccessibleForLocalUserByLevel", pack.IsAccessibleForLocalUserByLevel()) +
         Wrap("IsTemp", pack.IsTemp()) + Wrap("IsAvailableByDuration", pack.IsAvailableByDuration()) +
         Wrap("AvailabilitySecLeft", pack.AvailabilitySecLeft()) + Wrap("UserIapGroup", pack.UserIapGroup) +
         Wrap("Layout", pack.Layout) + Wrap("PopupLayout", pack.PopupLayout) +
         Wrap("SystemNameBanner", pack.SystemNameBanner) + Wrap("ExcludeIds", ListOfIds(pack.ExcludeIds)) +
         Wrap("IsAvailableById", pack.IsAvailableById) + ItemsOfPack(pack);
}

}  // namespace

// --- BankSetsInfoScrollItem

ENGINE_DESCRIBE(BankSetsInfoScrollItem) {
  is.Fields<&PacksRow::_nameLabel, &PacksRow::_activeMark>();
  is.Methods<&PacksRow::OnItemClicked>();
}

bool PacksRow::IsActivePack(const BankSetPack& pack) {
  const BankManager& bank = BankManager::Instance();
  // All conditions must hold at once. The pack is looked up among the unique packs by its id and
  // not by its address, so another object with the same ItemID also counts. Summary shows most of
  // these conditions one by one, so a change here usually needs a matching change there.
  return std::ranges::count(bank.UniqueSetPacks(), pack.ItemID, &BankSetPack::ItemID) > 0 &&
         pack.IsAccessibleForLocalUserByLevel() && pack.IsAvailableByDuration() && IsFired(pack) &&
         !pack.SkipIfAnyItemBought() && !bank.IsExcluded(pack) && pack.IsAvailableById;
}

std::string PacksRow::Summary(const BankSetPack& pack) {
  const int level = LocalUser::Level(), group = BaseData::Instance().UserIapGroup;
  // Group 0 in the pack means any player. A pack of group 2 is marked wrong for a player of group
  // 3, but a pack of group 0 is not.
  const bool isOfGroup = pack.UserIapGroup == 0 || pack.UserIapGroup == group;
  const bool isAnyBought = pack.IsAnyItemBought();
  // Each level bound is marked by itself. For a player of level 12 and a pack for levels 5 to 10,
  // the 5 is fine and the 10 is wrong, which shows at once which bound excludes him.
  return Format("ID: {0}  Lvl: {1} - {2}  [ORD: {3}]  {4}", pack.ItemID, Marked(pack.LevelMin, level >= pack.LevelMin),
                Marked(pack.LevelMax, level <= pack.LevelMax), pack.Order, pack.Type) +
         Format("  Is Locked: {0}", Marked(pack.IsLocked(), !pack.IsLocked())) +
         Format("  By Duration: {0}  Sec Left: {1}", Marked(pack.IsAvailableByDuration(), pack.IsAvailableByDuration()),
                pack.AvailabilitySecLeft()) +
         Format("  User Group Match: {0}", Marked(isOfGroup, isOfGroup)) + TriggerOf(pack) +
         Format("  Any item bought: {0}  ExcludedIDS = [{1}]",
                Marked(isAnyBought, !isAnyBought || !Configuration::SkipBankSetIfAnyItemBought),
                ListOfIds(pack.ExcludeIds)) +
         (pack.IsAvailableById ? "" : "  " + Marked("AB Test !=id", false));
}

void PacksRow::Fill(BankSetPack& pack) {
  _pack = &pack;
  _nameLabel->SetText(Summary(pack));
  Color color;
  // The mark gives the overall verdict, while the text of the row gives the separate conditions. A
  // row can thus have a red mark although the level bounds are fine.
  Color::Parse(IsActivePack(pack) ? kFine : kWrong, color);
  _activeMark->SetColor(color);
}

// --- BankSetsInfoPopup_DEV

ENGINE_DESCRIBE(BankSetsInfoPopup_DEV) {
  is.Base<PopupInfoV2>();
  is.Fields<&PacksPopup::_newContent, &PacksPopup::_nonCachedContent, &PacksPopup::_comparePanel,
            &PacksPopup::_infoPanel, &PacksPopup::_currentTypeLable, &PacksPopup::_text, &PacksPopup::_buyText,
            &PacksPopup::_itemsReward, &PacksPopup::_inputField, &PacksPopup::_enableDebugLog>();
  is.Methods<&PacksPopup::Show, &PacksPopup::SortBy, &PacksPopup::OnCompareClicked, &PacksPopup::OnSearch,
             &PacksPopup::OnBuyPackClicked, &PacksPopup::OnAddToAvailableClick>();
}

void PacksPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  BankManager& bank = BankManager::Instance();
  _enableDebugLog->SetOnQuietly(bank.DebugMode);
  // OnEnable can run more than once for the same popup. Removing the receiver before adding it
  // keeps one handler for each event; otherwise, a single change would be handled several times.
  _enableDebugLog->OnChanged.RemoveReceiver(*this);
  _enableDebugLog->OnChanged.Add(this, [&bank](bool isOn) { bank.DebugMode = isOn; });
  bank.OnBuyPackRequestDone.RemoveReceiver(*this);
  // The items come from the pack in the event and not from `_pack`, because the tester may have
  // selected another row while the request was running.
  bank.OnBuyPackRequestDone.Add(this, [this](BankSetPack& pack, bool isBought) {
    _itemsReward->SetText(isBought ? "You have purchased the following items:\n" + ItemsOfPack(pack)
                                   : "Purchase failed");
  });
  // Reads the lists again with the type that was displayed last, or with AllAvailable the first
  // time.
  Show(_currentDisplayedPackType);
}

std::vector<BankSetPack::PackType> PacksPopup::PackTypes(DisplayedPackType type) {
  using enum BankSetPack::PackType;
  switch (type) {
    case DisplayedPackType::Permanent:
      return {Permanent};
    case DisplayedPackType::Temporary:
      return {Temporary};
    case DisplayedPackType::TriggerPermanent:
      return {TriggerPermanent};
    case DisplayedPackType::TriggerTemporary:
      return {TriggerTemporary};
    case DisplayedPackType::AllAvailable:
      return {Permanent, Temporary, TriggerPermanent, TriggerTemporary};
    default:
      return {};
  }
}

void PacksPopup::Show(DisplayedPackType type) {
  BankManager& bank = BankManager::Instance();
  const std::vector<BankSetPack::PackType> types = PackTypes(type);
  _currentDisplayedPackType = type;
  _currentList.clear();
  // A non-empty list of types means current offers, which BankManager selects. The other three
  // types are handled here: Unique copies the manager's list, All takes every pack, and Bought
  // keeps those for which IsPackBuyied is true.
  if (!types.empty()) {
    _currentList = bank.GetAvailableBankSetPack(types);
  } else if (type == DisplayedPackType::Unique) {
    _currentList = bank.UniqueSetPacks();
  } else {
    for (const auto& pack : bank.AllSetPacks) {
      if (type == DisplayedPackType::All || bank.IsPackBuyied(*pack)) _currentList.push_back(pack.get());
    }
  }
  // Only current offers have a second, newly calculated list to compare with. For All, Unique and
  // Bought, both lists hold the same packs.
  _currentNonCachedList = types.empty() ? _currentList : bank.GetAvailableBankSetPackDebug(types);
  FillPacks();
}

void PacksPopup::FillPacks() {
  _currentTypeLable->SetText(Format("User IAP group: {0}   Type: {1}   Cache: {2} sets   NonCache: {3}",
                                    BaseData::Instance().UserIapGroup, _currentDisplayedPackType, _currentList.size(),
                                    _currentNonCachedList.size()));
  const auto fill = [this](const ListOf<PacksRow>& rows, const Packs& packs) {
    FillList(rows, static_cast<int>(packs.size()), [&](int index, PacksRow& row) {
      // The row passes its pack to ShowPack when it is clicked, so the callback does not need the
      // index, which changes with each sort or search.
      row.InitCallbacks({this, &PacksPopup::ShowPack});
      row.Fill(*packs[index]);
    });
  };
  fill(_newContent, _currentList);
  fill(_nonCachedContent, _currentNonCachedList);
}

void PacksPopup::SortBy(Sort key) {
  const auto value = [key](const BankSetPack* pack) {
    switch (key) {
      case Sort::Active:
        // Active packs get the smaller key, so an ascending sort puts them first.
        return BankSetsInfoScrollItem::IsActivePack(*pack) ? 0 : 1;
      case Sort::MinLevel:
        return pack->LevelMin;
      case Sort::MaxLevel:
        return pack->LevelMax;
      default:
        return pack->ItemID;
    }
  };
  // exchange returns the old direction and flips the stored one. The first call sorts ascending
  // and the second descending, even if the key is different, because all keys share `_sort`.
  const bool isDescending = std::exchange(_sort, !_sort);
  for (Packs* const packs : {&_currentList, &_currentNonCachedList}) {
    // The sort is stable, so packs with equal keys keep their previous order. Sorting by Id and
    // then by MinLevel leaves packs of the same level grouped by id, in the direction of the first
    // sort.
    isDescending ? std::ranges::stable_sort(*packs, std::greater(), value)
                 : std::ranges::stable_sort(*packs, std::less(), value);
  }
  // Redraws the rows without calling Show, which would fetch the lists again and lose the new
  // order.
  FillPacks();
}

void PacksPopup::OnCompareClicked() {
  _comparePanel->SetActive(!_comparePanel->IsActiveSelf());
  // Runs both when the panel opens and when it closes, so any search result or other selected type
  // is replaced by the current offers.
  Show(DisplayedPackType::AllAvailable);
}

void PacksPopup::OnSearch() {
  // Text that is not a number becomes 0, so the search then looks for packs with id 0.
  const int id = ParseNumber<int>(_inputField->GetText()).value_or(0);
  Show(DisplayedPackType::All);
  // Show must run first, because it fills `_currentList` with all packs, from which the others are
  // then removed. The second list is overwritten with the result, so both columns show the same
  // matches.
  std::erase_if(_currentList, [id](const BankSetPack* pack) { return pack->ItemID != id; });
  _currentNonCachedList = _currentList;
  FillPacks();
}

void PacksPopup::ShowPack(BankSetPack& pack) {
  _pack = &pack;
  _infoPanel->SetActive(true);
  _itemsReward->SetText("");
  _text->SetText(FieldsOf(pack));
  // A pack may have no ShopCost, so a default one stands in for it in the text of the button.
  const ShopCost price = pack.ShopCost.value_or(ShopCost());
  // If the store has no price for the product, the button reads just "BUY ". For in-game currency,
  // a price that the player cannot pay adds "No money" in red.
  _buyText->SetText(pack.IAP ? "BUY " + StoreCheckout::PriceOf(pack.IAP->SystemName).value_or("")
                             : Format("BUY {0} : {1} {2}", ShopCostHelper::GetSelectedShopPrice(price),
                                      ShopCostHelper::SelectedCurrency(price),
                                      ShopCostHelper::IsEnoughMoney(price) ? "" : Marked("No money", false)));
}

void PacksPopup::OnBuyPackClicked() {
  // `_pack` is null until a row has been clicked.
  if (!_pack) return;
  if (_pack->IAP) return StoreCheckout::Buy(_pack->IAP->SystemName);
  if (ShopCostHelper::IsEnoughMoney(_pack->ShopCost)) BankManager::Instance().BuyPack(*_pack);
}

void PacksPopup::OnAddToAvailableClick() {
  if (!_pack) return;
  BankManager::Instance().ForceAddBankSetDebug(*_pack);
  // Fetches the lists again, so that the forced pack can appear in them.
  Show(_currentDisplayedPackType);
}
