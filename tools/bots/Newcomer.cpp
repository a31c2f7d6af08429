#include "tools/bots/Newcomer.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/core/config/OptionsManager.h"
#include "tools/Sight.h"

using namespace engine;

namespace {

// The player's habits, in seconds, degrees and metres.
constexpr float kReactionSeconds = 0.45f, kMemorySeconds = 1.5f, kHalfViewDegrees = 40, kMaxSightMetres = 45;
constexpr float kAimTurnSpeed = 140, kWalkTurnSpeed = 160, kFirstErrorDegrees = 5, kErrorDegrees = 1.6f,
                kFireAngleDegrees = 4;
constexpr float kBurstSeconds = 0.7f, kPauseSeconds = 0.35f, kAimSettlingSeconds = 0.3f;

// Returns a random aiming error with a roughly normal distribution, whose standard deviation is `degrees`.
float RandomAimError(float degrees) {
  return degrees * (Random::Value() + Random::Value() + Random::Value() - 1.5f) * 2;
}

const SceneObject& Eyes() {
  return Ref(HeadlessGame::Battle().LocalPlayer())->Camera()->Owner();
}

Vec2 DegreesTo(const Vec3& point) {
  return ::DegreesTo(point, Eyes());
}

bool IsOnScreen(const IBattlePlayer& enemy) {
  return Distance(Eyes().Position(), ChestOf(enemy)) < kMaxSightMetres && IsInSight(enemy, Eyes(), kHalfViewDegrees);
}

}  // namespace

Newcomer::Newcomer(HeadlessGame& game) : _game(game) {
  FrameLoop::OnInput.Add(this, &Newcomer::Play);
}

void Newcomer::Begin() {
  BattleManagerAI& battle = HeadlessGame::Battle();
  battle.OnLocalPlayerHitByEnemy.Add(this, [this](IBattlePlayer*, IBattlePlayer&, SceneObject& from) {
    _hurtFrom = from.Position();
    _hurtAt = Time::Now();
  });
  battle.OnLocalPlayerHitEnemy.Add(this, [this](PlayerHitZone) { ++_hits; });
  battle.OnPlayerMadeShot.Add(this, [this](IBattlePlayer& shooter, auto&&...) { _shots += shooter.IsLocalPlayer(); });
}

// --- mouse and keys

void Newcomer::Hold(std::string_view key, bool isDown) {
  const auto known = _keys.try_emplace(std::string(key)).first;
  if (std::exchange(known->second, isDown) != isDown) Devices::SimulateKey(key, isDown);
}

void Newcomer::HoldTrigger(bool isDown) {
  if (std::exchange(_isFiring, isDown) != isDown) Devices::SimulateMouseButton(MouseButton::Left, isDown);
}

// Turns the view towards the point, more slowly over the last degrees.
void Newcomer::TurnTo(const Vec3& point, float degreesASecond) {
  constexpr float kSlowTurnDegrees = 12;
  const Vec2 way = DegreesTo(point) + _miss;
  const float maxTurn = degreesASecond * Time::Delta() * Clamp(way.Length() / kSlowTurnDegrees, 0.15f, 1.0f);
  const Vec2 turn = way.Length() > maxTurn ? way.Normalized() * maxTurn : way;
  const Vec2 counts = turn / OptionsManager::MouseSens();
  Devices::SimulateMouse(Devices::MousePosition() + Vec2(std::round(counts.x), std::round(counts.y)));
}

// --- decisions

void Newcomer::Play() {
  if (!HeadlessGame::IsInBattle() || !HeadlessGame::Battle().IsPlayed() || !HeadlessGame::Battle().LocalPlayer())
    return;
  const IFirstLookBattlePlayer& me = *HeadlessGame::Battle().LocalPlayer();
  if (me.IsDead()) {
    for (const char* key : {"w", "a", "d"}) Hold(key, false);
    HoldTrigger(false);
    _enemy = nullptr;
    _hurtFrom.reset();
    _path.corners.clear();
    Hold("space", std::fmod(Time::Now(), 1.0f) < 0.1f);
    return;
  }
  Notice(me);
  _enemy ? Fight(me) : Walk(me);
}

void Newcomer::Notice(const IFirstLookBattlePlayer& me) {
  const float now = Time::Now();
  IBattlePlayer* nearest = nullptr;
  for (const Ref<IBattlePlayer>& player : HeadlessGame::Battle().BattlePlayers()) {
    if (!player || player->IsDead() || !HeadlessGame::Battle().GameMode().ArePlayersEnemies(me, *player)) continue;
    if (!IsOnScreen(*player)) continue;
    const auto away = [&](const IBattlePlayer& one) { return Distance(one.WorldPosition(), me.WorldPosition()); };
    if (player == _enemy || !nearest || (nearest != _enemy.Get() && away(*player) < away(*nearest)))
      nearest = player.Get();
  }
  if (nearest) {
    if (std::exchange(_enemy, nearest) != nearest) {
      _noticedAt = now;
      _miss = {RandomAimError(kFirstErrorDegrees), RandomAimError(kFirstErrorDegrees / 2)};
      _nextMissAt = now + kReactionSeconds + kAimSettlingSeconds;
    }
    _seenAt = now;
    _hurtFrom.reset();
  } else if (!_enemy || _enemy->IsDead() || now - _seenAt > kMemorySeconds) {
    _enemy = nullptr;
  }
}

