#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/control/motor/TimeSpaceCurve.h"

class CharacterMotor;
class ISoldierController;
struct PlayerMotionState;

// Moves the local fighter according to the player's input. The calculator, an invisible capsule, has the position that
// the server receives. The body is shown where the calculator was TIME_BACK + MotorPrediction milliseconds ago; most
// rooms set that sum to 0.
class MoveController : public engine::Component {
 public:
  // Takes ownership of the calculator.
  void Init(ISoldierController& soldierController, engine::SceneObject& calculator);
  void Spawn(const engine::Vec3& pos);
  void Kill();
  void Block(bool block);
  void UpdateFunction(const PlayerMotionState& motionState, float weaponSpeedMultiplier);

  bool InAir() const { return _inAir; }
  bool InAirLocal() const { return _inAirLocal; }  // whether the body that the player sees is in the air
  bool IsMoving() const { return _isMoving; }
  // The player starts to run after moving forward for a while, or at once while the sprint button is held.
  bool IsRunning() const { return _isRunning; }
  bool IsSprinting() const { return _isSprinting; }
  engine::Vec3 GetPosition() const;  // position of the calculator object
  const std::string& ColliderTag() const;

  bool IsDoubleTapJumpAvailable = true;
  void OnDoubleTapJump() { _isDoubleJump = IsDoubleTapJumpAvailable; }

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<MoveController>& is);

 protected:
  // Returns where to show the body. `delayed` is the calculator's earlier position.
  virtual engine::Vec3 BodyPosition(const engine::Vec3& delayed);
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
