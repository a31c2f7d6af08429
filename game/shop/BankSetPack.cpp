#include "game/shop/BankSetPack.h"

#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/assets/AssetManager.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"

using namespace engine;

namespace {

DateTime CheckDateTime(const std::string& text) {
  DateTime date;
  TimeUtils::CustomTryParseDateTime(text, date);
  return date;
}

struct TriggerRecord {
  int lvl = 0, id = 0;
  std::vector<int> lvls, ids;
  static void Describe(ClassBuilder<TriggerRecord>& is);
};
ENGINE_DESCRIBE(TriggerRecord) {
  is.Fields<&TriggerRecord::lvl, &TriggerRecord::lvls, &TriggerRecord::id, &TriggerRecord::ids>();
}

CCItem* ItemOf(const Reward& reward) {
  ShopManager& shop = ShopManager::Instance();
  if (reward.kind == Reward::Kind::Item) return shop.GetItemByID(reward.itemType, reward.id);
  if (reward.kind != Reward::Kind::Blueprint) return nullptr;
  const Blueprint* const blueprint = shop.GetBlueprintByID(reward.id);
  return blueprint ? shop.GetBlueprintItem(*blueprint) : nullptr;
}

std::string PicturePath(const std::string& name, std::string_view kind) {
  return name.empty() ? "" : Format("Bank/Sets/{0}_{1}", name, kind);
}

}  // namespace

BankSetPack::BankSetPack(const JSON_BankItemPackageBase& json)
    : Type(static_cast<PackType>(json.t)),
      ShopCost(ToShopCost(json.sc)),
      PrevShopCost(ToShopCost(json.psc)),
      BankPackShowType(static_cast<ShowType>(json.sT)),
      Layout(static_cast<LayerType>(json.sLT)),
      PopupLayout(static_cast<PopupLayerType>(json.pLT)),
      BankPackDescTerm(Format("Bank/ShopSets_{0}_desc", json.i)),
      LevelMin(json.l),
      LevelMax(json.lM),
      UserIapGroup(json.uig),
      ExcludeIds(ReadIdList(json.eIds)),
      StartDate(CheckDateTime(json.sD)),
      EndDate(CheckDateTime(json.eD)),
      SystemNameBanner(json.snb) {
  ItemID = json.i;
  SystemName = json.sn.empty() ? ToText(json.i) : json.sn;
  Enabled = json.ena;
  Order = json.ord;
  Discount = json.d;
  Popularity = static_cast<PopularityType>(json.p);
  BankPackNameTerm = Format("Bank/ShopSets_{0}", json.i);
  IcoFileName = PicturePath(SystemName, "Shop");
  if (!json.m10.empty()) {
    const std::vector<int> digits = ReadIdList(json.m10);
    IsAvailableById = std::ranges::find(digits, LocalUser::UserID() % 10) != digits.end();
  }
  AddItems(json);
  ReadTriggers(json.tr);
}

void BankSetPack::AddItems(const JSON_BankItemPackageBase& json) {
  try {
    if (json.il.empty()) throw std::runtime_error("the list is missing");
    for (const auto& item : ItemsOf(json)) {
      BankSetItem& added = Items.emplace_back(BankSetItem{.ID = item.id, .Reward = RewardOf(item)});
      if (!added.Reward) {
        Log::Error("[BankSetPack] Unkown ItemType: {0}", item.it);
        continue;
      }
      added.BankItemType = static_cast<BankPackageItemType>(item.it);
      added.Count = added.Reward->kind == Reward::Kind::Premium ? item.v : added.Reward->count;
      if (added.Reward->kind == Reward::Kind::Item) added.ItemType = added.Reward->itemType;
      if (added.Reward->kind == Reward::Kind::Blueprint) added.ItemType = CCItemType::BLUEPRINT;
      added.Item = ItemOf(*added.Reward);
      if (added.Item) added.Item->BankSetRel = this;
    }
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException(
        "[BankSetPack.FindShopItems(string={0})] Some exception was cought. Msg={1}, PackID={2}", json.il, error.what(),
        ItemID);
  }
}

void BankSetPack::ReadTriggers(const std::string& json) {
  const bool isOfLevels = Type == PackType::TriggerTemporary;
  if (json.empty() || (!isOfLevels && Type != PackType::TriggerPermanent)) return;
  try {
    const auto record = FromJson<TriggerRecord>(json);
    Triggers = isOfLevels ? record.lvls : record.ids;
    const int single = isOfLevels ? record.lvl : record.id;
    if (Triggers.empty() && single > 0) Triggers = {single};
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException(
        "BankSetPack [InitTriggerData(...)] Can`t parse trigger data! PackID={0}, jsonTr={1}, E Message={2}", ItemID,
        json, error.what());
  }
}

