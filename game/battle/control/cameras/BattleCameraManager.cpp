#include "game/battle/control/cameras/BattleCameraManager.h"

#include <algorithm>

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/UiRect.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/control/cameras/SmoothFollow.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/GameModeTypeUtils.h"

using namespace engine;

namespace {

constexpr float kFollowDistance = 4;     // metres
constexpr float kKillScreenSeconds = 3;  // how long a kill cam shows the fallen body

}  // namespace

BattleCameraManager::BattleCameraManager(Camera& activeCamera, IFirstLookBattlePlayer& localPlayer, GameModeType gm,
                                         const IBattlePlayersList& playersList, Component& globalRoutineHost)
    : _activeCamera(&activeCamera),
      _follower(activeCamera.GetComponent<SmoothFollow>()),
      _area{activeCamera.Owner().Position(), activeCamera.Owner().Rotation()},
      _localPlayer(&localPlayer),
      _gameModeType(gm),
      _playersList(&playersList),
      _globalRoutineHost(&globalRoutineHost) {
  if (!_follower) _follower = &activeCamera.Owner().AddComponent<SmoothFollow>();
  _follower->SetEnabled(true);
  using L = LayersHelper;
  activeCamera.cullingMask = L::Mask(L::DEFAULT, L::BROKEN_ITEM, L::IGNORE_MY_PHYSICS, L::IGNORE_PHYSICS,
                                     L::DROPPED_WEAPON, L::SHIELD_PIECE, L::LOCAL_PLAYER_WEAR, L::BATTLE_UNIT);
}

void BattleCameraManager::Clean() {
  _chosenPlayer = nullptr;
  _killCamProcessRoutine.Stop();
  _mvpRoutine.Stop();
}

AudioSource* BattleCameraManager::areaSource() const {
  return _activeCamera ? _activeCamera->GetComponent<AudioSource>() : nullptr;
}

void BattleCameraManager::Activate() {
  _chosenPlayer = nullptr;  // the caller selects what the camera shows next
  _activeCamera->Owner().SetActive(true);
}

void BattleCameraManager::Deactivate() {
  _chosenPlayer = nullptr;
  _killCamProcessRoutine.Stop();
  _activeCamera->Owner().SetActive(false);
}

void BattleCameraManager::AdjustToArea() {
  _killCamProcessRoutine.Stop();
  _follower->Abort();
  Activate();
  _activeCamera->Owner().SetPositionAndRotation(_area.Position, _area.Rotation);
}

void BattleCameraManager::AdjustToPlayer(SceneObject& target) {
  Activate();
  _follower->SetTarget(target, kFollowDistance);
}

void BattleCameraManager::AdjustToPlayerImmidiate(SceneObject& target) {
  Activate();
  _follower->SetTargetImmidiate(target, kFollowDistance);
}

void BattleCameraManager::SetTroughTarget(SceneObject& target) {
  _follower->SetTroughTarget(target, kFollowDistance);
}

// --- Watching players

bool BattleCameraManager::IsSpectating() const {
  return _localPlayer->IsDead();
}

void BattleCameraManager::UpdatePlayerCount() {
  _playersForSpectate.clear();
  if (!IsSpectating()) return;
  const bool seesAll = GameModeTypeUtils::IsAllAgainstAllMode(_gameModeType);
  const bool seesTeam = GameModeTypeUtils::IsTeamMode(_gameModeType);
  for (const Ref<IBattlePlayer>& player : _playersList->BattlePlayers()) {
    if (!player || player->IsDead()) continue;
    if (seesAll || (seesTeam && player->Team() == _localPlayer->Team())) _playersForSpectate.push_back(player);
  }
  OnPlayerCountUpdated();
  if (!_chosenPlayer) return;
  // The index of the chosen player may have changed. If he is dead or gone, show the player who now has his index.
  const auto chosen = std::ranges::find(_playersForSpectate, _chosenPlayer);
  if (chosen == _playersForSpectate.end()) return StepPlayer(0);
  _currentSpectatorCameraIndex = static_cast<int>(chosen - _playersForSpectate.begin());
}

// Whether the camera shows this player because he was chosen. False during a kill cam: it must continue even if the
// player whom it shows leaves the battle.
bool BattleCameraManager::IsSpectatingPlayer(const IBattlePlayer& player) const {
  return _chosenPlayer == &player;
}

