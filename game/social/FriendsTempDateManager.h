#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "game/core/singletons/Singleton.h"

// The players of the last battle, so that the player can find them later, also after a restart.
class LastBattleFriendsManager {
 public:
  static constexpr const char* PREFS_KEY = "LastBattleFriendsKey";

  struct Player {
    int ID = 0, Level = 0;
    std::string Name;
    int Trophies = 0, LogoID = 0;
    static void Describe(engine::ClassBuilder<Player>& is);
  };

  const std::vector<Player>& LastBattlePlayers() const { return _players; }
  const Player* GetPlayerByID(int id) const;  // null if the player is not in the list
  bool Contain(int id) const { return GetPlayerByID(id) != nullptr; }

  void Clear() { _players.clear(); }
  // Ignores bots and players who are in the list already.
  void Add(int id, int level, const std::string& name, int logoId);
  bool Remove(int id);

  void Store() const;
  void Restore();  // deletes a stored text that cannot be read

 private:
  std::vector<Player> _players;
};

// The users to whom the player has sent friend requests, and when each request expires.
class SentFriendsRequestsManager {
 public:
  static constexpr const char* PREFS_KEY = "SentFriendsRequestsKey";
  static constexpr int EXPIRATION_TIME_IN_HOURS = 72;

  void Add(int userID);
  bool Remove(int userID) { return _expirations.erase(userID) > 0; }
  // When the request was sent, on the device's clock. Nullopt if there is no request to this user.
  std::optional<engine::DateTime> GetAdditionTime(int userID) const;

  void Store() const;
  // Adds the stored requests. Keeps the later time if a request is known already. Deletes a stored text that cannot be
  // read.
  void Restore();

 private:
  std::map<int, int64_t> _expirations;  // in ticks of 100 ns since the year 1, by user
};

// Data about other players that is kept between sessions.
class FriendsTempDateManager : public Singleton<FriendsTempDateManager> {
 public:
  ::LastBattleFriendsManager LastBattleFriendsManager;
  SentFriendsRequestsManager SentRequestsManager;

  void Store() const;
  void RestoreData();
};
