#include "game/social/Squad.h"

#include <algorithm>

#include "game/rooms/MapList.h"

GameModeType Squad::GetDefaultMapMode() {
  const bool haveMap = std::ranges::any_of(MapList::Maps(), [](const MapPtr& map) {
    return map->IsEnabled && map->HaveMode(GameModeType::SHORT_TEAM_DEATHMATCH);
  });
  return haveMap ? GameModeType::SHORT_TEAM_DEATHMATCH : GameModeType::TEAM_DEATHMATCH;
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
