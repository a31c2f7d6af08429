/*
 * Plays battles with scripted clients against a backend in the same process and compares what a
 * client shows, what the room on the server holds and what the account ends up with. Gather brings
 * players alive into a battle, the tests then act through client requests, and FrameLoop::Run or
 * Pass gives the messages and timers time to work. Settings are changed before the search or the
 * event they affect. The last test uses the game's own client in place of the scripted ones.
 */
#include <set>

#include "backend/battle/AccountService.h"
#include "backend/battle/modes/ModeTuning.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "tests/game/backend/fight/PrintVitals.h"
#include "tests/game/rooms/MultiplayerTest.h"

using namespace engine;
using namespace battle;

namespace {

// Scripted players who fight high above the map, five metres apart.
class Fighting : public MultiplayerTest {
 protected:
  // The settings are in place before the search, and the players are scripted before they enter a
  // battle. The closing 4.5 seconds cover the spawn delay, so callers start with living fighters.
  void Gather(int count, GameModeType mode = kTeams) {
    // The index is looked up when a place is asked for, not here, so the players need not exist
    // yet. The third one gets 5 * 2 = 10 metres.
    Settings().spawnPlace = [this](int user) { return SpawnTransform{0, 100, 5.f * IndexOf(user)}; };
    Settings().checksGround = false;
    Search(count, 0, mode);
    for (const auto& other : others) other->isScripted = true;
    AwaitBattles();
    for (const auto& other : others) other->Spawn();
    FrameLoop::Run(4.5f);
  }
  // An ID that is not found gives others.size(), since find then returns end().
  int IndexOf(int user) const { return std::ranges::find(others, user, &Other::UserID) - others.begin(); }
  // What the viewer's client has been told, which can lag behind Truth.
  static const Other::Fighter& Seen(const Other& viewer, const Other& other) {
    return viewer.Room().fighters.at(other.Room().actor);
  }
  // The player must still be in the fight, because the result of Find is dereferenced. Looking him
  // up on each call matters when he rejoins and the server replaces his fighter.
  backend::Fighter& Truth(const Other& other) const { return *RoomOf(other).GetFight().Find(other.Room().actor); }
  backend::Account& AccountOf(const Other& other) { return *backend.accounts.Find(other.UserID()); }

  // Fires up to 20 shots, 0.15 seconds apart, until the killer's own client shows the victim dead,
  // so the shooting lasts 3 seconds at most. The 4.2 seconds after the spawn request let the next
  // call find a living victim.
  static void KillAndRevive(Other& killer, Other& victim) {
    for (int shot = 0; shot < 20 && Seen(killer, victim).isAlive; ++shot, FrameLoop::Run(0.15f)) {
      killer.Shoot(victim.Room().actor);
    }
    victim.Spawn();
    FrameLoop::Run(4.2f);
  }
  // The sum that the player's results screen shows. New players are in league 1.
  static int Shown(const Other& player, float RewardData::*amount, int league = 1) {
    // The sum is cut to a whole number only at the end: two rewards of 7.5 give 15, while cutting
    // each would give 14. A reward listed twice counts twice.
    float sum = 0;
    const RewardTable& worth = backend::ModeTuning::RewardsOf(player.Room().properties.GameMode, league);
    for (const RewardType reward : player.Room().rewards) sum += worth.at(reward).*amount;
    return static_cast<int>(sum);
  }
};

}  // namespace

