// What the menu shows of a player's progress, in the gallery.

#include "engine/scene/FrameLoop.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/progress/LevelPopups.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

using MenuGallery::ShowWindow, SamplePlayer::kNewcomer, SamplePlayer::kVeteran;

// Needs no advert, because false selects the free button; level 5 also gives the previous badge
// its 4.
void ShowLevelMoment() {
  SamplePlayer::SignIn(kNewcomer);
  PopupManagerV2::Instance().Show<NewLevelVideoPopupV2>()->Show(5, false);
  // Gives the tweens of the popup some frames to advance.
  FrameLoop::Run(2);
}

// Only the level is set in this event. The popup looks up the rewards of level 5 by itself.
void ShowLevelRewards() {
  SamplePlayer::SignIn(kNewcomer);
  PopupManagerV2::Instance().Show<NewLevelPopupV2>()->ProcessNewLvlData({.Level = 5});
}

// The lookup reads the shop catalogue and takes items that need exactly level 3, not lower ones.
void ShowNewEquipment() {
  SamplePlayer::SignIn(kNewcomer);
  PopupManagerV2::Instance().Show<NewAvailableEquipmentPopupV2>()->Fill(NewAvailableEquipmentPopupV2::ItemsOfLevel(3));
}

// The level list appears twice, once for each sample player, to show it at two stages of progress.
const Gallery::Pages pages = {
    {"ProgressLevels", [] { ShowWindow(WindowType::LevelInfoWindow, kNewcomer); }},
    {"ProgressLevelsTop", [] { ShowWindow(WindowType::LevelInfoWindow, kVeteran); }},
    {"ProgressNewLevel", &ShowLevelMoment},
    {"ProgressLevelRewards", &ShowLevelRewards},
    {"ProgressNewEquipment", &ShowNewEquipment},
};

}  // namespace
