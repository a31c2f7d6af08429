#include "game/records/BankGoods.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"

using namespace engine;

namespace {

// The type-specific values of a product. All are stored as texts, even numbers.
class ProductValues {
 public:
  explicit ProductValues(const JSON_BankIAP& json)
      : _product(json.sn), _values(FromJson<std::map<std::string, std::optional<std::string>>>(json.da)) {}

  bool Has(const std::string& key) const { return _values.contains(key); }
  std::string Text(const std::string& key) const {
    const auto value = _values.find(key);
    return value == _values.end() ? "" : value->second.value_or("");
  }
  // Returns 0 if the value is missing.
  int Number(const std::string& key) const {
    const auto value = _values.find(key);
    if (value == _values.end() || !value->second) return 0;
    const std::optional<int> number = ParseNumber<int>(*value->second);
    if (!number) throw std::runtime_error(Format("{0}: \"{1}\" is no number: \"{2}\"", _product, key, *value->second));
    return *number;
  }
  uint32_t Amount(const std::string& key) const { return ParseNumber<uint32_t>(Text(key)).value_or(0); }

 private:
  std::string _product;
  std::map<std::string, std::optional<std::string>> _values;
};

// The reward of a simple product type: an amount of one currency, or an item of one type.
struct SimpleProduct {
  IAPItemType type;
  Reward::Kind kind;
  int currency = 0;
  CCItemType item = CCItemType::NONE;

  constexpr SimpleProduct(IAPItemType type, ShopCost::Currency currency)
      : type(type), kind(Reward::Kind::Currency), currency(static_cast<int>(currency)) {}
  constexpr SimpleProduct(IAPItemType type, CCItemType item) : type(type), kind(Reward::Kind::Item), item(item) {}
  constexpr SimpleProduct(IAPItemType type, Reward::Kind kind) : type(type), kind(kind) {}
};

constexpr SimpleProduct kSimpleProducts[] = {{IAPItemType::Blueprint, Reward::Kind::Blueprint},
                                             {IAPItemType::Premium, Reward::Kind::Premium},
                                             {IAPItemType::RCur, ShopCost::Currency::RCur},
                                             {IAPItemType::PVPCur, ShopCost::Currency::PVPCur},
                                             {IAPItemType::SCur, ShopCost::Currency::SCur},
                                             {IAPItemType::BankSeason, Reward::Kind::SeasonPass},
                                             {IAPItemType::Weapon, CCItemType::WEAPON},
                                             {IAPItemType::BANK_IAP_BCUR, ShopCost::Currency::BCur},
                                             {IAPItemType::BANK_IAP_GCUR, ShopCost::Currency::GCur},
                                             {IAPItemType::BANK_IAP_WEAR, CCItemType::WEAR},
                                             {IAPItemType::VCur, ShopCost::Currency::VCur},
                                             {IAPItemType::Killstreak, CCItemType::KILLSTREAK},
                                             {IAPItemType::ACur, ShopCost::Currency::ACur}};

Reward ReadGoods(const SimpleProduct& kind, const ProductValues& values) {
  constexpr int kSecondsPerHour = 3600;
  switch (kind.kind) {
    case Reward::Kind::Currency:
      return {.kind = kind.kind, .id = kind.currency, .count = values.Number("v")};
    case Reward::Kind::Premium:
      return {.kind = kind.kind, .count = values.Number("d") * kSecondsPerHour};
    case Reward::Kind::Blueprint:
      return {.kind = kind.kind, .id = values.Number("i"), .count = values.Number("c")};
    default:
      return {.kind = kind.kind, .itemType = kind.item, .id = values.Number("i"), .count = 1};
  }
}

std::unique_ptr<BaseIAPItem> ReadPig(const ProductValues& values) {
  auto pig = std::make_unique<PigIAP>();
  pig->Value = values.Number("v");
  pig->ValueClean = values.Number("vc") != 0;
  pig->Duration = values.Number("d");
  pig->NextAfterTimeout = values.Text("nD");
  pig->NextAfterBuy = values.Text("nB");
  pig->OldPigSystem = !values.Has("d") && !values.Has("nD") && !values.Has("nB");
  pig->RewardValues = {.VCost = values.Amount("tPv"),
                       .RCost = values.Amount("tPr"),
                       .PCost = values.Amount("tPp"),
                       .SCost = values.Amount("tPs"),
                       .BCost = values.Amount("tPb"),
                       .GCost = values.Amount("tPg")};
  return pig;
}

std::unique_ptr<BaseIAPItem> ReadKind(IAPItemType type, const ProductValues& values) {
  if (type == IAPItemType::Pig) return ReadPig(values);
  if (type == IAPItemType::BankPackage) {
    auto package = std::make_unique<BankPackageIAP>();
    package->PackageID = values.Number("i");
    return package;
  }
  if (type == IAPItemType::Subscription) {
    auto subscription = std::make_unique<SubscriptionIAP>();
    subscription->SubID = values.Number("i");
    subscription->DurationHour = values.Number("d");
    return subscription;
  }
  const auto kind = std::ranges::find(kSimpleProducts, type, &SimpleProduct::type);
  if (kind == std::end(kSimpleProducts)) return nullptr;
  auto goods = std::make_unique<BaseIAPItem>();
  goods->Reward = ReadGoods(*kind, values);
  // A malformed number throws an exception, except for season points: there it counts as 0.
  goods->ValueOld = type == IAPItemType::SCur ? static_cast<int>(values.Amount("vo")) : values.Number("vo");
  return goods;
}

}  // namespace

