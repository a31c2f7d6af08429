/*
 * Draws one tile of the mode grid. OnCreate sets once what depends on the mode alone; Fill sets
 * what depends on the state, and the grid calls it for its tiles at each accepted selection. A
 * click returns to the grid through the handler stored by Fill, so the tile itself does not decide
 * what becomes selected.
 */
#include "game/ui/menu/modes/BaseBattleModeItemViewV2.h"

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "game/core/types/GameModes.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/core/utils/Utils.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/modes/BattleModeInfoPopup.h"
#include "game/ui/menu/modes/ModeLook.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using Tile = BaseBattleModeItemViewV2;

ENGINE_DESCRIBE(BaseBattleModeItemViewV2) {
  is.Fields<&Tile::_battleMode, &Tile::_mainBtn, &Tile::_title, &Tile::_sides, &Tile::_needLvlToUnlockParam,
            &Tile::_icon, &Tile::_inModeColor, &Tile::_selectionStateGO, &Tile::_inactiveStateGO, &Tile::_lockedStateGO,
            &Tile::_underDevelopmentStatGO, &Tile::_newIco, &Tile::_infoBtnGo, &Tile::_tweens>();
  is.Methods<&Tile::OnItemClicked, &Tile::OnInfoBtnClicked>();
}

void Tile::OnCreate() {
  // Indexed by the numeric value of `sides`, so the order here must match that enum: value 1 gives
  // the text for teams.
  constexpr const char* kSides[] = {"Modes/sides_Any", "Modes/sides_Teams", "Modes/sides_AllAgainstAll"};
  _title->SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(_battleMode));
  _sides->SetTerm(kSides[static_cast<int>(GameModeFacts::Of(_battleMode).sides)]);
  _icon->SetSprite(ModeLook::Icon(_battleMode));
  for (const Ref<Graphic>& graphic : _inModeColor) {
    Color color = ModeLook::Of(_battleMode).color;
    color.a = graphic->GetColor().a;
    graphic->SetColor(color);
  }
}

void Tile::Fill(State state, Callback<Tile&> onItemClickedHandler) {
  using namespace RecentlyUnlockedFunctionalityManager;
  // Must come first, since IsSelectable reads this field and not the parameter.
  _state = state;
  _onItemClickedHandler = std::move(onItemClickedHandler);
  const int neededLevel = AccessLimiter::GetGameModeNeededLvl(_battleMode);
  _needLvlToUnlockParam->SetParameter("VALUE", ToText(neededLevel));
  // Marks just the modes that came with the current level: at level 7, a mode that needs 7 is
  // marked, but one that needs 5 is not.
  _newIco->SetActive(IsSelectable() && IsRecentlyUnlocked(Feature::BattleModes) && neededLevel == LocalUser::Level());
  _infoBtnGo->SetActive(IsSelectable());
  SetStates(state);
  // Relies on the order of the enum, as IsSelectable does. An unknown state leaves the main button
  // as it was.
  if (state < State::Unlocked || state > State::UnderDevelopment) {
    return Log::Error("[BaseBattleModeItemView.Fill(...)] Unknown state={0}", state);
  }
  _mainBtn->SetInteractable(IsSelectable() && state != State::Selected);
}

void Tile::SetStates(State state) {
  const bool isSelected = state == State::Selected, isUnselected = IsSelectable() && !isSelected;
  // The call stands first, so the object is also switched off when the tile is not selected. The
  // tweens need both results to be true.
  if (Utils::ChangeSceneObjectActiveState(_selectionStateGO, isSelected) && isSelected) {
    for (const Ref<Tween>& tween : _tweens) tween->PlayForward();
  }
  // A locked tile is neither selected nor unselected, so it starts no tween.
  if (Utils::ChangeSceneObjectActiveState(_inactiveStateGO, isUnselected) && isUnselected) {
    for (const Ref<Tween>& tween : _tweens) tween->PlayReverse();
  }
  _lockedStateGO->SetActive(state == State::Locked);
  _underDevelopmentStatGO->SetActive(state == State::UnderDevelopment);
}

float Tile::MoveSeconds() const {
  // The first tween stands for all of them. Without tweens there is nothing to wait for.
  return _tweens.empty() ? 0 : _tweens.front()->Duration();
}

void Tile::OnInfoBtnClicked() {
  if (auto* const popup = PopupManagerV2::Instance().Show<BattleModeInfoPopup>()) popup->Fill(_battleMode);
}