void BankSetPack::SetIAP(const BankPackageIAP& iap) {
  IAP = &iap;
  Order = iap.Order;
  Discount = iap.Discount;
  Popularity = iap.Popularity;
}

BannerPriority BankSetPack::BannerPriority() const {
  const bool passes = Type == PackType::Temporary || Type == PackType::TriggerTemporary;
  return passes ? ::BannerPriority::Important : ::BannerPriority::Normal;
}

// --- conditions of the offer

bool BankSetPack::IsTriggered() const {
  if (DebugForceAdded) return true;
  if (UserIapGroup != 0 && UserIapGroup != BaseData::Instance().UserIapGroup) return false;
  const auto has = [](const std::vector<int>& list, int value) { return std::ranges::find(list, value) != list.end(); };
  if (Type == PackType::TriggerTemporary) return has(Triggers, LocalUser::Level());
  return std::ranges::any_of(Triggers, [&](int id) { return has(BaseData::Instance().BoughtBankPacksIDs, id); });
}

bool BankSetPack::IsAccessibleForLocalUserByLevel() const {
  return LevelMin <= LocalUser::Level() && LocalUser::Level() <= LevelMax;
}

bool BankSetPack::IsAnyItemBought() const {
  return std::ranges::any_of(Items, [this](const BankSetItem& each) {
    using enum BankPackageItemType;
    if (!each.Item || (each.BankItemType != WEAPON && each.BankItemType != WEAR && each.BankItemType != KILLSTREAK))
      return false;
    if (Inventory::Instance().HaveItemWithID(each.Item.Get())) {
      Log::Info("[BankSetPack.IsAnyItemBought()] Pack: {0} ID {1} contains bought item with ID: {2} {3}.", SystemName,
                ItemID, each.ID, each.ItemType);
      return true;
    }
    const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(each.Item.Get());
    const BaseUpgrade* const upgrade = upgradable ? upgradable->Upgrade.Get() : nullptr;
    if (!upgrade || !upgrade->IsAnyUpLevelAlreadyBought()) return false;
    Log::Info("[BankSetPack.IsAnyItemBought()] Pack: {0} ID: {1} contains upgraded item with ID: {2} {3}.", SystemName,
              ItemID, each.ID, each.ItemType);
    return true;
  });
}

bool BankSetPack::SkipIfAnyItemBought() const {
  return Configuration::SkipBankSetIfAnyItemBought && IsAnyItemBought();
}

// --- the remaining time

bool BankSetPack::StartCountdown() {
  const int64_t end = UtcMillisecondsOf(EndDate) / 1000;
  if (end < 1) return false;
  _availabilityDuration = ::Duration::Until(end);
  DurationManager::Instance().Add(this);
  return true;
}

// --- images

Ico& BankSetPack::IcoOr(std::unique_ptr<::Ico>& kept, const std::string& path) {
  const IAssetLoader* const loader = AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons);
  const bool isThere = kept || (!path.empty() && loader && loader->IsValidAsset(path));
  return isThere ? Ico::OfItem(kept, path) : ShopIco();
}

Ico& BankSetPack::BannerIco() {
  return IcoOr(_bannerIco, PicturePath(SystemNameBanner, "Banner"));
}

Ico& BankSetPack::PopupIco() {
  return IcoOr(_popupIco, PicturePath(SystemName, "Popup"));
}

void BankSetPack::UnloadAsset() {
  IBannerData::UnloadAsset();
  if (_bannerIco) _bannerIco->UnloadAsset();
  if (_popupIco) _popupIco->UnloadAsset();
}

// --- for testers

void BankSetPack::SetForceAvailableDebug() {
  Enabled = IsAvailableById = DebugForceAdded = true;
  LevelMin = LevelMax = LocalUser::Level();
  UserIapGroup = BaseData::Instance().UserIapGroup;
  if (Type != PackType::Temporary) return;
  const int64_t length = EndDate.ToUnixMilliseconds() - StartDate.ToUnixMilliseconds();
  StartDate = Time::LocalNow();
  EndDate = DateTime::FromUnixMilliseconds(StartDate.ToUnixMilliseconds() + length);
  StartCountdown();
}

std::string BankSetPack::ToString() const {
  return Format("ID={0}, LevelMin={1}, LevelMax={2}, Type={3}, Discount={4}, IsHit={5}, Triggers={6}", ItemID, LevelMin,
                LevelMax, Type, Discount, Popularity, ToJson(Triggers));
}

std::string BankSetPack::BankSetItem::ToString() const {
  return Format("ID={0}, Type={1}, BankType={2}, Count={3}, Item={4}", ID, ItemType, BankItemType, Count,
                Item ? Item->ToString() : "null");
}
