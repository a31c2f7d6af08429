/*
 * Splits the profile document into parts, stores seasons, glory and armory, and raises an event
 * for each part it finds. A stored part is written before its event, so handlers and later readers
 * see the same values. A part that is missing from the document keeps its stored value and raises
 * no event.
 */
#include "game/profile/user/ProfileParts.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

std::vector<ProfileParts::Document::JSON_UserSeason> ProfileParts::_seasons;
ProfileParts::Document::JSON_UserGlory ProfileParts::_glory;
ProfileParts::Document::JSON_UserArmory ProfileParts::_armory;

void ProfileParts::ParseEvents(const Document& document) {
  constexpr int kNewLevelEventType = 10;
  for (const Document::JSON_SEvent& event : document.evs) {
    // Events of other types are skipped here.
    if (event.et == kNewLevelEventType) OnNewLevelEvent(event);
  }
  if (document.dcon) {
    OnQuests(*document.dcon);
  } else {
    ExceptionAnalytic::Instance().AddException(
        "[LocalUserLoadManager.ParseQuests(JSON_LocalUserTotalInfo.JSON_Contracts)] dcont is null");
  }
}

void ProfileParts::ParseProgress(const Document& document) {
  if (document.sea) {
    _seasons.clear();  // removes ended season passes, because the document no longer lists them
    TakeSeasons(*document.sea);
  }
  if (document.gl) {
    // An empty list means that the player has no glory record and resets the stored one, unlike a
    // missing list, which leaves it alone.
    SetUserGlory(document.gl->empty() ? Document::JSON_UserGlory() : document.gl->front());
  } else {
    Log::Error("[LocalUser.ParseUserGlory] JSON_LocalUserTotalInfo.JSON_UserGlory is NULL");
  }
  if (document.ar) {
    _armory = document.ar->empty() ? Document::JSON_UserArmory() : document.ar->front();
    OnArmory(_armory);
  } else {
    Log::Warning("[LocalUser.ParseUserArmory] JSON_UserArmory is NULL");
  }
}

void ProfileParts::SetUserGlory(const Document::JSON_UserGlory& glory) {
  _glory = glory;
  OnGlory(_glory);
}

// Merges by `sid`: with seasons 1 and 2 stored, a new record for 2 replaces the old one, and one
// for 3 is appended. SetUserSeason relies on this to change one season and keep the others.
void ProfileParts::TakeSeasons(const std::vector<Document::JSON_UserSeason>& seasons) {
  for (const Document::JSON_UserSeason& season : seasons) {
    const auto known = std::ranges::find(_seasons, season.sid, &Document::JSON_UserSeason::sid);
    if (known == _seasons.end()) {
      _seasons.push_back(season);
    } else {
      *known = season;
    }
  }
  // Passes the whole stored list, even if only one season has changed.
  OnSeasons(_seasons);
}
