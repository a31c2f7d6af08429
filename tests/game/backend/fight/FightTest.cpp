#include "backend/battle/kits/Bots.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "tests/game/backend/fight/ServerFightTest.h"

using namespace engine;
using namespace battle;
using backend::Vitals;
using testing::ElementsAre;

namespace {

std::vector<RewardType> AsRewards(const std::vector<uint8_t>& bytes) {
  std::vector<RewardType> rewards;
  for (const uint8_t byte : bytes) rewards.push_back(RewardType{byte});
  return rewards;
}

}  // namespace

TEST_F(ServerFightTest, ASpawnTellsTheKitOnlyWhenItHasChangedAndShieldsUntilHeAttacks) {
  Fighter &ann = Join(BattleTeam::Swat, kSky), &bob = Join(BattleTeam::Terror, kSky + Vec3{0, 0, 5});
  Send(ann, SpawnRequest{.KitId = 7, .WeaponSlotIndex = kPistolSlot});
  Send(ann, SpawnRequest{});  // refused, because Ann is alive
  ASSERT_EQ(Sent<SpawnEvent>().size(), 1u);
  const SpawnDC first = *Sent<SpawnEvent>()[0].Data;
  EXPECT_EQ(std::tuple(first.Health, first.Energy, first.CurrentWeaponSlotIndex, first.SpawnTime),
            std::tuple(100, 35, kPistolSlot, clock.msec));
  EXPECT_EQ(first.UserKits.value().Weapons->size(), 3u);
  Pass(50);
  EXPECT_THAT(snapshot.ActorIDs, ElementsAre(ann.actor));

  Send(bob, SpawnRequest{});
  sent.clear();
  Send(ann, HonestShot(ann, bob));
  EXPECT_THAT(SentCodes(), ElementsAre(EventCode::FinishPlayerInvulnerability, EventCode::Shot));
  EXPECT_EQ(bob.life->vitals, bob.FullVitals());
  ShootDead(bob, ann);
  Send(ann, SpawnRequest{});
  EXPECT_FALSE(Sent<SpawnEvent>().at(0).Data->UserKits);
}

TEST_F(ServerFightTest, AllHearEachDamageOnceThenTheDeathThenTheScores) {
  auto [ann, bob] = Duel(10);
  Fighter& cid = Join(BattleTeam::Swat, kSky + Vec3{3, 0, 0});
  Revive({&cid});
  for (int shot = 0; shot < 2; ++shot, Pass(100)) Send(cid, HonestShot(cid, bob));
  ShootDead(ann, bob, PlayerHitZone::HEAD);

  Vitals heard;
  for (const ShotEvent& shot : Sent<ShotEvent>()) {
    heard = {heard.health + shot.Targets.at(0).HealthDamage, heard.armour + shot.Targets[0].EnergyDamage};
  }
  EXPECT_EQ(heard, bob.FullVitals());
  const std::vector<EventCode> codes = SentCodes();
  EXPECT_THAT(std::vector(codes.end() - 6, codes.end()),
              ElementsAre(EventCode::Shot, EventCode::UpdatePlayerEnergy, EventCode::Shot, EventCode::DropWeapon,
                          EventCode::KillPlayer, EventCode::UpdateScore));
  const KillPlayerEvent kill = Sent<KillPlayerEvent>().at(0);
  EXPECT_EQ(std::tuple(kill.ActorNr, kill.TargetID, kill.AssistActorID, kill.KillerDamageSourceDataBaseID),
            std::tuple(ann.actor, bob.actor, cid.actor, kBadger));
  EXPECT_THAT(AsRewards(kill.KillType),
              ElementsAre(RewardType::Kill, RewardType::KillCabine, RewardType::KillFirstBlood));
  const UpdateScoreEvent scores = Sent<UpdateScoreEvent>().at(0);
  EXPECT_EQ(std::tuple(scores.PlayerScores.at(ann.actor).Points, scores.PlayerScores.at(bob.actor).Deaths,
                       scores.PlayerScores.at(cid.actor).Assists, scores.TeamScores->Scores.at(BattleTeam::Swat)),
            std::tuple(175, 1, 1, 50));
  EXPECT_THAT(snapshot.ActorIDs, ElementsAre(ann.actor, cid.actor));
}

