#pragma once

#include "backend/rules/Rules.h"
#include "game/records/BankGoods.h"

// What the servers know of the bank's set packs.
namespace backend {

// The rule of BuyBankPackage.
ErrorInfo::CODE BuySetPack(const Change& change);

// Whatever was paid for it.
void GiveSetPack(Account& account, const JSON_BankItemPackageBase& pack);
// The pack's credits, gold and keys, which the client takes from the reply.
JSON_DataResponse MoneyIn(const JSON_BankItemPackageBase& pack);

}  // namespace backend
