#pragma once

#include "backend/rules/Rules.h"
#include "game/records/BankGoods.h"

// The set packs of the bank.
namespace backend {

// Implements the operation BuyBankPackage.
ErrorInfo::CODE BuySetPack(const Change& change);

// Adds the pack's contents to the account, without checking or charging the price.
void GiveSetPack(Account& account, const JSON_BankItemPackageBase& pack);
// Returns the pack's credits, gold and keys, which the client reads from the reply.
JSON_DataResponse MoneyIn(const JSON_BankItemPackageBase& pack);

}  // namespace backend
