#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class ControlHint;

// Shows some objects only while the player uses a touch screen, and others only while he does not.
class TouchScreenSwitch : public engine::Component {
 public:
  void Show(bool hasTouch);  // called automatically while the component is enabled

  void OnEnable() override { OnFrame(); }
  void OnFrame() override;  // checks whether the player has changed to a touch screen or back
  static void Describe(engine::ClassBuilder<TouchScreenSwitch>& is);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _withTouch, _withoutTouch;
};

// Gives a control another position and size while the player uses a touch screen. HUDLayoutV2 calls it.
class TouchPlace : public engine::Component {
 public:
  // Does nothing if the player has put the control elsewhere. The first call stores the usual place, so it must come
  // before the player's layout.
  void Take(bool hasTouch);
  static void Describe(engine::ClassBuilder<TouchPlace>& is);

 private:
  struct Place {
    engine::Vec2 position;
    float scale = 1;
  };

  engine::Vec2 _position;
  float _scale = 1;
  std::optional<Place> _usual;  // without touch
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
