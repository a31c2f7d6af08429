#pragma once

#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"

// This folder has the numbers that say how much the player's hits have done.

class TweenAlphaV3;
class TweenScaleV2;
namespace battle {
struct ShotTarget;
}
namespace engine {
class Text;
}  // namespace engine

// The numbers over one victim: the sum of a series of hits, and above it the latest ones, the newest lowest. Each text
// has an outline, a group and a fade; the sum also a tween of its scale.
class EnemyDamageData : public engine::Component {
 public:
  static constexpr float TotalDamageTimeout = 2;  // seconds without a hit end a series
  static constexpr float VerticalOffset = 0.3f;   // metres above the anchor

  void ShowDamage(const engine::Vec3& anchor, const battle::ShotTarget& hit);
  void Reset();  // the sum is left to fade where it is

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<EnemyDamageData>& is);

 private:
  void UpdateLocalPoint();

  engine::Ref<engine::Text> _totalDamage;
  std::vector<engine::Ref<engine::Text>> _additionalDamageData;  // the newest first

  int totalDamage = 0;
  std::optional<engine::Vec3> _worldTargetPosition;  // while the series lasts
  float _timeSinceLastHit = 0;
};

// The root of their canvas. Each new victim gets the next of its slots.
class DamageCanvasManager : public engine::Component {
 public:
  void SetDamage(const engine::Vec3& anchor, const battle::ShotTarget& hit);
  static void Describe(engine::ClassBuilder<DamageCanvasManager>& is);

 private:
  std::vector<engine::Ref<EnemyDamageData>> _enemyDamageData;
  int16_t _targetId = -1;
  size_t _damageIndex = 0;
};
