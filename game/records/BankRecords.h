#pragma once

#include "game/records/JSON_ShopCost.h"
#include "game/records/JsonLocalUser.h"
#include "game/records/Response.h"

// The bank's offers, and the replies to purchases. Dates have the format of TimeUtils::CustomTryParseDateTime.

// --- Offers

// The contents of a set pack.
struct JSON_BankItemPackageItems {
  struct JSON_Item {
    int it = 0;  // item type (CCItemType)
    int id = 0;
    int v = 0;  // amount
    int eD = 0;
    static void Describe(engine::ClassBuilder<JSON_Item>& is);
  };

  std::vector<JSON_Item> items;
  static void Describe(engine::ClassBuilder<JSON_BankItemPackageItems>& is);
};

// A set pack: several items for one price.
struct JSON_BankItemPackageBase {
  int16_t i = 0;                     // pack id
  int16_t t = 0;                     // BankSetPack::PackType
  int16_t l = 0;                     // lowest player level
  int16_t lM = 0;                    // highest player level
  std::string sD;                    // start date
  std::string eD;                    // end date
  std::string il;                    // the pack's items: a list of JSON_BankItemPackageItems::JSON_Item as JSON text
  int16_t d = 0;                     // displayed discount in percent
  int16_t ord = 0;                   // sort position
  std::string sn;                    // system name; empty: the pack id is used
  int p = 0;                         // PopularityType
  std::string tr;                    // what starts the offer: player levels, or ids of bought packs, as JSON text
  std::optional<JSON_ShopCost> sc;   // price
  std::optional<JSON_ShopCost> psc;  // previous price
  int sT = 0;                        // BankSetPack::ShowType
  int uig = 0;                       // in-app purchase group of the users who get the offer
  int sLT = 0;                       // layout in the shop (BankSetPack::LayerType)
  int pLT = 0;                       // layout in the popup (BankSetPack::PopupLayerType)
  std::string snb;                   // system name of the banner
  bool ena = false;
  std::string eIds;  // ids of packs that are not offered because of this one, comma-separated
  std::string m10;   // last digits of the ids of users who get the offer, comma-separated; empty: all users
  static void Describe(engine::ClassBuilder<JSON_BankItemPackageBase>& is);
};
struct JSON_BANK_PACKAGE : JSON_Document<std::vector<JSON_BankItemPackageBase>> {};

// A set pack's name in each language.
struct JSON_LangBankPackage {
  int i = 0;  // pack id
  std::string en, ru, de, fr, es, ptBR, zhCN, ja, ko, th, itIT, tr, zhTW, pl, id, hi;
  static void Describe(engine::ClassBuilder<JSON_LangBankPackage>& is);
};
struct JSON_LANG_BANK_PACKAGE : JSON_Document<std::vector<JSON_LangBankPackage>> {};

// An offer to exchange one currency for another.
struct JSON_BankCurExchangePackageBase {
  int16_t i = 0;                      // pack id
  std::string sn;                     // system name
  int16_t l = 0;                      // player level needed
  int16_t gid = 0;                    // currency exchange group
  int16_t ord = 0;                    // sort position
  int16_t d = 0;                      // displayed discount in percent
  int p = 0;                          // PopularityType
  std::optional<JSON_ShopCost> sc;    // price paid
  std::optional<JSON_ShopCost> rsc;   // amount received
  std::optional<JSON_ShopCost> psc;   // price without the discount
  std::optional<JSON_ShopCost> prsc;  // amount without the bonus
  int en = 0;                         // 0: not offered, 1: a pack, 2: an exchange rate (AvailableCurrencyExchangeGroup)
  static void Describe(engine::ClassBuilder<JSON_BankCurExchangePackageBase>& is);
};
struct JSON_BANK_MONEY : JSON_Document<std::vector<JSON_BankCurExchangePackageBase>> {};

struct JSON_BankPremium {
  int i = 0;                         // offer id
  bool e = false;                    // enabled
  int o = 0;                         // sort position
  int d = 0;                         // displayed discount in percent
  int p = 0;                         // PopularityType
  std::optional<JSON_ShopCost> sc;   // price
  std::optional<JSON_ShopCost> psc;  // previous price
  int dur = 0;                       // premium duration in minutes
  static void Describe(engine::ClassBuilder<JSON_BankPremium>& is);
};
struct JSON_BANK_PREMIUM : JSON_Document<std::vector<JSON_BankPremium>> {};

