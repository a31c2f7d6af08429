#pragma once

#include <array>

#include "engine/base/Math.h"
#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

// This folder has the testers' console, a file for each topic, and the stages of --until.

// The game's side of the testers' console: its actions, its variables, and the hidden taps that open it on a phone.
class DebugConsole : public engine::Component {
 public:
  void Show(bool show);

  void OnStart() override;
  void OnFrame() override;

 private:
  void AddActions();
  // The variables show the game's settings while the console is open, and change them when it closes.
  void OnConsoleOpened();
  void OnConsoleClosed();
  // One tap in the lower box, two in the upper and three in the middle one, each within a moment of the last.
  void ProcessTap(engine::Vec2 position);

  engine::ConsoleVariable<bool> _enableFPSDisplayStats{"Enable FPSDisplay stats", false};
  engine::ConsoleVariable<bool> _enableRenderDisplayStats{"Enable RenderDisplay stats", false};
  engine::ConsoleVariable<std::string> _hear{"Hear", ""};      // a path below assets/Sounds/
  engine::ConsoleVariable<std::string> _window{"Window", ""};  // of the menu, by its type's name
  engine::ConsoleVariable<std::string> _object{"Object", ""};  // of the scene, to read in the log what it holds
  size_t _currentStep = 0;
  int _clickCount = 0;
  double _nextClickTimeout = 0;  // real seconds since the start
};
