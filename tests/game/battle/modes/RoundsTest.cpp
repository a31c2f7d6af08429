/*
 * Checks what players see of a battle with rounds when they join late, lose their connection, die
 * or survive. The tests act on both ends: they kill, retire or equip fighters in the server's
 * fight, then let time run and read the client's mode, scoreboard and topmost popup.
 * BeginWithoutMe() and Enter() together make a late arrival; other tests begin with the local
 * player. The helpers find the server's fight through the first of the others, so another player
 * must have joined before they are used.
 */
#include "backend/battle/modes/DefuseKits.h"
#include "backend/battle/modes/ModeFlow.h"
#include "engine/audio/Audio.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/units/objects/DefuseKit.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/modes/ModeStates.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;

namespace {

// Players who join late or lose their connection in modes with rounds.
class Rounds : public ClientBattleTest {
 protected:
  // Starts a battle between other players. The first of them gets the team Swat, the second Terror.
  void BeginWithoutMe(GameModeType mode, int count) {
    EnterMenu();
    for (int i = 0; i < count; ++i) Join(mode), Run(0.5f);
    AwaitBattles();
    const Vec3 site = MapPlaces::Of("Harbor")->BombSites.front().Position;
    // Actor 1 stands one unit from the bomb site, actor 2 two units, and so on. So they don't
    // spawn inside each other, and the bearer can plant where he stands.
    for (const auto& other : others) Place(other->UserID(), site + Vec3{0, 0, 1.f * other->Room().actor}, 0);
    ASSERT_TRUE(Await([&] { return Flow().State() == GameModeState::Round; }, 40));
    for (const auto& other : others) other->Spawn();
    Run(0.5f);
  }
  void Enter(GameModeType mode) {
    RoomConnectorsFactory::FastJoinRoom(mode, "Harbor");
    AwaitBattle();
    Errors();
  }
  backend::Fight& ServersFight() const { return RoomOf(*others.front()).GetFight(); }
  backend::ModeFlow& Flow() const { return dynamic_cast<backend::ModeFlow&>(ServersFight().Rules()); }
  void LetPlant(Other& planter) {
    const Vec3 place = BodyPlace(planter);
    planter.Send(StartBombPlantingRequest{.PlantingPointIndex = 0});
    // Planting takes time: the finish is sent 3.3 seconds after the start, with the place where
    // the server has him standing. The last 0.3 seconds let the news reach the clients.
    Run(3.3f);
    planter.Send(FinishBombPlantingRequest{.PlantingPointIndex = 0, .PlantingPosition = place});
    Run(0.3f);
  }
  Vec3 BodyPlace(const Other& other) const {
    // He must be alive, since a dead fighter has no life to read.
    return ServersFight().Find(other.Room().actor)->life->moveHistory.Place();
  }

  // Throws if the current mode has no rounds with a bomb.
  static BombPlay& Bomb() { return dynamic_cast<BombRoundsGameMode&>(Battle().GameMode()).Bomb(); }
  static PopupType Top() {
    const PopupInfoV2* const top = PopupManagerV2::Instance().TopPopup();
    return top ? top->CurrentType() : PopupType::None;
  }
};

}  // namespace

