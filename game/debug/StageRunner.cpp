#include "game/debug/StageRunner.h"

#include <algorithm>

#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Text.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/debug/TutorialAutoPlayer.h"
#include "game/net/protocol/WebUrls.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingMainManagerV2.h"
#include "game/startup/steps/MainLoadManager.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/StartTutorialPromptPopupV2.h"

using namespace engine;

namespace {

struct Stage {
  std::string_view name;
  bool (*isReached)();
  // Called at the previous stage. Does what a player would do to reach this stage, such as searching for a battle. Null
  // if the game reaches this stage without a player.
  void (*actAtPreviousStage)(GameModeType mode, const std::string& map) = nullptr;
};

// Seconds until the timeout if no new step or stage is reached. A longer frame counts as kMaxFrameSeconds, because the
// game is busy while it loads a map.
constexpr double kTimeoutSeconds = 20, kMaxFrameSeconds = 0.1;

bool IsLobbyShown() {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  return windows && windows->ActiveWindow() && GlobalUIFaderV2::Instance().Value() == 0;
}

BattleManager* RunningBattle() {
  return BattleServerConnectionController::Instance().Battle();
}

bool IsInRoom() {
  return RunningBattle() && RunningBattle()->IsInit();
}

// Whether the player has spawned, the screen is visible, and the weapon is ready.
bool HasSpawned() {
  if (!IsInRoom()) return false;
  const IFirstLookBattlePlayer& player = *RunningBattle()->LocalPlayer();
  const BattleWeapon* const weapon = player.IsDead() ? nullptr : player.WeaponController()->CurrentWeapon();
  return weapon && !weapon->IsChanging() && GlobalUIFaderV2::Instance().Value() == 0;
}

// Whether the player is in the battle tutorial, and the screen is visible.
bool IsInTraining() {
  return TutorialFlow::IsTutorialActive && !CustomSceneManager::IsCurrentSceneIsMenu() &&
         GlobalUIFaderV2::Instance().Value() == 0;
}

constexpr Stage kStages[] = {
    {"menu", &CustomSceneManager::IsCurrentSceneIsMenu},
    {"online", &ConnectionManager::IsOnline},
    {"lobby", &IsLobbyShown},
    {"room", &IsInRoom,
     [](GameModeType mode, const std::string& map) { RoomConnectorsFactory::FastJoinRoom(mode, map); }},
    {"spawn", &HasSpawned, [](GameModeType, const std::string&) { RunningBattle()->GameMode().SendSpawnRequest(); }},
    // The tutorial begins before the menu. So if the goal is one of its stages, all stages above are skipped.
    {"tutorial", &IsInTraining},
    {"trained", &IsInRoom, [](GameModeType, const std::string&) { TutorialAutoPlayer::Begin(); }},
};

size_t IndexOf(std::string_view name) {
  return std::ranges::find(kStages, name, &Stage::name) - kStages;
}

// Returns the text of an error that the player would have to read and answer. Before the menu, any popup counts. Empty
// if there is none.
std::string Obstacle() {
  if (MainLoadManager::HasInstance() &&
      MainLoadManager::Instance().FailuresInARow() >= FirstLoadingMainManagerV2::kFailuresBeforeError) {
    return MainLoadManager::Instance().LastFailure();
  }
  if (!PopupManagerV2::HasInstance()) return {};
  const PopupManagerV2& popups = PopupManagerV2::Instance();
  PopupInfoV2* popup = popups.GetCurrentPopup(PopupPriority::Critical);
  const bool isAnswered = CustomSceneManager::IsNeedCheckBackButton() || TutorialAutoPlayer::Instance();
  if (!popup && !isAnswered) popup = popups.GetCurrentPopup(PopupPriority::Low);
  if (!popup) return {};
  if (auto* const question = dynamic_cast<StartTutorialPromptPopupV2*>(popup)) {
    question->OnStartTutorialBtnClicked();
    return {};
  }
  std::string words = popup->TypeName();
  for (const Text* text : popup->Owner().GetComponentsInChildren<Text>()) words += " | " + text->GetText();
  return words;
}

}  // namespace

std::string StageRunner::Names() {
  std::string names;
  for (const Stage& stage : kStages) names += Format(names.empty() ? "{0}" : "|{0}", stage.name);
  return names;
}

bool StageRunner::IsStage(std::string_view name) {
  return IndexOf(name) < std::size(kStages);
}

std::optional<GameModeType> StageRunner::FindMode(std::string_view name) {
  const auto mode = ParseEnum<GameModeType>(ToUpper(name));
  const bool hasRooms = mode && *mode != GameModeType::TUTORIAL && GameModeFactory::Has(*mode);
  return hasRooms ? mode : std::nullopt;
}

StageRunner::StageRunner(std::string_view goal, GameModeType mode, std::string_view map)
    : _goal(IndexOf(goal)), _mode(mode), _map(map), _lastFrame(Time::RealSinceStart()) {
  if (const size_t training = IndexOf("tutorial"); _goal >= training) {
    _next = training;
    FirstLoadingMainManagerV2::OffersTutorial = true;
  }
  MainLoadManager::OnStepCompleted.Add(
      this, [this](const BaseLoadManager& step, double seconds) { Note("  " + step.ToString(), seconds); });
}

void StageRunner::Note(std::string_view what, double seconds) {
  _times += Format("{0,-34}{1,8:F1} ms\n", what, seconds * 1000);
  _last = Trim(what);
  _waitedSeconds = 0;
}

Program::Progress StageRunner::Advance() {
  const double now = Time::RealSinceStart();
  _waitedSeconds += std::min(now - std::exchange(_lastFrame, now), kMaxFrameSeconds);
  while (kStages[_next].isReached()) {
    Note(kStages[_next].name, now - std::exchange(_stageBegan, now));
    if (_next++ == _goal) return Program::Progress::Reached;
    if (kStages[_next].actAtPreviousStage) kStages[_next].actAtPreviousStage(_mode, _map);
  }
  if (TutorialAutoPlayer::Instance() && _tutorialStep != TutorialAutoPlayer::StepName()) {
    if (!_tutorialStep.empty()) Note("  " + _tutorialStep, now - _tutorialStepBegan);
    _tutorialStep = TutorialAutoPlayer::StepName();
    _tutorialStepBegan = now;
  }
  _failure = Obstacle();
  if (_failure.empty() && _waitedSeconds > kTimeoutSeconds) {
    const BaseLoadManager* const step = MainLoadManager::Instance().RunningStep();
    _failure = step ? Format("{1} has waited {0} seconds for {2}", kTimeoutSeconds, *step, WebUrls::Instance().URL())
                    : Format("nothing has happened for {0} seconds since {1}", kTimeoutSeconds, _last);
  }
  return _failure.empty() ? Program::Progress::OnTheWay : Program::Progress::Failed;
}

void StageRunner::AdvanceForPlayer() {
  FrameLoop::OnInput.Add(_playerSubscriptions, [this] {
    if (Advance() != Program::Progress::OnTheWay) _playerSubscriptions.End();
  });
}

bool StageRunner::HasReached(std::string_view stage) const {
  return _next > IndexOf(stage);
}

std::string StageRunner::Failure() const {
  if (_next > _goal) return {};
  std::string line = Format("Stage {0} not reached: {1}", kStages[_next].name,
                            _failure.empty() ? "the game ended after " + _last : _failure);
  std::ranges::replace(line, '\n', ' ');
  return line;
}
