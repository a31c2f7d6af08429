/*
 * Manages the tiles of the game modes and the selection among them. Opening the grid and clicking
 * a tile both start the routine Select, which refills the tiles, reports the new mode and blocks
 * further selections until the tiles have finished moving. _isUnlock is that block: false means
 * that a selection is under way. FindBattleModesViews has to run before, because Select gives up
 * if the list of tiles is empty.
 */
#include "game/ui/menu/modes/GameModesGridV2.h"

#include "engine/base/Log.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/ChosenMode.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/modes/BaseBattleModeItemViewV2.h"
#include "game/ui/menu/modes/RandomModeAccessDescriptionPanelV2.h"

using namespace engine;
using Grid = GameModesGridV2;

namespace {

bool IsBattleModesWindowActive() {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  return windows && windows->ActiveWindow() && windows->ActiveWindow()->Type() == WindowType::BattleModes;
}

}  // namespace

ENGINE_DESCRIBE(GameModesGridV2) {
  is.Fields<&Grid::_isPopup, &Grid::_selectDefaultFromPlayerPrefs>();
}

Grid::BattleModeState Grid::GetModeState(GameModeType mode) {
  using enum GameModeType;
  using enum BattleModeState;
  // Tested before the level, so a mode without a map appears as under development and not as
  // locked, whatever the player's level.
  if (AccessLimiter::IsGameModeUnderDevelopment(mode) || !MapList::HaveAnySuitableMap(mode)) return UnderDevelopment;
  // NONE, the random mode, is exempt from the need for a factory entry.
  if (mode != NONE && !GameModeFactory::Has(mode)) return UnderDevelopment;
  if (!AccessLimiter::IsGameModeAccessible(mode, LocalUser::Level())) return Locked;
  if (GameModeFacts::Of(mode).isInLobby) return Unlocked;
  // PICK_WEAPON is expected to get this far, so it is not logged.
  if (mode != PICK_WEAPON) Log::Error("[BattleModesWindow.GetModeState(...)] Unknown MapMode.MODE={0}", mode);
  return UnderDevelopment;
}

void Grid::FindBattleModesViews() {
  const auto tiles = Owner().GetComponentsInChildren<BaseBattleModeItemViewV2>(true);
  const auto lines = Owner().GetComponentsInChildren<RandomModeAccessDescriptionPanelV2>(true);
  _battleModesViews.assign(tiles.begin(), tiles.end());
  _modeAcceessDesc.assign(lines.begin(), lines.end());
}

void Grid::RemoveRandomModeViewItem() {
  const auto isRandom = [](const auto& tile) { return tile->BattleMode() == GameModeType::NONE; };
  const auto found = std::ranges::find_if(_battleModesViews, isRandom);
  // Hidden before the erase, which invalidates the iterator. Once out of the list, the tile is not
  // filled by Select either.
  if (found != _battleModesViews.end()) (*found)->Owner().SetActive(false);
  std::erase_if(_battleModesViews, isRandom);
}

void Grid::OnEnable() {
  for (const auto& line : _modeAcceessDesc) line->Fill();
  // Without this setting, the grid returns to the mode it had before.
  if (_selectDefaultFromPlayerPrefs) SelectedMode = ChosenMode::Get();
  SelectMode(SelectedMode);
}

void Grid::OnDisable() {
  StopAllRoutines();
  // The stopped routine may not have reached its last line. Without this reset, the grid would
  // refuse all selections after it is enabled again.
  _isUnlock = true;
  RecentlyUnlockedFunctionalityManager::OnInspected(RecentlyUnlockedFunctionalityManager::Feature::BattleModes);
}

void Grid::SelectMode(GameModeType mode) {
  // The empty callback means that this selection does not change the saved mode.
  StartRoutine(Select(mode, {}));
}

void Grid::OnBattleModeItemClicked(BaseBattleModeItemViewV2& m) {
  if (!m.IsSelectable()) return;
  // In the battle-modes window, an accepted click also selects the mode for the lobby's battle button.
  StartRoutine(Select(m.BattleMode(), IsBattleModesWindowActive() ? &ChosenMode::Set : Callback<GameModeType>{}));
  // Raised before the selection takes effect, because Select first waits for a frame.
  _onSelectModeClicked();
}

Routine Grid::Select(GameModeType mode, Callback<GameModeType> onAccepted) {
  if (_isPopup && mode == GameModeType::NONE) co_return;
  co_await NextFrame();
  // Tested after the wait, not before it. Of two clicks in one frame, the first to resume sets the
  // block and the second is dropped; an earlier test would have let both through.
  if (!_isUnlock || _battleModesViews.empty()) co_return;
  _isUnlock = false;
  SelectedMode = mode;
  for (const auto& tile : _battleModesViews) {
    // The selected tile skips GetModeState, so it is shown as selected even if its mode is locked.
    tile->Fill(tile->BattleMode() == mode ? BattleModeState::Selected : GetModeState(tile->BattleMode()),
               {this, &Grid::OnBattleModeItemClicked});
  }
  // Comes before the event, so that listeners already find the new mode saved.
  onAccepted(mode);
  OnModeSelected(mode);
  co_await WaitSeconds(_battleModesViews.front()->MoveSeconds());
  _isUnlock = true;
}
