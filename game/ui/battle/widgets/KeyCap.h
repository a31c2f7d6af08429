#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class ControlHint;

// Shows some objects only on touch screens, and others only without one.
class TouchScreenSwitch : public engine::Component {
 public:
  void Show(bool hasTouch);  // called automatically while the component is enabled

  void OnEnable() override { OnFrame(); }
  void OnFrame() override;  // repeated, because a touch screen may not be detected before the first touch
  static void Describe(engine::ClassBuilder<TouchScreenSwitch>& is);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _withTouch, _withoutTouch;
};

// Gives a control another position and size on touch screens. Applied before the player's layout.
class TouchPlace : public engine::Component {
 public:
  void Take();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<TouchPlace>& is);

 private:
  engine::Vec2 _position;
  float _scale = 1;
};

// Shows the key for an action of the battle, or the gamepad's button if the player uses a gamepad. The object is hidden
// if no key is bound to the action.
class KeyCap : public engine::Component {
 public:
  void SetAction(std::string mapAndAction);  // for example "Player/Booster"
  void OnCreate() override { SetAction(_action); }
  void OnFrame() override;  // checks whether the player has changed to a gamepad or back
  static void Describe(engine::ClassBuilder<KeyCap>& is);

 private:
  static bool IsGamepadInUse();
  void Show(bool isForGamepad);

  std::string _action;
  bool _isForGamepad = false;
  engine::Ref<ControlHint> _look;
};
