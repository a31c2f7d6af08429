/*
 * Prepares a program before its first scene: it opens the player's stores, parses the shipped
 * configuration, and can point the game at another server. The functions keep no state of their
 * own; they write into shared objects that later code reads. A different server or identity must
 * therefore be chosen before the first request goes out.
 */
#include "game/startup/Launch.h"

#include "engine/base/Format.h"
#include "engine/device/App.h"
#include "engine/device/BugReports.h"
#include "engine/device/Desktop.h"
#include "engine/device/Device.h"
#include "engine/device/LocalNetwork.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "engine/text/Localisation.h"
#include "game/assets/audio/SoundManager.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/SimulatedDevice.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/startup/auth/AuthBase.h"

using namespace engine;

void Launch::OpenDevice() {
  InstallDesktopServices();
  BugReports::Install(std::make_unique<FolderBugReports>(App::DataFolder() + "reports"));
  Preferences::Open(App::DataFolder() + "preferences.db");
  Credentials::Open(App::DataFolder() + "credentials.db");
  CustomLanguageManager::FollowDevice();
}

void Launch::CheckInstallation() {
  // The parsed values are dropped; the parse only shows that a file is whole. `text` is new in
  // each round, so one file's content cannot stand in for the next. A bad "CRC/CRC" is reported as
  // assets/Config/CRC/CRC.json.
  for (const char* name :
       {"Battle", "CRC/CRC", "DesktopOptions", "GameConfig", "ItemRules", "LocCRC/LOC_CRC", "NewAccount", "rewards"}) {
    std::string text;
    Resources::ReadText(Format("Config/{0}", name), text);
    try {
      Json::ParseAuthored(text);
    } catch (const JsonError&) {
      throw std::runtime_error(
          Localisation::Translate("Errors/DamagedFile", {{"FILE", Format("assets/Config/{0}.json", name)}}));
    }
  }
}

void Launch::UseIdentityFor(const std::string& otherServer) {
  if (!Device().isUniqueIdKept) {
    throw std::runtime_error(Localisation::Translate("Errors/CannotStore", {{"FOLDER", App::DataFolder()}}));
  }
  AuthBase::SetOtherServer(otherServer);
}

void Launch::UseBackend(const std::string& hostAndPort) {
  for (Deployment::Region& region : Deployment::Current().regions) region.url = Format("http://{0}/", hostAndPort);
  Network::Install(std::make_unique<LocalNetwork>());
  // The choice waits for the base data, which holds TakesTestOrders. The early return skips
  // closing the store and removing the adverts.
  BaseData::Instance().OnBaseDataInited.Add([] {
    if (BaseData::Instance().TakesTestOrders) return DevelopmentStore::Open();
    DevelopmentStore::Close();
    SimulatedDevice::RemoveAdverts();
  });
}

void Launch::WakeManagers() {
  SoundManager::Instance().Init();  // needed for the click sound of the very first button
  CustomSceneManager::Instance();   // needed to handle the loading of the first scene
}