TEST_F(Fighting, ABattlePaysWhatItsResultsShowAlsoToOneWhoCameBack) {
  // Two kills end the battle, so the second KillAndRevive below finishes it.
  ASSERT_TRUE(Console::Run("BackendBattleKills = 2"));
  Gather(2);
  Other &ann = *others[0], &bob = *others[1];
  backend::Account &anns = AccountOf(ann), &bobs = AccountOf(bob);
  // This is 100 short of 3200, so the pay of this battle carries Ann over the limit, and the new
  // bounds 3200 and 4600 can be checked.
  anns.info.exp.cur = 3100;
  bobs.info.pE = Time::UtcMilliseconds() / 1000 + 3600;
  const int credits = anns.info.vcur;

  bob.Shoot(ann.Room().actor);
  FrameLoop::Run(0.2f);
  ann.Send(ActivateBoosterRequest{1});
  KillAndRevive(ann, bob);
  // The connection breaks between the two kills, so the first one has to outlast it to be counted
  // at the end.
  ann.LoseConnection();
  FrameLoop::Run(1);
  EXPECT_FALSE(Seen(bob, ann).isAlive);
  ann.Return();
  AwaitBattles();
  ann.Spawn();
  FrameLoop::Run(5);
  EXPECT_EQ(anns.info.vcur, credits) << "nothing is saved before the end";
  KillAndRevive(ann, bob);
  ASSERT_EQ(ann.Room().worldState, WorldStateType::Finish);
  ann.Leave();
  Pass(30);

  EXPECT_EQ(std::ranges::count(ann.Room().rewards, RewardType::Kill), 2);
  EXPECT_THAT(ann.Room().rewards, testing::Contains(RewardType::End1stTeamWin));
  EXPECT_EQ(anns.info.vcur, credits + Shown(ann, &RewardData::VCur));
  EXPECT_EQ(anns.info.exp.cur, 3100 + Shown(ann, &RewardData::Exp));
  // Bob's credits are raised by half and rounded down: 15 shown would give 15 * 3 / 2 = 22. The
  // starting sum was read from Ann's account and holds for Bob too, as both are new.
  EXPECT_EQ(bobs.info.vcur, credits + Shown(bob, &RewardData::VCur) * 3 / 2);
  EXPECT_EQ(std::tuple(anns.info.lvl, anns.info.exp.min, anns.info.exp.max, anns.events.size()),
            std::tuple(6, 3200, 4600, 1u));
  EXPECT_EQ(anns.inventory.bo.at(0).cnt, 9);
  EXPECT_EQ(anns.reward.value().VCur, Shown(ann, &RewardData::VCur));
  // Bob saw Ann as not alive while she was away, yet that leaves "d" at 0.
  EXPECT_EQ(std::tuple(anns.statistics["k"], anns.statistics["d"], anns.statistics["w"]), std::tuple(2, 0, 1));
  EXPECT_EQ(anns.weaponStatistics.at(110).at("hi"), 12);
}

TEST_F(Fighting, AHigherLeaguePaysMoreForTheSame) {
  Settings().battleSeconds = 12;
  Other &ann = NewPlayer(), &bob = NewPlayer(), &late = NewPlayer();
  for (const auto& player : others) player->SignIn();
  // The accounts must exist before the trophies below can be set, and a UserID other than zero
  // shows that a player has signed in.
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return std::ranges::all_of(others, &Other::UserID); }, 5));
  backend::Account &anns = AccountOf(ann), &bobs = AccountOf(bob), &lates = AccountOf(late);
  // Ann has premium, and will leave league 1 by this battle. The others are in the highest league.
  anns.info.pE = Time::UtcMilliseconds() / 1000 + 3600;
  const int credits = anns.info.vcur, annsTrophies = anns.info.trop = 95, bobsTrophies = bobs.info.trop = 6800;
  lates.info.trop = bobsTrophies;
  for (Other* const player : {&ann, &bob}) player->Search(kTeams);
  AwaitBattles();
  // The third player arrives about 5 seconds into a battle of 12, so that he misses part of it.
  FrameLoop::Run(5);
  late.Search(kTeams);
  AwaitBattles();
  ASSERT_EQ(&RoomOf(late), &RoomOf(ann));
  Pass(12);

  const auto shown = [](const Other& player, int league) {
    return std::pair(Shown(player, &RewardData::VCur, league), Shown(player, &RewardData::Trophie, league));
  };
  // The leagues can be compared only if both players earned the same list of rewards.
  ASSERT_EQ(ann.Room().rewards, bob.Room().rewards);
  // League 0 serves as the base rate: 20 credits there become 22 in league 1 and 50 in league 15.
  const auto [plainCredits, plainTrophies] = shown(ann, 0);
  EXPECT_EQ(shown(bob, 15), std::pair(plainCredits * 5 / 2, plainTrophies * 5 / 2));
  EXPECT_EQ(shown(bob, 15), std::pair(bobs.info.vcur - credits, bobs.info.trop - bobsTrophies));
  EXPECT_EQ(shown(ann, 1), std::pair(plainCredits * 11 / 10, plainTrophies * 11 / 10));
  // Premium raises the credits but not the trophies. Both are paid by league 1, where Ann stood
  // when the battle began.
  EXPECT_EQ(anns.info.vcur, credits + Shown(ann, &RewardData::VCur, 1) * 3 / 2);
  EXPECT_EQ(anns.info.trop, annsTrophies + Shown(ann, &RewardData::Trophie, 1));
  EXPECT_EQ(Shown(bob, &RewardData::Exp, 15), Shown(ann, &RewardData::Exp, 0));
  EXPECT_EQ(late.Room().rewards, std::vector{RewardType::EndRoundTeam});
  EXPECT_EQ(lates.info.vcur, credits + Shown(late, &RewardData::VCur, 15));
}

