/*
 * Switches a set of child objects between two stored local poses. Stand and Crouch both overwrite
 * the position and rotation of the same parts, so the last call decides the pose and neither needs
 * the other first.
 */
#include "game/battle/players/local/FirstLookFighterAIColliders.h"

ENGINE_DESCRIBE(FirstLookFighterAIColliders::ColliderData) {
  using D = ColliderData;
  is.Fields<&D::part, &D::standLocalPos, &D::standLocalRot, &D::crouchLocalPos, &D::crouchLocalRot>();
}

ENGINE_DESCRIBE(FirstLookFighterAIColliders) {
  is.Fields<&FirstLookFighterAIColliders::_data>();
}

void FirstLookFighterAIColliders::Stand() {
  for (const ColliderData& data : _data) {
    data.part->SetLocalPosition(data.standLocalPos);
    data.part->SetLocalEulerAngles(data.standLocalRot);
  }
}

void FirstLookFighterAIColliders::Crouch() {
  for (const ColliderData& data : _data) {
    data.part->SetLocalPosition(data.crouchLocalPos);
    data.part->SetLocalEulerAngles(data.crouchLocalRot);
  }
}
