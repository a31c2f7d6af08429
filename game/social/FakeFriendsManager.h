#pragma once

// Bots look like players. Friend requests to them are not sent, only remembered here until the scene is unloaded.
namespace FakeFriendsManager {

// Ranges of user ids of former versions' bots. Current bots have negative ids.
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
