/*
 * Holds the decoded answers about switching, reloading, dropping and modifying weapons and about
 * boosters. The Verdict structs contain what the server still sends with a refusal; the answers
 * derived from them inherit the Refusal alias and add fields that are read only after a success.
 * Check IsSuccessful before using those fields, because after a refusal they keep their defaults.
 */
#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/responses/ActionResponse.h"

// The responses to a fighter's actions with weapons and boosters.
namespace battle {

struct LaunchColdWeaponResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::LaunchColdWeapon;
  std::optional<uint8_t> BotActorNr;
  bool IsQuickShot = false;
  static void Describe(engine::ClassBuilder<LaunchColdWeaponResponse>& is);
};

struct SwitchWeaponResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::SwitchWeapon;
  using Refusal = SwitchWeaponResponse;
  uint8_t WpnSlotIndexToSelect = 0;
  std::optional<int> WpnIDToRevert;
  std::optional<int> WhenSwitchingWillFinish;
  std::optional<uint8_t> BotActorID;
  // Comes from one key or, failing that, from three separate keys that ReadRest combines.
  std::optional<WeaponAmmoData> InterruptedReloadingWpnData;
  void ReadRest(const engine::Dictionary& table);
  void OnRefused(const engine::ClassInfo& type, const engine::OperationResponse& response) const;
  static void Describe(engine::ClassBuilder<SwitchWeaponResponse>& is);
};

// A refusal is read as a plain ActionResponse, so it does not tell the weapon or the bot: WeaponID
// is 0 and BotActorID is empty.
struct ReloadWeaponResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::ReloadWeapon;
  int WeaponID = 0;
  std::optional<int> TimeWhenReloadingWillBeFinished;
  std::optional<int16_t> LoadedAmmo, ReservedAmmo;  // after reloading
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<ReloadWeaponResponse>& is);
};

struct DropWeaponResponse : ActionResponse {
  static constexpr OperationCode Code = OperationCode::DropWeapon;
  std::optional<uint8_t> BotActorID;
  // Stays empty after a refusal, for which this struct has no Refusal of its own.
  engine::Dictionary DropData;
  static void Describe(engine::ClassBuilder<DropWeaponResponse>& is);
};

// A refused pick-up still names the drop and the bot, so it can be matched with the request.
struct DroppedWeaponVerdict : ActionResponse {
  using Refusal = DroppedWeaponVerdict;
  std::optional<uint8_t> BotActorID;
  uint8_t DropID = 0;
  static void Describe(engine::ClassBuilder<DroppedWeaponVerdict>& is);
};

struct PickDroppedWeaponResponse : DroppedWeaponVerdict {
  static constexpr OperationCode Code = OperationCode::PickDroppedWeapon;
  engine::Dictionary PickedWeaponData;
  // Optional, so that an answer without ammunition counts differs from one with zero rounds.
  std::optional<int16_t> LoadedAmmo, ReservedAmmo;
  static void Describe(engine::ClassBuilder<PickDroppedWeaponResponse>& is);
};

// Common to attaching and detaching. The weapon and the part are required even in a refusal; only
// a success adds the finishing time.
struct WeaponPartVerdict : ActionResponse {
  using Refusal = WeaponPartVerdict;
  std::optional<uint8_t> BotActorID;
  int WeaponID = 0;
  ::WeaponPartType WeaponPartType{};
  static void Describe(engine::ClassBuilder<WeaponPartVerdict>& is);
};

struct AttachWeaponPartResponse : WeaponPartVerdict {
  static constexpr OperationCode Code = OperationCode::AttachWeaponPart;
  std::optional<int> WhenAttachingWillFinish;
  static void Describe(engine::ClassBuilder<AttachWeaponPartResponse>& is);
};

struct DetachWeaponPartResponse : WeaponPartVerdict {
  static constexpr OperationCode Code = OperationCode::DetachWeaponPart;
  std::optional<int> WhenDetachingWillFinish;
  static void Describe(engine::ClassBuilder<DetachWeaponPartResponse>& is);
};

struct BoosterVerdict : ActionResponse {
  using Refusal = BoosterVerdict;
  int16_t BoosterId = 0;  // may only be missing in a refusal
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BoosterVerdict>& is);
};

struct ActivateBoosterResponse : BoosterVerdict {
  static constexpr OperationCode Code = OperationCode::ActivateBooster;
  // Not part of BoosterVerdict, so it is empty after a refusal.
  std::optional<int16_t> BoosterUsedCount;
  // Throws WireError if a successful answer names no booster.
  void ReadRest(const engine::Dictionary& table);
  void OnRefused(const engine::ClassInfo& type, const engine::OperationResponse& response) const;
  static void Describe(engine::ClassBuilder<ActivateBoosterResponse>& is);
};

}  // namespace battle
