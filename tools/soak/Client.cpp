#include "tools/soak/Client.h"

#include <sys/socket.h>
#include <unistd.h>

#include "engine/app/Program.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/scene/Scenes.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/GameIdentity.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/startup/Launch.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace soak {

ENGINE_DESCRIBE(Part) {
  is.Fields<&Part::server, &Part::folder, &Part::seed, &Part::pace, &Part::isRestless>();
}

int RunClient(std::vector<std::string> arguments, const std::function<void(const Part&)>& onStart) {
  const auto part = FromJson<Part>(arguments.back());
  App::Settings settings = GameIdentity(std::move(arguments));
  settings.dataFolder = part.folder;
  App::Start(std::move(settings));
  Launch::OpenDevice();

  Program::Options options{.scene = SceneNames::FirstLoadingPerfomance, .isHeadless = true};
  options.onStart = [&] {
    Launch::PlayAgainst(part.server);
    Launch::WakeManagers();
    FirstLoadingPerfomanceManager::AnswerUnattended();
    onStart(part);
  };
  return App::End(Program::Run(options));
}

void Say(std::string_view word, std::string_view rest) {
  std::string line = Format("{0} {1}", word, rest);
  std::ranges::replace(line, '\n', ' ');
  line += '\n';
  send(STDIN_FILENO, line.data(), line.size(), MSG_NOSIGNAL);
}

PopupInfoV2* TopPopup() {
  return PopupManagerV2::HasInstance() ? PopupManagerV2::Instance().TopPopup() : nullptr;
}

bool IsInLobby() {
  return CustomSceneManager::IsCurrentSceneIsMenu() && !TopPopup();
}

const BattleManager* ReadyBattle() {
  if (!BattleServerConnectionController::HasInstance()) return nullptr;
  const BattleManager* const battle = BattleServerConnectionController::Instance().Battle();
  return battle && battle->IsInit() ? battle : nullptr;
}

std::string Place() {
  if (IsInLobby()) return "lobby";
  return Format("{0} {1}", Scenes::Active().name, TopPopup() ? TopPopup()->TypeName() : "");
}

}  // namespace soak
