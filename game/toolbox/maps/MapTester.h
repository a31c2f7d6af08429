#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class BaseEnterTrigger;

// A tool for map designers: shows where cheats were reported, and checks the triggers that report them.
class MapTester : public engine::Component {
 public:
  struct CheatPosition {
    engine::Vec3 position;
    int count = 0;  // number of reports at this position
    static void Describe(engine::ClassBuilder<CheatPosition>& is);
  };

  // Creates a cube whose colour depends on `count`, in a group with this name.
  void RegisterPosition(const std::string& name, const engine::Vec3& position, int count);
  static engine::Color ClassifyCount(int count);
  void ShowCheatPositions();

  void InitColliders();  // finds the triggers, and marks two corners of each one with cubes
  void CheckColliders() const;
  void SelectCollider(int index);  // `index` starts at 1; shows this trigger and deactivates all others

  void OnStart() override { ShowCheatPositions(); }
  static void Describe(engine::ClassBuilder<MapTester>& is);

 private:
  std::string _account;
  std::vector<CheatPosition> _cheatPositions;
  std::vector<engine::Ref<BaseEnterTrigger>> _triggers;
  engine::Ref<engine::SceneObject> _lastUserGroup;
};

// A tool for weapon designers: creates every weapon once, and logs the time that this takes.
class TestWeaponPrefabs : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> WeaponPrefabs;

  void OnStart() override;
  static void Describe(engine::ClassBuilder<TestWeaponPrefabs>& is);
};
