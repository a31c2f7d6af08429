#pragma once

#include <string>
#include <vector>

#include "game/animation/rig/TransformVersion.h"

// Names an object so that it can be found again in another copy of its hierarchy.
struct ConstraintTargetInfo {
  std::string TargetPath;  // below the root; a root's own name
  std::string TargetRootName;

  ConstraintTargetInfo() = default;
  explicit ConstraintTargetInfo(engine::SceneObject& target);
};

// What makes objects follow another one.
class IConstraintBind {
 public:
  virtual ~IConstraintBind() = default;
  virtual engine::SceneObject* Bind() const = 0;
  virtual void SetBind(engine::SceneObject* bind) = 0;
  // From now on the followers stay as this place in the world lies to the bind now.
  virtual void SetInitialOffset(const engine::Vec3& position, const engine::Quat& rotation) = 0;
  ConstraintTargetInfo GetBindInfo() const { return Bind() ? ConstraintTargetInfo(*Bind()) : ConstraintTargetInfo(); }
};

// Makes its object follow another one, after the frame's animation. With a weight below 1 it goes that part of the way
// in every frame; at 0 it stays.
class ConstraintBind : public engine::Component, public IConstraintBind {
 public:
  float Weight = 0;
  TransformVersion initialOffset;  // in the bind's own space

  engine::SceneObject* Bind() const override { return m_bind.Get(); }
  void SetBind(engine::SceneObject* bind) override { m_bind = bind; }
  void SetInitialOffset(const engine::Vec3& position, const engine::Quat& rotation) override;
  void CalculateInitialOffset();  // as the object stands now

  void ManualConstrainUpdate();
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<ConstraintBind>& is);

  // --- the same for anybody's places. An offset is a place in the space of what is followed.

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

// Binds that share a weight.
class ConstrainGroup : public engine::Component, public IConstraintBind {
 public:
  // Reaches the members in the next frame, unless it is 0.
  float Weight = 0;

  engine::SceneObject* Bind() const override;  // the first member's
  void SetBind(engine::SceneObject* bind) override;
  void SetInitialOffset(const engine::Vec3& position, const engine::Quat& rotation) override;

  // Gives the object a bind where it has none.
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
