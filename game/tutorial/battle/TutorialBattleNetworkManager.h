#pragma once

#include "game/battle/session/bridge/BattleNetworkManager.h"

namespace battle {
struct ActivateKillstreakRequest;
struct BattleUnitBlowRequest;
struct BattleUnitUtilizeRequest;
struct FinishKillstreakRequest;
struct LaunchGrenadeBattleUnitRequest;
struct LaunchKillstreakRequest;
struct ReloadWeaponRequest;
struct ShotRequest;
struct SpecialShotRequest;
struct ThrowGrenadeBattleUnitThrowTrajectoryRequest;
}  // namespace battle

// Replaces the battle server: creates the tutorial's battle with everything in it, and replies to the player's
// requests. Hits cause a fixed damage, and the steps of the tutorial decide when an enemy dies.
class TutorialBattleNetworkManager : public BattleNetworkManager {
 public:
  explicit TutorialBattleNetworkManager(GameGlobalRoutineHost& routineHost)
      : BattleNetworkManager(nullptr, routineHost) {}

  // Sets the complete state of the battle before it returns, so that the battle can begin.
  void RequestCurrentGameState() override;
  bool OperationRequest(battle::OperationCode code, const engine::Dictionary& data, battle::Delivery delivery) override;
  int GetServerTimestamp() const override;  // the device's time in milliseconds

 private:
  std::unique_ptr<BattleManager> CreateBattleManager(std::shared_ptr<const RoomSettingsResponse> room) override;

  void Answer(const battle::ShotRequest& request);
  void Answer(const battle::SpecialShotRequest& request);
  void Answer(const battle::ReloadWeaponRequest& request);
  void Answer(const battle::LaunchGrenadeBattleUnitRequest& request);
  void Answer(const battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest& request);
  void Answer(const battle::BattleUnitBlowRequest& request);
  void Answer(const battle::BattleUnitUtilizeRequest& request);
  void Answer(const battle::LaunchKillstreakRequest& request);
  void Answer(const battle::ActivateKillstreakRequest& request);
  void Answer(const battle::FinishKillstreakRequest& request);
  template <class Request>
  static void AnswerTo(TutorialBattleNetworkManager& server, const engine::Dictionary& data);

  ActorId Player() const;
  // Runs `answer` after this number of frames, so that the function that sent the request has returned by then.
  void After(int frames, std::function<void()> answer);
  int16_t NextUnitID() { return static_cast<int16_t>(++_battleUnitLastID); }

  int _battleUnitLastID = 0;
};
