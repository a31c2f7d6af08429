#pragma once

#include <map>
#include <vector>

#include "game/net/battle/state/PlayerRecords.h"
#include "game/records/InventoryRecords.h"
#include "game/records/Loadout.h"

namespace backend {

struct Account;
struct Clan;

// What somebody can take into a battle. The kits name only what he owns.
struct OwnedGear {
  std::map<int, Loadout> kits;                // by number
  std::vector<JSON_InventoryWeapon> weapons;  // with the parts that are fitted to them
  std::map<int, int> grenades, boosters;      // how many, by id
  std::map<int, int> abilities;               // the rank of each that he has learnt
  static void Describe(engine::ClassBuilder<OwnedGear>& is);
};

// All that a battle server knows of a player, or makes up for a bot.
struct Dossier {
  battle::PlayerDataDataContract profile;  // who he is and what his card shows; without team and kit
  OwnedGear ownedGear;
  bool choosesRooms = false;  // the right to make rooms: he may also list, join and watch those of others

  static Dossier Of(const Account& account, const Clan* clan);

  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<Dossier>& is);
};

// As the leagues' document counts them: 1 is the best.
int LeagueOf(int trophies);

}  // namespace backend
