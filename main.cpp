#include <cstdio>
#include <optional>
#include <ranges>

#include "backend/Backend.h"
#include "backend/battle/BattleProcess.h"
#include "backend/simulation/SimulatedCrowd.h"
#include "engine/app/Program.h"
#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/debug/Console.h"
#include "engine/device/App.h"
#include "engine/device/Device.h"
#include "engine/device/SystemDialogs.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Hex.h"
#include "engine/text/Localisation.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/GameIdentity.h"
#include "game/core/SceneNames.h"
#include "game/core/services/NativeController.h"
#include "game/debug/BattleConsole.h"
#include "game/debug/DebugConsole.h"
#include "game/debug/ProfileConsole.h"
#include "game/debug/SocialConsole.h"
#include "game/debug/StageRunner.h"
#include "game/input/cursor/CursorControllerManager.h"
#include "game/input/hud/EnhancedTouchController.h"
#include "game/platform/SimulatedDevice.h"
#include "game/startup/Auth.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/Launch.h"
#include "game/startup/auth/AuthBase.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"

using namespace engine;

namespace {

std::string AccountsFile() {
  return App::DataFolder() + "accounts.db";
}

// Throws if the player's account cannot be read, and warns players whose account is missing or damaged.
void CheckOwnAccount(const backend::Accounts& accounts) {
  if (!accounts.Problem().empty()) {
    // On a full disk, names the cause. Otherwise the player might take the file for damaged, and delete it.
    constexpr int64_t kNeededBytes = 1 << 20;
    const bool isDiskFull = NativeController::GetFreeSpaceSize() < kNeededBytes;
    throw std::runtime_error(isDiskFull ? Localisation::Translate("Errors/CannotStore", {{"FOLDER", App::DataFolder()}})
                                        : accounts.Problem());
  }
  const std::string record = accounts.UnreadableRecordOf(Device().uniqueId + Device().uniqueId);
  if (!record.empty()) {
    throw std::runtime_error(
        Localisation::Translate("Errors/AccountUnreadable", {{"RECORD", record}, {"FILE", AccountsFile()}}));
  }
  const bool isMissing = accounts.AreNew() && AuthBase::WasRegistered();
  if (!accounts.WasSetAside() && !isMissing) return;
  const std::string words =
      accounts.WasSetAside()
          ? Localisation::Translate("Errors/AccountsSetAside", {{"FILE", AccountsFile() + ".damaged"}})
          : Localisation::Translate("Errors/AccountsMissing", {{"FILE", AccountsFile()}});
  Log::Warning("{0}", words);
  if (Renderer::IsOpen()) NativePopups::Get().ShowMessage(App::Name(), words, "OK", {});
  Auth::Clear();  // forget the lost account, otherwise the login would report the loss again
}

// Lets this device open the only account in the file. The player may have copied just this file from another computer,
// and then neither the device's id nor its registration leads to the account.
void AdoptOnlyAccount(backend::Accounts& accounts) {
  const std::string device = Device().uniqueId + Device().uniqueId;
  const std::vector<const backend::Account*> all = accounts.All();
  // An account that is linked to a platform is opened from there.
  if (all.size() != 1 || !all.front()->links.empty() || accounts.FindByDevice(device)) return;
  backend::Account& own = *accounts.Find(all.front()->Id());
  own.device = Sha256Hex(device);
  accounts.Store(own);
}

// Starts the game's own servers in this process, and returns the address of their web server.
std::string Open(backend::Backend& servers) {
  CheckOwnAccount(servers.accounts);
  AdoptOnlyAccount(servers.accounts);
  servers.hasTestStore = true;
  FrameLoop::OnInput.Add(&servers, [&servers] { servers.Service(); });
  const int port = servers.Listen(0, {.battleProcess = {backend::BattleProcess::kOption},
                                      .checksLevels = false,
                                      .hasBots = true,
                                      .isSinglePlayer = true});
  if (port == 0) throw std::runtime_error("The game's own servers cannot be started");
  // The rooms of the last run no longer exist.
  BattleServerConnectionController::CleanLastDisconnectedRoomData();
  return Format("127.0.0.1:{0}", port);
}

// Whether the text can be an address such as "10.0.0.5:8080". A whole URL, as in the log of backend_server, cannot: the
// game would never reach it, and would look for the player's account under a wrong name.
bool IsServerAddress(std::string_view text) {
  return text.find_first_of("/ ") == text.npos;
}

bool HasPort(std::string_view address) {
  const size_t colon = address.rfind(':');
  return colon != address.npos && ParseNumber<uint16_t>(address.substr(colon + 1)).value_or(0) > 0;
}

void AddTestersTools() {
  SceneObject& tools = SceneObject::Create("DebugConsole");
  SceneObject::KeepAcrossScenes(tools);
  tools.AddComponent<DebugConsole>();
  tools.AddComponent<ProfileConsole>();
  tools.AddComponent<SocialConsole>();
  tools.AddComponent<BattleConsole>();
}

void Report(const StageRunner& runner) {
  std::fputs(runner.Times().c_str(), stdout);
  std::fflush(stdout);
  if (const std::string failure = runner.Failure(); !failure.empty()) std::fprintf(stderr, "%s\n", failure.c_str());
}

}  // namespace

