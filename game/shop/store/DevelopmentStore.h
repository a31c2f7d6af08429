#pragma once

#include <string>

// Replaces the platform's store on the game's own servers. Everything can be bought, and nothing is charged. A notice
// says so before each purchase, and beside each price.
namespace DevelopmentStore {

// Sells the products of the bank's document at the prices of Config/TestStore. Each call reads both again.
void Open();
void Close();

// The localisation term of the notice beside the prices. Empty if this store is not in use.
std::string NoticeTerm();

}  // namespace DevelopmentStore
