// Gallery pages of the lobby and the game modes, with sample players.

#include "engine/scene/FrameLoop.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/lobby/BannedUserPopup.h"
#include "game/ui/menu/modes/BattleModeInfoPopup.h"
#include "game/ui/menu/modes/GameModesGridV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

using MenuGallery::ShowWindow, SamplePlayer::kNewcomer, SamplePlayer::kVeteran;

void ShowChosenMode() {
  auto& grid = *ShowWindow(WindowType::BattleModes, kVeteran).Owner().GetComponentInChildren<GameModesGridV2>();
  FrameLoop::Run(0.5f);
  grid.SelectMode(GameModeType::CONTROL_POINTS);
}

void ShowModeInfo() {
  ShowWindow(WindowType::BattleModes, kVeteran);
  PopupManagerV2::Instance().Show<BattleModeInfoPopup>()->Fill(GameModeType::BOMB);
}

const Gallery::Pages pages = {
    {"MenuLobbyNewcomer", [] { ShowWindow(WindowType::Lobby, kNewcomer); }},
    {"MenuLobbyVeteran", [] { ShowWindow(WindowType::Lobby, kVeteran); }},
    {"MenuModesNewcomer", [] { ShowWindow(WindowType::BattleModes, kNewcomer); }},
    {"MenuModesVeteran", &ShowChosenMode},
    {"MenuModeInfo", &ShowModeInfo},
    {"MenuBanned", [] { PopupManagerV2::Instance().Show<BannedUserPopup>(); }},
};

}  // namespace
