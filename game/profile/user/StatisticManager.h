#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/profile/user/UserRating.h"

// The statistics of the signed-in player, kept up to date, and of everybody whose profile he has opened.
class StatisticManager : public Singleton<StatisticManager> {
 public:
  using Advanced = Ratings::UserRatingAdvanced;
  using Short = Ratings::UserRatingShort;

  // Forgets everybody, and asks for the player's own.
  void Init();
  void Refresh();
  Advanced* LocalUserAdvanced();  // empty until it has come; null before Init

  // These answer false when the web server has to be asked. An id that is nobody's is reported, and the handler hears
  // nothing. The first handler gets null when the server fails; the second hears nothing then.
  bool View(int userID, engine::Callback<const Advanced*> onResponseHandler);
  bool ViewShortInfo(int userID, engine::Callback<const Short&> onResponseHandler);
  static inline engine::Event<const Advanced&> OnUserHasBeenUpdatedEvent;  // loaded, or viewed again

  // The player may pay to begin anew.
  enum class Kind { Weapons = 1, Player = 2 };
  bool CanClear(Kind type);
  void ClearStatistic(Kind type);

  // What a battle has added.
  void UpdateWeaponLocal(const std::vector<std::optional<Ratings::BattleCounters>>& data);
  void UpdatePlayerLocal(const Ratings::BattleCounters& data);
  // The server knows more of the player's battles than he was told: it is asked again when he looks next.
  void DoubtLocal() { _isLocalInDoubt = true; }

 private:
  const Advanced* FindLoaded(int userID) const;
  void Request(int userID);
  const Advanced* Take(int userID, const JSON_UserRatingAdvanced* reply);
  void OnShortInfo(int userID, const JSON_UserRatingShort* reply);

  std::map<int, Advanced> _cache;  // by user id
  bool _isLocalInDoubt = false;
  // Who waits for a reply, by user id.
  std::map<int, std::vector<engine::Callback<const Advanced*>>> _viewers;
  std::map<int, std::vector<engine::Callback<const Short&>>> _shortViewers;
};
