/*
 * Runs the engine's Program inside the test process, from its command line to its exit code. Some
 * checks only read arguments; the others start a whole run from an options value and look at the
 * returned code, where 0 is success and 1 a failure, and at what the run left behind. Console
 * lines, a time limit or a callback stand in for a player and bring each successful run to its
 * end.
 */
#include "engine/app/Program.h"

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/storage/Files.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

// Puts a program name in front, as the system does for real arguments. ReadCommandLine returns
// something that counts as false when it accepts the words, hence the negation. The pointers lead
// into the strings of `words`, so that list must be complete before they are taken.
bool Reads(std::vector<std::string> words, Program::Options& options) {
  words.insert(words.begin(), "shooter");
  std::vector<char*> arguments;
  for (std::string& word : words) arguments.push_back(word.data());
  return !Program::ReadCommandLine(static_cast<int>(arguments.size()), arguments.data(), options);
}

// A global, because the component that counts is created inside the run and the test reads the
// number after the run has ended.
int pauses = 0;

struct PauseCounter : Component {
  void OnPause(bool) override { ++pauses; }
};

}  // namespace

TEST(Program, UnderstandsItsCommandLineOrRefusesIt) {
  Program::Options options;
  EXPECT_TRUE(Reads({"--headless", "--for", "0.5", "--size", "320x200"}, options));
  EXPECT_TRUE(options.isHeadless);
  EXPECT_EQ(options.seconds, 0.5f);
  EXPECT_EQ(options.height, 200);
  // In turn: a missing value, a word for a number, a size without its height, a width of zero, a
  // missing file name and an unknown option.
  for (const std::vector<std::string>& wrong : std::vector<std::vector<std::string>>{
           {"--for"}, {"--for", "ever"}, {"--size", "320"}, {"--size", "0x9"}, {"--screenshot"}, {"--fast"}}) {
    EXPECT_FALSE(Reads(wrong, options)) << wrong.back();
  }
}

TEST(Program, TakesAPicture) {
  const TestFolder folder;
  const std::string file = folder / "stage.png";
  Scenes::Define("Stage", [] {
    Templates::Instantiate("LateSun");
    Templates::Instantiate("Models/Props/Barrel")->SetPosition({0, -0.5f, 2});
    SceneObject::Create("Camera").AddComponent<Camera>();
  });
  EXPECT_EQ(Program::Run({.scene = "Stage", .screenshot = file, .seconds = 0.1f, .width = 64, .height = 36}), 0);
  const auto picture = Texture::FromPng(ReadFile(file));
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->Width(), 64);
  // An empty or one-coloured picture has few distinct values, so more than 100 show that something
  // lit was drawn.
  EXPECT_GT(std::set(picture->Pixels().begin(), picture->Pixels().end()).size(), 100u);
}

TEST(Program, AdmitsThatAPictureCannotBeWritten) {
  EXPECT_EQ(Program::Run({.screenshot = "/nowhere/at/all.png", .seconds = 0.1f, .width = 8, .height = 8}), 1);
}

TEST(Program, DoesNotPlayUnseen) {
  // The variable stays set for the rest of the process; the runs further down are headless and
  // need no window.
  setenv("SDL_VIDEODRIVER", "dummy", 1);  // this driver does not support OpenGL
  EXPECT_EQ(Program::Run({}), 1);
}

TEST(Program, TypesIntoTheConsole) {
  ConsoleVariable<int> speed("Speed", 0);
  const Object listener;
  std::vector<float> changes;
  speed.OnChanged.Add(&listener, [&](int) { changes.push_back(Time::UnscaledNow()); });
  Console::AddAction(&listener, "Quit", &FrameLoop::Quit);
  const auto type = [](std::vector<std::string> lines) {
    return Program::Run({.isHeadless = true, .console = std::move(lines)});
  };
  EXPECT_EQ(type({"Speed = 1", "wait 0.1", "Speed = 2", "Quit"}), 0);
  ASSERT_EQ(changes.size(), 2u);
  // `wait 0.1` holds back the lines after it, so the second change comes at least that much later.
  EXPECT_GE(changes[1] - changes[0], 0.1f);
  // An unknown name fails the run even though `Quit` is still carried out.
  EXPECT_EQ(type({"Sped = 1", "Quit"}), 1);
  // Lines that are left over when the game quits count as a failure too.
  EXPECT_EQ(type({"Quit", "wait 9", "Speed = 3"}), 1);
  EXPECT_EQ(Program::Run(
                {.screen = "Widgets/Button", .isHeadless = true, .seconds = 0.1f, .console = {"click Button(Clone)"}}),
            0);
  EXPECT_EQ(type({"click Ready", "Quit"}), 1);
}

TEST(Program, ACorrectedClockDoesNotPauseTheGame) {
  constexpr int64_t kTwoHours = 2 * 3600 * 1000;
  int frames = 0;
  const auto until = [&] {
    // The first call comes from within the run, so the object joins the running game. The clock
    // then jumps 7,200,000 ms ahead, and three more calls give a wrongly detected pause time to
    // show.
    if (++frames == 1) {
      SceneObject::Create("Counter").AddComponent<PauseCounter>();
      Time::UseManualClock(Time::UtcMilliseconds() + kTwoHours);
    }
    return frames < 4 ? Program::Progress::OnTheWay : Program::Progress::Reached;
  };
  EXPECT_EQ(Program::Run({.isHeadless = true, .until = until}), 0);
  EXPECT_EQ(pauses, 0);
}
