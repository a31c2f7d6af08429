#pragma once

#include <string>

#include "backend/accounts/Account.h"
#include "backend/accounts/Clan.h"

class ClanExtended;

// What a player has, as his client and as the servers see it.
namespace soak {

// More than a beginner has, so that there is something to choose from.
void MakeVeteran(backend::Account& account);
// What the client of this process believes.
backend::Account AccountOfLocalUser();
// In all that is his, from his name to the step of each event; empty when there is none.
std::string FirstDifference(const backend::Account& client, const backend::Account& server);
std::string FirstDifference(const ClanExtended& client, const backend::Clan& server);

}  // namespace soak
