#include "game/startup/Launch.h"

#include "engine/base/Format.h"
#include "engine/device/App.h"
#include "engine/device/BugReports.h"
#include "engine/device/Desktop.h"
#include "engine/device/LocalNetwork.h"
#include "engine/storage/Preferences.h"
#include "game/assets/audio/SoundManager.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/net/protocol/Deployment.h"

using namespace engine;

void Launch::OpenDevice() {
  InstallDesktopServices();
  BugReports::Install(std::make_unique<FolderBugReports>(App::DataFolder() + "reports"));
  Preferences::Open(App::DataFolder() + "preferences.db");
  Credentials::Open(App::DataFolder() + "credentials.db");
  CustomLanguageManager::FollowDevice();
}

void Launch::PlayAgainst(const std::string& hostAndPort) {
  for (Deployment::Region& region : Deployment::Current().regions) region.url = Format("http://{0}/", hostAndPort);
  Network::Install(std::make_unique<LocalNetwork>());
}

void Launch::WakeManagers() {
  SoundManager::Instance().Init();  // the very first button clicks, too
  CustomSceneManager::Instance();   // to see the first scene load, too
}
