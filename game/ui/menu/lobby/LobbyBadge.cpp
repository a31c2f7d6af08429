/*
 * Computes the number on a lobby button from a table that all badges share. The table pairs kinds
 * with count functions; it starts with the rows below and grows through Add. A badge calls the
 * functions of its own kind on each refresh, when it is enabled and when OnChanged is raised, and
 * keeps no count in between.
 */
#include "game/ui/menu/lobby/LobbyBadge.h"

#include "engine/ui/Button.h"
#include "game/social/FriendsManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/UpgradesNotificationsManager.h"

using namespace engine;
using Kind = LobbyBadge::Kind;
using RecentlyUnlockedFunctionalityManager::Feature;

namespace {

int NewEquipment() {
  using enum CCItemType;
  return NewlyAddedItemsManager::GetNewItemsCount({WEAPON, WEAR, GRENADE, BOOSTER, KILLSTREAK});
}

int NewUpgrades() {
  using enum CCItemType;
  const auto ofAnyKind = [](const CCItem&) { return true; };
  int count = 0;
  for (const CCItemType type : {WEAPON, WEAR, KILLSTREAK}) {
    count += UpgradesNotificationsManager::GetCountUpgrade(type, ofAnyKind);
  }
  return count;
}

int ClanNews() {
  const ClanNotificationsManager& news = ConnectionManager::ClanNetworkManager().NotificationManager;
  return news.NewClanChatEventsCount() + news.NewClanEntranceRequestsCount();
}

int FriendsNews() {
  const FriendsManager& friends = FriendsManager::Instance();
  return static_cast<int>(friends.InboxRequests().size()) + friends.NotificationsManager.GetNewMessagesCount();
}

// Makes a function without parameters for each feature, as a Row needs it. A new feature adds 1 to
// its badge.
template <Feature kFeature>
int CountRecentlyUnlocked() {
  return RecentlyUnlockedFunctionalityManager::IsRecentlyUnlocked(kFeature) ? 1 : 0;
}

struct Row {
  Kind kind;
  int (*count)();
};

// The table is created on the first call. Other .cpp files can therefore add rows while their
// globals are initialised, in whatever order that happens.
std::vector<Row>& Rows() {
  static std::vector<Row> rows = {
      {Kind::Equipment, &NewEquipment},
      {Kind::Upgrades, &NewUpgrades},
      {Kind::Clans, &ClanNews},
      {Kind::Clans, &CountRecentlyUnlocked<Feature::Clans>},
      {Kind::Friends, &FriendsNews},
      {Kind::Friends, &CountRecentlyUnlocked<Feature::Friends>},
      {Kind::Ratings, &CountRecentlyUnlocked<Feature::Ratings>},
      {Kind::BattleModes, &CountRecentlyUnlocked<Feature::BattleModes>},
  };
  return rows;
}

}  // namespace

ENGINE_DESCRIBE(LobbyBadge) {
  is.Fields<&LobbyBadge::_kind, &LobbyBadge::_view>();
}

// The result lets a caller register in the initialiser of a global constant. Duplicates aren't
// filtered: a function added twice for a kind is counted twice.
bool LobbyBadge::Add(Kind kind, int (*count)()) {
  Rows().push_back({kind, count});
  return true;
}

void LobbyBadge::OnEnable() {
  OnChanged.Add(this, &LobbyBadge::Refresh);
  Refresh();
}

void LobbyBadge::Refresh() {
  const auto* const button = Owner().GetComponent<Button>();
  int sum = 0;
  // A badge on an object without a button counts as unlocked. On a locked one the functions aren't
  // called and the sum stays 0.
  if (!button || button->IsInteractable()) {
    for (const Row& row : Rows()) sum += row.kind == _kind ? row.count() : 0;
  }
  _view->SetCount(sum);
}
