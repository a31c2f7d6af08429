/*
 * Answers queries about the login and achievements from stored replies, and leaves the sending of
 * requests to three methods of the subclass. Auth and LoadAchievements start the requests whose
 * replies update this data; the getters never send anything.
 */
#pragma once

#include "game/platform/IOSAccounts.h"

// Stores the replies of the system's game centre. Subclasses send the requests to the system, which replies in JSON.
class NativeGameCenter : public GameCenter {
 public:
  // Points to the member itself, so a later login changes the data behind a pointer that a caller
  // has kept.
  const GCAuthResponse* Authenticated() const override { return _isAuthenticated ? &_authResponse : nullptr; }
  void Auth(engine::Answer<GCAuthResponse> done) override;
  bool IsAchievementsInfoLoaded() const override { return _isAchievementsInfoLoaded; }
  // An empty list can also mean that nothing was loaded yet; IsAchievementsInfoLoaded tells the
  // two apart.
  const std::vector<GCAchievement>& Achievements() const override { return _achievements; }
  void LoadAchievements(const std::vector<std::string>& achievementsIDs, engine::Answer<> done) override;
  void ReportScore(int64_t score, const std::string& leaderboardID, engine::Answer<> done) override;

 protected:
  using AnswerInJson = engine::Answer<std::string>;
  virtual void RequestAuth(AnswerInJson done) = 0;
  virtual void RequestAchievements(const std::vector<std::string>& achievementsIDs, AnswerInJson done) = 0;
  virtual void RequestScore(int64_t score, const std::string& leaderboardID, AnswerInJson done) = 0;

 private:
  GCAuthResponse _authResponse;
  bool _isAuthenticated = false, _isAchievementsInfoLoaded = false;
  std::vector<GCAchievement> _achievements;
};