void Newcomer::Fight(const IFirstLookBattlePlayer& me) {
  const float now = Time::Now();
  if (now - _noticedAt < kReactionSeconds) return;
  for (const char* key : {"w", "left shift"}) Hold(key, false);
  if (now >= _nextMissAt) {
    _miss = {RandomAimError(kErrorDegrees), RandomAimError(kErrorDegrees)};
    _nextMissAt = now + kAimSettlingSeconds;
  }
  TurnTo(ChestOf(*_enemy), kAimTurnSpeed);
  const bool isSeen = now - _seenAt < 0.1f, isOnHim = DegreesTo(ChestOf(*_enemy)).Length() < kFireAngleDegrees;
  if (!_isFiring && isSeen && isOnHim && now - _burstBegan > kBurstSeconds + kPauseSeconds) _burstBegan = now;
  HoldTrigger(isSeen && now - _burstBegan < kBurstSeconds);
  Hold("a", me.Health() < me.MaxHealth() / 2 && std::fmod(now, 2.0f) < 0.8f);
  Hold("d", me.Health() < me.MaxHealth() / 2 && std::fmod(now, 2.0f) > 1.2f);
}

// Follows the shortest path to the nearest enemy, whose position the player knows from the radar.
void Newcomer::Walk(const IFirstLookBattlePlayer& me) {
  constexpr float kPathSearchSeconds = 2, kArrivalMetres = 0.8f, kTurnDelaySeconds = 0.6f, kLookBackSeconds = 1.5f;
  const float now = Time::Now();
  HoldTrigger(false);
  for (const char* key : {"a", "d"}) Hold(key, false);
  _miss = {};
  Hold("b", me.Health() < me.MaxHealth() / 2 && std::fmod(now, 1.0f) < 0.1f);
  if (_hurtFrom && now - _hurtAt > kTurnDelaySeconds) {
    Hold("w", false);
    TurnTo(*_hurtFrom + Vec3{0, 1.2f, 0}, kWalkTurnSpeed);
    if (now - _hurtAt > kTurnDelaySeconds + kLookBackSeconds) _hurtFrom.reset();
    return;
  }

  const Vec3 here = me.WorldPosition();
  if (now >= _nextPathSearchAt) {
    _nextPathSearchAt = now + kPathSearchSeconds;
    const IBattlePlayer* nearest = nullptr;
    for (const Ref<IBattlePlayer>& player : HeadlessGame::Battle().BattlePlayers()) {
      if (!player || player->IsDead() || !HeadlessGame::Battle().GameMode().ArePlayersEnemies(me, *player)) continue;
      if (!nearest || Distance(player->WorldPosition(), here) < Distance(nearest->WorldPosition(), here))
        nearest = player.Get();
    }
    _corner = 0;
    const NavFilter onFoot{.areaMask = 1 << Navigation::AreaIndex("Walkable")};
    const auto from = Navigation::Sample(here, 2),
               to = nearest ? Navigation::Sample(nearest->WorldPosition(), 3) : from;
    if (!from || !to || !Navigation::CalculatePath(*from, *to, _path, onFoot)) _path.corners.clear();
  }
  const auto flat = [&](const Vec3& point) { return Vec2{point.x - here.x, point.z - here.z}.Length(); };
  while (_corner < _path.corners.size() && flat(_path.corners[_corner]) < kArrivalMetres) ++_corner;
  if (_corner >= _path.corners.size()) return Hold("w", false);
  const Vec3 ahead = _path.corners[_corner] + Vec3{0, 1.6f, 0};
  TurnTo(ahead, kWalkTurnSpeed);
  Hold("w", std::abs(DegreesTo(ahead).x) < 45);

  // Jumps once a second while an obstacle stops the player.
  if (Distance(here, _stuckAt) > 0.5f) _stuckAt = here, _stuckSince = now;
  Hold("space", now - _stuckSince > 1 && std::fmod(now, 1.0f) < 0.1f);
}

// --- results

void Newcomer::CountResult() {
  const GameScore& score = HeadlessGame::Battle().GameMode().GameScore();
  const ScorePlayer* const me = score.GetPlayer(Ref(HeadlessGame::Battle().LocalPlayer())->UserID());
  if (!me) return;
  const BattleTeam winners = score.GetTeamModeWinnerTeam();
  _wins += winners == BattleTeam::None ? me->Position == 1 : winners == me->Team;
  _kills.Add(static_cast<float>(me->Kills));
  _deaths.Add(static_cast<float>(me->Deaths));
  _places.Add(static_cast<float>(me->Position));
}

void Newcomer::Print() const {
  const float ratio = _kills.Mean() / std::max(_deaths.Mean(), 1.0f);
  PrintFigure("newcomer",
              Format("{0:F1} kills and {1:F1} deaths a battle ({2:F2})", _kills.Mean(), _deaths.Mean(), ratio),
              "over 1 on Easy, under 0.5 on Hard", true);
  PrintFigure("  his place",
              Format("{0:F1} ({1}-{2}); {3} of {4} battles won", _places.Mean(), _places.At(0), _places.At(1), _wins,
                     _places.Count()),
              "", true);
  PrintFigure("  his hits", Format("{0:F0} % of {1} shots", Percent(_hits, _shots), _shots), "", true);
}
