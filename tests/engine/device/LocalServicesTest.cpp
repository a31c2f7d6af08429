/*
 * Checks how the device services answer when none is installed, when local ones are, and when time
 * runs out. A request takes an owner and a callback, and the tests run the task queue or frames
 * before they expect its answer. Install puts a service in place and returns it, so a test can
 * steer it through its fields, while other code reaches the same service through Get. A request
 * that can fail at once tells so by its return value.
 */
#include <gtest/gtest.h>

#include "Fixtures.h"
#include "engine/base/Time.h"
#include "engine/device/LocalServices.h"
#include "engine/device/SystemActions.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

// Calls every request of every service, and counts the refusals.
TEST(Services, RefuseOnceAndLaterWhereTheDeviceHasNone) {
  int refusals = 0;
  // A success would add 1000 and a repeated answer 1 more, so the 15 requests give 15 only if each
  // is refused once. The parameter pack takes whatever results follow the outcome.
  const auto count = [&](const Outcome& outcome, const auto&...) { refusals += outcome ? 1000 : 1; };
  Store::Get().Connect({kNoOwner, count});
  Store::Get().QueryProducts({"gold"}, {}, {kNoOwner, count});
  Store::Get().QueryPurchases({kNoOwner, count});
  AssetPacks::Get().Locate("maps", {kNoOwner, count});
  AssetPacks::Get().QueryState("maps", {kNoOwner, count});
  PushMessages::Get().RequestToken({kNoOwner, count});
  Permissions::Get().Request("android.permission.POST_NOTIFICATIONS", {kNoOwner, count});
  NativePopups::Get().Ask("", "", "", "", {kNoOwner, count});
  ConsentForm::Get().Show({kNoOwner, count});
  ReviewPrompt::Get().Show({kNoOwner, count});
  GameService::Get().SignInSilently({kNoOwner, count});
  GameService::Get().RequestAccessCode({kNoOwner, count});
  SocialNetwork::Get().LogIn({}, {kNoOwner, count});
  RewardedAdverts::Get().Show("chest", {kNoOwner, count});
  Sharing::Get().Share("", "", "", {kNoOwner, count});
  // No answer may arrive inside the request itself. Of the two runs below, the second gives a
  // repeated answer the chance to show up in the count.
  EXPECT_EQ(refusals, 0);
  TaskQueue::RunPosted();
  TaskQueue::RunPosted();
  EXPECT_EQ(refusals, 15);

  // These calls take no callback here and refuse through their return value.
  EXPECT_FALSE(Store::Get().Buy("gold"));
  EXPECT_FALSE(Store::Get().VerifySignature("", ""));
  EXPECT_FALSE(Clipboard::Get().SetText("text"));
  EXPECT_FALSE(Links::Get().Open("https://example.com"));
}

TEST(Services, TimeOutTogetherAlthoughOneCallerThrows) {
  int timeouts = 0;
  for (int i = 0; i < 2; ++i) {
    Within(0, Answer<>(kNoOwner, [&](const Outcome& outcome) {
             timeouts += outcome.code == kTimedOut;
             // Thrown after counting. The exception must neither leave RunPosted nor keep the
             // other timeout from its turn.
             throw std::runtime_error("a caller fails");
           }));
  }
  TaskQueue::RunPosted();
  EXPECT_EQ(timeouts, 2);
}

TEST(Services, DoNotTimeOutWhileThePlayerIsInAnotherApp) {
  Time::UseManualClock();
  int code = 0;
  Within(100, Answer<>(kNoOwner, [&](const Outcome& outcome) { code = outcome.code; }));
  FrameLoop::SetPaused(true);
  // The 200 pass during the pause and use up nothing of the 100. Afterwards 99 stays below the
  // limit, and 2 more pass it at 101.
  FrameLoop::Run(200);
  FrameLoop::SetPaused(false);
  FrameLoop::Run(99);
  EXPECT_EQ(code, 0);
  FrameLoop::Run(2);
  EXPECT_EQ(code, kTimedOut);
}

