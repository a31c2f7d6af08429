/*
 * Plays through simulated input, deciding afresh in each frame. OnFrame first releases what the
 * last frame pressed, then either answers the top popup or lets Fight aim, walk and shoot. Nothing
 * is carried from frame to frame except the time of the next answer and the storage for the path.
 */
#include "tools/soak/AutoPlayer.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/ui/battle/popups/results/ShortResultPopups.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "tools/soak/Client.h"

using namespace engine;

namespace soak {

namespace {

// Returns null if no living enemy is left. The local player must exist, since distances are
// measured from him.
const IBattlePlayer* NearestEnemy(const BattleManager& battle) {
  const IBattlePlayer* nearest = nullptr;
  const auto distance = [&](const IBattlePlayer& player) {
    return Distance(player.WorldPosition(), battle.LocalPlayer()->WorldPosition());
  };
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    if (player->IsLocalPlayer() || player->IsDead() || !battle.GameMode().IsPlayerEnemyForLocalPlayer(*player))
      continue;
    if (!nearest || distance(*player) < distance(*nearest)) nearest = player.Get();
  }
  return nearest;
}

// Presses the button of the popup that lets the player continue: respawn, return to the battle, or close the results.
void PressContinue(PopupInfoV2& popup) {
  // Space stays down until Rest releases it in the next frame.
  if (IsRespawnPopup(popup.CurrentType())) {
    Devices::SimulateKey("space", true);
  } else if (auto* const prompt = dynamic_cast<PromptPopupV2*>(&popup)) {
    prompt->OnYesBtnClicked();
  } else if (dynamic_cast<BattleShortResultPopup*>(&popup)) {
    popup.Destroy();
  } else if (popup.CurrentType() != PopupType::EnterBattlePopup) {
    popup.OnCloseBtnClicked();
  }
}

}  // namespace

void AutoPlayer::Rest() {
  for (const char* key : {"w", "space"}) Devices::SimulateKey(key, false);
  Devices::SimulateMouseButton(MouseButton::Left, false);
}

void AutoPlayer::OnFrame() {
  Rest();
  constexpr double kReadingSeconds = 1;  // how long the player reads a popup before answering
  if (PopupInfoV2* const popup = TopPopup()) {
    // Without a popup, _nextAnswer moves on in each frame. If the last such frame was at 10.0
    // seconds, the popup is answered from 11.0 on, and a following popup one second after that.
    if (Time::RealSinceStart() < _nextAnswer) return;
    PressContinue(*popup);
  } else if (const BattleManager* const battle = ReadyBattle(); battle && battle->IsPlayed()) {
    Fight(*battle);
  }
  _nextAnswer = Time::RealSinceStart() + kReadingSeconds;
}

// Shoots at the nearest visible enemy, or walks towards him.
void AutoPlayer::Fight(const BattleManager& battle) {
  IFirstLookBattlePlayer& me = *battle.LocalPlayer();
  if (battle.RoomSettings().IsSpectator) return;
  const IBattlePlayer* const enemy = me.IsDead() ? nullptr : NearestEnemy(battle);
  if (!enemy) return;
  const Vec3 eye = me.Camera()->Owner().Position(), chest = enemy->WorldPosition() + Vec3{0, 1.25f, 0};
  // The ray ends at the chest, so a wall behind the enemy does not hide him.
  const bool isSeen =
      !Physics::Raycast({eye, (chest - eye).Normalized()}, Distance(eye, chest), 1 << LayersHelper::DEFAULT);
  Vec3 goal = chest;
  if (!isSeen && Navigation::CalculatePath(me.WorldPosition(), enemy->WorldPosition(), _way)) {
    // Skips corners within 0.4, which count as reached. Without a path or a further corner, he
    // heads straight for the enemy.
    const auto isAhead = [&](const Vec3& corner) { return Distance(corner, me.WorldPosition()) > 0.4f; };
    const auto next = std::ranges::find_if(_way.corners, isAhead);
    if (next != _way.corners.end()) goal = {next->x, eye.y, next->z};
  }
  me.SoldierController()->LookController()->Spawn(Quat::Look(goal - eye).EulerAngles());
  Devices::SimulateKey("w", !isSeen);
  // Fires in bursts: 20 frames pressed, then 10 released.
  Devices::SimulateMouseButton(MouseButton::Left, isSeen && Time::FrameCount() % 30 < 20);
}

}  // namespace soak
