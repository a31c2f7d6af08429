#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// This folder makes a program of the engine: its command line, its window and its frames.

namespace engine {

// The way from the command line through the frames to the exit code: window, sound and input around the frame loop.
class Program {
 public:
  // An option of the command line that the game adds: "--server HOST:PORT".
  struct GameOption {
    std::string name, meaning;
    std::string* value;
    bool (*isValid)(std::string_view value) = nullptr;
  };
  enum class Progress { OnTheWay, Reached, Failed };

  struct Options {
    std::string scene;        // where it starts
    std::string screen;       // a template that is shown in place of a scene; with `until`, over the one reached
    bool isHeadless = false;  // without a window, a picture or a sound
    std::string screenshot;   // a PNG file: drawn without a window, after some frames, and then the program ends
    std::string recording;    // a WAV file: gets what would be heard, also without a window
    float seconds = 0;        // ends after so much time; 0 goes on until the player quits
    int width = 1600, height = 900;
    bool isSizeGiven = false;  // else a window is as the player has left it
    std::string icon;          // of the window: the name of a sign
    // Typed into the testers' console after the first frame. "wait 3" lets three seconds pass before the next line, and
    // "click Ok" clicks the widget of this name, "press g 0.8" holds a key.
    std::vector<std::string> console;
    std::vector<GameOption> gameOptions;
    // Once the window is there, before the first scene. What it throws is told to the player, and ends the program.
    std::function<void()> onStart;
    // Asked after each frame until the game has got where it shall. Only then are lines typed, seconds counted and the
    // picture taken; with none of these, the program ends there.
    std::function<Progress()> until;
    std::function<bool()> isWell;  // asked at the end: whether the game was in order to the last
  };

  // What stands on the command line, e.g. "--for 5 --size 1280x720". False, with a usage text on the terminal, when it
  // makes no sense.
  static bool ReadCommandLine(int argc, char** argv, Options& options);

  // The process's exit code: 0 when everything that was asked for was done.
  static int Run(const Options& options);
};

}  // namespace engine
