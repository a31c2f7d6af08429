/*
 * Holds the decoded answers about grenades, battle units and killstreaks. After a refusal,
 * DecodeResponse fills only the fields of the Refusal type; a record that names itself there still
 * tells its slot or unit, while the others keep their defaults. OnRefused is not virtual:
 * DecodeResponse calls it on the concrete record, so a version declared here hides the one in
 * ActionResponse.
 */
#pragma once

#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/responses/ActionResponse.h"

// The responses to a fighter's actions with grenades, killstreaks and battle units.
namespace battle {

struct LaunchGrenadeBattleUnitResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::LaunchGrenadeBattleUnit;
  using Refusal = LaunchGrenadeBattleUnitResponse;
  // Its key is required in a refusal too, because Refusal is this whole class.
  uint8_t GrenadeSlotIndex = 0;
  std::optional<uint8_t> BotActorNr;
  static void Describe(engine::ClassBuilder<LaunchGrenadeBattleUnitResponse>& is);
};

struct ThrowGrenadeBattleUnitThrowTrajectoryResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::ThrowGrenadeBattleUnitThrowTrajectory;
  using Refusal = ThrowGrenadeBattleUnitThrowTrajectoryResponse;
  uint8_t GrenadeSlotIndex = 0;
  int16_t GrenadeUsedCount = 0;  // number of grenades used from this slot
  std::optional<uint8_t> BotActorNr;
  static void Describe(engine::ClassBuilder<ThrowGrenadeBattleUnitThrowTrajectoryResponse>& is);
};

// Answers LaunchRemoteExplosiveGrenadeBlowRequest: the names differ, but both have the same Code.
struct LaunchRemoteExplosiveBattleUnitBlowResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::LaunchRemoteExplosiveGrenadeBlow;
  using Refusal = LaunchRemoteExplosiveBattleUnitBlowResponse;
  std::optional<uint8_t> BotActorNr;
  uint8_t GrenadeSlotIndex = 0;
  static void Describe(engine::ClassBuilder<LaunchRemoteExplosiveBattleUnitBlowResponse>& is);
};

// A refusal is read as a plain ActionResponse, so UnitID stays 0 and BotActorNr stays empty. An
// empty BotActorNr therefore means the player only if IsSuccessful is true.
struct BattleUnitActivateResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::BattleUnitActivate;
  int16_t UnitID = 0;
  std::optional<uint8_t> BotActorNr;
  static void Describe(engine::ClassBuilder<BattleUnitActivateResponse>& is);
};

struct BattleUnitBlowResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::BattleUnitBlow;
  int16_t UnitID = 0;
  engine::Vec3 BlowPos;
  std::vector<BattleUnitShotTarget> ShotTargets;
  // Empty, not 0, if the server names no time. The same holds after a refusal, which is read as a
  // plain ActionResponse.
  std::optional<int> NextTimeToBlow;
  std::optional<uint8_t> BotActorNr;
  static void Describe(engine::ClassBuilder<BattleUnitBlowResponse>& is);
};

struct PickProvisionBattleUnitResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::PickProvisionBattleUnit;
  using Refusal = PickProvisionBattleUnitResponse;
  std::optional<uint8_t> BotActorID;
  int16_t ProvisionBattleUnitID = 0;
  // A refusal is not logged, because another player may have picked up the item first.
  void OnRefused(const engine::ClassInfo&, const engine::OperationResponse&) const {}
  static void Describe(engine::ClassBuilder<PickProvisionBattleUnitResponse>& is);
};

struct LaunchKillstreakResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::LaunchKillstreak;
  using Refusal = LaunchKillstreakResponse;
  uint8_t KillstreakSlotIndex = 0;
  std::optional<uint8_t> BotActorID;
  // The reason for a refusal. The code that handles the response logs it.
  ReturnCode ResponseReturnCode = ReturnCode::Ok;
  std::string DebugMessage;
  // Not const, unlike the other versions, because it writes to the record. DecodeResponse can call
  // it since its own record is not const.
  void OnRefused(const engine::ClassInfo& type, const engine::OperationResponse& response);
  static void Describe(engine::ClassBuilder<LaunchKillstreakResponse>& is);
};

// What a refused activation still contains. ActivateKillstreakResponse inherits the Refusal alias,
// so after a refusal its slot, finishing time and rewards keep their defaults.
struct KillstreakVerdict : ActionResponse {
  using Refusal = KillstreakVerdict;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<KillstreakVerdict>& is);
};

struct ActivateKillstreakResponse : KillstreakVerdict {
  static constexpr OperationCode Code = OperationCode::ActivateKillstreak;
  uint8_t KillstreakSlotIndex = 0;
  std::optional<int> TimeOfFinishing;
  std::vector<uint8_t> Rewards;
  static void Describe(engine::ClassBuilder<ActivateKillstreakResponse>& is);
};

// Inherits ActionResponse as its Refusal, so after a refusal KillstreakID is 0 and BotActorID is
// empty.
struct FinishKillstreakResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::FinishKillstreak;
  int KillstreakID = 0;
  std::optional<uint8_t> BotActorID;
  // A refusal is not logged, because the killstreak may have ended while the request was in transit.
  void OnRefused(const engine::ClassInfo&, const engine::OperationResponse&) const {}
  static void Describe(engine::ClassBuilder<FinishKillstreakResponse>& is);
};

}  // namespace battle
