#include "game/startup/steps/LoadSteps.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/Notifications.h"
#include "engine/json/Json.h"
#include "game/assets/AssetManager.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/config/Settings.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/ADSManager.h"
#include "game/platform/Analytic.h"
#include "game/platform/AppsFlyerWrapper.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/StatisticManager.h"
#include "game/progression/achievements/AchievementHelper.h"
#include "game/progression/achievements/LeaderboardsHelper.h"
#include "game/progression/ladders/DailyBestUser.h"
#include "game/records/InventoryRecords.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/FriendsTempDateManager.h"
#include "game/social/LocalUserClan.h"
#include "game/startup/Auth.h"
#include "game/startup/services/FacebookWrapper.h"
#include "game/startup/services/FirebaseAppWrapper.h"
#include "game/startup/services/PushNotificationsWrapper.h"
#include "game/startup/steps/CheckInternetLoadManager.h"
#include "game/startup/steps/Documents.h"
#include "game/startup/steps/NetworkTypeCheckerLoadManager.h"
#include "game/startup/steps/UserCheckRegionLoadManager.h"
#include "game/startup/texts/LocDataManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/UpdateGamePopupV2.h"

using namespace engine;

namespace {

using Kind = LoadManagerType;

// --- types of steps

template <LoadManagerType kType>
struct Step : BaseLoadManager {
  Step() : BaseLoadManager(kType) {}
};

// A step that is complete when its function returns.
template <LoadManagerType kType, void (*kCall)()>
struct CallStep : Step<kType> {
  void Run() override {
    kCall();
    this->Complete();
  }
};

// A step that sends a request to the web server, and is complete when the reply has been processed.
template <LoadManagerType kType, UrlType kUrl, void (*kTake)(const std::string&)>
struct WebStep : Step<kType> {
  void Run() override { this->Request(WebUrls::GetUrl(kUrl), kTake); }
};

// A step that updates a cache of documents.
template <class Cache>
struct CacheStep : Step<LoadManagerType::DataManager> {
  void Run() override {
    Cache::Instance().Init({this, [this] { Complete(); }}, {this, [this](const std::string& error) { Error(error); }});
  }
};

// A step that reads cached documents. It fails at the first error, because repeating it with a damaged document would
// not help.
template <LoadManagerType kType, void (*kHandOut)()>
struct DocumentStep : Step<kType> {
  void Run() override {
    try {
      kHandOut();
    } catch (const std::exception& error) {
      return this->Fail(error.what());
    }
    this->Complete();
  }
};

// --- the steps

void StartSocialNetwork() {
  FacebookWrapper::Instance().Init();
}
struct FacebookLoadManager : CallStep<Kind::Facebook, StartSocialNetwork> {};

struct AuthLoadManager : Step<Kind::Auth> {
  void Run() override {
    Auth::OnValid.Add(this, &AuthLoadManager::OnValidAuth);
    Auth::OnError.Add(this, &AuthLoadManager::OnAuthError);
    Auth::Check();
  }
  void StopListening() {
    Auth::OnValid.RemoveReceiver(*this);
    Auth::OnError.RemoveReceiver(*this);
  }
  void OnValidAuth() {
    StopListening();
    Complete();
  }
  void OnAuthError(ErrorInfo::CODE code) {
    StopListening();
    if (code == ErrorInfo::CODE::USER_NOT_FOUND) return ShowAccountDeleted();
    if (code == ErrorInfo::CODE::NEED_UPDATE) {
      PopupManagerV2::Instance().Show<UpdateGamePopupV2>();  // stays open, because this version cannot be played
      return Analytic::NeedUpdateGame(App::Version());
    }
    Log::Error("OnAuthError  errorObj   {0}", code);
    Error(ToText(code));
  }
  void ShowAccountDeleted() {
    InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>();
    if (!popup) return Fail(USER_DELETED_ERROR);
    popup->FillWithLocalization("ErrorsInfoTitles/USER_NOT_FOUND", "ErrorsInfoDescr/USER_NOT_FOUND");
    popup->AddDestroyEventListener(this, [this](const std::string&, const std::any&) { Fail(USER_DELETED_ERROR); });
  }
};

void StartAttribution() {
  AppsFlyerWrapper::StartSDK(Configuration::EnableGDPR());
}
struct AppsFlyerLoadManager : CallStep<Kind::AppsFlyer, StartAttribution> {};

struct DataLoadManager : CacheStep<DataManager> {};
struct BaseJsonLoadManager : DocumentStep<Kind::BaseJson, ReadBaseDocuments> {};

// Starts the services for analytics and push messages. The game also starts without them.
struct FirebaseLoadManager : Step<Kind::Firebase> {
  void Run() override {
    FirebaseAppWrapper& services = FirebaseAppWrapper::Instance();
    // After a restart of the game, the services may be ready already.
    if (services.IsReady() && Configuration::EnableFirebase) return OnDone(true);
    try {
      services.Init({this, &FirebaseLoadManager::OnDone});
    } catch (const std::exception& error) {
      Log::Exception("FirebaseLoadManager", error);
      OnDone(false);
    }
  }
  void OnDone(bool success) {
    Configuration::EnableFirebaseAnalytic = success;
    const bool isNew = !PushNotificationsWrapper::HasInstance();
    if (success && isNew && PushMessages::IsAvailable()) PushNotificationsWrapper::Instance().Init();
    Complete();
  }
};

void InitSettings() {
  Settings::Instance().Init();
}
struct SettingsLoadManager : CallStep<Kind::Settings, InitSettings> {};

void TakeProfile(const std::string& reply) {
  LocalUser::Init(reply);
  Auth::SetTime2Delete(LocalUser::Time2Delete());
}
struct LocalUserLoadManager : WebStep<Kind::LocalUser, UrlType::USER_INFO_EXTENDED_URL, TakeProfile> {};

void TakeBaseData(const std::string& reply) {
  BaseData::Instance().Take(FromJson<JSON_BaseData>(reply));
}
struct BaseDataLoadManager : WebStep<Kind::BaseData, UrlType::BASE_DATA_URL, TakeBaseData> {};

struct ShopLoadManager : DocumentStep<Kind::Shop, ReadShopDocuments> {};
struct BankLoadManager : DocumentStep<Kind::Bank, ReadBankDocuments> {};

void TakeInventory(const std::string& reply) {
  Inventory::Instance().Init(FromJson<JSON_Inventory>(reply));
}
struct InventoryLoadManager : WebStep<Kind::Inventory, UrlType::USER_INVENTORY, TakeInventory> {};

// The profile has only the id of the player's clan. If the details cannot be loaded, the game starts without the clan.
struct ClanLoadManager : Step<Kind::Clan> {
  void Run() override {
    if (!LocalUserClan::Clan()) return OnClanInfo(nullptr);
    ClansAjaxManager::Instance().GetClanInfo(LocalUserClan::Clan()->ClanID, {this, &ClanLoadManager::OnClanInfo});
  }
  void OnClanInfo(std::shared_ptr<ClanExtended> clan) {
    if (clan) {
      LocalUserClan::SetClan(std::move(clan), false);
    } else {
      LocalUserClan::RemoveClan(false);
    }
    Complete();
  }
};

void LoadPlatformAchievements() {
  AchievementHelper::Instance().LoadAchievements();
}
struct AchievementLoadManager : CallStep<Kind::Achievement, LoadPlatformAchievements> {};

void InitPools() {
  PoolWrapper::Instance().Init();
}
struct PoolLoadManager : CallStep<Kind::Pool, InitPools> {};

struct AssetLoadManager : Step<Kind::AssetManager> {
  void Run() override {
    AssetManager::Instance().OnInit.RemoveReceiver(*this);
    AssetManager::Instance().OnInit.Add(this, &AssetLoadManager::OnInitAssetManager);
    AssetManager::Instance().Init();
  }
  void OnInitAssetManager() {
    AssetManager::Instance().OnInit.RemoveReceiver(*this);
    Complete();
  }
};

struct LocDataLoadManager : CacheStep<LocDataManager> {};

void InitLastManagers() {
  FriendsTempDateManager::Instance().RestoreData();
  StatisticManager::Instance().Init();
  LeaderboardsHelper::Init();
  DurationManager::Instance().Init();
  DailyBestUser::Instance().Init();
}
struct EndDataLoadManager : CallStep<Kind::EndData, InitLastManagers> {};

struct AdsLoadManager : CallStep<Kind::AdsManager, ADSManager::Initialize> {};

template <class... Steps>
std::vector<std::unique_ptr<BaseLoadManager>> Make() {
  std::vector<std::unique_ptr<BaseLoadManager>> steps;
  (steps.emplace_back(new Steps), ...);
  return steps;
}

}  // namespace

