/*
 * Builds a signed-in player from JSON text in place of a server's answers. SignIn clears the
 * previous user, reads the game's documents, then sets up the profile, the inventory and the
 * events in that order.
 */
#include "game/ui/gallery/SamplePlayer.h"

#include "engine/json/Json.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/records/InventoryRecords.h"
#include "game/startup/steps/Documents.h"

using namespace engine;

namespace {

// The item ids in these kits also appear in kInventory, for example 110, 310 and 410 under "we",
// so change both together. The second kit is empty. SignIn adds "info".
constexpr const char* kProfile = R"({"result":true,"dcon":{},"conf":{},"gl":[],"ar":[],"ukit":{
  "we":[{"sid":1,"s1":110,"s2":310,"s3":410},{"sid":2}],"wr":[{"sid":1,"gl":301,"sh":401,"pa":501}],
  "gr":[{"sid":1,"s1":2,"s2":3}],"bo":[{"sid":1,"s1":1}],"ks":[{"sid":1,"s1":110}]}})";
constexpr const char* kInventory = R"({"result":true,"data":{"we":[{"id":110},{"id":310},{"id":410}],
  "wr":[{"id":301},{"id":401},{"id":501}],"gr":[{"id":2,"cnt":20},{"id":3,"cnt":8}],"bo":[{"id":1,"cnt":10}],"ks":[{"id":110}]}})";

// Adds the player to the events in advance, because the gallery has no server that could accept requests to join.
void TakePartInEvents() {
  const int64_t now = UnixTime::CurrentPHPTime();
  std::vector<UserGameEventGroup> timed;
  for (const GameEventGroupData& group : GameEventsManager::Instance().GameEventGroupList())
    timed.push_back({.GroupID = group.ID, .ActivatedTime = now});
  GameEventsManager::Instance().TakeUserGroups(std::move(timed));
  // The end time is counted in seconds: 5 * 3600 = 18 000, five hours from now.
  GameEventsCircularManager::Instance().TakeUserGroups(
      {{.GroupID = 1, .Value = 9, .EventValues = {{1, 9}}, .ActivatedTime = now, .EndTime = now + 5 * 3600}});
}

}  // namespace

void SamplePlayer::SignIn(std::string_view player) {
  UnixTime::TimeDifferenceWithPHP = 0;
  LocalUser::Clean();
  ReadBaseDocuments();
  ReadShopDocuments();
  // Parsed anew at each sign-in, so the "info" of one player never carries over to the next.
  Json profile = Json::Parse(kProfile);
  profile.Set("info", Json::Parse(player));
  LocalUser::Init(profile.Write());
  Inventory::Instance().Init(FromJson<JSON_Inventory>(kInventory));
  TakePartInEvents();
}
