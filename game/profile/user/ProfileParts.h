#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/records/JsonLocalUser.h"

// Passes the parts of the profile document that LocalUser does not store, such as quests and seasons, to their
// managers. The events are raised in this order, at each start-up and at each refresh of the profile. Managers that are
// created later read the values stored here.
//
//   static const bool isListed = (ProfileParts::OnQuests.Add(&DailyQuestsManager::InitTodayQuests), true);
class ProfileParts {
 public:
  using Document = JSON_LocalUserTotalInfo;

  // Raised for each new level that the player has not confirmed yet.
  static inline engine::Event<const Document::JSON_SEvent&> OnNewLevelEvent;
  static inline engine::Event<const JSON_Quests&> OnQuests;
  static inline engine::Event<const std::vector<Document::JSON_UserSeason>&> OnSeasons;  // all seasons, no duplicates
  static inline engine::Event<const Document::JSON_UserGlory&> OnGlory;
  static inline engine::Event<const Document::JSON_UserArmory&> OnArmory;
  // Raised at each start-up, but not at a refresh.
  static inline engine::Event<const std::optional<Document::JSON_ClanInfo>&> OnClan;
  static inline engine::Event<const std::vector<Document::JSON_UserSubscription>&> OnSubscriptions;
  static inline engine::Event<> OnClean;  // the player has been logged out; UserID is still valid

  // Returns the player's current clan. Set by the clan manager.
  static inline std::optional<Document::JSON_ClanInfo> (*CurrentClan)() = nullptr;
  // The player's clan in the last document. With a name but no id, it is the clan that has excluded him while he was
  // not connected.
  static inline Document::JSON_ClanInfo ClanInDocument;

  static const std::vector<Document::JSON_UserSeason>& Seasons() { return _seasons; }
  static const Document::JSON_UserGlory& UserGlory() { return _glory; }
  static const Document::JSON_UserArmory& UserArmory() { return _armory; }
  // Call these after the player has collected a reward. The values are valid until the next document.
  static void SetUserGlory(const Document::JSON_UserGlory& glory);
  static void SetUserSeason(const Document::JSON_UserSeason& season) { TakeSeasons({season}); }

 private:
  friend class LocalUser;
  static void ParseEvents(const Document& document);
  static void ParseProgress(const Document& document);
  static void TakeSeasons(const std::vector<Document::JSON_UserSeason>& seasons);

  static std::vector<Document::JSON_UserSeason> _seasons;
  static Document::JSON_UserGlory _glory;
  static Document::JSON_UserArmory _armory;
};
