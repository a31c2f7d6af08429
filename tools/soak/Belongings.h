#pragma once

#include <string>

#include "backend/accounts/Account.h"

// What a player has, as his client and as the servers see it.
namespace soak {

// More than a beginner has, so that there is something to choose from.
void MakeVeteran(backend::Account& account);
// What the client of this process believes.
backend::Account AccountOfLocalUser();
// In name, balances, items, kits, looks, friends and clan; empty when there is none.
std::string FirstDifference(const backend::Account& client, const backend::Account& server);

}  // namespace soak
