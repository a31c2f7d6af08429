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

// What one control looks like: the letter on a key's cap, or a sign.
struct ControlLook {
  std::string letter, sign;
  bool operator==(const ControlLook&) const = default;
};

// One of them, in a row of hints.
class ControlHint : public engine::Component {
 public:
  void Fill(const ControlLook& look);
  static void Describe(engine::ClassBuilder<ControlHint>& is);

 private:
  engine::Ref<engine::SceneObject> _cap;
  engine::Ref<engine::Text> _letter;
  engine::Ref<engine::Image> _sign;
};

// Shows what works an action of the battle's controls, on the device that the player used last. The buttons of a touch
// screen speak for themselves: there it shows nothing.
class ControlHints : public engine::Component {
 public:
  // "Player_Movement/Moving" in the scheme "Keyboards" is W, A, S and D. Of several actions the first one that the
  // scheme works counts: "Player/NextWeapon Player/NextMainWeapon".
  static std::vector<ControlLook> LooksOf(std::string_view actions, std::string_view scheme);
  static std::string_view SchemeInUse();  // empty: a touch screen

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
