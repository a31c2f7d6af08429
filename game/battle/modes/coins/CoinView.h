#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/net/battle/modes/MoneyBagEvents.h"

class TweenRotationV2;

// This folder has the mode in which two teams gather the coins that a money bag throws.

// A coin that lies on the map, or flies: out of the bag, out of a dead player, or to the player who has picked it.
// After the flight to a player, the coin returns to the pool.
class CoinView : public engine::Component {
 public:
  static constexpr const char* kMapItem = "MoneyBag_Coin";
  // Offset from a player's feet to the point at which coins leave or reach the player.
  static constexpr engine::Vec3 kOwnerPosOffset{0, 1.02f, 0};

  static CoinView* Take(engine::SceneObject& parent);  // from the pool; null if the map item is missing

  const battle::CoinDC& CoinData() const { return _coin; }
  void InitAsSpawnedCoin(const battle::CoinDC& coin, const engine::Vec3& startPos, const engine::Quat& startRot,
                         float arcHeight);
  void InitAsCreatedOnGameStateCoin(const battle::CoinDC& coin);  // shows the coin on the ground, without a flight
  void InitAsDroppedCoin(const battle::CoinDC& coin, const engine::Vec3& startPos);
  void OnPlayerPickedCoin(const IBattlePlayer& owner);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<CoinView>& is);

 private:
  enum class State { Lying, Spawned, Picked, Dropped };
  struct Shape {
    engine::Vec3 position;
    float stretch = 0, squash = 0;  // 0 to 1
  };

  void Begin(State state, const battle::CoinDC& coin, const engine::Vec3& startPos);
  engine::Vec3 PointOnArc(float progress, const engine::Vec3& target, float height) const;
  Shape FlightFromBag() const;
  void Deform(const Shape& shape);
  void Land();
  void AddToPool();

  float _arcMoveDuration = 2, _bouncesDuration = 1.8f, _preLandFactor = 0.9f;
  int _bouncesCount = 3;
  float _maxBounceHeight = 0.8f, _flightStretch = 0.3f, _bounceSquash = 0.4f, _squashSpeed = 12;
  float _moveToOwnerDuration = 1, _moveToOwnerArcHeight = 1;
  float _moveToDropPointDuration = 1, _moveToDropPointArcHeight = 1;
  engine::Curve _arcMoveCurve, _bouncesCurve, _moveToOwnerCurve, _moveToDropPointCurve;
  engine::Ref<TweenRotationV2> _tweenRotation;

  battle::CoinDC _coin;
  engine::Ref<const IBattlePlayer> _owner;
  State _state = State::Lying;
  engine::Vec3 _startPos;
  float _seconds = 0, _arcHeight = 0;  // seconds since the current flight began; height of its arc
};

// The money bag, with its animation for each coin that it throws.
class MoneyBagView : public engine::Component {
 public:
  static constexpr const char* kMapItem = "MoneyBag";

  engine::Vec3 SpawnPosition() const { return _coinSpawn->Position(); }
  engine::Quat SpawnRotation() const { return _coinSpawn->Rotation(); }
  float LaunchSeconds() const;  // seconds from ShowCoin until the coin leaves the bag
  void ShowCoin();

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MoneyBagView>& is);

 private:
  engine::Ref<engine::SceneObject> _coinSpawn, _bagTransform;
  engine::Vec3 _targetWobbleScale{1.1f, 0.9f, 1.1f};
  float _wobbleAnimationTime = 0.5f, _launchAnimationDelay = 1, _launchAnimationDuration = 0.36f;
  float _squashDurationPercentage = 0.55f, _squashFactor = 0.45f, _stretchFactor = 1.4f;
  std::optional<float> _seconds;  // seconds since ShowCoin; empty while the bag does not move
};
