/*
 * Takes the player from the first-loading scene to the menu. OnStart loads the settings and the
 * maps and starts the login; after it, the profile is requested, then the details of the clan, if
 * there is one, and then the menu is loaded. Each step starts from the reply to the one before.
 * Beside this chain, Watch reports an error if the player has waited too long.
 */
#include "game/startup/GameStart.h"

#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Widgets.h"
#include "game/battle/Settings.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/social/SocialNetworkManager.h"
#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/platform/NetworkTypeCheckerHelper.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/records/SettingRecords.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/MapList.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/startup/Auth.h"
#include "game/startup/CustomSceneManager.h"
#include "game/startup/SceneNames.h"
#include "game/ui/kit/GameError.h"
#include "game/ui/kit/PopupManagerV2.h"
#include "game/ui/kit/UpdateGamePopupV2.h"

using namespace engine;

namespace {

// Counted from the start of the scene, and again from each time the player chooses to go on
// waiting.
constexpr float kPatience = 6;  // seconds

// What the player looks at until the menu opens.
void ShowWaiting() {
  Text& text = widgets::AddText(widgets::AddCanvas("Waiting").Owner(), "Text", {});
  text.SetAlign(TextAlign::Center);
  text.Rectangle().Fill();
  text.Owner().AddComponent<LocalisedText>().SetTerm("Gui/txtConnecting");
}

}  // namespace

void GameStart::OnStart() {
  ShowWaiting();
  OptionBase::EnsureLoaded();
  Settings::Instance().Init();
  Configuration::Update(FromJson<JSON_SETTING>(DataManager::Instance().GetData(CRCType::SETTING)).d.value());
  MapList::Instance().InitBaseList(FromJson<JSON_MAPS>(DataManager::Instance().GetData(CRCType::MAP)));
  // Both events are subscribed before Auth::Check, so that no outcome of the login is missed.
  Auth::OnValid.Add(this, &GameStart::OnSignedIn);
  Auth::OnError.Add(this, &GameStart::OnSignInFailed);
  StartRoutine(Watch());
  Auth::Check();
}

Routine GameStart::Watch() {
  co_await WaitSeconds{kPatience};
  // An open popup, such as the offer to update or an earlier error, already tells the player what
  // is going on, so no second one is put on top.
  if (!PopupManagerV2::Instance().HaveAnyOpenedPopup()) ShowError(ErrorInfo::CODE::SERVER_NOT_RESPOND);
}

void GameStart::OnSignedIn() {
  NetworkTypeCheckerHelper::Instance().Refresh();
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INFO_EXTENDED_URL));
  request->OnComplete.Add(this, [](const std::string& profile, AjaxRequest&) {
    // The profile has to be taken first, because LoadClan reads the clan from LocalUser.
    LocalUser::Init(profile);
    LoadClan();
  });
  Ajax::Request(request);
}

void GameStart::LoadClan() {
  const auto openMenu = [] { CustomSceneManager::LoadScene(SceneNames::Menu); };
  // A player without a clan needs no further request and goes straight to the menu.
  if (!LocalUser::Clan()) return openMenu();
  // The callback copies openMenu, because the reply may arrive after this method has returned. It
  // needs no GameStart object, hence kNoOwner.
  ClansAjaxManager::Instance().GetClanInfo(LocalUser::Clan()->ClanID,
                                           {kNoOwner, [=](std::shared_ptr<ClanExtended> clan) {
                                              if (clan) {
                                                LocalUser::SetClan(std::move(clan), false);
                                              } else {
                                                LocalUser::RemoveClan(false);
                                              }
                                              // Reached with and without details of the clan, so a
                                              // null reply does not keep the player out of the
                                              // menu.
                                              openMenu();
                                            }});
}

void GameStart::OnSignInFailed(ErrorInfo::CODE code) {
  // An outdated app cannot be helped by trying again, so this code gets the update popup instead
  // of an error with a retry button.
  if (code != ErrorInfo::CODE::NEED_UPDATE) return ShowError(code);
  PopupManagerV2::Instance().Show<UpdateGamePopupV2>();
  Analytic::NeedUpdateGame(App::Version());
}

void GameStart::ShowError(ErrorInfo::CODE code) {
  // The button has two effects. While web requests are still running, it only starts another wait
  // of 6 seconds; once they are complete, it restarts the game from FirstLoadingMain, which
  // creates a new GameStart.
  GameError error =
      GameError::Of(code, {this, [this, code] {
                             // What is under way is tried again by itself. To start over would lose what a slow network
                             // has reached.
                             if (!Ajax::Complete()) return void(StartRoutine(Watch()));
                             CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, EnumText(code));
                           }});
  error.button = "Gui/btnTryAgain";
  ShowGameError(error);
}

bool GameStart::IsConnected() {
  // The check for an instance comes first, because the accessors after it go through the instance.
  return ConnectionManager::HasInstance() && ConnectionManager::GMNetworkManager().Connected() &&
         ConnectionManager::ClanNetworkManager().Connected() && ConnectionManager::SocialNetworkManager().Connected();
}

// The initializer runs once at program start, which makes both scenes known before they are first
// loaded. Each consists of one object with a GameStart, so a Partly and a Full restart both arrive
// at OnStart.
[[maybe_unused]] static const bool areDefined = [] {
  for (const char* name : {SceneNames::FirstLoadingPerfomance, SceneNames::FirstLoadingMain}) {
    Scenes::Define(name, [] { SceneObject::Create("GameStart").AddComponent<GameStart>(); });
  }
  return true;
}();
