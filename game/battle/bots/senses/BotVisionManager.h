// This folder is what a bot sees, whom he picks among them, and where he looks.
#pragma once

#include <span>
#include <vector>

#include "engine/physics/Physics.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/weapons/ShotTypes.h"
#include "game/core/types/LayersHelper.h"

// A point of somebody's body.
struct AssistTargetData {
  engine::Ref<BaseCombatUnit> OwnerUnit;
  engine::Ref<::AssistTarget> AssistTarget;
};

// One that is seen, as it stood when he looked.
struct AssistTargetResultData : AssistTargetData, SeenTarget {};

// A bot's eyes. A look is asked for in one frame and answered in a later one; the last answer stays until then.
class BotVisionManager {
 public:
  static constexpr int LAYER_MASK_TO_CAST =
      LayersHelper::Mask(LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM, LayersHelper::AIM_BLOCKING);

  bool IsBusy() const { return _casts.IsWaiting(); }
  void StartCastingJob(const engine::SceneObject& eyes, std::span<const AssistTargetData> targets);
  void Update();  // in every frame while it is busy

  // Whoever reads them may sort them.
  std::span<AssistTargetResultData> VisibleTargets() { return _currentResults; }
  BotSight Sight() const { return _sight; }  // the same, for his weapon
  void ResetCurrentCalculatedVisibleTargets();
  void Dispose();  // forgets the look that is under way, too

 private:
  engine::CastBatch _casts;
  std::vector<engine::CastBatch::Cast> _rays;
  std::vector<AssistTargetResultData> _assistTargetsToProcess, _currentResults;
  std::vector<SeenTarget> _sight;
};
