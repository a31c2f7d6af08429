#pragma once

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/state/BattleConfig.h"
#include "game/net/battle/state/KitRecords.h"

// One fighter as the battle server sends him, and how he enters the fight. Energy is armour.
namespace battle {

struct PlayerInfoDataContract {
  int Health = 0, Energy = 0;
  BattleTeam Team = BattleTeam{0};
  int ClanId = 0;  // 0: none
  std::string ClanTag;
  int ClanLogoId = 0;
  int CardId = 0, FlagId = 0, Medal1 = 0, Medal2 = 0, LogoId = 0;
  int League = 0, Level = 0;
  std::map<int, engine::Table> UserKitsAll;  // by id
  std::map<uint8_t, engine::Table> Enhancers;
  // The keys of these two stand among the others. They share the speeds: those of the kit are sent.
  KitDC CurrentKit;
  MotorSettingDataContract MotorSettingDC;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayerInfoDataContract>& is);
};

struct PlayerDataDataContract {
  std::optional<PlayerInfoDataContract> ActorInfo;  // without it no fighter can be made
  int AuthID = 0;                                   // the user's id
  std::string UserName;
  int League = 0, RewardLeague = 0;
  std::optional<bool> BotData;
  // A bot's own actor number. Its record arrives under that of the client that runs it.
  std::optional<uint8_t> BotActorID;
  std::optional<int> GameModeMoney;  // a bot's, where equipment is bought: whoever runs him goes on counting it
  static void Describe(engine::ClassBuilder<PlayerDataDataContract>& is);
};

struct SpawnTransform {
  float X = 0, Y = 0, Z = 0;
  float RotationX = 0, RotationY = 0, RotationZ = 0;  // degrees
  engine::Vec3 Position() const { return {X, Y, Z}; }
  engine::Vec3 Rotation() const { return {RotationX, RotationY, RotationZ}; }
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<SpawnTransform>& is);
};

ENGINE_ENUM(SpawnErrorCode, uint8_t, None, WrongWorldState, PlayerIsCheater, CantRespawn, PlayerNotFound);

struct SpawnDC {
  std::optional<BattleTeam> Team;
  std::optional<float> Health, Energy;      // also their maxima
  std::optional<SpawnTransform> Transform;  // also absent where it came damaged
  std::optional<KitDC> UserKits;            // absent: the kit stays
  std::optional<uint8_t> BotActorNr_OLD;    // who spawns, whomever the event names
  std::optional<SpawnErrorCode> ErrorCode;
  std::optional<uint8_t> CurrentWeaponSlotIndex;
  int SpawnTime = 0;  // the server's, in milliseconds; the shield runs from it
  bool IsInvulnerable = true;
  std::optional<uint8_t> CS_ArmorType;

  bool IsRefused() const { return ErrorCode.value_or(SpawnErrorCode::None) != SpawnErrorCode::None; }
  // For the tutorial, where nobody is shielded.
  static SpawnDC CreateOffline(BattleTeam team, float health, float armor, const SpawnTransform& transform);
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<SpawnDC>& is);
};

}  // namespace battle
