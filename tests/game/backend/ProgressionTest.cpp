#include <gmock/gmock.h>

#include "game/progression/levels/SEventsManager.h"
#include "tests/game/backend/Shopping.h"

using namespace engine;

namespace {

// A player who has reached something, and claims it.
struct Progression : Shopping {
  void Earn(const gamelogic::MainStat& gain) {
    backend.gameLogic.Save(account, {.MainStat = gain});
    FrameLoop::Run(0.5f);  // until the client hears of it
    Settle();
  }
};

}  // namespace

TEST_F(Progression, TwoLevelsAtOnceAreConfirmedInTheirOrderAndPaidOnce) {
  SEventsManager& events = SEventsManager::Instance();
  const int first = account.info.lvl + 1;
  for (int i = 0; i < 2; ++i) Earn({.Exp = account.info.exp.max - account.info.exp.cur});
  ASSERT_EQ(events.NewLevels().size(), 2u);
  const int credits = LocalUser::VCur();

  std::vector<int> confirmed;
  events.OnSEventProcessingDoneEvent.Add(this, [&](bool isAccepted, const NewLvlSEvent& event) {
    EXPECT_TRUE(isAccepted);
    confirmed.push_back(event.Level);
  });
  events.StartProcessQueue();
  const std::vector<NewLvlSEvent> levels = events.NewLevels();
  for (const NewLvlSEvent& level : levels) events.Confirm(level);
  events.Confirm(levels.front());
  Settle();
  EXPECT_THAT(confirmed, testing::ElementsAre(first, first + 1));
  EXPECT_GT(LocalUser::VCur(), credits);
  EXPECT_EQ(LocalUser::Level(), first + 1);
  EXPECT_TRUE(account.events.empty());
  ExpectTruth();
  EXPECT_TRUE(events.NewLevels().empty());
}
