#pragma once

#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"

// This folder has the numbers that show the damage of the player's hits.

class TweenAlphaV3;
class TweenScaleV2;
namespace battle {
struct ShotTarget;
}
namespace engine {
class Text;
}  // namespace engine

// The numbers over one victim: the total of a series of hits, and above it the latest hits, with the newest at the
// bottom. Each text has an Outline, a CanvasGroup and a TweenAlphaV3; the total also has a TweenScaleV2.
class EnemyDamageData : public engine::Component {
 public:
  static constexpr float TotalDamageTimeout = 2;  // seconds without a hit that end a series
  static constexpr float VerticalOffset = 0.3f;   // metres above the anchor

  void ShowDamage(const engine::Vec3& anchor, const battle::ShotTarget& hit);
  void Reset();  // ends the series: the total fades out at its current position

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<EnemyDamageData>& is);

 private:
  void UpdateLocalPoint();

  engine::Ref<engine::Text> _totalDamage;
  std::vector<engine::Ref<engine::Text>> _additionalDamageData;  // newest first

  int totalDamage = 0;
  std::optional<engine::Vec3> _worldTargetPosition;  // position of the current hits; empty between two series
  float _timeSinceLastHit = 0;
};

// The root of the canvas. Its EnemyDamageData are assigned to new victims in turn.
class DamageCanvasManager : public engine::Component {
 public:
  void SetDamage(const engine::Vec3& anchor, const battle::ShotTarget& hit);
  static void Describe(engine::ClassBuilder<DamageCanvasManager>& is);

 private:
  std::vector<engine::Ref<EnemyDamageData>> _enemyDamageData;
  int16_t _targetId = -1;
  size_t _damageIndex = 0;
};