TEST_F(Rounds, WhoeverComesAsOneBeginsFightsInIt) {
  BeginWithoutMe(GameModeType::BOMB, 2);
  Enter(GameModeType::BOMB);
  // He joined while the round was running, and gets his life without pressing a key.
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 4));
  Run(4);
  EXPECT_EQ(Top(), PopupType::None);
  const Vec3 place = Me().WorldPosition();
  Hold("w", 0.3f);
  Hold("s", 0.6f);
  EXPECT_GT(Distance(Me().WorldPosition(), place), 0.2f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, WhoeverComesAfterOneIsToldNothingOfItsBomb) {
  BeginWithoutMe(GameModeType::BOMB, 2);
  LetPlant(*others[1]);
  // The only Swat dies with the bomb planted, so the round is over and the newcomer arrives during
  // its end.
  ServersFight().Kill(*ServersFight().Find(others[0]->Room().actor), {});
  ASSERT_TRUE(Await([&] { return Flow().State() == GameModeState::EndRound; }, 3));
  Enter(GameModeType::BOMB);
  ASSERT_EQ(Battle().GameMode().CurrentState(), GameModeState::EndRound);
  EXPECT_EQ(Bomb().BombCurrentState(), BombState::Planted);
  EXPECT_NEAR(Battle().GameMode().SecondsToCurrentStateFinishing(), (Flow().EndsAt() - ServersFight().Now()) / 1000, 1);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, AreSeenAsTheyStandByWhoeverOnlyWatches) {
  BeginWithoutMe(GameModeType::BOMB, 2);
  RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                             others.front()->Room().properties.RoomID);
  AwaitBattle();
  EXPECT_EQ(Battle().GameMode().CurrentState(), GameModeState::Round);
  EXPECT_EQ(Bomb().BombBearer(), &BodyOf(*others[1]));
  EXPECT_EQ(Bomb().PlantingPoints().size(), MapPlaces::Of("Harbor")->BombSites.size());
  // The checks above covered the state he was given on arrival; this one covers a change that
  // happens while he watches.
  LetPlant(*others[1]);
  EXPECT_EQ(Bomb().BombCurrentState(), BombState::Planted);
  EXPECT_EQ(Top(), PopupType::None);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, GiveTheBombToNobodyWhoHasLostHisConnection) {
  BeginWithoutMe(GameModeType::BOMB, 4);
  // Asks the server's state, since the local player isn't in this battle. The inner record is read
  // as that of a carried bomb, so this is called only while somebody should bear it.
  const auto bearer = [this] {
    GameStateRequestEvent state;
    ServersFight().FillState(state, nullptr);
    const auto bomb = ReadRecord<BombModeStateDataDC>(state.GameModeData.GameModeStateData);
    return ReadRecord<PickedBombStateData>(bomb.BombCurrentStateData).BearerActorID;
  };
  const uint8_t first = others[1]->Room().actor;
  ASSERT_EQ(bearer(), first);
  others[3]->LoseConnection();  // it would be his turn
  Run(6);                       // a round cannot be won while its players may still spawn
  // Killing the Swats gives the round to the Terrors, and the next round hands out the bomb anew.
  // With others[3] gone, it must go to the first bearer again.
  for (backend::Fighter& fighter : ServersFight().Fighters()) {
    if (fighter.team == BattleTeam::Swat && fighter.life) ServersFight().Kill(fighter, {.type = KillerType::Weapon});
  }
  ASSERT_TRUE(Await([&] { return Flow().State() == GameModeState::EndRound; }, 3));
  ASSERT_TRUE(Await([&] { return Flow().State() == GameModeState::Round; }, 40));
  EXPECT_EQ(bearer(), first);
}

TEST_F(Rounds, ShowADroppedDefuseKitOnTheGroundToWhoeverComesLate) {
  EnterMenu();
  for (int i = 0; i < 4; ++i) Join(GameModeType::CS_BOMB), Run(0.2f);
  AwaitBattles();
  for (const auto& other : others) {
    Place(other->UserID(), kHome + Vec3{0, 0, 1.f * other->Room().actor}, 0);
    other->Spawn();
  }
  backend::Fighter& bearer = *ServersFight().Find(others.front()->Room().actor);
  ASSERT_EQ(bearer.team, BattleTeam::Swat);
  ASSERT_TRUE(Await([&] { return Flow().State() == GameModeState::Round; }, 20));
  ASSERT_TRUE(bearer.life);
  // Given directly, without the shop. His death then makes him drop it.
  Flow().Find<backend::DefuseKits>()->Give(bearer);
  ServersFight().Kill(bearer, {.type = KillerType::Weapon});
  RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                             others.front()->Room().properties.RoomID);
  AwaitBattle();
  // Leaves the kit time to come to rest; its height must then be below 0.4.
  Run(2);
  const auto& units = Battle().BattleUnits();
  const auto kit = std::ranges::find_if(units, [](const Ref<BattleUnitBase>& unit) {
    return dynamic_cast<const CS_DefuseKitBattleUnitUncontrollable*>(unit.Get()) != nullptr;
  });
  ASSERT_NE(kit, units.end());
  EXPECT_LT((*kit)->CurrentPosition().y, 0.4f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, GoOnWithoutOneOfWhomNothingIsHeard) {
  Begin(3, GameModeType::BOMB);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }));
  // Waits until players may no longer spawn in this round, so that his loss is final for it.
  Run(6);
  backend::Fight& fight = ServersFight();
  fight.Retire(*fight.Find(Me().ActorID()));
  Run(1);
  EXPECT_TRUE(Me().IsDead() && ScoreOf(Me()).IsDead);
  // His team has another living player, so the round goes on and he waits for its end.
  EXPECT_EQ(Top(), PopupType::WaitingForEndOfRoundPopup);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, ShowTheirEndToWhoeverWasLostAsTheLastOfHisTeam) {
  Begin(1, GameModeType::BOMB);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  Enemy().Spawn();
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }));
  Run(6);
  // He is alone against one enemy, so his loss also ends the round. The client hears of both
  // within a second, and must still end up with the waiting popup.
  ServersFight().Retire(*ServersFight().Find(Me().ActorID()));
  Run(1);
  EXPECT_EQ(Battle().GameMode().CurrentState(), GameModeState::EndRound);
  EXPECT_EQ(Top(), PopupType::WaitingForEndOfRoundPopup);
}

