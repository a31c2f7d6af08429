#pragma once

#include "game/core/types/RewardType.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/PackedValues.h"

// Events about shots, their effects and the rewards. Fields named Energy contain armour.
namespace battle {

// A shot that the server has accepted.
struct ShotEvent {
  static constexpr EventCode Code = EventCode::Shot;
  uint8_t ActorNr = 0;
  engine::Vec3 Position;  // the point that was hit
  PackedDirection Rotation;
  std::optional<engine::Vec3> Start;
  uint8_t WpnSlotIndex = 0;
  std::optional<uint8_t> Launch;
  std::vector<ShotTarget> Targets;
  std::optional<bool> Crit;
  static void Describe(engine::ClassBuilder<ShotEvent>& is);
};

// A launcher or a killstreak's weapon has been fired.
struct SpecialShotEvent {
  static constexpr EventCode Code = EventCode::SpecialShot;
  uint8_t ActorID = 0;
  uint8_t WpnSlotIndex = 0;
  static void Describe(engine::ClassBuilder<SpecialShotEvent>& is);
};

// An effect that a hit has on a fighter, such as fire or poison.
struct ImpactEvent {
  static constexpr EventCode Code = EventCode::Impact;
  uint8_t TargetId = 0;
  uint8_t ImpactType = 0;
  std::optional<int16_t> HealthDamage, EnergyDamage;
  std::optional<uint8_t> ImpactValue;
  static void Describe(engine::ClassBuilder<ImpactEvent>& is);
};

struct UpdatePlayerHealthEvent {
  static constexpr EventCode Code = EventCode::UpdatePlayerEnergy;
  uint8_t ActorNr = 0;
  std::optional<float> Health, MaxHealth, Energy, MaxEnergy;
  // Reads the event. Also accepts the older form, a table without MaxHealth and MaxEnergy.
  static UpdatePlayerHealthEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<UpdatePlayerHealthEvent>& is);
};

ENGINE_ENUM(KillerType, int32_t, None = 0, Weapon = 1, BattleUnit = 3, Impact, GameMode, FallingDown, Cheating);

struct KillPlayerEvent {
  static constexpr EventCode Code = EventCode::KillPlayer;
  uint8_t ActorNr = 0;  // the killer
  std::optional<int> AssistActorID;
  std::vector<uint8_t> KillType, DeadType, AssistType;  // rewards for killer, victim and assistant
  std::optional<engine::Vec3> CharacterThrowingDir;
  std::optional<PlayerHitZone> HitZone;
  std::optional<float> KillerHealth, KillerEnergy;
  std::optional<int16_t> PlayerLevel;  // the killer's level
  std::optional<int> TargetID;         // the victim's actor number
  battle::KillerType KillerType = battle::KillerType::None;
  std::optional<uint8_t> KillerDamageSourceInnerType;  // for a weapon: its WeaponType
  std::optional<int> KillerDamageSourceDataBaseID;     // the weapon's or unit's id in the catalogue
  std::optional<int> LauncherID;  // the weapon that launched the deadly grenade; absent if it was thrown

  static KillPlayerEvent CreateForTutorial(uint8_t actorID, float killerHP, float killerAP, uint8_t targetActorID,
                                           battle::KillerType killerType, uint8_t killerDamageSourceInnerType,
                                           int killerDamageSourceDataBaseID);
  static KillPlayerEvent Deserialize(const engine::Dictionary& parameters);
  engine::Dictionary Serialize() const;
  static void Describe(engine::ClassBuilder<KillPlayerEvent>& is);
};

struct ActivateBoosterEvent {
  static constexpr EventCode Code = EventCode::ActivateBooster;
  uint8_t ActorID = 0;
  // Reads the event. Also accepts the older form, a table that may name a bot.
  static ActivateBoosterEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<ActivateBoosterEvent>& is);
};

struct ApplyRewardsEvent {
  static constexpr EventCode Code = EventCode::ApplyRewards;
  std::vector<RewardType> RewardsTypes;
  std::optional<uint8_t> BotActorID;  // the bot that gets the rewards; absent: the player
  static void Describe(engine::ClassBuilder<ApplyRewardsEvent>& is);
};

}  // namespace battle
