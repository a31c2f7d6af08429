#pragma once

#include "engine/physics/Contacts.h"
#include "engine/scene/SceneObject.h"

class FighterFigure;
namespace engine {
class AudioSource;
class Camera;
class CapsuleMover;
}  // namespace engine

namespace samples {

class Hands;
struct Wishes;

// The tester's own body: legs, eyes, and a rifle that never runs dry.
class Walker : public engine::Component, public engine::TriggerListener {
 public:
  static Walker& Create(const engine::Vec3& feet, float heading);

  // Degrees; down is positive.
  void Look(float heading, float pitch);

  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  void Crouch(bool crouches);
  void Move(const Wishes& wishes);
  void Shoot();

  engine::Ref<Hands> _hands;
  engine::Ref<engine::CapsuleMover> _body;
  engine::Ref<engine::Camera> _eye;
  engine::Ref<FighterFigure> _arms;
  engine::Ref<engine::AudioSource> _impact;
  engine::Ref<engine::Collider> _ladder;  // that he holds on to
  engine::Vec3 _velocity;
  float _heading = 0, _pitch = 0;
  float _nextShotTime = 0;
  bool _isCrouching = false;
};

}  // namespace samples