// The battle button would only darken his screen.
TEST_F(Rounds, OfferNoSecondLifeToWhoeverFallsRightAfterTheirStart) {
  Begin(1, GameModeType::BOMB);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  Enemy().Spawn();
  // The short waits keep his death within the time in which players may still spawn. The respawn
  // popup opens, but the mode must refuse a request.
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 2));
  backend::Fight& fight = ServersFight();
  fight.Kill(*fight.Find(Me().ActorID()), {.attacker = Enemy().Room().actor, .type = KillerType::Weapon});
  ASSERT_TRUE(Await([] { return Top() == PopupType::RespawnPopup; }, 0.5f));
  EXPECT_FALSE(Battle().GameMode().CanPlayerSendSpawnRequest(Me()));
}

TEST_F(Rounds, CountNobodyAsAliveWhoHasNotSpawnedInThem) {
  Begin(3, GameModeType::BOMB);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  for (const auto& other : others) other->Spawn();
  const ThirdLookBattlePlayer& ally = BodyOf(Ally());
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && !ally.IsDead(); }));
  Run(6);  // a round cannot be won while its players may still spawn
  for (backend::Fighter& fighter : ServersFight().Fighters()) {
    if (fighter.team != Me().Team() && fighter.life) ServersFight().Kill(fighter, {.type = KillerType::Weapon});
  }
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::EndRound; }, 3));
  // The ally survived the round, so the scoreboard still counts him as alive. That must change
  // when the next round begins without him.
  EXPECT_FALSE(ScoreOf(ally).IsDead);
  // The ally sends no spawn request in the next round.
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 4));
  EXPECT_TRUE(ally.IsDead() && ScoreOf(ally).IsDead);
  EXPECT_FALSE(ScoreOf(Me()).IsDead);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, LetWhoeverIsLostBeforeTheyBeginWaitForTheNext) {
  Begin(1, GameModeType::PICK_WEAPON);
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }));
  ASSERT_EQ(Battle().GameMode().CurrentState(), GameModeState::EquipmentChoosing);
  // He is alive, but the round hasn't begun yet. Even so, he gets no other life in it and has to
  // wait.
  ServersFight().Retire(*ServersFight().Find(Me().ActorID()));
  Run(0.5f);
  EXPECT_TRUE(ScoreOf(Me()).IsDead);
  EXPECT_EQ(Top(), PopupType::WaitingForEndOfRoundPopup);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, WithoutAnythingToChooseLeaveTheDeadOnlyTheView) {
  Begin(3, GameModeType::PICK_WEAPON);
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  Run(1);
  backend::Fight& fight = ServersFight();
  fight.Kill(*fight.Find(Me().ActorID()), {.attacker = Enemy().Room().actor, .type = KillerType::Weapon});
  Run(2);
  ASSERT_TRUE(Me().IsDead());
  EXPECT_EQ(Top(), PopupType::None);
  // The HUD is hidden and no popup is open, so he only watches. After the same key has opened and
  // closed the scoreboard, the waiting popup takes its place.
  EXPECT_FALSE(IBattleUI::Current()->HUD()->HUDViewComp().Owner().IsActive());
  Press("tab");
  Run(0.3f);
  EXPECT_EQ(Top(), PopupType::TMTabScorePopup);
  Press("tab");
  EXPECT_TRUE(Await([] { return Top() == PopupType::WaitingForEndOfRoundPopup; }, 5));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, PromiseNoOtherOneAfterTheSixthVictory) {
  Begin(3, GameModeType::CS_BOMB);
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  backend::Fight& fight = ServersFight();
  const auto fall = [&](uint8_t actor) {
    fight.Kill(*fight.Find(actor), {.attacker = Enemy().Room().actor, .type = KillerType::Weapon});
  };
  // The ally still lives, so the round goes on and the popup promises another one.
  fall(Me().ActorID());
  ASSERT_TRUE(Await([] { return Top() == PopupType::WaitingForEndOfRoundPopup; }, 5));
  const SceneObject& promise = display::Part(Ref(PopupManagerV2::Instance().TopPopup())->Owner(), "Wait");
  EXPECT_TRUE(promise.IsActive());
  // Puts the opponents one victory short of six. The ally is the last of his team, so his fall
  // makes 5 + 1 = 6 and no round follows; the promise must vanish from the popup that is already
  // open.
  fight.teamScores.at(ScoreTeam::GetOpositeTeamColor(Me().Team())) = 5;
  fall(Ally().Room().actor);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::EndRound; }, 2));
  Run(0.5f);
  EXPECT_FALSE(promise.IsActive());
}

