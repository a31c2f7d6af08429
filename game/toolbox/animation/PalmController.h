#pragma once

#include <span>
#include <vector>

#include "game/toolbox/animation/SceneRig.h"

// Reads and sets the rotations of all fingers of a hand. Placed on the palm. Rotations are listed finger by finger,
// each starting at the palm.
class PalmController : public engine::Component {
 public:
  std::vector<PhalanxChain> digits;
  // Finds the fingers: children with "ArmDigit" in their names, each followed by its first child, and so on.
  void Init();

  int TotalPhalanxCount() const;
  bool Contain(const engine::SceneObject& transform) const;
  std::vector<engine::Quat> Rotations() const;
  // Logs an error if there are too few rotations.
  void SetRotations(std::span<const engine::Quat> rotations, float weight = 1) const;

  // While true, OnLateFrame blends the fingers towards the frozen rotations by `FreezeWeight`.
  bool isRotationsFreezed = false;
  float FreezeWeight = 0;
  void WriteFreezeRotationsData(std::span<const engine::Quat> rotations);
  void WriteFreezeRotationsDataFromCurent() { _freezedRotations = Rotations(); }
  void ClearFreezeRotations() { _freezedRotations.clear(); }

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<PalmController>& is);

 private:
  std::vector<engine::Quat> _freezedRotations;
};

struct FingerGripData {
  float openProgress = 0;     // 0 closed, 1 open
  engine::Quat leadRotation;  // rotation of the finger's first bone
  static void Describe(engine::ClassBuilder<FingerGripData>& is);
};

struct Finger {
  std::vector<engine::Ref<engine::SceneObject>> phalanx;
  FingerGripData gripData;
  engine::Vec3 openCloseLocalAxis = engine::Vec3::Right();

  void Evaluate(float weight) const;
  void Open() { gripData = {1, {}}; }
  void Close() { gripData = {0, Closed()}; }
  engine::Quat Closed() const { return engine::Quat::Euler(openCloseLocalAxis * 90); }
  static void Describe(engine::ClassBuilder<Finger>& is);
};

// Bends each finger of a hand between open and closed, in OnLateFrame.
class FingersController : public engine::Component {
 public:
  std::vector<Finger> fingers;
  float Weight = 0;

  // For an invalid index, the getter returns a closed grip, and the setter does nothing. SetGripData ignores a list of
  // the wrong length.
  FingerGripData GetFingerGripData(int index) const;
  void SetFingerGripData(int index, const FingerGripData& grip);
  std::vector<FingerGripData> GetGripData() const;
  void SetGripData(std::span<const FingerGripData> grips);
  void OpenState();
  void CloseState();

  void Evaluate() const;
  void OnLateFrame() override { Evaluate(); }
  static void Describe(engine::ClassBuilder<FingersController>& is);
};
