#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/records/JsonLocalUser.h"

// The parts of the player's profile that other managers keep. Each is raised, in this order, when a document brings it:
// at the start and with every refresh. A manager that is made later reads what is kept here.
//
//   static const bool isListed = (ProfileParts::OnQuests.Add(&DailyQuestsManager::InitTodayQuests), true);
class ProfileParts {
 public:
  using Document = JSON_LocalUserTotalInfo;

  static inline engine::Event<const Document::JSON_SEvent&> OnNewLevelEvent;  // for each that is not confirmed yet
  static inline engine::Event<const JSON_Quests&> OnQuests;
  static inline engine::Event<const std::vector<Document::JSON_UserSeason>&> OnSeasons;  // all of them, each once
  static inline engine::Event<const Document::JSON_UserGlory&> OnGlory;
  static inline engine::Event<const Document::JSON_UserArmory&> OnArmory;
  // At the start only.
  static inline engine::Event<const std::optional<Document::JSON_ClanInfo>&> OnClan;
  static inline engine::Event<const std::vector<Document::JSON_UserSubscription>&> OnSubscriptions;
  static inline engine::Event<> OnClean;  // the player is signed out; his id still stands

  // The clan as it is by now, told by its keeper.
  static inline std::optional<Document::JSON_ClanInfo> (*CurrentClan)() = nullptr;
  // Which one the last document has named; 0: none.
  static inline int NamedClan = 0;

  static const std::vector<Document::JSON_UserSeason>& Seasons() { return _seasons; }
  static const Document::JSON_UserGlory& UserGlory() { return _glory; }
  static const Document::JSON_UserArmory& UserArmory() { return _armory; }
  // Whoever has claimed something keeps it here, until the next document says the same.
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
