#include "game/profile/user/StatisticManager.h"
#include "tests/game/profile/EquippedPlayerTest.h"

using namespace engine;
using Kind = StatisticManager::Kind;

namespace {

class Statistics : public EquippedPlayerTest {
 protected:
  void Fight(backend::Account& account) {
    using Counters = gamelogic::UserSaveData::Statistics;
    backend.gameLogic.Save(
        account,
        {.WeaponStat = {{Counters{{"wid", +kBadger}, {"k", 1}, {"sh", 10}, {"hi", 1}},
                         Counters{{"wid", +kHeron}, {"k", 4}, {"sh", 90}, {"hi", 24}}}},
         .PlayerStat = Counters{{"k", 5}, {"d", 2}, {"sh", 100}, {"hi", 25}, {"mdo", 3}, {"mpo", 700}, {"pt", 40}}});
    Settle();
  }

  StatisticManager& manager = StatisticManager::Instance();
};

}  // namespace

TEST_F(Statistics, BattlesAddUpOnBothSidesUntilThePlayerPaysToBeginAnew) {
  Start();
  const int gold = LocalUser::RCur();
  manager.ClearStatistic(Kind::Player);  // there is nothing to clear
  Fight(player);
  Fight(player);
  const auto check = [](const Ratings::UserRatingAdvanced& own) {
    EXPECT_EQ(own.Kill, 10);
    EXPECT_EQ(own.MaxDomination, 3);
    EXPECT_EQ(own.PlayedTimeString(), "1 h 20 min");
    ASSERT_EQ(own.WeaponStat.size(), 2u);
    EXPECT_EQ(own.WeaponStat[0].WeaponID, kHeron);
    EXPECT_EQ(own.WeaponStat[0].Shot, 180);
  };
  check(*manager.LocalUserAdvanced());
  Restart();
  check(*manager.LocalUserAdvanced());
  EXPECT_EQ(manager.LocalUserAdvanced()->KD, 2.5f);
  EXPECT_EQ(manager.LocalUserAdvanced()->Accuracy, 25);

  manager.ClearStatistic(Kind::Player);
  Settle();
  EXPECT_FALSE(manager.CanClear(Kind::Player));
  EXPECT_TRUE(manager.CanClear(Kind::Weapons));
  EXPECT_EQ(LocalUser::RCur(), gold - 100);
  EXPECT_EQ(player.info.rcur, gold - 100);
}

TEST_F(Statistics, ThePlayersBestsAndFavouriteAreThoseOfHisLatestBattle) {
  Start();
  Fight(player);
  std::string seen;
  const auto look = [&] {
    manager.View(LocalUser::UserID(), {this, [&](const Ratings::UserRatingAdvanced* own) {
                                         const auto& favourite = own->FavoriteWeapon;
                                         seen +=
                                             Format("{0}:{1} ", favourite ? favourite->WeaponID : 0, own->BestScore);
                                       }});
    Settle();
  };
  look();
  Fight(player);
  backend.faults.truncateReplies.Set(1);
  look();  // after a truncated reply, the last known values are shown
  EXPECT_EQ(seen, Format("{0}:700 {0}:700 ", +kHeron));
}

TEST_F(Statistics, KillsWithAllLevelsOfAWeaponCountForTheFavourite) {
  Start();
  backend::Account& ann = backend.accounts.Create("Ann");
  ann.weaponStatistics = {{kBadger, {{"wid", kBadger}, {"k", 30}, {"sh", 100}, {"hi", 20}}},
                          {kBadger2, {{"wid", kBadger2}, {"k", 20}, {"sh", 100}, {"hi", 40}}},
                          {kHeron, {{"wid", kHeron}, {"k", 40}, {"sh", 100}, {"hi", 50}}}};
  std::string seen;
  manager.View(ann.Id(), {this, [&](const Ratings::UserRatingAdvanced* record) {
                            const auto& favourite = record->FavoriteWeapon.value();
                            seen = Format("{0}: {1}, {2}%", favourite.WeaponID, favourite.Kill, favourite.Accuracy);
                          }});
  Settle();
  EXPECT_EQ(seen, Format("{0}: 50, 30%", +kBadger2));
}

TEST_F(Statistics, AnotherPlayerIsRememberedOnlyOnceHeHasCome) {
  Start();
  backend::Account& ann = backend.accounts.Create("A\"nn");
  Fight(ann);
  std::string seen;
  const Callback<const Ratings::UserRatingAdvanced*> show{
      this, [&](const auto* record) { seen += record ? Format("{0}:{1} ", record->Name, record->Kill) : "nobody "; }};
  const Callback<const Ratings::UserRatingShort&> showCard{this, [&](const auto& card) { seen += card.Name + " "; }};

  backend.faults.truncateReplies.Set(1);
  EXPECT_FALSE(manager.View(ann.Id(), show));
  Settle();
  EXPECT_FALSE(manager.ViewShortInfo(ann.Id(), showCard));
  Settle();
  for (int twice = 0; twice < 2; ++twice) EXPECT_FALSE(manager.View(ann.Id(), show));
  Settle();
  EXPECT_TRUE(manager.View(ann.Id(), show));
  EXPECT_TRUE(manager.View(0, show));
  EXPECT_EQ(seen, "nobody A\"nn A\"nn:5 A\"nn:5 A\"nn:5 ");
}