TEST_F(Fighting, ALeaverKeepsHisKillsButGetsNothingOfTheEnd) {
  Gather(2, GameModeType::SHORT_TEAM_DEATHMATCH);
  Other &ann = *others[0], &bob = *others[1];
  const int experience = AccountOf(ann).info.exp.cur;
  KillAndRevive(ann, bob);
  ann.Leave();
  // Four minutes let the battle run out without Ann. The 20 points are for her one kill, with
  // nothing added for the end.
  Pass(4 * 60);
  EXPECT_EQ(bob.Room().worldState, WorldStateType::Finish);
  EXPECT_EQ(AccountOf(ann).info.exp.cur, experience + 20);
}

TEST_F(Fighting, WhatHeBuysMeanwhileCountsFromHisNextSpawn) {
  Gather(2);
  Other &ann = *others[0], &bob = *others[1];
  // Changes the account behind the running battle's back, so the fighter learns of it only through
  // the refresh request and the respawn.
  AccountOf(bob).inventory.bo.at(0).cnt = 25;
  bob.Send(OperationCode::RefreshUserKits);
  KillAndRevive(ann, bob);
  EXPECT_EQ(bob.lastRefusal, ReturnCode::Ok);
  EXPECT_EQ(Seen(bob, bob).kit.Boosters->at(0).second.TotalCount, 25);
}

TEST_F(Fighting, OnABadLineNothingHonestIsRefusedAndAllAgreeInTheEnd) {
  Settings().checksLevels = false;
  // Far more kills than can happen here, so the battle does not end during the 900 steps, which
  // take 99 seconds.
  Settings().battleKills = 500;
  Gather(4, GameModeType::DEATHMATCH);
  // Set after Gather, so that joining and the first spawn are not disturbed.
  Server().Server().Faults() = {.delay = 0.075, .loss = 0.05};
  std::vector<int> busyUntil(others.size());
  for (int step = 0; step < 900; ++step, FrameLoop::Run(0.11f)) {
    for (size_t index = 0; index < others.size(); ++index) {
      // The offset runs from 1 to 3 and changes every 20 steps, so with four players nobody aims
      // at himself. Player 0 shoots at 1, then 2, then 3, then 1 again.
      Other &player = *others[index], &target = *others[(index + 1 + step / 20 % 3) % others.size()];
      if (step < busyUntil[index]) continue;
      if (!Seen(player, player).isAlive) {
        player.Spawn();
        // If he is still dead after 10 steps, or 1.1 seconds, he asks again, which also covers a
        // lost request. A reload gets 25 steps, or 2.75 seconds.
        busyUntil[index] = step + 10;
      } else if (Seen(player, player).loaded <= 0) {
        player.Reload();
        busyUntil[index] = step + 25;
      } else if (Seen(player, target).isAlive && step % 50 < 30) {
        player.Shoot(target.Room().actor);
      }
      if (step % 10 == 0) player.WalkTo({Random::Range(-20.f, 20.f), 100, Random::Range(-20.f, 20.f)});
    }
  }
  // Messages still under way must arrive before the views are compared.
  FrameLoop::Run(3);

  for (const auto& player : others) {
    const backend::Fighter& truth = Truth(*player);
    EXPECT_EQ(truth.conduct.Fouls(), 0);
    EXPECT_GT(truth.ledger.stats.Kills, 3);
    // A dead fighter has no life on the server, hence no weapon to compare.
    if (truth.life) EXPECT_EQ(Seen(*player, *player).loaded, truth.life->arsenal.InHand().loaded);
    for (const auto& viewer : others) {
      const Other::Fighter& seen = Seen(*viewer, *player);
      EXPECT_EQ(ToText(seen.score), ToText(truth.ScoreRow()));
      ASSERT_EQ(seen.isAlive, truth.life.has_value());
      if (truth.life) EXPECT_EQ((backend::Vitals{seen.health, seen.armour}), truth.life->vitals);
    }
  }
}

