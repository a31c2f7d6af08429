#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/control/motor/TimeSpaceCurve.h"

class CharacterMotor;
class ISoldierController;
struct PlayerMotionState;

// Turns the stick into the local fighter's movement. It moves the calculator, an unseen capsule whose place the server
// is told, and puts the body where that is; or where it was, if the room asks for a delay.
class MoveController : public engine::Component {
 public:
  // The calculator is its own from now on.
  void Init(ISoldierController& soldierController, engine::SceneObject& calculator);
  void Spawn(const engine::Vec3& pos);
  void Kill();
  void Block(bool block);
  void UpdateFunction(const PlayerMotionState& motionState, float weaponSpeedMultiplier);

  bool InAir() const { return _inAir; }
  bool InAirLocal() const { return _inAirLocal; }  // where the body is shown
  bool IsMoving() const { return _isMoving; }
  // The player runs once the stick has been forward for a while, and sprints at once while the button is held, too.
  bool IsRunning() const { return _isRunning; }
  bool IsSprinting() const { return _isSprinting; }
  engine::Vec3 GetPosition() const;  // the calculator's
  const std::string& ColliderTag() const;

  bool IsDoubleTapJumpAvailable = true;
  void OnDoubleTapJump() { _isDoubleJump = IsDoubleTapJumpAvailable; }

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<MoveController>& is);

 protected:
  // Where the body is shown, with the calculator's place as it was a little earlier.
  virtual engine::Vec3 PlaceOfBody(const engine::Vec3& delayed);
  virtual void UpdateGUIController();
  CharacterMotor& Motor() const { return *_motor; }

 private:
  void Step(engine::Vec2 stick, const PlayerMotionState& motionState, float speedMultiplier);
  void UpdateRunning(engine::Vec2 stick, const PlayerMotionState& motionState);
  void UpdateMotor(engine::Vec2 stick, const PlayerMotionState& motionState, float speedMultiplier);
  void UpdatePosition();

  engine::Ref<ISoldierController> _soldierController;
  engine::Ref<CharacterMotor> _motor;
  TimeSpaceCurve _timeSpaceCurve;
  engine::Vec3 _avePosition;
  std::optional<float> _runningSetStartTime;
  bool _inAir = false, _inAirLocal = false;
  bool _isMoving = false, _isRunning = false, _isSprinting = false;
  bool _isDoubleJump = false;
  bool _isSprintBtnShown = false;
};
