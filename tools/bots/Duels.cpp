#include "tools/bots/Duels.h"

#include "engine/base/Time.h"
#include "engine/navigation/Navigation.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "tools/bots/HeadlessGame.h"

using namespace engine;
using backend::BotSkill;

namespace {

// Positions on the map Harbor. The bot and the player can see each other, and both have space on either side. `kAside`
// is how far the player steps to the side. All other fighters spawn at `kOutOfSight`, which neither can see.
constexpr Vec3 kBotsPlace{-7.5f, 0, -7}, kPlayersPlace{7.5f, 0, -7}, kAside{0, 0, 2}, kOutOfSight{41, 0, -7};
constexpr float kFacingHimDegrees = 90, kDuelTimeoutSeconds = 20;

struct ExpectedRange {
  float min, max;
};

struct Expectation {
  BotSkill skill;
  ExpectedRange standingHits, runnersHits, secondsToDeath, secondsToAnswer;
};

constexpr Expectation kExpectations[] = {{BotSkill::Easy, {12, 25}, {0, 10}, {3.5f, 6}, {0, 2.5f}},
                                         {BotSkill::Normal, {25, 40}, {5, 30}, {2, 3.5f}, {0, 1.7f}},
                                         {BotSkill::Hard, {40, 55}, {25, 50}, {1.3f, 2.2f}, {0, 1.2f}}};

class Duels : public Object {
 public:
  Duels(HeadlessGame& game, BotSkill skill)
      : _game(game), _player("http://web.inproc/", Format("duellist {0}", skill)) {
    _player.isScripted = true;
    game.Settings().botSkill = skill;
    game.Settings().battleKills = game.Settings().battleSeconds = 30'000;
    game.Settings().spawnPlace = [this](int userID) {
      const Vec3 place = userID < 0 ? kBotsPlace : userID == _player.UserID() ? kPlayersPlace : kOutOfSight;
      return battle::SpawnTransform{.X = place.x, .Y = place.y, .Z = place.z, .RotationY = _botsHeading};
    };
    game.Enter(GameModeType::DEATHMATCH, "Harbor", &_player);

    _bot = HeadlessGame::Bots().front().get();
    // Destroys the controllers of all other bots. Without a controller, no bot requests a spawn, so these bots stay
    // dead.
    for (size_t other = 1; other < HeadlessGame::Bots().size(); ++other) HeadlessGame::Bots()[other]->Dispose();
    game.Await("the player's body", [&] {
      _body = HeadlessGame::Battle().FindThirdLookPlayer(_player.Room().actor);
      return static_cast<bool>(_body);
    });
    const backend::OwnedGear& newcomers = game.ServersFight().Find(_body->ActorID())->dossier.ownedGear;
    backend::OwnedGear& bots = game.ServersFight().Find(_bot->BotPlayer().ActorID())->dossier.ownedGear;
    bots.weapons = newcomers.weapons;
    for (auto& [number, kit] : bots.kits) kit.weapons = newcomers.kits.begin()->second.weapons;

    HeadlessGame::Battle().OnPlayerMadeShot.Add(
        this, [this](IBattlePlayer& shooter, BattleWeapon&) { _shots += &shooter != _body.Get(); });
    _body->OnHealthChangedEvent.Add(this, [this](Combatant&, bool isDamage) { _hits += isDamage; });
  }

  void End() {
    _player.Leave();
    _game.Leave();
    _game.Settings().spawnPlace = nullptr;
  }

  // Returns the seconds from the moment when the bot sees the player until it has killed him.
  float Stand() {
    Begin(kFacingHimDegrees);
    Until([&] { return _bot->BotCalculator().SelectedTarget().IsVisible; });
    return Until([&] { return _body->IsDead(); });
  }

