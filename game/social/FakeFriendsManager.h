#pragma once

// Bots pass for players: a request for friendship to one is only noted here, until the scene ends.
namespace FakeFriendsManager {

// The user ids that bots have had. Today's are negative.
constexpr bool IsFakeUser(int id) {
  return id > 100 && id < 1000;
}
constexpr bool IsFakeUserLegacy(int id) {
  return id >= 21 && id <= 99;
}

constexpr bool IsBot(int id) {
  return id <= 0 || IsFakeUserLegacy(id);
}

void AddInvite(int id);
bool InviteHasBeenSent(int id);

}  // namespace FakeFriendsManager
