#pragma once

#include <string>
#include <vector>

#include "game/animation/rig/TransformVersion.h"

// Identifies an object, so that the same one can be found in another copy of the hierarchy.
struct ConstraintTargetInfo {
  std::string TargetPath;  // relative to the root; for the root itself, its name
  std::string TargetRootName;

  ConstraintTargetInfo() = default;
  explicit ConstraintTargetInfo(engine::SceneObject& target);
};

// Interface of components that make objects follow another object.
class IConstraintBind {
 public:
  virtual ~IConstraintBind() = default;
  virtual engine::SceneObject* Bind() const = 0;
  virtual void SetBind(engine::SceneObject* bind) = 0;
  // Sets the offset from the followed object to the given world position and rotation.
  virtual void SetInitialOffset(const engine::Vec3& position, const engine::Quat& rotation) = 0;
  ConstraintTargetInfo GetBindInfo() const { return Bind() ? ConstraintTargetInfo(*Bind()) : ConstraintTargetInfo(); }
};

// Makes its object follow another one after the frame's animation. In each frame it covers the fraction `Weight` of the
// remaining distance; at 0 it does not move.
class ConstraintBind : public engine::Component, public IConstraintBind {
 public:
  float Weight = 0;
  TransformVersion initialOffset;  // relative to the followed object

  engine::SceneObject* Bind() const override { return m_bind.Get(); }
  void SetBind(engine::SceneObject* bind) override { m_bind = bind; }
  void SetInitialOffset(const engine::Vec3& position, const engine::Quat& rotation) override;
  void CalculateInitialOffset();  // from the object's current position and rotation

  void ManualConstrainUpdate();
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<ConstraintBind>& is);

  // --- The same calculations for any two poses, without a component. The offset is relative to the followed pose.

  static TransformVersion CalculateInitialOffset(const PositionAndRotationData& constrained,
                                                 const engine::SceneObject& target);
  static TransformVersion CalculateInitialOffset(const PositionAndRotationData& constrained,
                                                 const PositionAndRotationData& target);
  static TransformVersion ApplyConstraint(const engine::SceneObject& bind, const PositionAndRotationData& offset);
  static TransformVersion ApplyConstraint(const PositionAndRotationData& constrained,
                                          const PositionAndRotationData& target, const PositionAndRotationData& offset,
                                          float weight);
  static void ApplyConstraint(engine::SceneObject& constrained, const engine::SceneObject& target,
                              const PositionAndRotationData& offset, float weight);

 private:
  engine::Ref<engine::SceneObject> m_bind;
};

// Constraints with a common weight.
class ConstrainGroup : public engine::Component, public IConstraintBind {
 public:
  // The common weight of all members. A change takes effect in the next frame, except for a change to 0, which requires
  // a call of SyncGroupWeight.
  float Weight = 0;

  engine::SceneObject* Bind() const override;  // the object that the first member follows
  void SetBind(engine::SceneObject* bind) override;
  void SetInitialOffset(const engine::Vec3& position, const engine::Quat& rotation) override;

  // Adds a constraint to the object unless it already has one.
  void AddConstraint(engine::SceneObject& constrained, engine::SceneObject& constraintTo);
  void RemoveConstraint(const engine::SceneObject& constrained);
  void SyncGroupWeight();

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ConstrainGroup>& is);

 private:
  template <class Action>
  void ForEachMember(const Action& action) const;

  std::vector<engine::Ref<ConstraintBind>> _group;
  float _lastWeight = 0;
};