TEST_F(Fighting, WhoCheatsOnAndOnIsExpelled) {
  Gather(2);
  // 29 false shots, and one more after 11 seconds, do not expel him, because the early ones no
  // longer count by then. The 29 that follow make 30 within a moment, and those do.
  for (int shot = 0; shot < 29; ++shot)
    others[0]->Send(ShotRequest{.Timestamp = others[0]->ServerTime(), .WeaponSlotIndex = 6});
  FrameLoop::Run(11);
  others[0]->Send(ShotRequest{.Timestamp = others[0]->ServerTime(), .WeaponSlotIndex = 6});
  FrameLoop::Run(0.2f);
  EXPECT_EQ(others[1]->Room().fighters.size(), 2u);
  for (int shot = 0; shot < 29; ++shot)
    others[0]->Send(ShotRequest{.Timestamp = others[0]->ServerTime(), .WeaponSlotIndex = 6});
  FrameLoop::Run(0.2f);
  EXPECT_EQ(others[1]->Room().fighters.size(), 1u);
}

TEST_F(Fighting, ResultsAreShownOnlyOnceTheyArePaid) {
  Settings().battleSeconds = 6;
  Gather(1);
  Other& ann = *others[0];
  const backend::Room& room = RoomOf(ann);
  const int experience = AccountOf(ann).info.exp.cur;
  // The battle server cannot reach the account service.
  backend.BattleAccountService().Faults().isCut = true;
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return room.GetState() == backend::Room::State::Finished; }, 5));
  FrameLoop::Run(2);
  EXPECT_THAT(ann.Room().rewards, testing::IsEmpty());
  backend.BattleAccountService().Faults().isCut = false;
  FrameLoop::Run(0.2f);
  EXPECT_GT(Shown(ann, &RewardData::Exp), 0);
  EXPECT_EQ(AccountOf(ann).info.exp.cur, experience + Shown(ann, &RewardData::Exp));
}

TEST_F(Fighting, BeginningAnewIsNoQuickWayToAFreshLife) {
  Gather(2);
  Other& ann = *others[0];
  // Starting over costs Ann her life, and the spawn request right behind it must not shorten the
  // wait: she is still dead after 4 seconds and alive after 5.5.
  ann.Send(OperationCode::GameStateRequest);
  ann.Send(SpawnRequest{});
  FrameLoop::Run(4);
  EXPECT_FALSE(Seen(*others[1], ann).isAlive);
  FrameLoop::Run(1.5f);
  EXPECT_TRUE(Seen(*others[1], ann).isAlive);
}

TEST_F(Fighting, AnOldConnectionBringsNothingBackThatIsUsedUp) {
  Gather(2);
  Other& ann = *others[0];
  // Works on a copy, so [1] gives 0 for a missing booster without adding it to the fighter.
  const auto medkits = [&] { return std::map(Truth(ann).dossier.ownedGear.boosters)[1]; };
  ASSERT_EQ(medkits(), 10);
  // The fighter still holds 10, so a result of 1 shows that reconnecting reads the account again.
  AccountOf(ann).inventory.bo.at(0).cnt = 1;
  ann.Send(ReconnectRequest{.GameId = ann.Room().properties.RoomID});
  FrameLoop::Run(0.2f);
  EXPECT_EQ(medkits(), 1);

  // The account service does not confirm Ann's old session after a new one has been opened.
  backend.accounts.OpenSession(AccountOf(ann));
  ann.Send(OperationCode::Leave);
  ann.Send(JoinRoomRequest{.GameId = ann.Room().properties.RoomID});
  FrameLoop::Run(0.2f);
  // With the session unconfirmed she gets none, not even the one still in the account.
  EXPECT_EQ(medkits(), 0);
}

TEST_F(Fighting, SearchingAgainAndAgainDoesNotFloodARoomWithArrivals) {
  Gather(2);
  std::set<uint8_t> actors;
  for (int search = 0; search < 14; ++search) {
    others[1]->Search(kTeams);
    FrameLoop::Run(0.8f);
    // A search that is refused adds no new number, so the set counts real arrivals. The one from
    // Gather is not in it, which makes 7 + 1 = 8.
    actors.insert(others[1]->Room().actor);
  }
  EXPECT_EQ(actors.size(), 7u) << "with the first, eight in twenty seconds";
}

