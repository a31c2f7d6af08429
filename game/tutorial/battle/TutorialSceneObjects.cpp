/*
 * Registers the private references of both scene components with the engine by member pointer, so
 * a field that is added, renamed or removed must be changed here too.
 */
#include "game/tutorial/battle/TutorialSceneObjects.h"

#include "engine/ui/Tween.h"
#include "game/tutorial/battle/TutorialEnemies.h"

ENGINE_DESCRIBE(TutorialMoveTarget) {
  is.Fields<&TutorialMoveTarget::_pointerTarget, &TutorialMoveTarget::_groundTex>();
}

ENGINE_DESCRIBE(TutorialSceneObjects) {
  using Self = TutorialSceneObjects;
  is.Fields<&Self::_moveTargets, &Self::_firstEnemy, &Self::_secondEnemy, &Self::_thirdTankEnemy,
            &Self::_fenceAnimation, &Self::_fenceRoot, &Self::_tankFireEffectGO>();
}
