/*
 * Converts shots between the form the battle code uses and the network messages. A shot made on
 * this client goes out through ToRequest, and a server event becomes a Shot through FromShotEvent.
 * The two are not mirror images: ToRequest does not send Crit or Normals, and FromShotEvent leaves
 * Normals and Check empty.
 */
#include "game/battle/contracts/Shot.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/operations/FightOperations.h"

bool Shot::HasPlayerTargets() const {
  return std::ranges::count(Targets, ShotTargetType::PLAYER, &ShotTarget::TargetType) > 0;
}

battle::ShotRequest Shot::ToRequest(int serverTimeMSec) const {
  battle::ShotRequest request;
  request.Position = HitPoint;
  request.Timestamp = serverTimeMSec;
  request.Rotation = Rotation;
  request.WeaponSlotIndex = WpnSlotIndex;
  request.Targets = Targets;
  // Without Check the request keeps its own defaults for these four fields.
  if (Check) {
    request.LookDir = Check->Aim.direction;
    request.ShotOrigin = Check->Aim.origin;
    request.ShotNumber = Check->ShotNumber;
    request.PlayerMotionStateMask = Check->PlayerMotionStateMask;
  }
  return request;
}

Shot Shot::FromShotEvent(const battle::ShotEvent& event) {
  return {.HitPoint = event.Position,
          .Rotation = event.Rotation.Vector(),
          .WpnSlotIndex = event.WpnSlotIndex,
          .Targets = event.Targets,
          .Crit = event.Crit.value_or(false)};
}

std::string Shot::ToString() const {
  std::string text = engine::Format(
      "Origin: {0}\nDirection: {1}\nWpnSlotIndex: {2}\nCrit: {3}\nHasPlayerTargets: {4}\nHasTargets: {5}\nTargets: "
      "{6}\n",
      HitPoint, Rotation, WpnSlotIndex, Crit, HasPlayerTargets(), HasTargets(), Targets.size());
  for (size_t i = 0; i < Targets.size(); ++i) text += engine::Format("\t{0} => {1}\n", i, Targets[i]);
  return text;
}