BaseIAPItem::IAPProductType BaseIAPItem::ProductType() const {
  if (Type == IAPItemType::BankPackage) return IAPProductType::NonConsumable;
  return Type == IAPItemType::Subscription ? IAPProductType::Subscription : IAPProductType::Consumable;
}

std::unique_ptr<BaseIAPItem> BaseIAPItem::Read(const JSON_BankIAP& json) {
  const auto type = static_cast<IAPItemType>(json.t);
  std::unique_ptr<BaseIAPItem> item = std::in_range<uint8_t>(json.t) ? ReadKind(type, ProductValues(json)) : nullptr;
  if (!item) {
    Log::Error("ParseIAP currbItem is null. BItem:{0}", json);
    return nullptr;
  }
  item->SystemName = json.sn;
  item->Type = type;
  item->Order = json.o;
  item->Discount = json.d;
  item->RealDiscount = json.rD;
  item->Popularity = static_cast<PopularityType>(json.p);
  item->Enabled = json.ena;
  return item;
}

ShopCost PigIAP::PayoutAt(int tcur) const {
  const float share = tcur >= Value ? 1 : static_cast<float>(std::max(tcur, 0)) / static_cast<float>(Value);
  const auto part = [share](uint32_t amount) {
    return share < 1 ? static_cast<uint32_t>(std::floor(share * static_cast<float>(amount))) : amount;
  };
  return {.VCost = part(RewardValues.VCost),
          .RCost = part(RewardValues.RCost),
          .PCost = part(RewardValues.PCost),
          .SCost = part(RewardValues.SCost),
          .BCost = part(RewardValues.BCost),
          .GCost = part(RewardValues.GCost)};
}

std::vector<JSON_BankItemPackageItems::JSON_Item> ItemsOf(const JSON_BankItemPackageBase& pack) {
  if (pack.il.empty()) return {};
  return FromJson<JSON_BankItemPackageItems>("{\"items\":" + pack.il + "}").items;
}

std::optional<Reward> RewardOf(const JSON_BankItemPackageItems::JSON_Item& item) {
  std::optional<Reward> reward = Reward::Read(RewardSource::BankPack, item.it, item.id, item.v);
  const bool hasCount = reward && (reward->kind != Reward::Kind::Item || reward->itemType == CCItemType::GRENADE ||
                                   reward->itemType == CCItemType::BOOSTER);
  if (reward && !hasCount) reward->count = 1;
  return reward;
}

std::vector<int> ReadIdList(std::string_view text) {
  std::vector<int> ids;
  for (size_t start = 0; !text.empty() && start <= text.size();) {
    const size_t end = std::min(text.find(',', start), text.size());
    const std::optional<int> id = ParseNumber<int>(Trim(text.substr(start, end - start)));
    if (!id) throw std::runtime_error(Format("'{0}' is no list of ids", text));
    ids.push_back(*id);
    start = end + 1;
  }
  return ids;
}
