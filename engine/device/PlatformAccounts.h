#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/device/Service.h"

namespace engine {

// The platform's account for players, with its achievements and leaderboards.
class GameService : public Service<GameService> {
 public:
  struct Player {
    std::string id, name;
  };
  struct Achievement {
    std::string id;
    bool isCompleted = false;
    double percentCompleted = 0;
  };

  virtual const Player* SignedInPlayer() const { return nullptr; }
  virtual void SignInSilently(Answer<> done);  // shows no dialog
  virtual void SignIn(Answer<> done);          // may show the service's dialog
  // Requests a new, secret code. The game's server can send it to the service to learn who the player is.
  virtual void RequestAccessCode(Answer<std::string> done);

  virtual void LoadAchievements(Answer<std::vector<Achievement>> done);
  virtual void ReportAchievement(const std::string& id, double percent, Answer<> done);
  virtual void ReportScore(const std::string& board, int64_t score, Answer<> done);
  virtual void ShowAchievements() {}
  virtual void ShowLeaderboards() {}
};

// The login of a social network.
class SocialNetwork : public Service<SocialNetwork> {
 public:
  virtual void Start(Answer<> done);
  virtual bool IsStarted() const { return false; }
  virtual bool IsLoggedIn() const { return false; }
  // Lets the player log in. `done` receives the access token, which is secret.
  virtual void LogIn(const std::vector<std::string>& permissions, Answer<std::string> done);
  virtual void LogOut() {}
  // Whether the network may use the device's advertising id and log the player's actions.
  virtual void AllowTracking([[maybe_unused]] bool isAllowed) {}
  virtual void ActivateApp() {}  // tells the network that the game is in the foreground
};

}  // namespace engine
