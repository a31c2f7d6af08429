#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class ControlHint;

// Keeps some objects for a touch screen, and others for a device without one.
class TouchScreenSwitch : public engine::Component {
 public:
  void Show(bool hasTouch);  // called by itself while the switch is enabled

  void OnEnable() override { OnFrame(); }
  void OnFrame() override;  // a screen may be found to feel fingers only when one comes down
  static void Describe(engine::ClassBuilder<TouchScreenSwitch>& is);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _withTouch, _withoutTouch;
};

// On a touch screen a control needs a thumb's room. The player's own layout comes after this.
class TouchPlace : public engine::Component {
 public:
  void Take();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<TouchPlace>& is);

 private:
  engine::Vec2 _position;
  float _scale = 1;
};

// Names the key that works an action of the battle's controls, or the gamepad's button while the player holds one.
// Without such a key its object goes.
class KeyCap : public engine::Component {
 public:
  void SetAction(std::string mapAndAction);  // "Player/Booster"
  void OnCreate() override { SetAction(_action); }
  void OnFrame() override;  // the player may take up another device
  static void Describe(engine::ClassBuilder<KeyCap>& is);

 private:
  static bool IsGamepadInUse();
  void Show(bool isForGamepad);

  std::string _action;
  bool _isForGamepad = false;
  engine::Ref<ControlHint> _look;
};
