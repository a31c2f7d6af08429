#include "game/battle/modes/PlaceMarkers.h"

#include "engine/base/Format.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;

std::vector<Ref<ControlPoint>> SpawnPlaceMarkers(IBattle& battle, std::span<const battle::PlaceDC> places,
                                                 const char* mapItem) {
  std::vector<Ref<ControlPoint>> markers(places.size());
  for (const battle::PlaceDC& place : places) {
    SceneObject* const object = PoolWrapper::Instance().GetObjectInstance(GroupKey::MapItems, mapItem);
    ControlPoint* const marker = object ? object->GetComponent<ControlPoint>() : nullptr;
    if (!marker || place.Index >= markers.size()) continue;
    object->SetName(Format("{0}_{1}", mapItem, place.Index));
    marker->SetPosition(&battle.RoutineHost().Owner(), place.Position);
    marker->SetRadius(place.Radius);
    marker->SetIndex(place.Index);
    marker->SetLeterOnPill(place.Index + 1);
    object->SetActive(true);
    markers[place.Index] = marker;
  }
  return markers;
}
