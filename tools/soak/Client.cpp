#include "tools/soak/Client.h"

#include <sys/socket.h>
#include <unistd.h>

#include <set>

#include "engine/animation/ClipSet.h"
#include "engine/app/Program.h"
#include "engine/base/Errors.h"
#include "engine/base/TaskQueue.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/model/Model.h"
#include "engine/model/Script.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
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

ENGINE_DESCRIBE(ClientOptions) {
  is.Fields<&ClientOptions::server, &ClientOptions::folder, &ClientOptions::seed, &ClientOptions::pace,
            &ClientOptions::quitsNowAndThen>();
}

// Returns the scripts that no other script includes, because the included ones are incomplete on their own.
static std::vector<std::string> WholeScriptsIn(const std::string& folder) {
  std::set<std::string> words;
  const std::function<void(const std::vector<Script::Line>&)> take = [&](const std::vector<Script::Line>& lines) {
    for (const Script::Line& line : lines) {
      for (const std::string& word : line.words) words.insert(folder + word);
      take(line.block);
    }
  };
  std::vector<std::string> paths = Resources::FindAll(folder, ClassOf<Script>());
  for (const std::string& path : paths) take(Script::Load(path)->Lines());
  std::erase_if(paths, [&](const std::string& path) { return words.contains(path); });
  return paths;
}

int RunClient(std::vector<std::string> arguments, const std::function<void(const ClientOptions&)>& onStart) {
  const auto clientOptions = FromJson<ClientOptions>(arguments.back());
  App::Settings settings = GameIdentity(std::move(arguments));
  settings.dataFolder = clientOptions.folder;
  App::Start(std::move(settings));
  Launch::OpenDevice();

  Program::Options options{.scene = SceneNames::FirstLoadingPerfomance, .isHeadless = true};
  options.onStart = [&] {
    Launch::UseBackend(clientOptions.server);
    Launch::WakeManagers();
    FirstLoadingPerfomanceManager::UseDefaultAnswers();
    onStart(clientOptions);
  };
  return App::End(Program::Run(options));
}

void ReadForAllClients() {
  // Keeps the triangles of all maps in memory before the clients are forked. When a client loads a map, it finds them
  // here, and needs no memory of its own for them.
  static std::vector<std::unique_ptr<Mesh>> ofMaps;
  for (const std::string& path : WholeScriptsIn("Models/")) {
    const Model* const model = Model::Load(path);
    if (!model || !path.starts_with("Models/Maps/")) continue;
    for (const Model::Node& node : model->nodes) {
      for (const Model::Look& look : node.looks) ofMaps.emplace_back(new Mesh)->CopyTriangles(*look.mesh);
    }
  }
  for (const std::string& path : WholeScriptsIn("Animations/")) ClipSet::Load(path);
  constexpr std::string_view kTemplates = "templates/";
  for (const std::string& path : Resources::FindAll(kTemplates, ClassOf<TextAsset>())) {
    std::string text;
    if (Resources::ReadText(path, text) && text.starts_with('{')) Templates::Load(path.substr(kTemplates.size()));
  }
  Resources::LoadAll<Texture>("");
  // Create a stack trace now, because the first one loads the program's debug information: some 30 MB, which the copies
  // of this process then share.
  try {
    throw std::exception();
  } catch (const std::exception&) {
    SymbolisedStack(StackOfLastError());
  }
  TaskQueue::Shutdown();  // only a process with a single thread can be copied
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
