#include "game/startup/GameStart.h"

#include "engine/json/Json.h"
#include "engine/scene/Scenes.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/config/Settings.h"
#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/social/SocialNetworkManager.h"
#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/platform/NetworkTypeCheckerHelper.h"
#include "game/profile/DataManager.h"
#include "game/profile/JsonRecords.h"
#include "game/profile/LocalUser.h"
#include "game/rooms/MapList.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/startup/Auth.h"
#include "game/startup/CustomSceneManager.h"
#include "game/startup/SceneNames.h"
#include "game/ui/kit/GameErrorPopupV2.h"
#include "game/ui/kit/PopupManagerV2.h"

using namespace engine;

void GameStart::OnStart() {
  OptionBase::EnsureLoaded();
  Settings::Instance().Init();
  Configuration::Update(FromJson<JSON_SETTING>(DataManager::Instance().GetData(CRCType::SETTING)));
  MapList::Instance().InitBaseList(FromJson<JSON_MAPS>(DataManager::Instance().GetData(CRCType::MAP)));
  Auth::OnValid.Add(this, &GameStart::OnSignedIn);
  Auth::OnError.Add(this, &GameStart::OnSignInFailed);
  Auth::Check();
}

void GameStart::OnSignedIn() {
  NetworkTypeCheckerHelper::Instance().Refresh();
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INFO_EXTENDED_URL));
  request->OnComplete.Add(this, [](const std::string& profile, AjaxRequest&) {
    LocalUser::Init(profile);
    LoadClan();
  });
  Ajax::Request(request);
}

void GameStart::LoadClan() {
  const auto openMenu = [] { CustomSceneManager::LoadScene(SceneNames::Menu); };
  if (!LocalUser::Clan()) return openMenu();
  ClansAjaxManager::Instance().GetClanInfo(LocalUser::Clan()->ClanID, [=](std::shared_ptr<ClanExtended> clan) {
    if (clan) {
      LocalUser::SetClan(std::move(clan), false);
    } else {
      LocalUser::RemoveClan(false);
    }
    openMenu();
  });
}

void GameStart::OnSignInFailed(ErrorInfo::CODE code) {
  GameErrorPopupV2* popup = PopupManagerV2::Instance().ShowErrorPopup();
  if (!popup) return;
  const std::string term = ErrorInfoHelper::GetLocalizationTerm(static_cast<int>(code));
  popup->FillWithLocalization("ErrorsInfoTitles/" + term, "ErrorsInfoDescr/" + term, "ErrorsInfoMainButton/" + term,
                              false);
}

bool GameStart::IsConnected() {
  return ConnectionManager::HasInstance() && ConnectionManager::GMNetworkManager().Connected() &&
         ConnectionManager::ClanNetworkManager().Connected() && ConnectionManager::SocialNetworkManager().Connected();
}

[[maybe_unused]] static const bool areDefined = [] {
  for (const char* name : {SceneNames::FirstLoadingPerfomance, SceneNames::FirstLoadingMain}) {
    Scenes::Define(name, [] { SceneObject::Create("GameStart").AddComponent<GameStart>(); });
  }
  return true;
}();