TEST_F(Rounds, LeaveTheSurvivorsWhatTheyHaveBought) {
  Begin(3, GameModeType::CS_BOMB);
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([this] {
    return !Me().IsDead() && std::ranges::none_of(others, [](const auto& other) { return BodyOf(*other).IsDead(); });
  }));
  Run(1);
  // The rounds that NewRounds() has reported. Effects use this event to remove old smoke and fire.
  std::vector<int> newRounds;
  // The listener is added during the first round, so it hears only of the second: the list must
  // hold a single 2.
  dynamic_cast<BombRoundsGameMode&>(Battle().GameMode()).NewRounds().Add(&Battle(), [&](int round) {
    newRounds.push_back(round);
  });
  const int first = MyWeapon().WeaponID;
  // Buys by key, with half a second for each press to take effect. The ASSERT_NE below makes sure
  // that the weapon in hand has changed, or the later comparison would prove nothing.
  for (const char* const key : {"n", "1", "2", "n"}) {
    Press(key);
    Run(0.5f);
  }
  const int bought = MyWeapon().WeaponID;
  ASSERT_NE(bought, first);
  Ally().Send(CS_BuyGameModeShopItemRequest{.ShopItemType = CS_ModeShopItemType::PISTOLS, .ItemIndex = 1});
  // Reads the ally's weapon at each call: once before and once after the change of rounds.
  const auto allysWeapon = [this] { return Ref(BodyOf(Ally()).WeaponController()->CurrentWeapon())->WeaponID; };
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  // The shot leaves the magazine short, which shows later whether the new round has refilled it.
  FireOnce();
  ASSERT_LT(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo);
  const int his = allysWeapon();
  for (backend::Fighter& fighter : ServersFight().Fighters()) {
    if (fighter.team != Me().Team()) ServersFight().Kill(fighter, {.type = KillerType::Weapon});
  }
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentRound() == 2; }, 20));
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  EXPECT_THAT(newRounds, testing::ElementsAre(2));
  EXPECT_EQ(MyWeapon().WeaponID, bought);
  EXPECT_EQ(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo);
  EXPECT_EQ(allysWeapon(), his);
  FireOnce();
  EXPECT_LT(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo) << "the server counts it, too";
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Rounds, InWhichAllFallTogetherAreNobodys) {
  Begin(1, GameModeType::CS_BOMB);
  Enemy().Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  // No time passes between these kills, so both teams are empty when the round is decided. Neither
  // wins, and the popup calls it a draw.
  for (backend::Fighter& fighter : ServersFight().Fighters()) {
    ServersFight().Kill(fighter, {.type = KillerType::Weapon});
  }
  const auto& mode = dynamic_cast<RoundsGameMode&>(Battle().GameMode());
  ASSERT_TRUE(Await([&] { return mode.CurrentState() == GameModeState::EndRound; }, 2));
  EXPECT_EQ(mode.RoundWinnerTeam(), BattleTeam::None);
  EXPECT_EQ(mode.RoundEndReason(), "Battlescreens/txtAllFell");
  ASSERT_TRUE(Await([] { return Top() == PopupType::CS_TDMComplexRoundResultPopup; }, 5));
  Run(0.5f);
  EXPECT_EQ(display::Words(display::Part(Ref(PopupManagerV2::Instance().TopPopup())->Owner(), "Word")), "Draw");
}

