/*
 * Fills a side menu with a player's name and one row per action, then slides it in through its
 * base class. A click on a row hides the menu and runs the callback stored in that row.
 */
#include "game/ui/menu/social/ActionMenuV2.h"

#include "engine/render/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/services/BadWordFilter.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(MenuActionRow) {
  is.Fields<&MenuActionRow::_sign, &MenuActionRow::_label, &MenuActionRow::_button>();
  is.Methods<&MenuActionRow::OnClicked>();
}
ENGINE_DESCRIBE(ActionMenuV2) {
  is.Base<BaseSideActionMenuV2>();
  is.Fields<&ActionMenuV2::_userNameLabel, &ActionMenuV2::_actions>();
}

void MenuActionRow::Fill(const MenuAction& action) {
  _sign->SetSprite(SpriteAtlasCache::Sign(action.sign));
  _label->SetTerm(action.term);
  _button->SetInteractable(action.isEnabled);
  // The row keeps its own callback, so the caller's list of actions may be a temporary.
  _run = action.run;
}

// Calls a copy of the callback, because the action may fill the menu again.
void MenuActionRow::OnClicked() {
  const Callback<> run = _run;
  // Hides first, so that a menu which the action opens again is not closed right after.
  Owner().GetComponentInParent<ActionMenuV2>()->Hide();
  run();
}

void ActionMenuV2::Show(std::string_view name, const std::vector<MenuAction>& actions) {
  _userNameLabel->SetText(Text::WithoutMarks(BadWordFilter::Check(std::string(name), true)));
  FillList(_actions, static_cast<int>(actions.size()),
           [&](int index, MenuActionRow& row) { row.Fill(actions[index]); });
  BaseSideActionMenuV2::Show();
}
