#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/profile/user/UserRating.h"

// The statistics of the local player, kept up to date, and of all other players whose profiles were opened.
class StatisticManager : public Singleton<StatisticManager> {
 public:
  using Advanced = Ratings::UserRatingAdvanced;
  using Short = Ratings::UserRatingShort;

  // Clears all statistics, and requests those of the local player.
  void Init();
  void Refresh();
  Advanced* LocalUserAdvanced();  // empty until loaded; null before Init

  // Pass the statistics or the summary of a player to the handler. Return false if the web server must first be asked
  // for them. An invalid user id is logged, and the handler is not called. If the server fails, View passes older
  // statistics or null, and ViewShortInfo does not call its handler.
  bool View(int userID, engine::Callback<const Advanced*> onResponseHandler);
  bool ViewShortInfo(int userID, engine::Callback<const Short&> onResponseHandler);
  static inline engine::Event<const Advanced&> OnUserHasBeenUpdatedEvent;  // statistics were loaded, or viewed again

  // The statistics that the player can pay to reset.
  enum class Kind { Weapons = 1, Player = 2 };
  bool CanClear(Kind type);
  void ClearStatistic(Kind type);

  // These functions add the counters of a battle to the local player's statistics.
  void UpdateWeaponLocal(const std::vector<std::optional<Ratings::BattleCounters>>& data);
  void UpdatePlayerLocal(const Ratings::BattleCounters& data);
  // Call this if the server may know of more battles than the client. The statistics are then requested again when the
  // player next opens them.
  void MarkLocalOutdated() { _isLocalOutdated = true; }

 private:
  const Advanced* FindLoaded(int userID) const;
  void Request(int userID);
  const Advanced* Take(int userID, const JSON_UserRatingAdvanced* reply);
  void OnShortInfo(int userID, const JSON_UserRatingShort* reply);

  std::map<int, Advanced> _cache;  // by user id
  bool _isLocalOutdated = false;
  // Handlers that wait for a reply, by user id.
  std::map<int, std::vector<engine::Callback<const Advanced*>>> _viewers;
  std::map<int, std::vector<engine::Callback<const Short&>>> _shortViewers;
};
