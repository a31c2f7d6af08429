/*
 * Chooses between two panels for an item, so that one is shown and the other hidden.
 */
#include "game/startup/services/LockedStatsDisplayTest.h"

#include "engine/scene/SceneObject.h"
#include "game/startup/services/ABTestManager.h"

using namespace engine;

void LockedStatsDisplayTest::TryApply(int64_t userId, bool isLocked, SceneObject* characteristics,
                                      SceneObject* lvlLocked) {
  const ABTestManager* const tests = ABTestManager::Instance();
  if (!tests || !tests->IsEnabled(TestKey)) return;
  // The group matters only for a locked item: an unlocked one shows its stats to both halves.
  const bool showStats = !isLocked || tests->IsInGroup(TestKey, userId);
  if (characteristics) characteristics->SetActive(showStats);
  if (lvlLocked) lvlLocked->SetActive(!showStats);
}
