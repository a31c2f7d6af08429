// This folder has the senses of a bot: which enemies it sees, which one it selects, and where it looks.
#pragma once

#include <span>
#include <vector>

#include "engine/physics/Physics.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/weapons/ShotTypes.h"
#include "game/core/types/LayersHelper.h"

// A target point on the body of a player or unit.
struct AssistTargetData {
  engine::Ref<BaseCombatUnit> OwnerUnit;
  engine::Ref<::AssistTarget> AssistTarget;
};

// A visible target point, with its distance and angle at the time of the check.
struct AssistTargetResultData : AssistTargetData, SeenTarget {};

// The vision of a bot. A check takes at least one frame; until it is complete, the previous result stays valid.
class BotVisionManager {
 public:
  static constexpr int LAYER_MASK_TO_CAST = LayersHelper::kMapLayers | LayersHelper::Mask(LayersHelper::AIM_BLOCKING);

  bool IsBusy() const { return _casts.IsWaiting(); }
  void StartCastingJob(const engine::SceneObject& eyes, std::span<const AssistTargetData> targets);
  void Update();  // call in every frame while IsBusy()

  // The enemies that the bot sees. The caller may reorder the list.
  std::span<AssistTargetResultData> VisibleTargets() { return _currentResults; }
  // Distance and angle of each visible target. The bot's weapon uses them to check whether a shot could hit.
  BotSight Sight() const { return _sight; }
  void ResetCurrentCalculatedVisibleTargets();
  void Dispose();  // also discards a pending check

 private:
  engine::CastBatch _casts;
  std::vector<engine::CastBatch::Cast> _rays;
  std::vector<AssistTargetResultData> _assistTargetsToProcess, _currentResults;
  std::vector<SeenTarget> _sight;
};
