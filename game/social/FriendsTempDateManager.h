#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "game/core/singletons/Singleton.h"

// The players of the last battle, so that one finds them again afterwards, also after a restart.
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
  const Player* GetPlayerByID(int id) const;  // or null
  bool Contain(int id) const { return GetPlayerByID(id) != nullptr; }

  void Clear() { _players.clear(); }
  // Once each, and no bots.
  void Add(int id, int level, const std::string& name, int logoId);
  bool Remove(int id);

  void Store() const;
  void Restore();  // a text that is damaged is deleted

 private:
  std::vector<Player> _players;
};

// Whom the player has asked to be friends, and until when that counts.
class SentFriendsRequestsManager {
 public:
  static constexpr const char* PREFS_KEY = "SentFriendsRequestsKey";
  static constexpr int EXPIRATION_TIME_IN_HOURS = 72;

  void Add(int userID);
  bool Remove(int userID) { return _expirations.erase(userID) > 0; }
  std::optional<engine::DateTime> GetAdditionTime(int userID) const;  // on the device's clock

  void Store() const;
  void Restore();  // the later time of each counts; a text that is damaged is deleted

 private:
  std::map<int, int64_t> _expirations;  // in ticks of 100 ns since the year 1, by user
};

// What is remembered of other players from one start to the next.
class FriendsTempDateManager : public Singleton<FriendsTempDateManager> {
 public:
  ::LastBattleFriendsManager LastBattleFriendsManager;
  SentFriendsRequestsManager SentRequestsManager;

  void Store() const;
  void RestoreData();
};
