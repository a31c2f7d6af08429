/*
 * Runs the client without a window on a manual clock, against servers in the same process, and
 * gives the tools a way to enter, advance and leave battles. Time only moves when frames are
 * stepped, each with the same length, so waiting for something means running the game. The static
 * accessors look up the current battle anew on each call. The helpers at the end gather and print
 * the figures that the watchers measure.
 */
#include "tools/bots/HeadlessGame.h"

#include <cstdio>
#include <numeric>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/LocalNetwork.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/settings/MapList.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"

using namespace engine;

namespace {

BattleServerConnectionController& Connection() {
  return BattleServerConnectionController::Instance();
}

}  // namespace

HeadlessGame::HeadlessGame(int framesASecond, const char* accountsBeginning)
    : _frameSeconds(1.0f / static_cast<float>(framesASecond)) {
  Time::UseManualClock();
  Preferences::Open(":memory:");
  Credentials::Open(":memory:");
  Network::Install(std::make_unique<LocalNetwork>());
  _servers.accounts.beginning = accountsBeginning;
  _servers.ServeInProcess();
  // Leaves only the battle server with index 0 open, which is where `ServersFight` looks for the
  // room.
  for (int index = 1; index < 3; ++index) _servers.Battles(index).settings.isOpen = false;
  Settings().checksLevels = false;
  Settings().choosesEquipment = false;
  Settings().warmupMSec = 0;  // the end of a warm-up would reset the scores that are measured
  Settings().bots = BattleAIMode::MultiPlayerAI;
  FirstLoadingPerfomanceManager::UseDefaultAnswers();
  // The servers and settings above must be ready by now, because loading this scene starts the way
  // to the menu, and the wait below ends only when the client is online.
  CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
  Await("the menu", &ConnectionManager::IsOnline);
  Log::OnLine.Add(this, [this](const LogLine& line) {
    if (!Connection().Battle()) return;
    if (line.text.find("A foul") != std::string::npos) fouls.push_back(line.text);
    // Without its first letter, the word is found with a capital or a small N.
    const bool isComplaint = line.text.find("onsense") != std::string::npos;
    if (isComplaint || line.level == LogLevel::Error || line.level == LogLevel::Exception) errors.push_back(line.text);
  });
}

void HeadlessGame::Enter(GameModeType mode, std::string_view map, backend::SimulatedPlayer* other) {
  RoomConnectorsFactory::FastJoinRoom(mode, map);
  const MapPtr wanted = map.empty() ? nullptr : MapList::GetMap(map);
  // Without a map, the other player searches by mode alone.
  if (other) wanted ? other->Search(mode, 0, wanted->MapID) : other->Search(mode);
  Await("a battle with bots",
        [] { return Connection().Battle() && Connection().Battle()->IsPlayed() && !Bots().empty(); });
  if (other) Await("the other player", [=] { return other->GetState() == backend::SimulatedPlayer::State::InBattle; });
}

void HeadlessGame::Leave() {
  if (IsInBattle() && Battle().IsPlayed()) Connection().LeaveRoomByUser();
  // Also waits if the battle was already over and nobody had to ask to leave.
  Await(
      "the way out of the battle", [] { return !Connection().Battle() && !Connection().IsConnected(); }, 60);
  // The results may stay open, because no player closes them. Load the menu directly then.
  if (!FrameLoop::RunUntil(&CustomSceneManager::IsCurrentSceneIsMenu, 10))
    CustomSceneManager::LoadScene(SceneNames::Menu);
  Run(2);
}

bool HeadlessGame::IsInBattle() {
  return Connection().Battle() != nullptr;
}

// Only call this in a battle. The cast to a reference throws if the battle is not run by a
// `BattleManagerAI`.
BattleManagerAI& HeadlessGame::Battle() {
  return dynamic_cast<BattleManagerAI&>(*Ref(Connection().Battle()));
}

// Finds the server's side of the current battle by its room ID. `at` throws if the server no
// longer has the room.
backend::Fight& HeadlessGame::ServersFight() {
  return _servers.Battles(0).AllRooms().All().at(Battle().RoomSettings().RoomID)->GetFight();
}

void HeadlessGame::Step() const {
  FrameLoop::Step(_frameSeconds);
}

void HeadlessGame::Run(float seconds) const {
  FrameLoop::Run(seconds, _frameSeconds);
}

void HeadlessGame::Await(std::string_view what, const std::function<bool()>& isThere, float seconds) const {
  if (!FrameLoop::RunUntil(isThere, seconds, _frameSeconds))
    throw std::runtime_error(Format("Waited in vain for {0}", what));
}

// Rounds to the nearest index: with 11 values, 0.5 gives index 5 and 1 gives index 10. Callers
// read the result as a percentile, which requires `_values` to be in ascending order.
float Samples::At(float share) const {
  return _values.empty() ? 0 : _values[RoundToInt(share * static_cast<float>(_values.size() - 1))];
}

float Samples::Mean() const {
  // The divisor is at least 1, so the mean of no samples is 0.
  return std::accumulate(_values.begin(), _values.end(), 0.f) / static_cast<float>(std::max(Count(), 1));
}

bool PrintFigure(std::string_view what, std::string_view measured, std::string_view asked, bool holds) {
  std::printf("%-4s %-34s %-44s %s\n", holds ? "" : "MISS", std::string(what).c_str(), std::string(measured).c_str(),
              std::string(asked).c_str());
  std::fflush(stdout);
  return holds;
}

// Gives 0 if there is nothing to divide by, so a check for a minimum then fails and a check for a
// maximum holds.
float Percent(double part, double whole) {
  return whole > 0 ? static_cast<float>(100 * part / whole) : 0;
}