void BattleCameraManager::StepPlayer(int step) {
  _killCamProcessRoutine.Stop();  // choosing a player by hand ends the kill cam
  std::erase(_playersForSpectate, nullptr);
  if (_playersForSpectate.empty()) return AdjustToArea();
  const int count = static_cast<int>(_playersForSpectate.size());
  _currentSpectatorCameraIndex = (_currentSpectatorCameraIndex + step + count) % count;
  AdjustToPlayer(_playersForSpectate[_currentSpectatorCameraIndex]->Body());
  _chosenPlayer = _playersForSpectate[_currentSpectatorCameraIndex];
}

IBattlePlayer* BattleCameraManager::GetTeammate() const {
  for (const Ref<IBattlePlayer>& player : _playersList->BattlePlayers()) {
    if (player && !player->IsLocalPlayer() && player->Team() == _localPlayer->Team() && !player->IsDead())
      return player.Get();
  }
  return nullptr;
}

// --- Kill cams

void BattleCameraManager::KillCamProcess(SceneObject& killer) {
  ShowFromBehindVictim(killer);
  StartKillCam({{Configuration::SpecCamKillerSwitchDelay, &killer}});
}

void BattleCameraManager::GameModeKillCamProcess(SceneObject& target) {
  ShowFromBehindVictim(target);
  StartKillCam({{Configuration::SpecCamKillerSwitchDelay, nullptr}});
}

void BattleCameraManager::KillCamAfterScreenProcess(SceneObject& killer) {
  SceneObject* const corpse = _localPlayer->DeathView();
  if (!corpse) return KillCamProcess(killer);
  ShowCorpse(*corpse);
  StartKillCam({{kKillScreenSeconds, &killer}});
}

void BattleCameraManager::BombKillCamAfterScreenProcess(SceneObject& killer) {
  SceneObject* const corpse = _localPlayer->DeathView();
  if (!corpse) return BombKillCamProcess(killer);
  ShowCorpse(*corpse);
  StartKillCam({{kKillScreenSeconds, &killer}, {Configuration::SpecCamKillerSwitchDelay, nullptr}});
}

void BattleCameraManager::ShowCorpse(SceneObject& corpse) {
  Activate();
  _follower->SetFallenTarget(corpse, kFollowDistance);
}

void BattleCameraManager::ShowFromBehindVictim(SceneObject& target) {
  AdjustToPlayerImmidiate(target);
  SetTroughTarget(_localPlayer->Body());
}

void BattleCameraManager::StartKillCam(std::vector<Cut> cuts) {
  _killCamProcessRoutine.Stop();
  _killCamProcessRoutine = _globalRoutineHost->StartRoutine(KillCam(std::move(cuts)));
}

Routine BattleCameraManager::KillCam(std::vector<Cut> cuts) {
  for (const Cut& cut : cuts) {
    co_await WaitSeconds(cut.afterSeconds);
    IBattlePlayer* const teammate = GetTeammate();
    // If the player has left, the body is inactive until another player gets it.
    const bool isThere = cut.target && cut.target->IsActive();
    AdjustToPlayer(isThere ? *cut.target : teammate ? teammate->Body() : _localPlayer->Body());
    if (isThere || !teammate) continue;
    _chosenPlayer = teammate;
    UpdatePlayerCount();  // stores the teammate's index, because NextPlayer and PrevPlayer start from it
  }
}

// --- The flight past the best players

void BattleCameraManager::StartMvpCameraMovement(MvpFlight flight) {
  Clean();
  _follower->Abort();
  _mvpRoutine = _globalRoutineHost->StartRoutine(FlyMvp(std::move(flight)));
}

Routine BattleCameraManager::FlyMvp(MvpFlight flight) {
  std::vector<Vec2> seen(flight.charactersPositions.size());
  // Passes the characters' current positions on the screen to the UI, which puts labels there.
  const auto tellPositions = [&] {
    for (size_t i = 0; i < seen.size() && flight.containerRect; ++i) {
      const Vec3 onScreen = _activeCamera->WorldToScreen(flight.charactersPositions[i]);
      seen[i] = flight.containerRect->ScreenToLocal({onScreen.x, onScreen.y});
    }
    flight.updateUiPositions(seen);
  };

  const float labelsStart = std::max(flight.time - 2, 1.0f);  // seconds
  for (float flown = 0; flown < flight.time; flown += Time::Delta()) {
    const float progress = flight.curve.Evaluate(flown / flight.time);
    _activeCamera->Owner().SetPositionAndRotation(Lerp(flight.start.Position, flight.destination.Position, progress),
                                                  Lerp(flight.start.Rotation, flight.destination.Rotation, progress));
    if (flown >= labelsStart) tellPositions();
    co_await NextFrame();
  }
  _activeCamera->Owner().SetPositionAndRotation(flight.destination.Position, flight.destination.Rotation);
  tellPositions();
}