TEST_F(ServerFightTest, DamageOfLongAgoIsNoAssist) {
  auto [ann, bob] = Duel(10);
  Fighter& cid = Join(BattleTeam::Swat, kSky + Vec3{3, 0, 0});
  for (const auto& [wait, assistant] : {std::pair(9000, std::optional<int>(cid.actor)), {11'000, std::nullopt}}) {
    Revive({&bob, &cid});
    for (int shot = 0; shot < 2; ++shot, Pass(100)) Send(cid, HonestShot(cid, bob));
    Pass(wait);
    ShootDead(ann, bob, PlayerHitZone::HEAD);
    EXPECT_EQ(Sent<KillPlayerEvent>().at(0).AssistActorID, assistant) << wait;
  }
}

TEST_F(ServerFightTest, AKillRestoresHealthUpToTheMaximum) {
  auto [ann, bob] = Duel(10);
  ann.gear.healthForKill = 4;
  const int full = ann.FullVitals().health;
  for (const auto& [before, after] : {std::pair{50, 54}, {full - 1, full}}) {
    Revive({&bob});
    ann.life->vitals.health = before;
    ShootDead(ann, bob);
    EXPECT_EQ(ann.life->vitals.health, after);
  }
}

TEST_F(ServerFightTest, WhoeverIsAwayAtTheEndTakesNobodysPlace) {
  auto [ann, bob] = Duel(10);
  const Fighter& cid = Join(BattleTeam::Swat, kSky + Vec3{3, 0, 0});
  ShootDead(ann, bob);
  const auto placeReward = [&] { return static_cast<int>(fight->Rules().OutcomeFor(cid).rewards.back()); };
  const int behindAnn = placeReward();
  ann.isDisconnected = true;
  EXPECT_EQ(placeReward(), behindAnn - 1);
}

TEST_F(ServerFightTest, ThreeUnansweredKillsDominateAndTheAnswerIsARevenge) {
  auto [ann, bob] = Duel(10);
  for (int kill = 0; kill < 3; ++kill) {
    Revive({&bob});
    ShootDead(ann, bob);
  }
  EXPECT_THAT(AsRewards(Sent<KillPlayerEvent>().at(0).KillType),
              ElementsAre(RewardType::Kill, RewardType::KillDomination, RewardType::KillX3));
  Revive({&bob});
  ShootDead(bob, ann);
  EXPECT_THAT(AsRewards(Sent<KillPlayerEvent>().at(0).KillType),
              ElementsAre(RewardType::Kill, RewardType::KillRevenge));
}

TEST_F(ServerFightTest, WeaponsKillInAsManyHitsAsTheyShould) {
  constexpr struct {
    int weapon;
    float metres;
    PlayerHitZone zone;
    int hits;
  } kCases[] = {{kBadger, 10, PlayerHitZone::BASE, 6},  {kBadger, 10, PlayerHitZone::HEAD, 4},
                {kBadger, 90, PlayerHitZone::BASE, 10}, {kBadger, 10, PlayerHitZone::LEFT_LEG, 8},
                {kBoar, 4, PlayerHitZone::BASE, 1},     {kBoar, 17.9f, PlayerHitZone::BASE, 5},
                {kOsprey, 80, PlayerHitZone::BASE, 1},  {190, 80, PlayerHitZone::BASE, 3},
                {190, 80, PlayerHitZone::HEAD, 1},      {200, 10, PlayerHitZone::BASE, 8}};
  for (const auto& row : kCases) {
    fight.reset();
    auto [ann, bob] = Duel(row.metres, row.weapon);
    EXPECT_EQ(ShootDead(ann, bob, row.zone), row.hits) << row.weapon << " at " << row.metres;
  }
}

TEST_F(ServerFightTest, AnUpgradeAlsoRaisesTheDamageOfAShotgunsPellets) {
  constexpr int kHailstorm = 170, kUpgraded = 171;
  for (const auto& [weapon, damage] : {std::pair(kHailstorm, 64), std::pair(kUpgraded, 67)}) {
    fight.reset();
    auto [ann, bob] = Duel(4, weapon);
    Send(ann, HonestShot(ann, bob));
    EXPECT_EQ(bob.FullVitals().Total() - bob.life->vitals.Total(), damage);
  }
}

TEST_F(ServerFightTest, AReloadCountsAtOnceAndASwitchUndoesIt) {
  auto [ann, bob] = Duel(10);
  Send(ann, ReloadWeaponRequest{kBadger, clock.msec});
  EXPECT_EQ(LastAnswer<ReloadWeaponResponse>().LoadedAmmo, 30);
  EXPECT_THAT(sent, ElementsAre()) << "there was nothing to load";

  Send(ann, HonestShot(ann, bob));
  Send(ann, ReloadWeaponRequest{kBadger, clock.msec});
  const auto reload = LastAnswer<ReloadWeaponResponse>();
  EXPECT_EQ(std::tuple(reload.LoadedAmmo, reload.ReservedAmmo, reload.TimeWhenReloadingWillBeFinished),
            std::tuple(30, 119, clock.After(2200).msec));
  Pass(2000);
  Send(ann, SwitchWeaponRequest{kPistolSlot, clock.msec});
  const auto change = LastAnswer<SwitchWeaponResponse>();
  EXPECT_EQ(change.WhenSwitchingWillFinish, clock.After(200 + 250).msec);
  EXPECT_EQ(change.InterruptedReloadingWpnData.value().LoadedAmmo, 29);
  EXPECT_EQ(ann.life->arsenal.WithID(kBadger)->reserve, 120);
  EXPECT_TRUE(Sent<SwitchWeaponEvent>().at(0).InterruptedReloadingWpnData);

  Send(ann, SwitchWeaponRequest{5, clock.msec});
  EXPECT_FALSE(LastAnswer<SwitchWeaponResponse>().IsSuccessful);
  EXPECT_EQ(LastAnswer<SwitchWeaponResponse>().WpnSlotIndexToSelect, kPistolSlot);
}

TEST_F(ServerFightTest, TheShotsOfALongInterruptionAreNoErrorAndTheNextActionCounts) {
  auto [ann, bob] = Duel(10);
  std::vector<ShotRequest> held;
  for (int shot = 0; shot < 100; ++shot, Pass(100)) held.push_back(HonestShot(ann, bob));
  for (size_t shot = 0; shot < held.size(); ++shot) {
    ASSERT_NO_THROW(Send(ann, held[shot])) << shot;
    if (shot < 4) Pass(50);  // the first ones arrive one after another, all others at once
  }
  ASSERT_NO_THROW(Send(ann, SwitchWeaponRequest{kPistolSlot, clock.msec}));
  Pass(8000);
  EXPECT_EQ(ann.life->arsenal.InHand().Slot(), kPistolSlot);
}

TEST_F(ServerFightTest, AWeaponThatHeIsGivenUndoesHisReloadAndNoShotOnItsWayIsAFoul) {
  auto [ann, bob] = Duel(10);
  Send(ann, HonestShot(ann, bob));
  Send(ann, ReloadWeaponRequest{kBadger, clock.msec});
  const ShotRequest onItsWay = HonestShot(ann, bob);
  fight->GetDroppedWeapons().Give(ann, backend::WeaponStats(ann.life->arsenal.InSlot(kPistolSlot)->stats));
  EXPECT_EQ(Sent<PickWeaponEvent>().at(0).InterruptedReloadingWpnData.value().LoadedAmmo, 29);
  Send(ann, onItsWay);
  EXPECT_EQ(ann.conduct.Fouls(), 0);
}

TEST_F(ServerFightTest, TheBoarLoadsRoundByRoundHoweverFastHeAsks) {
  auto [ann, bob] = Duel(30, kBoar);
  for (int shot = 0; shot < 3; ++shot, Pass(950)) Send(ann, HonestShot(ann, bob));
  EXPECT_EQ(std::tuple(bob.life->vitals, ann.conduct.Fouls()), std::tuple(bob.FullVitals(), 0)) << "it is too far";
  for (int round = 1; round <= 2; ++round) {
    Send(ann, ReloadWeaponRequest{kBoar, clock.msec});
    EXPECT_EQ(LastAnswer<ReloadWeaponResponse>().LoadedAmmo, 3 + round);
    EXPECT_EQ(LastAnswer<ReloadWeaponResponse>().TimeWhenReloadingWillBeFinished, clock.After(567 * round).msec);
  }
}

TEST_F(ServerFightTest, ABladeStrikesOnceForEachLaunchWhateverIsInHand) {
  auto [ann, bob] = Duel(1.5f);
  const ShotRequest stroke{.Position = kSky + Vec3{0, 1.35f, 0},
                           .Rotation = Vec3::Forward(),
                           .WeaponSlotIndex = kBladeSlot,
                           .Targets = {{bob.actor, ShotTargetType::PLAYER, PlayerHitZone::HEAD}}};
  Send(ann, LaunchColdWeaponRequest{.IsQuickShot = true});
  EXPECT_TRUE(LastAnswer<LaunchColdWeaponResponse>().IsQuickShot);
  Send(ann, stroke);
  Send(ann, stroke);
  EXPECT_EQ(bob.life->vitals, (Vitals{45, 35}));
  Pass(500);
  Send(ann, LaunchColdWeaponRequest{});
  EXPECT_FALSE(LastAnswer<LaunchColdWeaponResponse>().IsSuccessful);
  Pass(300);
  Send(ann, LaunchColdWeaponRequest{});
  Send(ann, stroke);
  EXPECT_THAT(AsRewards(Sent<KillPlayerEvent>().at(0).KillType), testing::Contains(RewardType::KillWithKnife));
}

TEST_F(ServerFightTest, FireBurnsThroughArmourTwiceASecondAndKillsInTheWeaponsName) {
  auto [ann, bob] = Duel(5, kSalamander);
  for (int shot = 0; shot < 2; ++shot, Pass(100)) Send(ann, HonestShot(ann, bob));
  const Vitals hit = bob.life->vitals;
  Pass(5000);
  EXPECT_EQ(Sent<ImpactEvent>().size(), 7u) << "three seconds from the second hit";
  EXPECT_EQ(bob.life->vitals, (Vitals{hit.health - 12, hit.armour}));

  bob.life->vitals.health = 9;
  Send(ann, HonestShot(ann, bob));
  fight->Retire(ann);  // the fire still burns Bob after Ann has left
  Pass(1000);
  const KillPlayerEvent kill = Sent<KillPlayerEvent>().at(1);
  EXPECT_EQ(std::tuple(kill.ActorNr, kill.KillerType, kill.KillerDamageSourceDataBaseID),
            std::tuple(ann.actor, KillerType::Weapon, kSalamander));
  EXPECT_EQ(ann.ledger.stats.Deaths, 0);
}

TEST_F(ServerFightTest, ABoosterHealsLateAndIsGoneFromTheStock) {
  auto [ann, bob] = Duel(10);
  const auto use = [&, &ann = ann] {
    Send(ann, ActivateBoosterRequest{1});
    return ReturnCode{answers.back().returnCode};
  };
  EXPECT_EQ(use(), ReturnCode::CantLaunchBoosterByHPAndAP);
  ann.life->vitals.health = 10;
  EXPECT_EQ(use(), ReturnCode::Ok);
  Pass(850);
  EXPECT_EQ(ann.life->vitals.health, 10);
  Pass(50);
  EXPECT_EQ(Sent<UpdatePlayerHealthEvent>().at(0).Health, 70);
  EXPECT_EQ(use(), ReturnCode::BoosterIsInCooldown);
  Pass(20'000);
  EXPECT_EQ(use(), ReturnCode::Ok);
  EXPECT_EQ(LastAnswer<ActivateBoosterResponse>().BoosterUsedCount, 2);
  EXPECT_EQ(use(), ReturnCode::BoosterLoadedAmmoIsZero);

  ShootDead(bob, ann);
  Send(ann, SpawnRequest{});
  EXPECT_EQ(Sent<SpawnEvent>().at(0).Data->UserKits.value().Boosters->at(0).second.TotalCount, 8);
}

TEST_F(ServerFightTest, WhoFallsBelowTheMapDiesByHimself) {
  Fighter& ann = Join(BattleTeam::Swat, Vec3{0, -2.2f, -29});
  Revive({&ann});
  MoveTo(ann, {0, -3.2f, -29});
  const KillPlayerEvent kill = Sent<KillPlayerEvent>().at(0);
  EXPECT_EQ(std::tuple(kill.ActorNr, kill.KillerType), std::tuple(ann.actor, KillerType::FallingDown));
  EXPECT_EQ(std::tuple(ann.ledger.stats.suicides, ann.ledger.stats.Kills), std::tuple(1, 0));
}

TEST_F(ServerFightTest, NobodySpawnsInAnEnemysSightOrOnAnother) {
  Open(GameModeType::DEATHMATCH);
  std::vector<Fighter*> all;
  for (int count = 0; count < 4; ++count) {
    Fighter& next = Join(BattleTeam::None, std::nullopt);
    Send(next, SpawnRequest{});
    for (const Fighter* other : all) {
      const Vec3 here = next.life->moveHistory.Place(), there = other->life->moveHistory.Place();
      EXPECT_GT(Distance(here, there), 15);
      EXPECT_FALSE(backend::Referee::Sees(fight->Collision(), there, here));
    }
    all.push_back(&next);
  }
}

TEST_F(ServerFightTest, ALatecomerSeesLivingBotsAndTheirRefusalsSpareTheOwner) {
  auto [ann, bob] = Duel(10);
  Fighter& bot = fight->Add(9, backend::Bots::Make({.actor = 9}), BattleTeam::Swat);
  fight->HandOver(bot, ann.actor);
  Revive({&bot});
  GameStateRequestEvent state;
  fight->FillState(state, &bob);
  EXPECT_EQ(state.JoinRoomActors.at(9).BotActorID, 9);
  EXPECT_TRUE(state.Scores.PlayerScores.at(9).Spawn);
  EXPECT_FALSE(state.Scores.PlayerScores.at(bob.actor).Spawn);

  for (int launch = 0; launch < 2; ++launch) Send(bot, LaunchColdWeaponRequest{.BotActorID = 9});
  EXPECT_EQ(LastAnswer<LaunchColdWeaponResponse>().BotActorNr, 9);
  EXPECT_EQ(Sent<LaunchColdWeaponEvent>().size(), 1u);
  Send(bot, LaunchKillstreakRequest{2, 9});
  const auto refusal = LastAnswer<LaunchKillstreakResponse>();
  EXPECT_EQ(std::tuple(refusal.IsSuccessful, refusal.KillstreakSlotIndex, refusal.BotActorID), std::tuple(false, 2, 9));
}

TEST_F(ServerFightTest, WhoFleesIsKilledByWhoeverHasJustHurtHim) {
  auto [ann, bob] = Duel(10);
  Send(ann, HonestShot(ann, bob));
  fight->Retire(bob);
  EXPECT_EQ(std::tuple(ann.ledger.stats.Kills, bob.ledger.stats.Deaths), std::tuple(1, 1));
  Pass(5000);
  Revive({&bob});
  fight->Retire(bob);
  EXPECT_EQ(std::tuple(ann.ledger.stats.Kills, bob.ledger.stats.Deaths), std::tuple(1, 1));
}

TEST_F(ServerFightTest, WhoLeavesTheFightMayComeBackFiveSecondsAfterHisLastMove) {
  const Fighter& bob = Duel(10).second;  // spawned 4 s ago, and has not moved since
  fight->Retire(*fight->Find(bob.actor));
  Send(bob, SpawnRequest{});
  Pass(500);
  EXPECT_FALSE(bob.life);
  Pass(1000);
  EXPECT_TRUE(bob.life);
  Pass(5000);
  fight->Retire(*fight->Find(bob.actor));
  Send(bob, SpawnRequest{});
  EXPECT_TRUE(bob.life) << "he was silent for long enough, and his screen is dark";
}

TEST_F(ServerFightTest, BotsThatStandStillForTheirOwnerOrHisFriendMakeNobodyRich) {
  for (const bool areHisOwn : {true, false}) {
    fight.reset();
    auto [ann, bot] = Duel(10);
    bot.dossier.profile.BotActorID = bot.actor;
    bot.clientActor = areHisOwn ? ann.actor : Join(BattleTeam::Terror, kSky).actor;
    for (int kill = 0; kill < 40; ++kill) {
      Send(bot, SpawnRequest{.BotActorID = bot.actor});
      Pass(1000);
      fight->Kill(bot, {.attacker = ann.actor, .type = KillerType::Weapon, .weapon = kBadger});
      if (kill == 9) {
        EXPECT_LE(ann.ledger.stats.Kills, 9);
      }
    }
    EXPECT_THAT(ann.ledger.stats.Kills, testing::AllOf(testing::Ge(14), testing::Le(18)));
  }
}

TEST_F(ServerFightTest, TheBotsOfACheatKillAPlayerAtOnceNoMoreOftenThanHonestOnes) {
  auto [ann, bob] = Duel(10);
  std::vector<Fighter*> bots;
  for (uint8_t actor = 3; actor < 7; ++actor) {
    bots.push_back(&Join(BattleTeam::Swat, kSky + Vec3{actor * 1.f, 0, 0}));
    bots.back()->dossier.profile.BotActorID = actor;
    bots.back()->clientActor = ann.actor;
  }
  // Returns how many milliseconds Bob survives.
  const auto liveUnderFire = [&](int everyMSec, size_t shooters) {
    fight->KillAll();
    Pass(2000);
    Revive({&bob, bots[0], bots[1], bots[2], bots[3]});
    int lived = 0;
    for (; bob.life && lived < 20'000; lived += everyMSec) {
      for (size_t index = 0; index < shooters && bob.life; ++index) {
        ShotRequest shot = HonestShot(*bots[index], bob, shooters > 1 ? PlayerHitZone::HEAD : PlayerHitZone::BASE);
        shot.BotActorID = bots[index]->actor;
        shot.ShotOrigin.reset();
        Send(*bots[index], shot);
      }
      Pass(everyMSec);
    }
    return lived;
  };
  const auto isFair = [](const Fighter* bot) { return bot->conduct.Fouls() == 0; };
  for (int life = 0; life < 20; ++life) EXPECT_EQ(liveUnderFire(200, 1), 1200) << "by one who misses half of his shots";
  EXPECT_TRUE(std::ranges::all_of(bots, isFair));

  int suddenDeaths = 0;
  for (int life = 0; life < 20; ++life) suddenDeaths += liveUnderFire(100, 4) < 500;
  EXPECT_THAT(suddenDeaths, testing::AllOf(testing::Ge(4), testing::Le(8))) << "in two minutes";
  EXPECT_FALSE(std::ranges::all_of(bots, isFair));
  EXPECT_FALSE(ann.conduct.IsCheating());
}

TEST_F(ServerFightTest, AKillCountsForGoalsOnItsMap) {
  auto [ann, bob] = Duel(10);
  ShootDead(ann, bob);
  ASSERT_FALSE(bob.life);
  int onHarbor = 0, onBaths = 0;
  for (const auto& [code, times] : ann.ledger.actions) {
    const PlayerAction action = PlayerAction::Read(code);
    onHarbor += QuestConditions::Read("100000001000000").Accepts(action) ? times : 0;
    onBaths += QuestConditions::Read("100000002000000").Accepts(action) ? times : 0;
  }
  EXPECT_EQ(std::pair(onHarbor, onBaths), std::pair(1, 0));
}

TEST_F(ServerFightTest, AGameOfOnesOwnBringsNoTrophiesAndWhatEndsBeforeItsTimeLittleElse) {
  const auto earned = [&](bool isRated, bool hasLeft) {
    fight.reset();
    auto [ann, bob] = Duel(10);
    Send(ann, HonestShot(ann, bob));
    if (hasLeft) fight->Forfeit(BattleTeam::Terror);
    fight->Kill(bob, {.attacker = ann.actor, .type = KillerType::Weapon, .weapon = kBadger});
    fight->End(isRated);
    EXPECT_EQ(ann.ledger.stats.wins, 1);
    const auto isBattle = [](const auto& action) {
      return PlayerAction::Read(action.first).Type == QuestType::GameMode;
    };
    EXPECT_EQ(std::ranges::count_if(ann.ledger.actions, isBattle), hasLeft ? 0 : 1);
    return std::pair(ann.ledger.Sum(&RewardData::Trophie) > 0, ann.ledger.Sum(&RewardData::SCur) > 0);
  };
  EXPECT_EQ(earned(true, false), std::pair(true, true));
  EXPECT_EQ(earned(false, false), std::pair(false, true));
  EXPECT_EQ(earned(false, true), std::pair(false, false));
}
