#pragma once

#include <map>

#include "engine/navigation/Navigation.h"
#include "tools/bots/HeadlessGame.h"

class IBattlePlayer;
class IFirstLookBattlePlayer;

// Plays with mouse and keys like a beginner: walks to the nearest enemy, sees only what the screen shows, reacts
// slowly, aims badly, stands still while firing, and throws no grenades.
class Newcomer : public engine::Object {
 public:
  explicit Newcomer(HeadlessGame& game);
  void Begin();  // plays the battle that the game has just entered
  void CountResult();
  void Print() const;

 private:
  void Play();
  void Notice(const IFirstLookBattlePlayer& me);
  void Fight(const IFirstLookBattlePlayer& me);
  void Walk(const IFirstLookBattlePlayer& me);
  void TurnTo(const engine::Vec3& point, float degreesASecond);
  void Hold(std::string_view key, bool isDown);
  void HoldTrigger(bool isDown);

  HeadlessGame& _game;
  std::map<std::string, bool, std::less<>> _keys;
  bool _isFiring = false;

  engine::Ref<IBattlePlayer> _enemy;  // the enemy that is visible, or was a moment ago
  float _noticedAt = 0, _seenAt = 0, _burstBegan = 0;
  engine::Vec2 _miss;  // the aiming error in degrees
  float _nextMissAt = 0;
  std::optional<engine::Vec3> _hurtFrom;
  float _hurtAt = 0;

  engine::NavPath _path;
  size_t _corner = 0;
  float _nextPathSearchAt = 0, _stuckSince = 0;
  engine::Vec3 _stuckAt;

  Samples _kills, _deaths, _places;
  int _shots = 0, _hits = 0, _wins = 0;
};
