/*
 * Tells ClassBuilder which members make up the JSON form of the bank's records; a member left out
 * of its list is not described. JSON_BankItems gathers the four lists of offers, while JSON_IAP
 * and JSON_BankSetPack carry a JSON_DataResponse, which wraps the amounts in JSON_Mon. A record
 * derived from another described record names that base first, so the inherited fields are
 * included.
 */
#include "game/records/BankRecords.h"

ENGINE_DESCRIBE(JSON_BankItemPackageItems::JSON_Item) {
  using R = JSON_BankItemPackageItems::JSON_Item;
  is.Fields<&R::it, &R::id, &R::v, &R::eD>();
}

ENGINE_DESCRIBE(JSON_BankItemPackageItems) {
  is.Fields<&JSON_BankItemPackageItems::items>();
}

ENGINE_DESCRIBE(JSON_BankItemPackageBase) {
  using R = JSON_BankItemPackageBase;
  // `il` and `tr` are strings that hold JSON, so their contents need a second parse; `eIds` and
  // `m10` are comma-separated text.
  is.Fields<&R::i, &R::t, &R::l, &R::lM, &R::sD, &R::eD, &R::il, &R::d, &R::ord, &R::sn, &R::p, &R::tr, &R::sc, &R::psc,
            &R::sT, &R::uig, &R::sLT, &R::pLT, &R::snb, &R::ena, &R::eIds, &R::m10>();
}

ENGINE_DESCRIBE(JSON_LangBankPackage) {
  using R = JSON_LangBankPackage;
  // Here `id` and `tr` are the Indonesian and Turkish names. The pack id is `i`, and `tr` has
  // nothing to do with the trigger in JSON_BankItemPackageBase.
  is.Fields<&R::i, &R::en, &R::ru, &R::de, &R::fr, &R::es, &R::ptBR, &R::zhCN, &R::ja, &R::ko, &R::th, &R::itIT, &R::tr,
            &R::zhTW, &R::pl, &R::id, &R::hi>();
}

ENGINE_DESCRIBE(JSON_BankCurExchangePackageBase) {
  using R = JSON_BankCurExchangePackageBase;
  is.Fields<&R::i, &R::sn, &R::l, &R::gid, &R::ord, &R::d, &R::p, &R::sc, &R::rsc, &R::psc, &R::prsc, &R::en>();
}

ENGINE_DESCRIBE(JSON_BankPremium) {
  using R = JSON_BankPremium;
  is.Fields<&R::i, &R::e, &R::o, &R::d, &R::p, &R::sc, &R::psc, &R::dur>();
}

ENGINE_DESCRIBE(JSON_BankIAP) {
  using R = JSON_BankIAP;
  // `da` stays text because its contents depend on the product type in `t`.
  is.Fields<&R::sn, &R::t, &R::o, &R::d, &R::rD, &R::p, &R::ena, &R::da>();
}

ENGINE_DESCRIBE(JSON_SubscriptionItem) {
  using R = JSON_SubscriptionItem;
  is.Fields<&R::i, &R::ind, &R::vT, &R::v, &R::vC>();
}

ENGINE_DESCRIBE(JSON_SubscriptionData) {
  // Unlike the `il` of a set pack, this one is a real list of described records, not text.
  is.Fields<&JSON_SubscriptionData::i, &JSON_SubscriptionData::ena, &JSON_SubscriptionData::il>();
}

ENGINE_DESCRIBE(JSON_BankItems) {
  using R = JSON_BankItems;
  is.Base<JSON_Response>();
  is.Fields<&R::bpack, &R::bmon, &R::prem, &R::iap>();
}

ENGINE_DESCRIBE(JSON_Mon) {
  using R = JSON_Mon;
  is.Fields<&R::vcur, &R::rcur, &R::pcur>();
}

ENGINE_DESCRIBE(JSON_DataResponse) {
  is.Fields<&JSON_DataResponse::mon>();
}

ENGINE_DESCRIBE(JSON_IAP) {
  using R = JSON_IAP;
  is.Base<JSON_Response>();
  // Fields takes bare member pointers, so the signed request needs its own Field call to carry the
  // Secret mark.
  is.Field("gmreq", &R::gmreq).Secret();
  is.Fields<&R::d, &R::exist, &R::ic>();
}

ENGINE_DESCRIBE(JSON_PurchasedSubscriptionResponse) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_PurchasedSubscriptionResponse::d, &JSON_PurchasedSubscriptionResponse::ic>();
}

ENGINE_DESCRIBE(JSON_SubscriptionTakeRewardUpdate) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_SubscriptionTakeRewardUpdate::nT, &JSON_SubscriptionTakeRewardUpdate::st>();
}

ENGINE_DESCRIBE(JSON_BankSetPack) {
  is.Base<JSON_SendToGMRequest>();
  is.Fields<&JSON_BankSetPack::d>();
}

ENGINE_DESCRIBE(JSON_ReduceUpgradeTime) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_ReduceUpgradeTime::u_eD>();
}

ENGINE_DESCRIBE(JSON_ForceFinishUpgrade) {
  is.Base<JSON_SendToGMRequest>();
  is.Fields<&JSON_ForceFinishUpgrade::cst>();
}

ENGINE_DESCRIBE(JSON_ChestResult::JSON_Item) {
  using R = JSON_ChestResult::JSON_Item;
  is.Fields<&R::t, &R::i, &R::v>();
}

ENGINE_DESCRIBE(JSON_ChestResult) {
  is.Base<JSON_GameEventRequest>();
  is.Fields<&JSON_ChestResult::items>();
}

ENGINE_DESCRIBE(JSON_ChestVideoOpeningResult) {
  // Brings in `items` and, through JSON_ChestResult, the fields of JSON_GameEventRequest.
  is.Base<JSON_ChestResult>();
  is.Fields<&JSON_ChestVideoOpeningResult::opTime>();
}
