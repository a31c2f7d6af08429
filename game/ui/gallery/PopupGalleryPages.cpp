/*
 * Registers gallery pages for popups and for the stages of the battle loading screen. Most popup
 * functions ask the popup manager for a popup and fill it with fixed values; those that show items
 * from the shop sign in a sample player first. The loading pages load a real scene instead and
 * answer its requests for players and a quest through event handlers that stay attached only while
 * the page is being set up.
 */
#include "engine/input/Devices.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Scenes.h"
#include "game/core/SceneNames.h"
#include "game/core/diagnostics/GameError.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/rooms/loading/LoadingBattleQuestsPanelV2.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/RewardPopupV2.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

// The type is a template argument, so each popup gets a function without parameters that fits
// Page::show. It fills nothing in, which suits popups that need no data from their caller.
template <PopupType kType>
void ShowPopup() {
  PopupManagerV2::Instance().ShowPopup(kType);
}

// Also the first step of ShowFocus, which sends its input to this popup.
void ShowPrompt() {
  PromptPopupV2& prompt = *PopupManagerV2::Instance().Show<PromptPopupV2>();
  prompt.FillWithLocalization("Popups/titleAttention", "Popups/txtNotEnoughRCur");
  prompt.FillButtonsWithLocalization("Popups/btnBuy", "Popups/btnClose");
}

// The popup with the frame around the focused button, as for players without a mouse.
void ShowFocus() {
  ShowPrompt();
  // The mouse position gets a frame of its own before the key, so the key is the latest input when
  // the screenshot is taken.
  Devices::SimulateMouse({9, 9});
  FrameLoop::Step();
  // Press and release are a frame apart, so that the key is seen as held in one frame and as let
  // go in the next.
  for (const bool isDown : {true, false}) {
    Devices::SimulateKey("down", isDown);
    FrameLoop::Step();
  }
}

void ShowInfo() {
  PopupManagerV2::Instance().Show<InfoPopup>()->FillWithLocalization("Clans/txtYouHaveBeenRemovedFromClanPopupTitle",
                                                                     "Clans/txtYouHaveBeenRemovedFromClanPopupText",
                                                                     {{"CLAN_NAME", "<size=90>Night Owls"}});
}

// Name, price and rarity are passed in directly, so this page does not look anything up in the
// shop and signs nobody in.
void ShowPurchase() {
  PopupManagerV2::Instance().ShowPurchaseConfirmationPopup("Osprey", ShopCost{.RCost = 1250}, ItemRarityType::EPIC,
                                                           false, {}, true);
}

void ShowReward() {
  PopupManagerV2::Instance().Show<RewardPopupV2>()->Fill(1500, ShopCost::Currency::SCur);
}

// Signs in a player first, because there is no catalogue of items without one.
void ShowBoughtWeapon() {
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  // The index counts from 0, so the catalogue must hold at least five weapons.
  PopupManagerV2::Instance().Show<BuyedItemRewardPopup>()->Fill(*ShopManager::Instance().Weapons[4]);
}

void ShowBoughtBlueprints() {
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  PopupManagerV2::Instance().Show<BuyedItemRewardPopup>()->FillBp(160, 10);
}

void ShowUpgrade() {
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  // Takes the sixth weapon, which is there only after the sign-in above.
  PopupManagerV2::Instance().Show<CompleteUpgradePopup>()->Fill(*ShopManager::Instance().Weapons[5]);
}

// Handler for OnPlayersWanted that writes four players into the caller's list. The names differ in
// width and script, with Cyrillic letters, an umlaut and sixteen wide capitals, and one player has
// an empty tag.
void NameBestPlayers(BestPlayersView::Players& players) {
  const auto rank = [](const char* name) { return std::vector<Ref<Sprite>>{SpriteAtlasCache::Sign(name)}; };
  players = {{{{"Ranger_07", "OWL", 1204, rank("21General")}},
              {{"Тихий снайпер", "", 388, rank("15Captain")}},
              {{"WWWWWWWWWWWWWWWW", "WWWW", 97, rank("10SergeantII")}},
              {{"Sanitäter", "MED", 512, rank("4PrivateIII")}}}};
}

// Handler for OnQuestWanted. The assignment gives the caller's optional a value.
void NameQuest(std::optional<LoadingBattleQuestsPanelV2::Quest>& quest) {
  quest = {2, 14, 20, "Popups/txtLogIn", "Popups/titleStartTutorial", LookOf(ChestType::CONTRACT_3).picture};
}

// The four loading pages share this setup and differ in the member function of the window that is
// called last, on top of the same map and progress.
template <void (LoadingBattleWindowV2::*kShowView)()>
void ShowLoading() {
  // Both handlers are attached before the scene loads, so that they are in place whenever its
  // views ask for data.
  BestPlayersView::OnPlayersWanted.Add(&NameBestPlayers);
  LoadingBattleQuestsPanelV2::OnQuestWanted.Add(&NameQuest);
  Scenes::Load(SceneNames::LoadingBattle);
  LoadingBattleWindowV2& window = *Scenes::FindComponent<LoadingBattleWindowV2>();
  window.Init(RoomConnectionMode::Fast, {}, {});
  window.FillMapInfo("Harbor", "Maps/map_Harbor_name", "Modes/title_TEAM_DEATHMATCH");
  window.SetProgress(0.5f);
  (window.*kShowView)();
  // The events are static and outlive the scene. Without the removal, opening another loading page
  // would attach each handler a second time.
  BestPlayersView::OnPlayersWanted.Remove(&NameBestPlayers);
  LoadingBattleQuestsPanelV2::OnQuestWanted.Remove(&NameQuest);
}

const Gallery::Pages popupPages = {
    {"PopupPrompt", &ShowPrompt},
    {"PopupPurchase", &ShowPurchase},
    {"PopupFocus", &ShowFocus},
    {"PopupReward", &ShowReward},
    {"PopupBoughtWeapon", &ShowBoughtWeapon},
    {"PopupBoughtBlueprints", &ShowBoughtBlueprints},
    {"PopupUpgradeDone", &ShowUpgrade},
    {"PopupInfo", &ShowInfo},
    {"PopupError", [] { ShowGameError(GameError::Of(ErrorInfo::CODE::NO_NETWORK_CONNECTION)); }},
    {"PopupUpdateGame", &ShowPopup<PopupType::UpdateGamePopup>},
    {"PopupRestartGame", &ShowPopup<PopupType::RestartGamePopup>},
    {"PopupStartTutorial", &ShowPopup<PopupType::StartTutorialPromptPopup>},
    {"PopupLeaveBattle", &ShowPopup<PopupType::LeaveBattlePopup>},
    {"PopupRateUs", &ShowPopup<PopupType::RateUsPopup>},
    {"PopupConnectAccount", &ShowPopup<PopupType::ConnectIOSAccountPopup>},
    {"PopupLogIn", &ShowPopup<PopupType::LogInIOSPopup>},
    {"PopupWaiting", &ShowPopup<PopupType::WaitingPopup>},
    {"PopupWaitingPurchase", &ShowPopup<PopupType::WaitingPurchasePopup>},
    {"LoadingSearching", &ShowLoading<&LoadingBattleWindowV2::OnSearchingForRoom>},
    {"LoadingFound", &ShowLoading<&LoadingBattleWindowV2::OnBattleFound>},
    {"LoadingWaiting", &ShowLoading<&LoadingBattleWindowV2::OnWaitingForPlayers>},
    {"LoadingMap", &ShowLoading<&LoadingBattleWindowV2::OnBattleMapLoading>},
};

}  // namespace
