#pragma once

#include <map>
#include <vector>

#include "game/net/battle/state/PlayerRecords.h"
#include "game/records/InventoryRecords.h"
#include "game/records/Loadout.h"

namespace backend {

struct Account;
struct Clan;

// The player's items that he can take into a battle. His kits contain no others.
struct OwnedGear {
  std::map<int, Loadout> kits;                // by kit number
  std::vector<JSON_InventoryWeapon> weapons;  // his weapons with their fitted parts
  std::map<int, int> grenades, boosters;      // count by id
  std::map<int, int> abilities;               // learnt rank by id
  static void Describe(engine::ClassBuilder<OwnedGear>& is);
};

// All that a battle server knows of a player, or invents for a bot.
struct Dossier {
  battle::PlayerDataDataContract profile;  // identity and player card, without team and kit
  OwnedGear ownedGear;
  bool choosesRooms = false;  // whether he may create rooms, and list, join and watch any room

  static Dossier Of(const Account& account, const Clan* clan);

  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<Dossier>& is);
};

// The league for this number of trophies; 1 is the best.
int LeagueOf(int trophies);
// The same league as a RewardLeague; 1 is the lowest.
int RewardLeagueOf(int trophies);

}  // namespace backend