// A product of the platform's store, sold for real money.
struct JSON_BankIAP {
  std::string sn;  // system name (the store product key)
  int t = 0;       // product type (IAPItemType)
  int16_t o = 0;   // sort position
  int d = 0;       // displayed discount in percent
  int rD = 0;      // discount in percent of the normal store price
  int p = 0;       // PopularityType
  bool ena = false;
  std::string da;  // type-specific data: a JSON object with text values, as text
  static void Describe(engine::ClassBuilder<JSON_BankIAP>& is);
};
struct JSON_BANK_IAP : JSON_Document<std::vector<JSON_BankIAP>> {};

// One part of a store subscription's daily rewards.
struct JSON_SubscriptionItem {
  int i = 0;
  int ind = 0;  // index in the list; unused
  int vT = 0;   // reward type
  int v = 0;    // amount, or item id
  int vC = 0;   // number of items
  static void Describe(engine::ClassBuilder<JSON_SubscriptionItem>& is);
};
struct JSON_SubscriptionData {
  int i = 0;  // subscription id, as used in the store product
  bool ena = false;
  std::vector<JSON_SubscriptionItem> il;
  static void Describe(engine::ClassBuilder<JSON_SubscriptionData>& is);
};
struct JSON_SUBSCRIBES : JSON_Document<std::vector<JSON_SubscriptionData>> {};

// The reply with all lists of the bank's offers.
struct JSON_BankItems : JSON_Response {
  std::vector<JSON_BankItemPackageBase> bpack;        // set packs
  std::vector<JSON_BankCurExchangePackageBase> bmon;  // currency exchange packs
  std::vector<JSON_BankPremium> prem;                 // premium offers
  std::vector<JSON_BankIAP> iap;                      // store products
  static void Describe(engine::ClassBuilder<JSON_BankItems>& is);
};

// --- Replies

// Amounts to add to the balances.
struct JSON_Mon {
  int vcur = 0;  // credits
  int rcur = 0;  // gold
  int pcur = 0;  // keys
  static void Describe(engine::ClassBuilder<JSON_Mon>& is);
};

// The result of a purchase.
struct JSON_DataResponse {
  std::optional<JSON_Mon> mon;  // currency amounts; absent if there are none
  static void Describe(engine::ClassBuilder<JSON_DataResponse>& is);
};

// Reply to the validation of a store purchase.
struct JSON_IAP : JSON_Response {
  std::string gmreq;                   // signed request for the game-logic server
  std::optional<JSON_DataResponse> d;  // what the purchase added
  bool exist = false;
  float ic = 0;  // purchase value reported to analytics
  static void Describe(engine::ClassBuilder<JSON_IAP>& is);
};

// Reply to the validation of a subscription.
struct JSON_PurchasedSubscriptionResponse : JSON_Response {
  std::optional<JSON_LocalUserTotalInfo::JSON_UserSubscription> d;
  float ic = 0;
  static void Describe(engine::ClassBuilder<JSON_PurchasedSubscriptionResponse>& is);
};

// Reply when the player collects the rewards of a subscription.
struct JSON_SubscriptionTakeRewardUpdate : JSON_Response {
  int nT = 0;  // when the next rewards can be taken, server Unix seconds
  int st = 0;  // the next reward step
  static void Describe(engine::ClassBuilder<JSON_SubscriptionTakeRewardUpdate>& is);
};

// Reply to the purchase of a set pack.
struct JSON_BankSetPack : JSON_SendToGMRequest {
  std::optional<JSON_DataResponse> d;  // what the purchase added
  static void Describe(engine::ClassBuilder<JSON_BankSetPack>& is);
};

// Reply after an advert that shortens an upgrade.
struct JSON_ReduceUpgradeTime : JSON_Response {
  int64_t u_eD = 0;  // the new end of the upgrade delay, server Unix seconds
  static void Describe(engine::ClassBuilder<JSON_ReduceUpgradeTime>& is);
};

// Reply to finishing an upgrade immediately.
struct JSON_ForceFinishUpgrade : JSON_SendToGMRequest {
  int cst = 0;  // price paid
  static void Describe(engine::ClassBuilder<JSON_ForceFinishUpgrade>& is);
};

// Reply to opening or buying a chest.
struct JSON_ChestResult : JSON_GameEventRequest {
  struct JSON_Item {
    int t = 0;  // type of the reward, as numbered for RewardSource::Chest
    int i = 0;  // item id
    int v = 0;  // amount
    static void Describe(engine::ClassBuilder<JSON_Item>& is);
  };

  std::vector<JSON_Item> items;  // the drops received
  static void Describe(engine::ClassBuilder<JSON_ChestResult>& is);
};

// Reply to opening a free chest.
struct JSON_ChestVideoOpeningResult : JSON_ChestResult {
  uint32_t opTime = 0;  // time when the next free chest unlocks, server Unix seconds
  static void Describe(engine::ClassBuilder<JSON_ChestVideoOpeningResult>& is);
};
