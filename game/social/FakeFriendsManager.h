#pragma once

// Bots pass for players: a request for friendship to one is only noted here, until the scene ends.
namespace FakeFriendsManager {

constexpr bool IsFakeUserLegacy(int id) {
  return id >= 21 && id <= 99;
}  // the user ids of a battle's bots
void AddInvite(int id);
bool InviteHasBeenSent(int id);

}  // namespace FakeFriendsManager
