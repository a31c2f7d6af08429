#include "backend/Backend.h"
#include "engine/app/Program.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/device/Desktop.h"
#include "engine/device/Device.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "game/core/GameIdentity.h"
#include "game/debug/DebugConsole.h"
#include "game/debug/ListerensStatesDebugUI.h"
#include "game/debug/SocialConsole.h"
#include "game/net/web/Deployment.h"
#include "game/net/web/WebUrls.h"
#include "game/startup/GameStart.h"
#include "game/startup/SceneNames.h"

using namespace engine;

namespace {

void OpenSettings() {
  Preferences::Open(App::DataFolder() + "preferences.db");
  Credentials::Open(App::DataFolder() + "credentials.db");
  if (!Preferences::Has("Language")) Localisation::SetCurrentLanguage(Device().language);
}

// The game plays against servers of its own: on this machine, over its network.
void PlayAgainst(backend::Backend& servers) {
  const int port = servers.Listen(0);
  for (Deployment::Region& region : Deployment::Current().regions) {
    if (region.code == "DEV") region.url = Format("http://127.0.0.1:{0}/", port);
  }
  WebUrls::Instance().TryChangeRegion("DEV");
  FrameLoop::OnInput.Add(&servers, [&servers] { servers.Service(); });
}

}  // namespace

int main(int argc, char** argv) {
  ReportCrashes();
  Program::Options options{.scene = SceneNames::FirstLoadingPerfomance, .isWell = &GameStart::IsConnected};
  if (!Program::ReadCommandLine(argc, argv, options)) return 2;
  App::Start(GameIdentity({argv, argv + argc}));
  InstallDesktopServices();
  OpenSettings();
  backend::Backend servers(App::DataFolder() + "accounts.db");
  options.onStart = [&servers] {
    PlayAgainst(servers);
    SceneObject& tools = SceneObject::Create("DebugConsole");
    SceneObject::KeepAcrossScenes(tools);
    tools.AddComponent<DebugConsole>();
    tools.AddComponent<SocialConsole>();
    ListerensStatesDebugUI::Show();
  };
  return App::End(Program::Run(options));
}
