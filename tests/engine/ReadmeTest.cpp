// Contains the code of engine/README.md, and checks that both are the same.

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"

using namespace engine;

// A die to throw.
class Dice : public Component {
 public:
  static void Describe(ClassBuilder<Dice>& is);

 private:
  void OnThrowBtnClicked();
  Routine Throw();

  int _sides = 6;
  Ref<Text> _result;
  Ref<Button> _throwBtn;
};

// Lists what templates may name: fields that they set, and methods that buttons call.
ENGINE_DESCRIBE(Dice) {
  is.Fields<&Dice::_sides, &Dice::_result, &Dice::_throwBtn>();
  is.Methods<&Dice::OnThrowBtnClicked>();
}

void Dice::OnThrowBtnClicked() {
  StartRoutine(Throw());
}

// A coroutine. It also stops when its object is deactivated or destroyed.
Routine Dice::Throw() {
  _throwBtn->SetInteractable(false);
  // Ten rounds of 0.1 seconds make the second that the test below waits for. The first number
  // shows at once, as the wait comes after it.
  for (int i = 0; i < 10; ++i) {
    _result->SetText(ToText(Random::Range(1, _sides + 1)));
    co_await WaitSeconds(0.1f);
  }
  _throwBtn->SetInteractable(true);
}

#include <gtest/gtest.h>

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"

using namespace engine;

TEST(Dice, IsThrownForASecond) {
  Button& button = *Templates::Instantiate("Dice")->GetComponentInChildren<Button>();
  button.Click();
  // No frame has run yet, so the routine must have started within the click, up to its first wait.
  EXPECT_FALSE(button.IsInteractable());
  FrameLoop::Run(1);
  EXPECT_TRUE(button.IsInteractable());
}

#include "engine/audio/AudioSource.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Sun.h"
#include "engine/render/Visual.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Resources.h"

using namespace engine;

// Turns with the mouse, and shoots at the target in the centre of the screen.
class Shooter : public Component {
 public:
  void OnStart() override { Devices::LockMouse(true); }
  void OnFrame() override {
    _look += Devices::MouseDelta() * 0.1f;
    // A positive pitch looks down, hence the minus for a mouse that moves up.
    Owner().SetEulerAngles({-_look.y, _look.x, 0});
    if (Devices::WasMousePressed(MouseButton::Left)) Shoot();
  }

 private:
  void Shoot() {
    GetComponent<AudioSource>()->PlayOnce(Resources::Load<Sound>("Sounds/Weapons/MG_Badger"));
    const RaycastHit hit = Physics::Raycast({Owner().Position(), Owner().Forward()});
    if (hit) SceneObject::Destroy(hit.Object());
  }

  Vec2 _look;  // degrees
};

// The targets stand 1.5 apart from x = -15 to 13.5. The eleventh is at 10 * 1.5 - 15 = 0, straight
// ahead of the player, who stays at the origin, so a shot without aiming hits it.
static void BuildRange() {
  SceneObject& sun = SceneObject::Create("Sun");
  sun.SetEulerAngles({40, 30, 0});
  sun.AddComponent<Sun>();
  for (int i = 0; i < 20; ++i) {
    SceneObject& target = SceneObject::Create("Target");
    target.SetPosition({i * 1.5f - 15, 0, 12});
    target.AddComponent<MeshRenderer>().SetSharedMesh(&Mesh::Sphere());
    target.AddComponent<SphereCollider>();
  }
  SceneObject& player = SceneObject::Create("Player");
  player.AddComponent<Camera>();
  player.AddComponent<AudioSource>();
  player.AddComponent<Shooter>();
}

// Defines the scene during static initialization, before a test can load it. The comma expression
// only provides a value to initialize with.
static const bool isDefined = (Scenes::Define("Range", &BuildRange), true);

#include <fstream>
#include <sstream>

TEST(Readme, ShowsAScene) {
  Scenes::Load("Range");
  FrameLoop::Step();
  // Counted after a first frame, so that the difference comes from the click alone. The count
  // drops within the frame of the shot.
  const size_t count = Scenes::Active().RootObjects().size();
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::Step();
  EXPECT_EQ(Scenes::Active().RootObjects().size(), count - 1);
}

namespace {

// Returns the guide's code blocks in this language.
std::vector<std::string> BlocksOf(const std::string& language) {
  // The path is relative, so the tests must be started in the folder that contains engine. A file
  // that cannot be opened gives an empty page and thus no blocks.
  std::ostringstream text;
  text << std::ifstream("engine/README.md").rdbuf();
  const std::string page = text.str(), begin = "```" + language + "\n";
  std::vector<std::string> blocks;
  for (size_t at = page.find(begin); at != std::string::npos; at = page.find(begin, at + 1)) {
    const size_t start = at + begin.size();
    // Leaves out both fences but keeps the last line break, which is then part of the comparison.
    blocks.push_back(page.substr(start, page.find("```", start) - start));
  }
  return blocks;
}

}  // namespace

TEST(Readme, ShowsCodeThatWorks) {
  std::ostringstream code;
  code << std::ifstream("tests/engine/ReadmeTest.cpp").rdbuf();
  // The loop would pass without any blocks, so their number is checked first. A new block in the
  // guide needs a new number here.
  EXPECT_EQ(BlocksOf("cpp").size(), 3u);
  // A block must occur in this source as one unbroken piece, including comments and blank lines,
  // so an edit to either side has to be repeated in the other.
  for (const std::string& block : BlocksOf("cpp")) EXPECT_NE(code.str().find(block), std::string::npos) << block;
  EXPECT_EQ(BlocksOf("json").size(), 1u);
  for (const std::string& block : BlocksOf("json")) EXPECT_TRUE(Templates::Read(block, "README.md"));
}