  // The player walks from side to side and turns at random moments, until he is dead or the time is over.
  void Dodge() {
    constexpr float kSeconds = 6;
    Begin(kFacingHimDegrees);
    float turnsAt = 0, side = Random::Range(0, 2) == 0 ? -1 : 1;
    const float began = Time::Now();
    Until([&] {
      if (Time::Now() >= turnsAt) {
        _player.WalkTo(kPlayersPlace + kAside * (side = -side));
        turnsAt = Time::Now() + Random::Range(0.4f, 0.8f);
      }
      return _body->IsDead() || Time::Now() - began > kSeconds;
    });
  }

  // Returns the seconds from the moment when the player hits the bot until its first shot.
  float ShootFromBehind() {
    Begin(kFacingHimDegrees + 180);
    _game.ServersFight().Find(_bot->BotPlayer().ActorID())->life->shieldUntil = 0;
    _player.Shoot(_bot->BotPlayer().ActorID());
    const int before = _shots;
    return Until([&] { return _shots > before; });
  }

  float TakeHitPercent() { return Percent(std::exchange(_hits, 0), std::exchange(_shots, 0)); }

 private:
  // Kills the bot and the player. Then spawns the player and, after his spawn protection has ended, the bot.
  void Begin(float botsHeading) {
    _botsHeading = botsHeading;
    Remove(*_body);
    Remove(_bot->BotPlayer());
    HeadlessGame::Battle().BotUpdateEnabled = false;
    _game.Run(3);
    _player.Spawn();
    _game.Await("the player's spawn", [&] { return !_body->IsDead() && !_body->IsInvulnerable(); });
    _game.ServersFight().Find(_body->ActorID())->life->vitals = {100, 50};
    HeadlessGame::Battle().BotUpdateEnabled = true;
    _game.Await("the bot's spawn", [&] { return _bot->IsSpawned(); });
    _bot->BotContext().NeedToSwitchToRandomWpnSlot = false;
    ScorePlayer& score = *HeadlessGame::Battle().GameMode().GameScore().GetPlayer(_body->UserID());
    score.Kills = score.Deaths = 0;
  }

  void Remove(const IBattlePlayer& player) {
    backend::Fight& fight = _game.ServersFight();
    if (backend::Fighter& fighter = *fight.Find(player.ActorID()); fighter.life) fight.Kill(fighter, {});
  }

  float Until(const std::function<bool()>& isOver) {
    const float began = Time::Now();
    while (!isOver() && Time::Now() - began < kDuelTimeoutSeconds) _game.Step();
    return Time::Now() - began;
  }

  HeadlessGame& _game;
  backend::SimulatedPlayer _player;
  Ref<ThirdLookBattlePlayer> _body;
  Ref<BattlePlayerAIController> _bot;
  float _botsHeading = 0;
  int _shots = 0, _hits = 0;
};

void PrintRow(BotSkill skill, const char* what, float value, const std::string& more, const ExpectedRange& expected) {
  PrintFigure(Format("{0}: {1}", skill, what), Format("{0:F2} {1}", value, more),
              Format("{0}-{1}", expected.min, expected.max), value >= expected.min && value <= expected.max);
}

}  // namespace

void PlayDuels(HeadlessGame& game, int count) {
  for (const Expectation& expected : kExpectations) {
    Duels duels(game, expected.skill);
    Samples toDeath, toAnswer;
    for (int i = 0; i < count; ++i) toDeath.Add(duels.Stand());
    PrintRow(expected.skill, "hits on one who stands", duels.TakeHitPercent(), "%", expected.standingHits);
    PrintRow(expected.skill, "from sight to his death", toDeath.At(0.5f),
             Format("s ({0:F1}-{1:F1})", toDeath.At(0.1f), toDeath.At(0.9f)), expected.secondsToDeath);
    for (int i = 0; i < count; ++i) duels.Dodge();
    PrintRow(expected.skill, "hits on one who dodges", duels.TakeHitPercent(), "%", expected.runnersHits);
    for (int i = 0; i < count; ++i) toAnswer.Add(duels.ShootFromBehind());
    PrintRow(expected.skill, "fires back after", toAnswer.At(0.95f),
             Format("s in 95 %; median {0:F2}", toAnswer.At(0.5f)), expected.secondsToAnswer);
    duels.End();
  }
}