TEST_F(Fighting, WhoIsStillLoadingAtTheEndGetsTheResults) {
  Settings().battleSeconds = 5;
  Gather(1);
  Other& ann = *others[0];
  FrameLoop::Run(1);
  const size_t rewards = ann.Room().rewards.size();
  // With no rewards the last check would pass for nothing, as 2 * 0 is 0.
  ASSERT_GT(rewards, 0u);
  ann.Send(OperationCode::GameStateRequest);
  FrameLoop::Run(0.2f);
  // The client appends each set of results it receives, so a second set doubles the list.
  EXPECT_EQ(ann.Room().rewards.size(), 2 * rewards);
}

TEST_F(Fighting, BotsGoOnlyToThoseWhoCanRunThemAndLeaveAClientThatHangs) {
  Settings().bots = BattleAIMode::MultiPlayerAI;
  Search(1);
  AwaitBattles();
  const backend::Fight& fight = RoomOf(*others[0]).GetFight();
  const auto botsOf = [&](uint8_t clientActor) {
    // Asking for IsBot matters, because a human fighter carries his own actor number as
    // clientActor and would be counted too.
    return std::ranges::count_if(fight.Fighters(),
                                 [&](const auto& bot) { return bot.IsBot() && bot.clientActor == clientActor; });
  };
  // One player and nine bots make ten. Actor 0 means that no client runs them.
  EXPECT_EQ(botsOf(0), 9);
  runBots = true;
  Search(1);
  AwaitBattles();
  Search(1);
  AwaitBattles();
  Other &bob = *others[1], &cid = *others[2];
  // Three players leave room for seven bots. Bob, the first who can run them, keeps them all when
  // Cid arrives.
  EXPECT_EQ(botsOf(bob.Room().actor), 7);
  EXPECT_EQ(std::ranges::count_if(cid.Room().fighters, [](const auto& seen) { return seen.second.isAlive; }), 10);

  // Without input events Bob's client stops acting, though he never leaves the room.
  FrameLoop::OnInput.RemoveReceiver(bob);
  FrameLoop::Run(3.2f);
  EXPECT_EQ(botsOf(cid.Room().actor), 7);
  const uint8_t bot = std::ranges::find_if(fight.Fighters(), &backend::Fighter::IsBot)->actor;
  const Vec3 place = cid.Room().fighters.at(bot).position;
  FrameLoop::Run(0.5f);
  // The bot must move in a third player's view, which shows that Cid really runs it and that the
  // server passes its moves on.
  EXPECT_GT(Distance(others[0]->Room().fighters.at(bot).position, place), 0.2f);
}

TEST_F(Fighting, WhoComesBackFromAClientThatHungRunsTheBotsBeforeHeSpawns) {
  Settings().bots = BattleAIMode::MultiPlayerAI;
  runBots = true;
  Search(1);
  AwaitBattles();
  const backend::Fight& fight = RoomOf(*others[0]).GetFight();
  FrameLoop::OnInput.RemoveReceiver(*others[0]);
  FrameLoop::Run(3.2f);

  // Delays the messages, so that the returning player has not spawned yet at the check below.
  Server().Server().Faults() = {.delay = 0.1};
  Other again("http://web.inproc/", "phone 0");
  // This client is not among the others, so it needs its flags set by hand.
  again.runsBots = again.isScripted = true;
  again.Return(others[0]->Room().properties.RoomID);
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return again.GetState() == Other::State::InBattle; }, 5));
  // Nine bots and the player's own fighter.
  EXPECT_EQ(std::ranges::count(fight.Fighters(), again.Room().actor, &backend::Fighter::clientActor), 10)
      << "with himself";
}

TEST_F(Fighting, APayThatFindsTheConnectionDownReachesTheClientWhenItIsBack) {
  backend::Account& player = StartGame();
  FrameLoop::Run(2);
  for (backend::RealtimeServer* server : backend.Servers(ServerNetworkType::GameLogic)) server->DropClients();
  ASSERT_TRUE(backend.gameLogic.Save(player, {.MainStat = gamelogic::MainStat{.Exp = 1300}}));
  // No frame has run since the save, so the client still shows the old level. The new one can
  // reach it only after it has connected again.
  EXPECT_EQ(LocalUser::Level(), 5);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return LocalUser::Level() == 6; }, 30));
}
