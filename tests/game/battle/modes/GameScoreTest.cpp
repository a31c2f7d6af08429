/*
 * Checks how GameScore ranks players, keeps or drops leavers, applies the final results and lets
 * kills fade from the feed. No battle runs: the fixture enters four fake fighters and serves as
 * the source of server time itself, so a test moves the clock by setting now.
 */
#include "game/battle/modes/score/GameScore.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/net/battle/state/Scores.h"
#include "tests/game/battle/Fakes.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class Scoreboard : public testing::Test, public Object, public IBattleRequests {
 protected:
  Scoreboard() { BattleServerTimeManager::Instance().StartWork(*this); }
  bool OperationRequest(battle::OperationCode, const Dictionary&, battle::Delivery) override { return false; }
  int GetServerTimestamp() const override { return now; }

  FakeFighter& Enter(int id, const char* name, BattleTeam team, const char* clan = "") {
    FakeFighter& fighter = SceneObject::Create(name).AddComponent<FakeFighter>();
    fighter._profile = {.ActorID = id, .UserID = id, .UserName = name, .ClanTag = clan};
    fighter.SetTeam(team);
    score.OnPlayerSpawned(fighter.Profile(), team);
    return fighter;
  }
  std::vector<std::string> Names(BattleTeam team) const {
    std::vector<std::string> names;
    for (const auto& player : score.GetTeam(team)->Players()) {
      names.push_back(Format("{0} {1}", player->Position, player->UserName));
    }
    return names;
  }
  // The assistant's name follows the victim's without a separator, so "Me>Cid[OWL] Ann" is a kill
  // of Cid with Ann's help. The frags are asked for anew on each call, so the rows depend on now.
  std::vector<std::string> Feed() {
    std::vector<std::string> rows;
    for (const FragKill& frag : score.Frags()) {
      rows.push_back(frag.KillerName + ">" + frag.VictimName + frag.AssistantShowedName);
    }
    return rows;
  }

  int now = 59'999;
  // Has to be declared before the fighters: members are initialised in this order, and Enter
  // already uses the score.
  GameScore score{GameModeType::TEAM_DEATHMATCH, BattleTeam::Swat};
  FakeFighter &me = Enter(1, "Me", BattleTeam::Swat), &ann = Enter(2, "Ann", BattleTeam::Swat, "OWL"),
              &bob = Enter(3, "Bob", BattleTeam::Terror), &cid = Enter(4, "Cid", BattleTeam::Terror);
};

}  // namespace

TEST_F(Scoreboard, ATieOvertakesNobodyAndAChangeOfSidesKeepsTheNumbers) {
  score.UpdatePlayerGameScore(2, {.Kills = 3, .Points = 30});
  // Ann has overtaken him with 30 points. His own 30 only draw level, so she stays first.
  score.UpdatePlayerGameScore(1, {.Points = 30});
  EXPECT_THAT(Names(BattleTeam::Swat), ElementsAre("1 [OWL] Ann", "2 Me"));
  // Three kills and no deaths given: the ratio is then the number of kills.
  EXPECT_EQ(score.GetPlayer(2)->KD(), 3);

  int added = 0, moved = 0;
  Subscriptions counting;
  score.OnAddPlayerEvent.Add(counting, [&](auto&) { ++added; });
  score.OnRemovePlayerEvent.Add(counting, [&](auto&) { ++moved; });
  score.OnPlayerSpawned(ann.Profile(), BattleTeam::Terror);
  EXPECT_THAT(Names(BattleTeam::Terror), ElementsAre("1 [OWL] Ann", "2 Bob", "3 Cid"));
  // A change of sides raises the remove event once and the add event not at all.
  EXPECT_EQ(std::pair(added, moved), std::pair(0, 1));

  score.OnPlayerKilled(3);
  score.OnPlayerHasLeftTheBattle(4);
  // Bob is dead and Cid has left, so only Ann counts. The leaver still stays in the full list,
  // unlike in a mode without teams.
  EXPECT_EQ(score.GetTeamPlayersCount(BattleTeam::Terror, true), 1);
  EXPECT_EQ(score.GetTeam(BattleTeam::Terror)->AllPlayers().size(), 3u);
}

TEST_F(Scoreboard, WithoutTeamsALeaverGoesWhateverHisSide) {
  GameScore alone(GameModeType::DEATHMATCH, BattleTeam::Swat);
  alone.AddPlayer(bob.Profile(), BattleTeam::Terror);
  alone.UpdatePlayerGameScore(3, {.Points = 5});
  alone.OnPlayerHasLeftTheBattle(3);
  EXPECT_FALSE(alone.ContainsPlayer(3));
}

TEST_F(Scoreboard, OnlyThoseWithAResultArePlacedInTheEnd) {
  score.AddPlayerBattleResultsData({{.Points = 7}, 3});
  score.AddPlayerBattleResultsData({{.Points = 1}, 4});
  // With 1 point Cid would stand behind Bob's 7. His first place shows that the second entry
  // counts.
  score.AddPlayerBattleResultsData({{.Points = 9}, 4});
  score.ApplyServerBattleResultsData();
  EXPECT_THAT(Names(BattleTeam::Swat), ElementsAre());
  EXPECT_THAT(Names(BattleTeam::Terror), ElementsAre("1 Cid", "2 Bob"));
  EXPECT_EQ(score.GetPlayer(3)->Points, 7);
}

TEST_F(Scoreboard, OwnKillsStayLongestInTheTable) {
  score.AddFrag({me, bob, 1});
  score.AddFrag({cid, me, 1});
  score.AddFrag({ann, cid, 1});
  FragKill helped(me, cid, 1);
  helped.SetAssistant(ann, BattleTeam::Swat);
  score.AddFrag(helped);  // adds two entries, and removes none, because the table was not full
  EXPECT_THAT(Feed(), ElementsAre("Me>Bob", "Cid>Me", "Ann>Cid", "Me>Cid", "Me>Cid[OWL] Ann"));
  // The table holds five rows now, so one must go: not the oldest, "Me>Bob", which is his own
  // kill, but the oldest of the others, "Cid>Me".
  score.AddFrag({bob, bob, 1});
  EXPECT_THAT(Feed(), ElementsAre("Me>Bob", "Ann>Cid", "Me>Cid", "Me>Cid[OWL] Ann", "Bob>Bob"));
  // The kill with an assistant fills two rows but counts once, and Cid's kill still counts
  // although its row is gone.
  EXPECT_EQ(score.PersonalScores().GetScore(4).LocalPlayerFragsCount, 1);
  EXPECT_EQ(score.PersonalScores().GetScore(4).OpponentFragsCount, 1);

  // The frags were added at 59'999. Those of others last 9'000, so they are there at 68'999 and
  // gone at 69'000. His own outlast them but are gone by 71'000.
  now = 68'999;
  EXPECT_EQ(Feed().size(), 5u);
  now = 69'000;
  EXPECT_THAT(Feed(), ElementsAre("Me>Bob", "Me>Cid", "Me>Cid[OWL] Ann"));
  now = 71'000;
  EXPECT_THAT(Feed(), ElementsAre());
}
