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
  // Returns the icons of the controls that are bound to an action. For "Player_Movement/Moving" in the scheme
  // "Keyboards", these are W, A, S and D. `actions` can list several actions, as in "Player/NextWeapon
  // Player/NextMainWeapon". The first one with a binding in the scheme is used.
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
