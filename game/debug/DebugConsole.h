#pragma once

#include <array>

#include "engine/base/Math.h"
#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

// This folder has the testers' console, with a file for each topic, and StageRunner, which implements the option
// --until.

// The game's part of the testers' console: its commands and variables, and the hidden taps that open it on a phone.
class DebugConsole : public engine::Component {
 public:
  void Show(bool show);

  void OnStart() override;
  void OnFrame() override;

 private:
  void AddActions();
  // Sets the variables to the current settings of the game. OnConsoleClosed applies the testers' changes.
  void OnConsoleOpened();
  void OnConsoleClosed();
  // Opens the console after one tap in the lower box, two in the upper and three in the middle one, each shortly after
  // the last.
  void ProcessTap(engine::Vec2 position);

  engine::ConsoleVariable<bool> _enableFPSDisplayStats{"Enable FPSDisplay stats", false};
  engine::ConsoleVariable<bool> _enableRenderDisplayStats{"Enable RenderDisplay stats", false};
  engine::ConsoleVariable<std::string> _soundToPlay{"Hear", ""};  // sound to play: a path below assets/Sounds/
  engine::ConsoleVariable<std::string> _window{"Window", ""};     // menu window to open, by the name of its WindowType
  engine::ConsoleVariable<std::string> _object{"Object", ""};     // scene object whose components are logged
  size_t _currentStep = 0;
  int _clickCount = 0;
  double _nextClickTimeout = 0;  // latest time for the next of the hidden taps, in real seconds since the start
};
