/*
 * Turns store products and catalogue records into the offers that the bank shows. Each constructor
 * copies the display values and derives the text terms and image path from a name or id. Offers
 * made from a product keep a reference to it in IAP, so the product has to outlive them. Premium
 * time can come from either source, and its two constructors share one naming scheme.
 */
#include "game/shop/BankPacks.h"

#include "engine/base/Format.h"
#include "game/profile/user/LocalUser.h"

using engine::Format;

namespace {

constexpr int kSecondsPerMinute = 60;

// The path prefix of the product's image.
std::string_view FolderOf(IAPItemType type) {
  // The result is put directly before the SystemName, so a prefix brings its own separator: a
  // slash, or the underscore of "Seasons/Season_". For RCur, a product "x1" gets "Bank/RCur/x1".
  switch (type) {
    case IAPItemType::RCur:
      return "Bank/RCur/";
    case IAPItemType::VCur:
      return "Bank/VCur/";
    case IAPItemType::PVPCur:
    case IAPItemType::BANK_IAP_BCUR:
    case IAPItemType::BANK_IAP_GCUR:
      return "Bank/PVPCur/";
    case IAPItemType::SCur:
      return "Bank/SCur/";
    case IAPItemType::ACur:
      return "Bank/ACur/";
    case IAPItemType::BankSeason:
      return "Seasons/Season_";
    default:
      return "Bank/";
  }
}

void Take(IBannerData& offer, const BaseIAPItem& item) {
  offer.SystemName = item.SystemName;
  offer.Order = item.Order;
  offer.Enabled = item.Enabled;
  offer.Discount = item.Discount;
  offer.Popularity = item.Popularity;
}

// A missing price becomes a default ShopCost. BankPremium keeps its prices optional instead, so
// there a missing price can be told apart.
ShopCost PriceOf(const std::optional<JSON_ShopCost>& json) {
  return ToShopCost(json).value_or(ShopCost());
}

}  // namespace

// --- BankPack and BankPigPack

BankPack::BankPack(const BaseIAPItem& item) : PrevCount(item.ValueOld), IAP(&item) {
  Take(*this, item);
  // Products are named by text, so the number is made from the name. The cast can cut the hash and
  // make it negative, and std::hash promises equal results only within one run, so this id must
  // not be saved.
  ItemID = static_cast<int>(std::hash<std::string>()(item.SystemName));
  BankPackNameTerm = Format("Bank/iap_{0}", item.SystemName);
  IcoFileName = Format("{0}{1}", FolderOf(item.Type), item.SystemName);
  // Without a reward, ID and Count keep their default of 0.
  if (!item.Reward) return;
  ID = item.Reward->id;
  Count = item.Reward->count;
}

BannerType BankPack::BannerType() const {
  // The type is read from the product, because ID alone could also be an item or a season.
  const bool isMoney = IAP && (IAP->Type == IAPItemType::RCur || IAP->Type == IAPItemType::VCur);
  return isMoney ? ::BannerType::BankRCur : ::BannerType::None;
}

BankPigPack::BankPigPack(const PigIAP& item) : BankPack(item) {
  // "pig_1" and "pig_2" share their name and image.
  const std::string base = SystemName.substr(0, SystemName.find('_'));
  // Replaces the values that the BankPack constructor made from the full name. For "pig_1" the
  // base is "pig", which gives "Bank/pig" and "Bank/Pig/pig". A name without an underscore is used
  // whole.
  BankPackNameTerm = Format("Bank/{0}", base);
  IcoFileName = Format("Bank/Pig/{0}", base);
}

const PigIAP& BankPigPack::Pig() const {
  // Valid because the only constructor takes a PigIAP and passes it on as IAP.
  return static_cast<const PigIAP&>(*IAP);
}

// --- BankPremium

BankPremium::BankPremium(const JSON_BankPremium& json)
    : Cost(ToShopCost(json.sc)), PrevCost(ToShopCost(json.psc)), DurationInMinutes(json.dur) {
  ItemID = json.i;
  Order = json.o;
  Enabled = json.e;
  Discount = json.d;
  Popularity = static_cast<PopularityType>(json.p);
  // The key is the numeric id here: id 3 gives "Bank/PremiumName_3".
  Name(engine::ToText(json.i));
}

BankPremium::BankPremium(const BaseIAPItem& item)
    : DurationInMinutes(item.Reward->count / kSecondsPerMinute), IAP(&item) {
  // The product's reward counts seconds, and the division above drops the remainder: 86400 become
  // 1440 minutes, 90 become 1. The product must have a reward.
  Take(*this, item);
  Name(item.SystemName);
}

// The key is the record's id or the product's SystemName, so texts and images have to exist under
// that key.
void BankPremium::Name(const std::string& key) {
  ShortNameTerm = Format("Bank/PremiumShortName_{0}", key);
  BankPackNameTerm = Format("Bank/PremiumName_{0}", key);
  IcoFileName = Format("Bank/Premium/{0}", key);
}

// --- BankCurExchangePack

BankCurExchangePack::BankCurExchangePack(const JSON_BankCurExchangePackageBase& json)
    : CurrencyExchangeGroup(static_cast<::CurrencyExchangeGroup>(json.gid)),
      AvailableType(static_cast<AvailableCurrencyExchangeGroup>(json.en)),
      NeedLevel(json.l),
      ShopCost(PriceOf(json.sc)),
      RewardCost(PriceOf(json.rsc)),
      PrevShopCost(PriceOf(json.psc)),
      PrevRewardShopCost(PriceOf(json.prsc)) {
  ItemID = json.i;
  SystemName = json.sn;
  Order = json.ord;
  Discount = json.d;
  Popularity = static_cast<PopularityType>(json.p);
  BankPackNameTerm = Format("Bank/ShopMoneyPackName_{0}", json.i);
  // The image depends on the id alone, not on the currency: id 5 gives "Bank/VCur/vcur5" for every
  // exchange group.
  IcoFileName = Format("Bank/VCur/vcur{0}", json.i);
}

bool BankCurExchangePack::IsLocked() const {
  return NeedLevel < LocalUser::Level();
}