// In a custom game, the battle ends early if all opponents leave. They may do so just after they have lost a round.
TEST_F(Rounds, DoNotCoverTheResultOfABattleThatEndsRightAfterThem) {
  Begin(1, GameModeType::CS_BOMB);
  Enemy().Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  ServersFight().Kill(*ServersFight().Find(Enemy().Room().actor), {.type = KillerType::Weapon});
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::EndRound; }, 2));
  // Sends the battle's results while the popup of the finished round is still to come. The shorter
  // result must open at once and stay on top.
  SendToClient(ServersFight().Results());
  ASSERT_EQ(Top(), PopupType::TMBattleShortResultPopup);
  Run(5);  // the popup with the round's result would open after 4.3 s
  EXPECT_EQ(Top(), PopupType::TMBattleShortResultPopup);
}

TEST_F(Rounds, LeaveTheirResultToASurvivorWhoIsKilledMeanwhile) {
  Begin(1, GameModeType::CS_BOMB);
  Enemy().Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  backend::Fight& fight = ServersFight();
  const uint8_t enemy = Enemy().Room().actor;
  fight.Kill(*fight.Find(enemy), {.type = KillerType::Weapon});
  // The 7 seconds cover the 4.3 after which this popup opens.
  ASSERT_TRUE(Await([] { return Top() == PopupType::CS_TDMComplexRoundResultPopup; }, 7));
  // Elsewhere his death would bring up a popup of its own; here the result has to stay on top.
  fight.Kill(*fight.Find(Me().ActorID()), {.attacker = enemy, .type = KillerType::Weapon});
  Run(0.5f);
  EXPECT_TRUE(Me().IsDead());
  EXPECT_EQ(Top(), PopupType::CS_TDMComplexRoundResultPopup);
}

TEST_F(Rounds, LeaveTheResultOfTheFirstHalfToASurvivorWhoIsKilledMeanwhile) {
  Begin(1, GameModeType::BOMB);
  Enemy().Spawn();
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 40));
  Run(1);
  // Only the client is told of this end of a half, so the server's round still runs and he can be
  // killed while the result is shown. The end lies 8 seconds ahead, so the half second below stays
  // well within it.
  battle::BombStartEndRoundStateEvent end;
  end.WhenStateWillFinish = BattleTimeMSec() + 8000;
  end.RoundWinnerTeam = Me().Team();
  end.WasLastRoundInPhase = true;
  SendToClient(end);
  ASSERT_EQ(Top(), PopupType::TDMComplexGameModeHalfResultPopup);
  backend::Fight& fight = ServersFight();
  fight.Kill(*fight.Find(Me().ActorID()), {.attacker = Enemy().Room().actor, .type = KillerType::Weapon});
  Run(0.5f);
  EXPECT_TRUE(Me().IsDead());
  EXPECT_EQ(Top(), PopupType::TDMComplexGameModeHalfResultPopup);
}

// If the sound of a result is played twice at the same time, it is too loud.
TEST_F(Rounds, TellTheDeadTheirResultOnlyOnce) {
  Begin(3, GameModeType::BOMB);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }));
  Run(1);
  backend::Fight& fight = ServersFight();
  fight.Kill(*fight.Find(Me().ActorID()), {.attacker = Enemy().Room().actor, .type = KillerType::Weapon});
  ASSERT_TRUE(Await([] { return Top() == PopupType::WaitingForEndOfRoundPopup; }, 6));

  ASSERT_TRUE(Audio::OpenRecorder());
  // Ambient noise would add to the recording and spoil the comparison of loudness.
  OptionsManager::SoundVolumeAmbient.Set(0);
  Sound& victory = *Resources::Load<Sound>("Sounds/Battle/Won");
  victory.Samples();  // otherwise, it may be synthesised in the background, and start too late
  // Lets two seconds pass and returns the loudest sample. Taking a recording empties it, so older
  // sound has to be taken out first if it must not count.
  const auto peak = [] {
    Run(2);
    return std::ranges::max(Audio::TakeRecording());
  };
  SoundManager::PlayClip(SoundManager::Instance().UIEffectsSource(), &victory, AudioPlayMode::Play);
  const int once = peak();
  EXPECT_GT(once, 3000);
  // Both values are tried, because the end of a half opens a different popup.
  for (const bool isLastOfHalf : {false, true}) {
    Run(4);  // until the previous sound has ended
    Audio::TakeRecording();
    BombStartEndRoundStateEvent end;
    end.WhenStateWillFinish = BattleTimeMSec() + 8000;
    end.RoundWinnerTeam = Me().Team();
    end.WasLastRoundInPhase = isLastOfHalf;
    SendToClient(end);
    const int heard = peak();
    // Two copies in step would double the peak. If one sound reaches 10000, the accepted range is
    // 7000 to 15000, while a doubled one would come near 20000.
    EXPECT_GT(heard, once * 0.7f) << isLastOfHalf;
    EXPECT_LT(heard, once * 1.5f) << isLastOfHalf;
  }
  Audio::Close();
}

