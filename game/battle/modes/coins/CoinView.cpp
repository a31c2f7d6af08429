#include "game/battle/modes/coins/CoinView.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/base/Time.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(CoinView) {
  using C = CoinView;
  is.Fields<&C::_arcMoveDuration, &C::_bouncesDuration, &C::_preLandFactor, &C::_bouncesCount, &C::_maxBounceHeight,
            &C::_flightStretch, &C::_bounceSquash, &C::_squashSpeed, &C::_arcMoveCurve, &C::_bouncesCurve,
            &C::_moveToOwnerDuration, &C::_moveToOwnerArcHeight, &C::_moveToOwnerCurve, &C::_moveToDropPointDuration,
            &C::_moveToDropPointArcHeight, &C::_moveToDropPointCurve, &C::_tweenRotation>();
}
ENGINE_DESCRIBE(MoneyBagView) {
  using B = MoneyBagView;
  is.Fields<&B::_coinSpawn, &B::_bagTransform, &B::_targetWobbleScale, &B::_wobbleAnimationTime,
            &B::_launchAnimationDelay, &B::_launchAnimationDuration, &B::_squashDurationPercentage, &B::_squashFactor,
            &B::_stretchFactor>();
}

namespace {

float ArcHeightAt(float progress) {
  return 4 * progress * (1 - progress);
}

// The progress along a coin's path, from 0 to 1. Without a curve in the template, it is linear.
float PathProgress(const Curve& curve, float seconds, float duration) {
  const float time = duration > 0 ? Clamp(seconds / duration, 0.f, 1.f) : 1;
  return curve.Keys().empty() ? time : curve.Evaluate(time);
}

}  // namespace

// --- The coin

CoinView* CoinView::Take(SceneObject& parent) {
  SceneObject* const object = PoolWrapper::Instance().GetObjectInstance(GroupKey::MapItems, kMapItem);
  CoinView* const coin = object ? object->GetComponent<CoinView>() : nullptr;
  if (!coin) return nullptr;
  object->SetParent(&parent);
  object->SetActive(true);
  return coin;
}

void CoinView::AddToPool() {
  _state = State::Lying;
  _owner = nullptr;
  Owner().SetActive(false);
  PoolWrapper::Instance().AddObjectToPool(GroupKey::MapItems, &Owner(), kMapItem, true);
}

void CoinView::Begin(State state, const battle::CoinDC& coin, const Vec3& startPos) {
  _state = state;
  _coin = coin;
  _owner = nullptr;
  _startPos = startPos;
  _seconds = 0;
  Owner().SetPosition(startPos);
  Owner().SetLocalScale({1, 1, 1});
}

void CoinView::InitAsSpawnedCoin(const battle::CoinDC& coin, const Vec3& startPos, const Quat& startRot,
                                 float arcHeight) {
  Begin(State::Spawned, coin, startPos);
  Owner().SetRotation(startRot);
  _arcHeight = arcHeight;
}

void CoinView::InitAsCreatedOnGameStateCoin(const battle::CoinDC& coin) {
  Begin(State::Lying, coin, coin.Position);
  Land();
}

void CoinView::InitAsDroppedCoin(const battle::CoinDC& coin, const Vec3& startPos) {
  Begin(State::Dropped, coin, startPos);
}

void CoinView::OnPlayerPickedCoin(const IBattlePlayer& owner) {
  Begin(State::Picked, _coin, Owner().Position());
  _owner = &owner;
}

void CoinView::OnFrame() {
  if (_state == State::Lying) return;
  _seconds += Time::Delta();
  float duration = _arcMoveDuration + _bouncesDuration;
  Shape shape;
  if (_state == State::Spawned) {
    shape = FlightFromBag();
  } else if (_state == State::Dropped) {
    duration = _moveToDropPointDuration;
    shape.position =
        PointOnArc(PathProgress(_moveToDropPointCurve, _seconds, duration), _coin.Position, _moveToDropPointArcHeight);
  } else {
    duration = _moveToOwnerDuration;
    // The player may have died or left while the coin was flying to him.
    if (!_owner || _owner->IsDead() || _seconds >= duration) return AddToPool();
    shape.position = PointOnArc(PathProgress(_moveToOwnerCurve, _seconds, duration),
                                _owner->WorldPosition() + kOwnerPosOffset, _moveToOwnerArcHeight);
  }
  if (_seconds >= duration) return Land();
  Owner().SetPosition(shape.position);
  Deform(shape);
}

