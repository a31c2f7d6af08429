/*
 * Converts the JSON replies of the system's game centre into GameCenter's types, and keeps the
 * last login and achievements that were read successfully. Auth, LoadAchievements and ReportScore
 * wrap the caller's answer with ParseReply and hand it to a Request method of the subclass. When
 * the reply comes, it is converted, stored where needed, and passed on to the caller. Failures
 * reach the same answer with an error and default values.
 */
#include "game/platform/NativeGameCenter.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/text/Base64.h"
#include "game/core/config/TimeUtils.h"

using namespace engine;

namespace {

constexpr double kGameCenterTimeoutSeconds = 120;  // the player may have to type a password

// --- The system's replies

void TrimWhitespaces(std::string& text) {
  // Removes whitespace everywhere, not only at the ends: "Ann Lee" becomes "AnnLee". The parameter
  // is unsigned because std::isspace is undefined for negative values, which a plain char can hold
  // for non-ASCII bytes.
  std::erase_if(text, [](unsigned char letter) { return std::isspace(letter); });
}

// The member names of these structs are the keys in the JSON, so renaming a member stops it from
// being read.
struct GCAuthResponse_JSON {
  std::string teamPlayerID, alias, playerID, gamePlayerID, signature, publicKeyUrl, salt;
  bool authenticated = false;
  uint64_t timestamp = 0;
  static void Describe(ClassBuilder<GCAuthResponse_JSON>& is);
};
struct GCAchievement_JSON {
  std::string id;
  bool isCompleted = false;
  double progress = 0;
  int64_t lastReportedDate = 0;  // seconds since 1970
  static void Describe(ClassBuilder<GCAchievement_JSON>& is);
};
struct GCAchievementsResponse_JSON {
  std::vector<GCAchievement_JSON> items;
  static void Describe(ClassBuilder<GCAchievementsResponse_JSON>& is);
};
struct GCLeaderboardScoreSubmittedLoadingResponse_JSON {
  bool success = false;
  int64_t score = 0;
  std::string leaderboardID;
  static void Describe(ClassBuilder<GCLeaderboardScoreSubmittedLoadingResponse_JSON>& is);
};

GameCenter::GCAuthResponse ReadAuthResponse(const std::string& json) {
  auto r = FromJson<GCAuthResponse_JSON>(json);
  for (std::string* text : {&r.alias, &r.playerID, &r.signature, &r.publicKeyUrl, &r.salt}) TrimWhitespaces(*text);
  // Throwing leaves Auth's handler before it stores the login or reports success.
  if (!r.authenticated || r.playerID.empty()) throw JsonError("the player is not authenticated");
  return {r.playerID, r.alias, FromBase64(r.signature), FromBase64(r.salt), r.publicKeyUrl, r.timestamp};
}

GameCenter::GCAchievement ReadAchievement(GCAchievement_JSON a) {
  TrimWhitespaces(a.id);
  // The reply counts in UTC, but LastReportedDate is in device time. Two hours ahead of UTC, the
  // offset is 7,200,000 ms, so a reported 1000 s becomes 1,000,000 + 7,200,000 = 8,200,000 ms.
  const int64_t localOffset = Time::LocalNow().ToUnixMilliseconds() - Time::UtcNow().ToUnixMilliseconds();
  const DateTime reported = DateTime::FromUnixMilliseconds(a.lastReportedDate * 1000 + localOffset);
  return {a.id, static_cast<float>(a.progress), a.isCompleted, reported};
}

// Parses a JSON reply with `take`, then calls `done`. A reply that cannot be parsed counts as a failure.
template <class... Results, class Take>
Answer<std::string> ParseReply(const char* request, Answer<Results...> done, Take take) {
  // The lambda keeps `request` as a bare pointer until the reply comes, so callers must pass text
  // that lives that long, such as a literal.
  const auto read = [=](const Outcome& outcome, const std::string& json) {
    // The expansion gives one default value per result type: an empty GCAuthResponse for Auth, and
    // nothing for Answer<>.
    if (!outcome) return done(outcome, Results{}...);
    try {
      // On success, `take` must call `done` itself; this function answers only for failures.
      take(json);
    } catch (const std::exception& error) {
      Log::Error("[GameCenter.{0}] Exception! Msg={1}", request, error.what());
      done({1, Format("Exception! Msg={0}", error.what())}, Results{}...);
    }
  };
  // Without an owner, the answer does not depend on the game centre object. Handlers that store
  // data must therefore check that the object still exists.
  return Within(kGameCenterTimeoutSeconds, Answer<std::string>(kNoOwner, read));
}

}  // namespace

