/*
 * Draws reported positions as coloured cubes, checks enter triggers, and times the cloning of
 * weapon prefabs. Both the reports and the trigger corners go through RegisterPosition, which
 * groups the cubes by name. InitColliders fills the trigger list that CheckColliders and
 * SelectCollider work on, so it has to run before them.
 */
#include "game/toolbox/maps/MapTester.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Visual.h"
#include "game/battle/world/BaseEnterTrigger.h"

using namespace engine;

ENGINE_DESCRIBE(MapTester::CheatPosition) {
  is.Fields<&CheatPosition::position, &CheatPosition::count>();
}

ENGINE_DESCRIBE(MapTester) {
  is.Fields<&MapTester::_account, &MapTester::_cheatPositions>();
  is.Methods<&MapTester::InitColliders, &MapTester::SelectCollider>();
}

Color MapTester::ClassifyCount(int count) {
  // The highest limit is tested first: 100 and more is red, 50 to 99 green, and anything below 50
  // blue.
  return count >= 100 ? Color{1, 0, 0} : count >= 50 ? Color{0, 1, 0} : Color{0, 0, 1};
}

void MapTester::RegisterPosition(const std::string& name, const Vec3& position, int count) {
  // Only the latest group is remembered. Calls with the same name in a row share a group, but the
  // sequence A, B, A creates three.
  if (!_lastUserGroup || _lastUserGroup->Name() != name) _lastUserGroup = &SceneObject::Create(name);
  SceneObject& cube = SceneObject::Create("Cube", _lastUserGroup.Get());
  cube.SetPosition(position);
  MeshRenderer& renderer = cube.AddComponent<MeshRenderer>();
  renderer.SetSharedMesh(&Mesh::Box());
  // The box mesh is shared between the cubes, while the material belongs to this renderer, so the
  // colour stays limited to one cube.
  renderer.OwnMaterial().SetMainColor(ClassifyCount(count));
}

void MapTester::ShowCheatPositions() {
  for (const CheatPosition& cheat : _cheatPositions) RegisterPosition(_account, cheat.position, cheat.count);
}

// Searches everything below the root of this component's object, which is the whole map.
void MapTester::InitColliders() {
  const auto triggers = Owner().Root().GetComponentsInChildren<BaseEnterTrigger>();
  _triggers.assign(triggers.begin(), triggers.end());
  for (const BaseEnterTrigger* const trigger : triggers) {
    const Visual* const visual = trigger->GetComponent<Visual>();
    if (!visual) continue;
    // The counts here just select colours: 100 makes the maximum corner red, 10 makes the minimum
    // corner blue.
    RegisterPosition("smertipod", visual->WorldBounds().Max(), 100);
    RegisterPosition("smertipod", visual->WorldBounds().Min(), 10);
  }
}

void MapTester::CheckColliders() const {
  for (const Ref<BaseEnterTrigger>& trigger : _triggers) {
    if (!trigger) {
      Log::Error("Trigger Destroyed");
      continue;
    }
    if (!trigger->IsEnabled()) Log::Error("Trigger Disabled");
    if (!trigger->Owner().IsActive()) Log::Error("Trigger object '{0}' is inactive", trigger->Owner().Name());
    // A missing collider is reported in the same way as a disabled one.
    if (const Collider* const collider = trigger->GetComponent<Collider>(); !collider || !collider->IsEnabled()) {
      Log::Error("Trigger Collider Disabled");
      Log::Error("Collider Disabled");
    }
  }
}

void MapTester::SelectCollider(int index) {
  for (int place = 1; const Ref<BaseEnterTrigger>& trigger : _triggers) {
    // The place is counted before the null check, so a destroyed trigger keeps its number: if the
    // second of three is gone, index 3 still selects the third. An index outside the list, such as
    // 0, deactivates the remaining triggers.
    const bool isSelected = place++ == index;
    if (!trigger) continue;
    trigger->Owner().SetActive(isSelected);
    if (Visual* const visual = trigger->GetComponent<Visual>(); visual && isSelected) visual->SetEnabled(true);
  }
}

ENGINE_DESCRIBE(TestWeaponPrefabs) {
  is.Fields<&TestWeaponPrefabs::WeaponPrefabs>();
}

void TestWeaponPrefabs::OnStart() {
  for (const Ref<SceneObject>& prefab : WeaponPrefabs) {
    // The measured time covers cloning, placing and activating. It is logged in whole
    // milliseconds, cut off rather than rounded: 0.0158 s gives 15.
    const double start = Time::RealSinceStart();
    SceneObject& weapon = SceneObject::Clone(*prefab);
    weapon.SetPosition({34, 4, 287});
    weapon.SetActive(true);
    Log::Info("Instantiating weapon: {0} time: {1}.", prefab->Name(),
              static_cast<int>((Time::RealSinceStart() - start) * 1000));
  }
}