TEST_F(Rounds, AreHeardToEndByTheirSurvivors) {
  Begin(1, GameModeType::CS_BOMB);
  Enemy().Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  Run(1);
  ASSERT_TRUE(Audio::OpenRecorder());
  OptionsManager::SoundVolumeAmbient.Set(0);
  ServersFight().Kill(*ServersFight().Find(Enemy().Room().actor), {.type = KillerType::Weapon});
  ASSERT_TRUE(Await([] { return Top() == PopupType::CS_TDMComplexRoundResultPopup; }, 7));
  // Discards what was heard before the popup opened, so the peak comes from the two seconds after
  // it.
  Audio::TakeRecording();
  Run(2);
  EXPECT_GT(std::ranges::max(Audio::TakeRecording()), 3000);
  Audio::Close();
}

// A bearer who stands still would soon pick up a bomb that lies at his feet. Here he stands high above the quay, from
// where the bomb could fly into the sea. He faces the sea first, and then the town.
TEST_F(Rounds, LetTheBearerThrowTheBombToOthersButNotIntoTheSea) {
  constexpr Vec3 kAboveQuay{-9.1f, 6, -20};
  constexpr float kSouth = 180;
  EnterMenu();
  // The place must be set before he joins, since he spawns without a request from the test.
  Place(account->Id(), kAboveQuay, kSouth);
  Join(GameModeType::BOMB);  // gets the team Swat
  Run(0.5f);
  // As the second to join, he becomes the Terror who gets the bomb.
  RoomConnectorsFactory::FastJoinRoom(GameModeType::BOMB, "Harbor");
  AwaitBattles();
  AwaitBattle();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round && !Me().IsDead(); }, 40));
  Run(1);
  ASSERT_EQ(Bomb().BombBearer(), &Me());
  // The sea comes first, because from there the bomb has to return to him before he can throw it
  // again. For z = -1 he must be its bearer after 3 seconds; for z = 1 it must have none.
  for (const Vec3 ahead : {Vec3{0, 0, -1}, Vec3{0, 0, 1}}) {
    LookAt(Me().Camera()->Owner().Position() + ahead);
    Press("p");
    ASSERT_TRUE(Await([] { return Bomb().BombCurrentState() == BombState::Dropped; }, 1));
    Run(3);
    EXPECT_EQ(Bomb().BombBearer(), ahead.z < 0 ? &Me() : nullptr);
  }
  const Vec3 way = *Bomb().BombPosition() - Me().WorldPosition();
  // The bomb lies about 3 units from him in the direction of the throw, and within 0.2 of his own
  // height, so it has not fallen to the quay.
  EXPECT_NEAR(way.z, 3, 1);
  EXPECT_NEAR(way.y, 0, 0.2f);
  EXPECT_THAT(Errors(), IsEmpty());
}

// Simulates a slow computer that is still loading while the others choose their equipment.
TEST_F(Rounds, LeaveNobodyInTheDarkWhoAsksTooLate) {
  EnterMenu();
  // The long fade must be set before the battle begins. It delays his spawn request until the
  // round has started, too late for a life in it. He must then get the waiting popup and a clear
  // screen within seconds, not after 20.
  Configuration::FaderInDuration = 20;
  Begin(3, GameModeType::PICK_WEAPON);
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20));
  EXPECT_TRUE(Await([] { return Top() == PopupType::WaitingForEndOfRoundPopup; }, 2));
  Run(1);
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);
  EXPECT_THAT(Errors(), IsEmpty());
}
