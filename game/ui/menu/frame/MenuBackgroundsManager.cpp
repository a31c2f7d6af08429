/*
 * Chooses between the season's picture, the plain cover and the 3D yard by the type of the active
 * window. OnStart subscribes to the window manager and then takes over the window that is already
 * open. From then on, each change of type runs UpdateBackground, which derives the state of all
 * objects from _currentWindow. The season is requested through a static event, whose handlers
 * write their answer into the argument.
 */
#include "game/ui/menu/frame/MenuBackgroundsManager.h"

#include "engine/ui/Image.h"
#include "game/assets/AssetManager.h"
#include "game/assets/IAssetLoader.h"
#include "game/core/utils/Utils.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"

using namespace engine;

namespace {

using enum WindowType;

// Windows that show the picture of the current season. This list is tested first and wins over the
// one below.
constexpr WindowType kWithSeasonPicture[] = {SeasonPass, SeasonPassesShop};
// Windows with a plain image as background. All others show the yard, in which the 3D models of items stand.
constexpr WindowType kWithPlainPicture[] = {Quests,
                                            PlayerInfo,
                                            Leadersboard,
                                            Shop,
                                            ClanTopList,
                                            ClanMenu,
                                            ClanInfo,
                                            RatingSelection,
                                            BlackMarket,
                                            ChangeCard,
                                            BattleModes,
                                            SquadWindow,
                                            Friends,
                                            Subscription,
                                            BattleRewards,
                                            Medals,
                                            WayToGlory,
                                            AbilityWindow,
                                            NewsWindow,
                                            LevelInfoWindow,
                                            GameEventsWindow,
                                            GachimuchiWindow,
                                            Specialization,
                                            SellBlueprints,
                                            ClanSearch,
                                            ClanSettings,
                                            ClanRequestsHandling};

}  // namespace

ENGINE_DESCRIBE(MenuBackgroundsManager) {
  is.Fields<&MenuBackgroundsManager::_cover, &MenuBackgroundsManager::_seasonImage,
            &MenuBackgroundsManager::_additionMenuEffect>();
}

void MenuBackgroundsManager::OnStart() {
  // The window manager must exist before this component starts.
  WindowsManagerV2& windows = *WindowsManagerV2::Instance();
  windows.OnWindowOpened.Add(this, [this](WindowBaseV2& window) {
    // The exchange stores the new type and returns the previous one, so opening another window of
    // the same type does not load the picture again.
    if (std::exchange(_currentWindow, window.Type()) != window.Type()) UpdateBackground();
  });
  // A window opened before the subscription was not reported here. Without this line, the
  // background would stay that of the lobby until the next window opens.
  if (windows.ActiveWindow()) _currentWindow = windows.ActiveWindow()->Type();
  UpdateBackground();
}

void MenuBackgroundsManager::UpdateBackground() {
  const bool isSeason = std::ranges::count(kWithSeasonPicture, _currentWindow) > 0;
  // A type that is in neither list gets the yard, so a new window needs an entry only if it wants
  // a picture.
  const bool isYard = !isSeason && std::ranges::count(kWithPlainPicture, _currentWindow) == 0;
  Sprite* const season = isSeason ? SeasonPicture() : nullptr;
  _seasonImage->SetSprite(season);
  // If no season is running, SeasonPass has no sprite: the image is hidden, but the cover below
  // stays active, and the window gets the plain background.
  _seasonImage->Owner().SetActive(season);
  _cover->SetActive(!isYard);
  Utils::ChangeSceneObjectActiveState(_additionMenuEffect, isYard);
}

Sprite* MenuBackgroundsManager::SeasonPicture() const {
  std::optional<int> season;
  // Stays empty if no handler sets it.
  OnSeasonWanted(season);
  if (!season) return nullptr;
  // Season 12 loads "Seasons/BackgroundSeason_12".
  return AssetManager::Instance()
      .GetLoader(AssetGroupType::ItemIcons)
      ->Load<Sprite>(Format("Seasons/BackgroundSeason_{0}", *season));
}