int main(int argc, char** argv) {
  ReportCrashes();
  if (backend::BattleProcess::IsRequested(argc, argv)) return backend::BattleProcess::Run();
  std::string until, modeName, map, server, accountAt, device, firstLines;
  Program::Options options{.scene = SceneNames::FirstLoadingPerfomance, .icon = "GameEmblem"};
  options.gameOptions = {
      {"--until", StageRunner::Names(), &until, &StageRunner::IsStage},
      {"--mode", "NAME", &modeName, [](std::string_view name) { return StageRunner::FindMode(name).has_value(); }},
      {"--map", "NAME", &map},
      {"--server", "HOST:PORT", &server, &IsServerAddress},
      // an earlier address of that server, where the player has his account
      {"--account-at", "HOST:PORT", &accountAt, &IsServerAddress},
      {"--device", "FILE", &device},
      {"--first", "LINES", &firstLines}};  // "A = 1; B = 2": console lines that run first
  if (const std::optional<int> exitCode = Program::ReadCommandLine(argc, argv, options)) return *exitCode;
  for (const std::string& address : {server, accountAt}) {
    if (address.empty() || HasPort(address)) continue;
    std::fprintf(stderr, "%s has no port. Add the one of the server, which is usually 8080: %s:8080\n", address.c_str(),
                 address.substr(0, address.rfind(':')).c_str());
    return 2;
  }
  App::Start(GameIdentity({argv, argv + argc}));
  Launch::OpenDevice();

  std::optional<backend::Backend> servers;
  std::optional<backend::SimulatedCrowd> crowd;
  std::optional<StageRunner> runner;
  options.onStart = [&] {
    Launch::CheckInstallation();
    const bool isLed = !until.empty() || !modeName.empty(), isUnattended = options.isHeadless || isLed;
    if (!device.empty()) SimulatedDevice::Install(device, !isUnattended);
    if (!server.empty()) {
      Launch::UseIdentityFor(accountAt.empty() ? server : accountAt);
    } else {
      server = Open(servers.emplace(AccountsFile()));
      crowd.emplace(*servers, Format("http://{0}/", server), 0);  // no simulated players at first; testers can add some
    }
    Launch::UseBackend(server);
    AddTestersTools();
    for (const auto line : std::views::split(firstLines, std::string_view("; "))) {
      const std::string words(line.begin(), line.end());
      if (!Console::Run(words)) throw std::runtime_error(Format("The console does not know \"{0}\"", words));
    }
    CursorControllerManager::Instance();
    EnhancedTouchController::Instance();
    Launch::WakeManagers();
    if (isUnattended) FirstLoadingPerfomanceManager::UseDefaultAnswers();
    const GameModeType mode = StageRunner::FindMode(modeName).value_or(GameModeType::TEAM_DEATHMATCH);
    if (isLed) runner.emplace(until.empty() ? "room" : until, mode, map);
    if (isLed && until.empty()) runner->AdvanceForPlayer();
  };
  options.isStateValid = &ConnectionManager::IsOnline;
  if (!until.empty()) options.until = [&] { return runner->Advance(); };

  const int exitCode = Program::Run(options);
  if (runner) Report(*runner);
  // A player who has been in the menu returns to it after a restart, for example after a day's sleep.
  if (runner && until.empty() && runner->HasReached("menu")) App::RemoveRestartOption("--mode");
  crowd.reset();
  servers.reset();  // a restarted process needs their files and ports
  return App::End(exitCode);
}
