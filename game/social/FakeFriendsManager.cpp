/*
 * Keeps the invited ids in one set shared by the whole process; its first use also registers the
 * handler that empties it on scene unload.
 */
#include "game/social/FakeFriendsManager.h"

#include <set>

#include "engine/scene/Scenes.h"

namespace {

std::set<int>& InvitedBots() {
  static std::set<int> invited;
  [[maybe_unused]] static const auto forgets =
      engine::Scenes::OnUnloaded.Add(+[](const engine::Scene&) { invited.clear(); });
  return invited;
}

}  // namespace

void FakeFriendsManager::AddInvite(int id) {
  InvitedBots().insert(id);
}

bool FakeFriendsManager::InviteHasBeenSent(int id) {
  return InvitedBots().contains(id);
}
