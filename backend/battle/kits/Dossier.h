#pragma once

#include <map>
#include <vector>

#include "game/net/battle/state/PlayerRecords.h"
#include "game/records/InventoryRecords.h"
#include "game/records/Loadout.h"

namespace backend {

struct Account;
struct Clan;

// What an account can take into a battle. The kits contain only items that it owns.
struct OwnedGear {
  std::map<int, Loadout> kits;                // by kit number
  std::vector<JSON_InventoryWeapon> weapons;  // with their fitted parts
  std::map<int, int> grenades, boosters;      // count by id
  std::map<int, int> abilities;               // learnt rank by id
  static void Describe(engine::ClassBuilder<OwnedGear>& is);
};

// All that a battle server knows of a player, or invents for a bot.
struct Dossier {
  battle::PlayerDataDataContract profile;  // identity and player card, without team and kit
  OwnedGear ownedGear;
  bool choosesRooms = false;  // may make rooms, and list, join and watch the rooms of others

  static Dossier Of(const Account& account, const Clan* clan);

  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<Dossier>& is);
};

// The league for this number of trophies; 1 is the best.
int LeagueOf(int trophies);

}  // namespace backend