ENGINE_DESCRIBE(GCAuthResponse_JSON) {
  using R = GCAuthResponse_JSON;
  is.Fields<&R::teamPlayerID, &R::alias, &R::playerID, &R::gamePlayerID, &R::signature, &R::authenticated,
            &R::publicKeyUrl, &R::timestamp, &R::salt>();
}
ENGINE_DESCRIBE(GCAchievement_JSON) {
  using R = GCAchievement_JSON;
  is.Fields<&R::id, &R::isCompleted, &R::progress, &R::lastReportedDate>();
}
ENGINE_DESCRIBE(GCAchievementsResponse_JSON) {
  is.Fields<&GCAchievementsResponse_JSON::items>();
}
ENGINE_DESCRIBE(GCLeaderboardScoreSubmittedLoadingResponse_JSON) {
  using R = GCLeaderboardScoreSubmittedLoadingResponse_JSON;
  is.Fields<&R::success, &R::score, &R::leaderboardID>();
}

// --- Common to all implementations

std::string GameCenter::GCAchievement::ToString() const {
  return Format("[GCAchievement] ID={0}, Progress={1}, IsCompleted={2}, LastReportedDate={3}", ID, Progress,
                IsCompleted, TimeUtils::CustomDateTimeToString(LastReportedDate));
}

const std::vector<GameCenter::GCAchievement>& GameCenter::Achievements() const {
  // Static because a reference is returned; it must outlive the call.
  static const std::vector<GCAchievement> none;
  return none;
}

// Searches the list of the actual implementation, as Achievements is virtual. The result is null
// for an unknown ID, and otherwise points into that list, so do not keep it across a new load.
const GameCenter::GCAchievement* GameCenter::GetAchievement(const std::string& achievementID) const {
  const auto found = std::ranges::find(Achievements(), achievementID, &GCAchievement::ID);
  return found == Achievements().end() ? nullptr : &*found;
}

// --- The player and the requests

void NativeGameCenter::Auth(Answer<GCAuthResponse> done) {
  const Ref<NativeGameCenter> self(this);
  RequestAuth(ParseReply("Auth", done, [=](const std::string& json) {
    const GCAuthResponse response = ReadAuthResponse(json);
    // Stored before `done` is called, so the caller can already use Authenticated. If the object
    // is gone, the login is still reported but not stored.
    if (self) self->_authResponse = response, self->_isAuthenticated = true;
    done(kDone, response);
  }));
}

void NativeGameCenter::LoadAchievements(const std::vector<std::string>& achievementsIDs, Answer<> done) {
  const Ref<NativeGameCenter> self(this);
  RequestAchievements(achievementsIDs, ParseReply("LoadAchievements", done, [=](const std::string& json) {
                        // Collected separately, so a reply that fails halfway leaves the previous
                        // achievements untouched.
                        std::vector<GCAchievement> loaded;
                        for (auto& item : FromJson<GCAchievementsResponse_JSON>(json).items) {
                          loaded.push_back(ReadAchievement(std::move(item)));
                        }
                        if (self) self->_achievements = std::move(loaded), self->_isAchievementsInfoLoaded = true;
                        done(kDone);
                      }));
}

void NativeGameCenter::ReportScore(int64_t score, const std::string& leaderboardID, Answer<> done) {
  RequestScore(score, leaderboardID, ParseReply("ReportScore", done, [=](const std::string& json) {
                 const auto response = FromJson<GCLeaderboardScoreSubmittedLoadingResponse_JSON>(json);
                 // A readable reply can still be a refusal, which becomes a failed outcome here.
                 done(response.success ? kDone : Outcome(1, "The score was not taken"));
               }));
}
