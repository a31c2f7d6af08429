/*
 * Animates one damage number built from separate digit signs. Show sets the digits, start
 * position, speed and lifetime, and activates the object. From then on OnFrame derives scale,
 * speed and alpha from the age and turns the number like the viewer's camera. It deactivates the
 * object when the time is up or the viewer is gone.
 */
#include "game/ui/battle/world/damage/GameplayDamageText.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/SignRenderer.h"

using namespace engine;

ENGINE_DESCRIBE(GameplayDamageText) {
  using T = GameplayDamageText;
  is.Fields<&T::_digits, &T::_digitWidth, &T::_delayBeforeDisableSec, &T::_maxMovementSpeed, &T::_movementCurve,
            &T::_scaleCurve, &T::_alphaCurve, &T::_minScale, &T::_defaultScale, &T::_maxScale, &T::_distanceScaleRatio,
            &T::_critColor, &T::_normalColor, &T::_textOffsetRadius, &T::_textOffsetHorizontalStretchFactor,
            &T::_offstToShooter>();
}

void GameplayDamageText::Show(const SceneObject& lookAtTr, const SceneObject& hitTr, int healthDamage, int armorDamage,
                              PlayerHitZone hz, bool forceSlow) {
  constexpr Vec3 kChestOffset{0, 1.19f, 0};
  const bool isCritical = hz == PlayerHitZone::HEAD;
  _lookAtTr = &lookAtTr;
  _secToDisable = _delayBeforeDisableSec;
  _startSpeed = _maxMovementSpeed * (forceSlow ? 0.1f : 1);
  _initialScale = isCritical ? 1.5f : 1;
  Write(healthDamage + armorDamage, isCritical ? _critColor : _normalColor, isCritical ? 1 : 0);

  // Angles from 0 to pi keep to the upper half of the circle. Look turns the circle to face along
  // the line from the object's old position to the hit, so this must come before SetPosition.
  const Vec3 offset = Quat::Look(hitTr.Position() - Owner().Position()) * GetPosOnCircle(Random::Range(0.0f, kPi));
  Owner().SetPosition(hitTr.Position() + kChestOffset + offset + lookAtTr.Forward() * _offstToShooter);
  Owner().SetActive(true);
}

Vec3 GameplayDamageText::GetPosOnCircle(float angleInRad) const {
  return Vec3{std::cos(angleInRad) * _textOffsetHorizontalStretchFactor, std::sin(angleInRad), 0} * _textOffsetRadius;
}

void GameplayDamageText::Write(int damage, const Color& color, int sortingOrder) {
  std::string figures = ToText(std::max(damage, 0));
  // A number too long for the signs shows the highest one that fits: 12345 on four signs becomes
  // 9999.
  if (figures.size() > _digits.size()) figures.assign(_digits.size(), '9');
  for (size_t i = 0; i < _digits.size(); ++i) {
    SignRenderer& digit = *_digits[i];
    digit.SetEnabled(i < figures.size());
    if (i >= figures.size()) continue;
    digit.SetSign(std::string("DamageDigit") + figures[i]);
    digit.SetColor(color);
    digit.sortingOrder = sortingOrder;
    // Centres the row: with a width of 1, three digits stand at -1, 0 and 1, two at -0.5 and 0.5.
    digit.Owner().SetLocalPosition(
        {(static_cast<float>(i) - static_cast<float>(figures.size() - 1) / 2) * _digitWidth, 0, 0});
  }
}

void GameplayDamageText::OnFrame() {
  if (!_lookAtTr || _secToDisable < 0) return Owner().SetActive(false);
  // Runs from 0 to 1 over the lifetime; with 0.25 of 1 second left it is 0.75.
  const float age = 1 - _secToDisable / _delayBeforeDisableSec;
  const Vec3 place = Owner().Position();
  // Growing with the distance offsets the perspective, within limits. With the defaults, the scale
  // is 0.003 up to a distance of 4, and 0.0075 from 10 on.
  const float scale =
      Clamp(_defaultScale * Distance(place, _lookAtTr->Position()) * _distanceScaleRatio, _minScale, _maxScale);
  const float speed = _startSpeed * (1 - Clamp01(_movementCurve.Evaluate(age)));
  Owner().SetLocalScale(Vec3::One() * (_initialScale * scale * _scaleCurve.Evaluate(age)));
  Owner().SetPositionAndRotation(place + _lookAtTr->Up() * (speed * Time::Delta()), _lookAtTr->Rotation());
  for (const Ref<SignRenderer>& digit : _digits) digit->SetAlpha(_alphaCurve.Evaluate(age));
  _secToDisable -= Time::Delta();
}
