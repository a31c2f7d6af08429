#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Event.h"

class ClanExtended;
class ClanMember;

// The signed-in player's own clan. It comes and goes with his profile.
class LocalUserClan {
 public:
  static ClanExtended* Clan() { return _clan.get(); }  // null outside a clan
  // A clan that the player is in already takes over the new information. The game-logic server hears of another one if
  // it does not know yet.
  static void SetClan(std::shared_ptr<ClanExtended> clan, bool sendToGM);
  static void RemoveClan(bool sendToGM);
  static inline engine::Event<> OnClanHasBeenSetEvent, OnClanHasBeenRemovedEvent;
  static ::ClanMember* ClanMember();  // the player himself; null outside a clan
  // When he last joined, left or heard of it, on the clan server's clock.
  static int64_t LastClanChangingTime() { return _lastClanChangingTime; }
  static bool HaveUserCreatedClan();
  static void SetHaveUserCreatedClan(bool has);
  static void Forget();  // nobody is signed in any more

 private:
  static inline std::shared_ptr<ClanExtended> _clan;
  static inline int64_t _lastClanChangingTime = 0;
};