std::vector<std::unique_ptr<BaseLoadManager>> MakeLoadSteps() {
  return Make<CheckInternetLoadManager,       // waits for a network
              UserCheckRegionLoadManager,     // selects the web server
              FacebookLoadManager,            // starts the social network's login
              AuthLoadManager,                // logs in, or registers
              AppsFlyerLoadManager,           // starts the attribution service
              NetworkTypeCheckerLoadManager,  // finds out how the realtime servers can be reached
              DataLoadManager,                // downloads the static documents that have changed
              BaseJsonLoadManager,            // reads most of the static documents
              FirebaseLoadManager,            // analytics, if the settings allow it
              SettingsLoadManager,            // configuration files among the assets
              LocalUserLoadManager,           // the profile
              BaseDataLoadManager,            // bought packs, achievements, abilities
              ShopLoadManager,                // the catalogue of items
              BankLoadManager,                // the offers for real money
              InventoryLoadManager,           // the player's items, and the web server's clock
              ClanLoadManager,                // the player's clan
              AchievementLoadManager,         // the platform's achievements
              PoolLoadManager,                // object pools
              AssetLoadManager,               // asset loaders
              LocDataLoadManager,             // downloads updated texts
              EndDataLoadManager,             // statistics and countdowns
              AdsLoadManager>();
}
