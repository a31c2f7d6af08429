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
  virtual void SignInSilently(Answer<> done);  // shows nothing
  virtual void SignIn(Answer<> done);          // may show the service's dialog
  // A fresh code with which the game's server asks the service who the player is. It is a secret.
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
  // Answers with the access token, a secret.
  virtual void LogIn(const std::vector<std::string>& permissions, Answer<std::string> done);
  virtual void LogOut() {}
  // Whether the network may learn the device's advertising id and log what the player does.
  virtual void AllowTracking([[maybe_unused]] bool isAllowed) {}
  virtual void ActivateApp() {}  // tells it that the game has come to the front
};

}  // namespace engine
