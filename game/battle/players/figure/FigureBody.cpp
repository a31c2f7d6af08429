/*
 * Translates the events of a fighter's life into calls to the components on his figure. It keeps
 * no state of its own: everything lives in the components, which are looked up on each call and
 * must all be present on `body`. Rise must come before the others can show anything sensible, and
 * it can be called again for the next life.
 */
#include "game/battle/players/figure/FigureBody.h"

#include "game/animation/rig/BoneProportionsData.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/core/services/StaticAndConstItems.h"

using namespace engine;

std::string FigureBody::Rise(const SceneObject& body, BattleTeam team, bool isEnemy, const PlayerMotionState& motion) {
  ThirdLookPlayerAnimator& legs = *body.GetComponent<ThirdLookPlayerAnimator>();
  legs.Resurect();
  legs.ProvideMotionState(motion);
  legs.Show();

  PlayerAppearance& appearance = *body.GetComponent<PlayerAppearance>();
  // Spawn receives only the team, so the flag has to be in place before it.
  appearance.isEnemy = isEnemy;
  appearance.Spawn(team);
  // Read after Spawn, as the bone proportions and the backpack offset depend on the skin chosen
  // for this team.
  const std::string skin = appearance.GetInitedSkin(SkinLoadingInfo::SkinTeamOf(team)).SkinSystemName;
  const BoneProportionsData* const proportions = legs.TrySetProportionBySkinName(skin);
  appearance.wearController().Slots().SetBackpackOffset(proportions ? proportions->dummyBackpacksPositionOffset
                                                                    : StaticAndConstItems::DummyBackpacksDefaultOffset);
  return skin;
}

// The appearance takes the hit zone itself, while the animator needs the bone that belongs to it.
void FigureBody::Fall(const SceneObject& body, const Vec3& shotImpulse, PlayerHitZone hz) {
  body.GetComponent<PlayerAppearance>()->Kill(hz, shotImpulse);
  body.GetComponent<ThirdLookPlayerAnimator>()->Kill(shotImpulse, PlayerSceleton::HitZoneToBoneType(hz));
}

void FigureBody::Vanish(const SceneObject& body) {
  body.GetComponent<PlayerAppearance>()->Hide();
  body.GetComponent<WeaponProceduralAnimationController>()->Hide();
  body.GetComponent<ThirdLookPlayerAnimator>()->Hide();
}

void FigureBody::ShowMotion(const SceneObject& body, const PlayerMotionState& motion, MotionStateType changed) {
  body.GetComponent<ThirdLookPlayerAnimator>()->ProvideMotionState(motion);
  // The animator gets every change of motion, but the weapon components only follow aiming.
  if (changed != MotionStateType::AIM) return;
  body.GetComponent<WeaponProceduralAnimationController>()->SetAim(motion.Aim);
  body.GetComponent<ThirdLookWeaponAnimatorV2>()->SetReadyStateLock(motion.Aim);
}
