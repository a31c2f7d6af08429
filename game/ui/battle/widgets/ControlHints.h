#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/List.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// How one control is shown: a letter on a key cap, or an icon.
struct ControlIcon {
  std::string letter, sign;
  bool operator==(const ControlIcon&) const = default;
};

// One control in a row of hints.
class ControlHint : public engine::Component {
 public:
  void Fill(const ControlIcon& look);
  static void Describe(engine::ClassBuilder<ControlHint>& is);

 private:
  engine::Ref<engine::SceneObject> _cap;
  engine::Ref<engine::Text> _letter;
  engine::Ref<engine::Image> _sign;
};

// Shows the keys or buttons for an action of the battle, for the device that the player used last. Empty on touch
// screens, whose buttons have icons.
class ControlHints : public engine::Component {
 public:
  // "Player_Movement/Moving" in the scheme "Keyboards" returns W, A, S and D. Of several actions, the first one with a
  // binding in the scheme is used: "Player/NextWeapon Player/NextMainWeapon".
  static std::vector<ControlIcon> IconsOf(std::string_view actions, std::string_view scheme);
  static std::string_view SchemeInUse();  // empty for a touch screen

  void SetAction(std::string actions);

  void OnEnable() override { OnFrame(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ControlHints>& is);

 private:
  std::string _action;
  engine::ListOf<ControlHint> _hints;
  std::string _shownAction;
  std::string_view _shownScheme;
};
