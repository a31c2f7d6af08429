#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class BaseEnterTrigger;

// For a map's designer: shows where cheats were reported, and checks the triggers that report them.
class MapTester : public engine::Component {
 public:
  struct CheatPosition {
    engine::Vec3 position;
    int count = 0;  // of reports from there
    static void Describe(engine::ClassBuilder<CheatPosition>& is);
  };

  // A cube in the colour of its count, in a group of this name.
  void RegisterPosition(const std::string& name, const engine::Vec3& position, int count);
  static engine::Color ClassifyCount(int count);
  void ShowCheatPositions();

  void InitColliders();  // finds the triggers, and marks two corners of each
  void CheckColliders() const;
  void SelectCollider(int index);  // from 1: it alone stays, and is seen

  void OnStart() override { ShowCheatPositions(); }
  static void Describe(engine::ClassBuilder<MapTester>& is);

 private:
  std::string _account;
  std::vector<CheatPosition> _cheatPositions;
  std::vector<engine::Ref<BaseEnterTrigger>> _triggers;
  engine::Ref<engine::SceneObject> _lastUserGroup;
};

// For whoever makes weapons: makes each of them once, and logs how long that takes.
class TestWeaponPrefabs : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> WeaponPrefabs;

  void OnStart() override;
  static void Describe(engine::ClassBuilder<TestWeaponPrefabs>& is);
};
