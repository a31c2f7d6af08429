#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Event.h"

class ClanExtended;
class ClanMember;

// The clan of the signed-in player.
class LocalUserClan {
 public:
  static ClanExtended* Clan() { return _clan.get(); }  // null outside a clan
  // Updates the current clan if `clan` is the same one, otherwise replaces it. `sendToGM`: notifies the game-logic
  // server of a new clan.
  static void SetClan(std::shared_ptr<ClanExtended> clan, bool sendToGM);
  static void RemoveClan(bool sendToGM);
  static inline engine::Event<> OnClanHasBeenSetEvent, OnClanHasBeenRemovedEvent;
  static ::ClanMember* ClanMember();  // the player's own entry; null outside a clan
  // The last time the clan was set, updated or removed, on the clan server's clock.
  static int64_t LastClanChangingTime() { return _lastClanChangingTime; }
  static bool HaveUserCreatedClan();
  static void SetHaveUserCreatedClan(bool has);
  static void Forget();  // called when the player signs out

 private:
  static inline std::shared_ptr<ClanExtended> _clan;
  static inline int64_t _lastClanChangingTime = 0;
};