Vec3 CoinView::PointOnArc(float progress, const Vec3& target, float height) const {
  return Lerp(_startPos, target, Clamp(progress, 0.f, 1.f)) + Vec3(0, height * ArcHeightAt(progress), 0);
}

// Returns the coin's position and deformation on the way out of the bag: an arc for most of the distance, then a few
// bounces.
CoinView::Shape CoinView::FlightFromBag() const {
  const Vec3 landing = Lerp(_startPos, _coin.Position, Clamp(_preLandFactor, 0.f, 1.f));
  if (_seconds <= _arcMoveDuration) {
    const float progress = PathProgress(_arcMoveCurve, _seconds, _arcMoveDuration);
    return {.position = PointOnArc(progress, landing, _arcHeight), .stretch = 1 - ArcHeightAt(progress)};
  }
  const float progress = PathProgress(_bouncesCurve, _seconds - _arcMoveDuration, _bouncesDuration);
  const float bounce = std::abs(std::sin(progress * static_cast<float>(_bouncesCount) * std::numbers::pi_v<float>));
  const Vec3 ground = Lerp(landing, _coin.Position, Clamp(progress, 0.f, 1.f));
  return {.position = ground + Vec3(0, (1 - progress) * _maxBounceHeight * bounce, 0),
          .squash = (1 - progress) * (1 - bounce)};
}

void CoinView::Deform(const Shape& shape) {
  const float height = (1 + _flightStretch * shape.stretch) * (1 - _bounceSquash * shape.squash);
  const float share = Clamp(Time::Delta() * _squashSpeed, 0.f, 1.f);
  Owner().SetLocalScale(Lerp(Owner().LocalScale(), Vec3(1 / height, height, 1 / height), share));
}

void CoinView::Land() {
  _state = State::Lying;
  Owner().SetPosition(_coin.Position);
  Owner().SetLocalScale({1, 1, 1});
  Owner().SetRotation({});
  if (_tweenRotation) _tweenRotation->PlayForward();
}

// --- The bag

float MoneyBagView::LaunchSeconds() const {
  return _wobbleAnimationTime + _launchAnimationDelay + _launchAnimationDuration;
}

void MoneyBagView::ShowCoin() {
  _seconds = 0;
}

void MoneyBagView::OnFrame() {
  if (!_seconds) return;
  *_seconds += Time::Delta();
  const float squashTime = _launchAnimationDuration * _squashDurationPercentage;
  constexpr float kBackToRest = 0.25f;
  const Vec3 rest{1, 1, 1}, squashed{2 - _squashFactor, _squashFactor, 2 - _squashFactor},
      stretched{1 + (1 - _stretchFactor) / 2, _stretchFactor, 1 + (1 - _stretchFactor) / 2};
  const struct {
    float seconds;
    Vec3 scale;
  } steps[] = {{_wobbleAnimationTime, _targetWobbleScale},
               {_launchAnimationDelay, _targetWobbleScale},
               {squashTime, squashed},
               {_launchAnimationDuration - squashTime, stretched},
               {kBackToRest, rest}};
  Vec3 from = rest;
  float began = 0;
  for (const auto& [seconds, scale] : steps) {
    if (*_seconds < began + seconds) {
      const float progress = (*_seconds - began) / seconds;
      return _bagTransform->SetLocalScale(Lerp(from, scale, progress * progress * (3 - 2 * progress)));
    }
    began += seconds;
    from = scale;
  }
  _bagTransform->SetLocalScale(rest);
  _seconds.reset();
}
