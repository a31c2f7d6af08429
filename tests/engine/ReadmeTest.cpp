// Compiles the code of engine/README.md, and keeps both alike.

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

// What the engine may know by name: a template sets the fields, a button finds its method.
ENGINE_DESCRIBE(Dice)
{
  is.Field("sides", &Dice::_sides);
  is.Field("result", &Dice::_result);
  is.Field("throwBtn", &Dice::_throwBtn);
  is.Method("OnThrowBtnClicked", &Dice::OnThrowBtnClicked);
}

void Dice::OnThrowBtnClicked() {
  StartRoutine(Throw());
}

// A routine goes on over many frames, and ends with its object.
Routine Dice::Throw() {
  _throwBtn->SetInteractable(false);
  for (int i = 0; i < 10; ++i) {
    _result->SetText(ToText(Random::Range(1, _sides + 1)));
    co_await WaitSeconds(0.1f);
  }
  _throwBtn->SetInteractable(true);
}

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "engine/scene/Scenes.h"

TEST(Dice, IsThrownForASecond) {
  Dice& dice = *Templates::Instantiate("Dice")->GetComponent<Dice>();
  Button& button = *dice.Owner().GetComponentInChildren<Button>();
  button.Click();
  EXPECT_FALSE(button.IsInteractable());
  FrameLoop::Run(1);
  EXPECT_TRUE(button.IsInteractable());
}

namespace {

std::string ReadFile(const char* path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return text.str();
}

}  // namespace

TEST(Readme, ShowsCodeThatWorks) {
  const std::string page = ReadFile("engine/README.md"), code = ReadFile("tests/engine/ReadmeTest.cpp");
  const std::string_view begin = "```cpp\n", end = "```";
  int count = 0;
  for (size_t at = page.find(begin); at != std::string::npos; at = page.find(begin, at + 1), ++count) {
    const std::string block = page.substr(at + begin.size(), page.find(end, at + 1) - at - begin.size());
    EXPECT_NE(code.find(block), std::string::npos) << block;
  }
  EXPECT_EQ(count, 2);
}
