#include "game/social/FriendsTempDateManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/social/FakeFriendsManager.h"

using namespace engine;

ENGINE_DESCRIBE(LastBattleFriendsManager::Player) {
  using Player = LastBattleFriendsManager::Player;
  is.Fields<&Player::ID, &Player::Level, &Player::Name, &Player::Trophies, &Player::LogoID>();
}

namespace {

constexpr int64_t kTicksInMSec = 10'000;
constexpr int64_t kYear1970 = 62'135'596'800'000;  // milliseconds from the beginning of the year 1 to 1970
constexpr int64_t kValidityMSec = int64_t{SentFriendsRequestsManager::EXPIRATION_TIME_IN_HOURS} * 3'600'000;

// Passes the text stored under `key` to `read`. Deletes the text if it cannot be read, because it would fail again at
// each start.
template <class Read>
void ReadStored(const char* key, const Read& read) {
  const std::string stored = Preferences::GetString(key);
  if (stored.empty()) return;
  try {
    read(stored);
  } catch (const JsonError& error) {
    Log::Exception(key, error);
    Preferences::Delete(key);
  }
}

}  // namespace

// --- the last battle

const LastBattleFriendsManager::Player* LastBattleFriendsManager::GetPlayerByID(int id) const {
  const auto found = std::ranges::find(_players, id, &Player::ID);
  return found != _players.end() ? &*found : nullptr;
}

void LastBattleFriendsManager::Add(int id, int level, const std::string& name, int logoId) {
  if (!FakeFriendsManager::IsBot(id) && !Contain(id)) _players.push_back({id, level, name, 0, logoId});
}

bool LastBattleFriendsManager::Remove(int id) {
  return std::erase_if(_players, [id](const Player& player) { return player.ID == id; }) > 0;
}

void LastBattleFriendsManager::Store() const {
  Preferences::SetString(PREFS_KEY, ToJson(_players));
}

void LastBattleFriendsManager::Restore() {
  ReadStored(PREFS_KEY, [this](const std::string& stored) {
    _players.clear();
    _players = FromJson<std::vector<Player>>(stored);
    std::erase_if(_players, [](const Player& player) { return FakeFriendsManager::IsFakeUser(player.ID); });
  });
}

// --- requests

void SentFriendsRequestsManager::Add(int userID) {
  _expirations[userID] = (Time::LocalNow().ToUnixMilliseconds() + kYear1970 + kValidityMSec) * kTicksInMSec;
}

std::optional<DateTime> SentFriendsRequestsManager::GetAdditionTime(int userID) const {
  const auto found = _expirations.find(userID);
  if (found == _expirations.end() || found->second < 1) return std::nullopt;
  return DateTime::FromUnixMilliseconds(found->second / kTicksInMSec - kValidityMSec - kYear1970);
}

void SentFriendsRequestsManager::Store() const {
  Preferences::SetString(PREFS_KEY, ToJson(_expirations));
}

void SentFriendsRequestsManager::Restore() {
  ReadStored(PREFS_KEY, [this](const std::string& stored) {
    for (const auto& [user, expiration] : FromJson<std::map<int, int64_t>>(stored)) {
      _expirations[user] = std::max(_expirations[user], expiration);
    }
  });
}

// --- FriendsTempDateManager

void FriendsTempDateManager::Store() const {
  LastBattleFriendsManager.Store();
  SentRequestsManager.Store();
}

void FriendsTempDateManager::RestoreData() {
  LastBattleFriendsManager.Restore();
  SentRequestsManager.Restore();
}
