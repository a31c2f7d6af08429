#include "game/social/Squad.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/maps/settings/MapList.h"

GameModeType Squad::GetDefaultMapMode() {
  const bool haveMap = MapList::HaveAnySuitableMap(GameModeType::SHORT_TEAM_DEATHMATCH);
  return haveMap ? GameModeType::SHORT_TEAM_DEATHMATCH : GameModeType::TEAM_DEATHMATCH;
}

void Squad::SetOptions(GameModeType mode, const std::string& mapSystemName) {
  MyRoomSettings.SetMap(MapList::GetMap(mapSystemName));
  MyRoomSettings.SetGameMode(mode);
}

Squad::Member* Squad::FindMember(int userID) const {
  const auto found = std::ranges::find(_members, userID, [](const auto& member) { return member->UserID; });
  return found == _members.end() ? nullptr : found->get();
}

Squad::Member* Squad::AddMember(int userID, std::string name) {
  if (FindMember(userID)) return nullptr;
  Member& member = *_members.emplace_back(std::make_unique<Member>());
  member.UserID = userID;
  member.Name = std::move(name);
  return &member;
}

std::unique_ptr<Squad::Member> Squad::RemoveMember(int userID) {
  const auto found = std::ranges::find(_members, userID, [](const auto& member) { return member->UserID; });
  if (found == _members.end()) return nullptr;
  std::unique_ptr<Member> removed = std::move(*found);
  _members.erase(found);
  return removed;
}

std::string Squad::ToString() const {
  return engine::Format("[Squad] ID={0}, OwnerID={1}, Type={2}, Members={3}, GameMode={4}, Map={5}", ID, OwnerID, Type,
                        _members.size(), MyRoomSettings.GameMode(), MyRoomSettings.MapSystemName());
}
