#pragma once

#include <string>

#include "backend/accounts/Account.h"
#include "backend/accounts/Clan.h"

class ClanExtended;

// Compares a player's account as his client and the servers see it.
namespace soak {

// Gives the account a higher level, money and items, so that its player has more choices.
void MakeVeteran(backend::Account& account);
// The account as the client of this process knows it.
backend::Account AccountOfLocalUser();
// Describes the first difference between what the client and the server know. Empty if there is none.
std::string FirstDifference(const backend::Account& client, const backend::Account& server);
std::string FirstDifference(const ClanExtended& client, const backend::Clan& server);

}  // namespace soak
