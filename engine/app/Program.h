#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// This folder builds a program on the engine: its command line, its window and its main loop.

namespace engine {

// Runs the whole program: reads the command line, opens window, sound and input, runs the frame loop, and returns the
// exit code.
class Program {
 public:
  // An additional command line option of the game, such as "--server HOST:PORT".
  struct GameOption {
    std::string name, meaning;
    std::string* value;
    bool (*isValid)(std::string_view value) = nullptr;
  };
  enum class Progress { OnTheWay, Reached, Failed };

  struct Options {
    std::string scene;        // the first scene
    std::string screen;       // template to show instead of `scene` or, if `until` is set, on top of the game
    bool isHeadless = false;  // no window, graphics or sound
    // A PNG file: renders a few frames without a window, saves the last one, and ends the program.
    std::string screenshot;
    std::string recording;  // a WAV file to which the sound is recorded, also without a window
    float seconds = 0;      // ends the program after this time; 0: when the player quits
    int width = 1600, height = 900;
    // Whether `width` and `height` were given; otherwise the window has the size that the player last chose.
    bool isSizeGiven = false;
    std::string icon;  // icon of the window: the name of a vector icon
    // Lines that are typed into the testers' console after the first frame. There are some extra commands: "wait 3"
    // waits three seconds before the next line, "click Ok" clicks the widget with this name, and "press g 0.8" holds a
    // key.
    std::vector<std::string> console;
    std::vector<GameOption> gameOptions;
    // Called after the window was opened, before the first scene. An exception is shown to the player and ends the
    // program.
    std::function<void()> onStart;
    // Called after each frame until it no longer returns OnTheWay. Only then are the `console` lines typed and the
    // screenshot taken, and `seconds` begin to count. If none of these is set, the program ends at this moment.
    std::function<Progress()> until;
    std::function<bool()> isStateValid;  // called at the end; returns whether the game is in a valid state
  };

  // Reads options such as "--for 5 --size 1280x720". If they are invalid, or ask for the usage, prints it and returns
  // the exit code of the process. Otherwise returns nothing.
  static std::optional<int> ReadCommandLine(int argc, char** argv, Options& options);

  // Returns the exit code of the process: 0 if everything that was requested succeeded.
  static int Run(const Options& options);
};

}  // namespace engine
