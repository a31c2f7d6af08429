#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/ui/List.h"
#include "game/uikit/motion/BaseSideActionMenuV2.h"

namespace engine {
class Button;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// An entry of an action menu.
struct MenuAction {
  std::string sign, term;
  engine::Callback<> run;
  bool isEnabled = true;
};

class MenuActionRow : public engine::Component {
 public:
  void Fill(const MenuAction& action);
  void OnClicked();
  static void Describe(engine::ClassBuilder<MenuActionRow>& is);

 private:
  engine::Ref<engine::Image> _sign;
  engine::Ref<engine::LocalisedText> _label;
  engine::Ref<engine::Button> _button;
  engine::Callback<> _run;
};

// A side menu with actions for a player, from the template "Menu/ActionMenu". Closes after a choice.
class ActionMenuV2 : public BaseSideActionMenuV2 {
 public:
  // `name` is shown as plain text.
  void Show(std::string_view name, const std::vector<MenuAction>& actions);
  static void Describe(engine::ClassBuilder<ActionMenuV2>& is);

 private:
  engine::Ref<engine::Text> _userNameLabel;
  engine::ListOf<MenuActionRow> _actions;
};
