#pragma once

#include <vector>

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/HitZones.h"

namespace engine {
class SignRenderer;
}

// A damage number that is drawn in the world, not on a canvas. It rises from beside the hit and fades out.
class GameplayDamageText : public engine::Component {
 public:
  // `lookAtTr` is the viewer's camera, `hitTr` is at the victim's feet.
  void Show(const engine::SceneObject& lookAtTr, const engine::SceneObject& hitTr, int healthDamage, int armorDamage,
            PlayerHitZone hz, bool forceSlow);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<GameplayDamageText>& is);

 private:
  void Write(int damage, const engine::Color& color, int sortingOrder);
  engine::Vec3 GetPosOnCircle(float angleInRad) const;

  std::vector<engine::Ref<engine::SignRenderer>> _digits;  // one for each digit of the longest number
  float _digitWidth = 1;
  float _delayBeforeDisableSec = 1, _maxMovementSpeed = 2;
  // By age (0 to 1): the fraction of the speed that is lost, the scale, and the opacity.
  engine::Curve _movementCurve = engine::Curve::Linear(0, 0, 1, 1), _scaleCurve = _movementCurve,
                _alphaCurve = _movementCurve;
  float _minScale = 0.003f, _defaultScale = 0.0075f, _maxScale = 0.0075f, _distanceScaleRatio = 0.1f;
  engine::Color _critColor{1, 0, 0, 1}, _normalColor;
  float _textOffsetRadius = 1, _textOffsetHorizontalStretchFactor = 1, _offstToShooter = 0;

  engine::Ref<const engine::SceneObject> _lookAtTr;
  float _secToDisable = 0, _initialScale = 1, _startSpeed = 0;
};