TEST(Services, AreChosenByAFile) {
  // The unknown "fax" makes the result false, yet the services that are known get installed. No
  // store is named, so none is available.
  EXPECT_FALSE(InstallLocalServices(R"({"adverts": {"end": 1}, "gameService": {"playerId": "p7"}, "fax": {}})"));
  EXPECT_TRUE(RewardedAdverts::IsAvailable());
  EXPECT_FALSE(Store::IsAvailable());
  std::string code;
  GameService::Get().SignIn({kNoOwner, [&](const Outcome& outcome) {
                               ASSERT_TRUE(outcome);
                               EXPECT_EQ(GameService::Get().SignedInPlayer()->id, "p7");
                               // Asked for inside the answer to the sign-in, so its own answer
                               // needs the second RunPosted below.
                               GameService::Get().RequestAccessCode(
                                   {kNoOwner, [&](const Outcome&, const std::string& fresh) { code = fresh; }});
                             }});
  TaskQueue::RunPosted();
  TaskQueue::RunPosted();
  EXPECT_EQ(code, "local-access-code");
  // A known service with a value of the wrong type is refused too.
  EXPECT_FALSE(InstallLocalServices(R"({"store": {"products": 5}})"));
}

TEST(Services, ShowAdvertsThatEndAsChosen) {
  LocalAdverts& adverts = RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  std::vector<AdvertEnd> ends;
  const Answer<AdvertResult> note{kNoOwner,
                                  [&](const Outcome&, const AdvertResult& view) { ends.push_back(view.end); }};
  adverts.Start({}, {});
  adverts.Show("chest", note);  // no advert is loaded yet
  for (const AdvertEnd end : {AdvertEnd::Finished, AdvertEnd::Skipped, AdvertEnd::Failed}) {
    // An advert serves a single Show, so each round loads a new one. The expected list begins with
    // the failure of the Show without an advert, followed by the value set here before each later
    // Show.
    adverts.end = end;
    adverts.Load("unit", {});
    EXPECT_TRUE(adverts.IsReady());
    adverts.Show("chest", note);
    EXPECT_FALSE(adverts.IsReady());
  }
  TaskQueue::RunPosted();
  EXPECT_EQ(ends, (std::vector{AdvertEnd::Failed, AdvertEnd::Finished, AdvertEnd::Skipped, AdvertEnd::Failed}));
}

TEST(Services, FetchAssetPacks) {
  const TestFolder folder;
  std::filesystem::create_directory(folder / "far");
  folder.Write("far/maps", std::string(3'000'000, 'm'));
  folder.Write("secret", "s");
  LocalAssetPacks& packs = AssetPacks::Install(std::make_unique<LocalAssetPacks>());
  packs.source = folder / "far";
  packs.folder = folder / "near";

  std::vector<AssetPackState> states;
  const Object owner;
  AssetPacks::OnStateChanged.Add(&owner, [&](const AssetPackState& state) { states.push_back(state); });
  // This file exists, so it is the name leading out of the source folder that is refused. The next
  // name is refused because the source has no such pack.
  EXPECT_FALSE(packs.Fetch("../secret"));
  EXPECT_FALSE(packs.Fetch("weapons"));
  ASSERT_TRUE(packs.Fetch("maps"));
  // A pack that is already being fetched cannot be fetched a second time.
  EXPECT_FALSE(packs.Fetch("maps"));
  // The states arrive while the queue runs, and back() needs at least one of them, hence the check
  // for an empty list first.
  ASSERT_TRUE(RunUntil([&] { return !states.empty() && states.back().status == AssetPackStatus::COMPLETED; }));
  EXPECT_EQ(states.front().status, AssetPackStatus::PENDING);
  EXPECT_EQ(states.back().bytesDownloaded, 3'000'000);

  AssetPackPlace place;
  packs.Locate("maps", {kNoOwner, [&](const Outcome&, const AssetPackPlace& found) { place = found; }});
  TaskQueue::RunPosted();
  EXPECT_EQ(place.size, 3'000'000);

  // With its file gone, the pack can be fetched anew. The last state is still COMPLETED at first,
  // so the wait below ends only with the new CANCELED. A cancelled fetch must leave no partial
  // file behind.
  std::filesystem::remove(place.file);
  ASSERT_TRUE(packs.Fetch("maps"));
  packs.CancelFetch("maps");
  ASSERT_TRUE(RunUntil([&] { return states.back().status == AssetPackStatus::CANCELED; }));
  EXPECT_TRUE(std::filesystem::is_empty(folder / "near"));
}
