/*
 * Connects the mode grid with the rest of the window. A selection in the grid comes back through
 * OnModeSelected, which updates the summary, and the start button joins a room in the grid's
 * current mode.
 */
#include "game/ui/menu/modes/BattleModesWindowV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/FocusNavigation.h"
#include "game/assets/Ico.h"
#include "game/maps/settings/MapList.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/ui/menu/modes/GameModesGridV2.h"
#include "game/ui/menu/modes/ModeSummaryView.h"

using namespace engine;
using Window = BattleModesWindowV2;

ENGINE_DESCRIBE(BattleModesWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&Window::_gameModesGrid, &Window::_summary, &Window::_randomModeLines, &Window::_startBtn>();
  is.Methods<&Window::OnStartBattleBtnClicked>();
}

void Window::Preload() {
  // The sprite is requested for its loading alone; the result is dropped.
  for (const MapPtr& map : MapList::GetAllowedMaps(GameModeType::NONE)) map->Ico().Sprite();
}

void Window::OnCreate() {
  // The grid selects a mode whenever it is enabled, so the summary gets its first contents through
  // this event too.
  _gameModesGrid->OnModeSelected.Add(this, &Window::OnModeSelected);
}

void Window::OnModeSelected(GameModeType mode) {
  _summary->Fill(mode);
  // NONE is the random mode.
  _randomModeLines->SetActive(mode == GameModeType::NONE);
  // The selected tile cannot have the focus, so the focus moves to the button that the player probably needs next.
  if (FocusNavigation::IsShown()) Pointer::SetFocus(_startBtn.Get());
}

void Window::OnStartBattleBtnClicked() {
  RoomConnectorsFactory::FastJoinRoom(_gameModesGrid->SelectedMode);
}
