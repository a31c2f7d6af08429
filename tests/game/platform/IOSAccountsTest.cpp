/*
 * Runs the logins with Apple ID and Game Center against simulated native sides and checks what the
 * game makes of their answers. The first test goes through a table of stored credentials and
 * system states, the second feeds fixed JSON replies. Answers come through callbacks, so both step
 * the frame loop under a manual clock until these have run.
 */
#include <gmock/gmock.h>

#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "game/platform/SimulatedDevice.h"

using namespace engine;
using Result = AppleID::Result;

namespace {

// Returns None, which no case expects, when no answer comes in time or when two come in the same
// frame. A callback that runs twice at once therefore fails the test too.
Result LogIn(const std::string& userID) {
  std::vector<Result> results;
  AppleID::Get().Login(userID, {kNoOwner, [&](const Outcome&, const Result& result) { results.push_back(result); }});
  FrameLoop::RunUntil([&] { return !results.empty(); }, 5);
  return results.size() == 1 ? results[0] : Result::None;
}

}  // namespace

TEST(AppleAccount, IsFoundByWhatIsStoredThenSilentlyThenByTheSheet) {
  Time::UseManualClock();
  struct Case {
    const char* userID;
    const char* stored;
    bool isKnown, isAccepted;
    Result result;
    const char* storedThen;
  };
  // Credentials are stored as "id:token". A matching "a1:t0" is accepted as it is and keeps its
  // old token, whereas the quick and the full login store the system's "a1:t1". A missing or
  // unreadable credential ends the attempt for a requested id and is not replaced, but a failed
  // full login without an id deletes the old entry.
  const Case cases[] = {
      {"", "", true, true, Result::QuickLoginSuccess, "a1:t1"},
      {"", "old:t0", false, false, Result::FullLoginFail, ""},
      {"a1", "a1:t0", true, true, Result::CredentialIsAuthorized, "a1:t0"},
      {"a1", "", true, true, Result::FailRestoreCredential, ""},
      {"a1", "damaged", true, true, Result::FailRestoreCredential, "damaged"},
      {"revoked", "revoked:t0", true, true, Result::QuickLoginSuccess, "a1:t1"},
      {"a1", "a1:t0", false, true, Result::FullLoginSuccess, "a1:t1"},
  };
  for (const Case& each : cases) {
    // A new system for each case keeps the login of one case from showing up as authenticated in
    // the next.
    LocalAppleID& system = AppleID::Install(std::make_unique<LocalAppleID>());
    system.userId = "a1", system.token = "t1", system.isKnown = each.isKnown, system.isAccepted = each.isAccepted;
    Credentials::Set(AppleIDLogin::LAST_CREDENTIAL_DATA, each.stored);
    // An empty text in the table means that there is no entry at all, not an entry with an empty
    // value.
    if (!*each.stored) Credentials::Delete(AppleIDLogin::LAST_CREDENTIAL_DATA);
    EXPECT_EQ(LogIn(each.userID), each.result) << each.userID << each.stored;
    EXPECT_EQ(Credentials::Get(AppleIDLogin::LAST_CREDENTIAL_DATA), each.storedThen);
    const bool isGood = each.result != Result::FullLoginFail && each.result != Result::FailRestoreCredential;
    EXPECT_EQ(system.Authenticated() != nullptr, isGood);
  }
}

TEST(GameCenterAccount, AnswersAreReadWithoutTheirWhiteSpace) {
  struct Center : NativeGameCenter {
    void RequestAuth(AnswerInJson done) override { Reply(done, kDone, answer); }
    void RequestAchievements(const std::vector<std::string>&, AnswerInJson done) override {
      Reply(done, kDone, R"({"items":[{"id":" first\n kill","progress":50,"lastReportedDate":0}]})");
    }
    void RequestScore(int64_t, const std::string&, AnswerInJson done) override { Reply(done, kDone, "no JSON"); }
    std::string answer =
        R"({"authenticated":true,"playerID":"G 1","alias":"A nn\t","signature":"Cv 8=","timestamp":5})";
  };
  Time::UseManualClock();
  Center& center = GameCenter::Install(std::make_unique<Center>());
  std::vector<bool> ends;
  const auto note = [&](const Outcome& outcome, auto&&...) { ends.push_back(bool(outcome)); };
  center.Auth({kNoOwner, note});
  center.LoadAchievements({}, {kNoOwner, note});
  center.ReportScore(7, "kills", {kNoOwner, note});
  FrameLoop::RunUntil([&] { return ends.size() == 3; }, 1);
  // The native side calls all three requests done. The score still fails, because its reply cannot
  // be read as JSON.
  EXPECT_THAT(ends, testing::ElementsAre(true, true, false));
  ASSERT_TRUE(center.Authenticated());
  EXPECT_EQ(center.Authenticated()->ID + center.Authenticated()->Alias, "G1Ann");
  // Without its space, the signature is the Base64 text "Cv8=", which decodes to the two bytes 0A
  // FF.
  EXPECT_EQ(center.Authenticated()->Signature, "\x0a\xff");
  ASSERT_TRUE(center.GetAchievement("firstkill"));
  EXPECT_EQ(center.GetAchievement("firstkill")->LastReportedDate.year, 1970);

  // The request itself succeeds again, but an answer that denies authentication has to reach the
  // caller as a failure.
  center.answer = R"({"authenticated":false})";
  center.Auth({kNoOwner, note});
  FrameLoop::Run(0.1f);
  EXPECT_FALSE(ends.back());
}
