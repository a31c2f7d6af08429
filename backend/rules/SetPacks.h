#pragma once

#include "backend/rules/Rules.h"
#include "game/records/BankGoods.h"

// Set packs: offers in the bank that contain several items.
namespace backend {

// Returns the ids of the packs that the player cannot buy again. Packs from an earlier run of a repeating offer are
// missing.
std::vector<int> BoughtSetPacks(const Account& account);

// Implements the operation BuyBankPackage.
ErrorInfo::CODE BuySetPack(const Change& change);

// Adds the pack's contents to the account, without checking or charging the price.
void GiveSetPack(Account& account, const JSON_BankItemPackageBase& pack);
// Returns the pack's credits, gold and keys. The client adds them when it receives them in the reply.
JSON_DataResponse MoneyIn(const JSON_BankItemPackageBase& pack);

}  // namespace backend
