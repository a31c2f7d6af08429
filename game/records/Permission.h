#pragma once

#include "engine/wire/Record.h"

struct JSON_Mdr;

// The local player's additional permissions, granted by the server.
struct Permission {
  bool Admin = false;  // an admin also has all other permissions
  bool ChangeRegion = false;
  bool ExtraKits = false;    // can use more than five loadout kits
  bool ExtraIdInfo = false;  // sees the ids of items, packs and events
  bool ServerInfo = false;
  bool ExtraUserId = false;
  bool CreateMap = false;  // can choose all maps and rooms, whatever the player's level
  bool Tester = false;

  void Update(const JSON_Mdr& rights);
  static void Describe(engine::ClassBuilder<Permission>& is);
};
