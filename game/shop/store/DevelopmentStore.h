#pragma once

#include <string>

// Stands in the platform's store's place beside the game's own servers: everything may be bought, nothing is paid. It
// says so before each purchase, and so does whoever shows one of its prices.
namespace DevelopmentStore {

// The products are those of the bank's document, at the prices of Config/TestStore. Each opening reads them anew.
void Open();
void Close();

// What stands beside its prices, as a term; empty beside those of a real store.
std::string NoticeTerm();

}  // namespace DevelopmentStore
