#include "game/social/Squad.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/net/protocol/SocialRecords.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

// --- a single member

Squad::Member::Member(const social::SquadPlayerEntry& entry)
    : UserID(entry.UserId), _team(entry.Team), _teamChangeTime(Time::RealSinceStart()) {
  UpdateProfile(entry);
}

void Squad::Member::UpdateProfile(const social::SquadPlayerEntry& entry) {
  Name = entry.Name;
  ClanTag = entry.Tag;
  ClanLogoID = entry.ClanLogoId;
  CardID = entry.CardId;
  LogoID = entry.LogoId;
  UserLevel = entry.UserLevel;
  Trophies = entry.Trophy;
}

std::string Squad::Member::FullName() const {
  if (!ClanTag.empty()) return Format("[{0}] {1}", ClanTag, Name);
  return Name.empty() ? Format("UserID={0}", UserID) : Name;
}

void Squad::Member::SetTeam(int team) {
  if (std::exchange(_team, team) != team) _teamChangeTime = Time::RealSinceStart();
}

bool Squad::Member::operator<(const Member& other) const {
  const auto order = [](const Member& member) {
    return std::tuple(member.UserID != LocalUser::UserID(), member._teamChangeTime, member.UserID);
  };
  return order(*this) < order(other);
}

// --- options

GameModeType Squad::GetDefaultMapMode() {
  const bool haveMap = MapList::HaveAnySuitableMap(GameModeType::SHORT_TEAM_DEATHMATCH);
  return haveMap ? GameModeType::SHORT_TEAM_DEATHMATCH : GameModeType::TEAM_DEATHMATCH;
}

int Squad::GetMaxSquadCapacity(LobbyType type, GameModeType mode) {
  switch (type) {
    case LobbyType::Private:
      return Configuration::PrivateSquadCapacity;
    case LobbyType::Open:
      return GameModeTypeUtils::IsAllAgainstAllMode(mode) ? Configuration::OpenedSquadCapacityDM
                                                          : Configuration::OpenedSquadCapacityTM;
    case LobbyType::NotInited:
      break;
  }
  Log::Error("[Squad.MaxCapacty_get] Unknown squad type: {0}", type);
  return 0;
}

void Squad::SetOptions(GameModeType mode, const std::string& mapSystemName) {
  MyRoomSettings.SetMap(MapList::GetMap(mapSystemName));
  MyRoomSettings.SetGameMode(mode);
}

bool Squad::IsInited() const {
  return FindMember(LocalUser::UserID()) != nullptr;
}
bool Squad::IsLocalUserSquadOwner() const {
  return OwnerID == LocalUser::UserID();
}

bool Squad::CanSetGameMode(GameModeType mode) const {
  if (!IsLocalUserSquadOwner()) return false;
  if (int neededLevel = 0; !AccessLimiter::IsGameModeAccessible(mode, LocalUser::Level(), neededLevel)) {
    Log::Error("[Squad.CanSetGameMode] Game mode '{0}' is not accessible by user level. GameModeLvl={1}, UserLvl={2}",
               mode, neededLevel, LocalUser::Level());
    return false;
  }
  if (AccessLimiter::IsGameModeUnderDevelopment(mode)) {
    Log::Error("[Squad.CanSetGameMode] Game mode '{0}' is under development!", mode);
    return false;
  }
  return mode != MyRoomSettings.GameMode();
}

bool Squad::CanSetMap(const Map& map) const {
  if (!IsLocalUserSquadOwner()) return false;
  if (!AccessLimiter::IsMapAccessible(map, LocalUser::Level(), LocalUser::Permission().CreateMap)) {
    Log::Error("[Squad.CanSetMap] Map '{0}' is not accessible by user level! MapLevel={1}, UserLvl={2}", map.SystemName,
               map.NeedLvl, LocalUser::Level());
    return false;
  }
  return map.SystemName != MyRoomSettings.MapSystemName();
}

// --- members

int Squad::CountTeam(int team) const {
  return static_cast<int>(std::ranges::count(_members, team, [](const auto& member) { return member->Team(); }));
}

Squad::Member* Squad::FindMember(int userID) const {
  const auto found = std::ranges::find(_members, userID, [](const auto& member) { return member->UserID; });
  return found == _members.end() ? nullptr : found->get();
}

Squad::Member* Squad::AddMember(const social::SquadPlayerEntry& entry) {
  if (IsFull() || FindMember(entry.UserId)) return nullptr;
  return _members.emplace_back(std::make_unique<Member>(entry)).get();
}

std::unique_ptr<Squad::Member> Squad::RemoveMember(int userID) {
  const auto found = std::ranges::find(_members, userID, [](const auto& member) { return member->UserID; });
  if (found == _members.end()) return nullptr;
  std::unique_ptr<Member> removed = std::move(*found);
  _members.erase(found);
  return removed;
}

// --- chat

bool Squad::AddChatMessage(ChatMessage message) {
  if (std::ranges::count(_chatMessages, message) > 0) return false;
  if (_chatMessages.size() == kMaxStoredLines) _chatMessages.erase(_chatMessages.begin());
  const auto place = std::ranges::upper_bound(_chatMessages, message.MessageTime, {}, &ChatMessage::MessageTime);
  _chatMessages.insert(place, std::move(message));
  return true;
}

std::string Squad::ToString() const {
  return Format(
      "[Squad] ID={0}, IsLocalUserSquadAdmin={1}, Type={2}, Members.Count={3}, ChatMessages.Count={4}, IsFull={5},\n"
      "RoomSettings={6}",
      ID, IsLocalUserSquadOwner(), Type, _members.size(), _chatMessages.size(), IsFull(), MyRoomSettings);
}
