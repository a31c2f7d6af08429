/*
 * Finds out which target points a bot can see by casting one ray from its eyes to each point. A
 * check is asked for in one call and answered in a later update, so the targets wait in a list
 * with the same order as the rays, and hit `i` belongs to target `i`.
 */
#include "game/battle/bots/senses/BotVisionManager.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

void BotVisionManager::StartCastingJob(const SceneObject& eyes, std::span<const AssistTargetData> targets) {
  // Starting again now would replace the waiting targets, and the pending hits would be matched
  // with the wrong points.
  if (IsBusy()) return Log::Error("[BotVisionManager.StartCastingJob] Prev job isn't finished yet!");
  const Vec3 origin = eyes.Position(), forward = eyes.Forward();
  _rays.clear();
  _assistTargetsToProcess.clear();
  for (const AssistTargetData& target : targets) {
    const Vec3 way = target.AssistTarget->Owner().Position() - origin;
    _rays.push_back({{origin, way}, way.Length(), LAYER_MASK_TO_CAST});
    _assistTargetsToProcess.push_back({target, {Angle(forward, way), way.Length()}});
  }
  _casts.Ask(_rays);
}

void BotVisionManager::Update() {
  const auto hits = _casts.TakeAnswer();
  if (!hits) return;
  ResetCurrentCalculatedVisibleTargets();
  for (size_t i = 0; i < _assistTargetsToProcess.size(); ++i) {
    // A hit means that something on the cast layers blocks the way to the point.
    if ((*hits)[i]) continue;
    _currentResults.push_back(_assistTargetsToProcess[i]);
    _sight.push_back(_assistTargetsToProcess[i]);
  }
}

void BotVisionManager::ResetCurrentCalculatedVisibleTargets() {
  _currentResults.clear();
  _sight.clear();
}

// With no waiting targets left, an answer that arrives later adds nothing to the lists.
void BotVisionManager::Dispose() {
  _assistTargetsToProcess.clear();
  ResetCurrentCalculatedVisibleTargets();
}
