#pragma once

#include <string>

#include "engine/base/Object.h"
#include "game/net/protocol/SocialProtocol.h"

// Another user. Base class of friends, friend requests, clan members and player statistics.
class Player : public engine::Object {
 public:
  int UserID = 0;
  std::string Name;
  int Level = 0;
  int Trophies = 0;

  virtual UserOnlineStatus OnlineStatus() const { return _onlineStatus; }
  void SetOnlineStatus(UserOnlineStatus status) { _onlineStatus = status; }

 private:
  UserOnlineStatus _onlineStatus = UserOnlineStatus::Offline;
};
