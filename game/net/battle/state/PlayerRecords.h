#pragma once

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/state/BattleConfig.h"
#include "game/net/battle/state/KitRecords.h"

// The data of a fighter, and of a spawn. Fields named Energy contain armour.
namespace battle {

struct PlayerInfoDataContract {
  int Health = 0, Energy = 0;
  BattleTeam Team = BattleTeam{0};
  int ClanId = 0;  // 0: none
  std::string ClanTag;
  int ClanLogoId = 0;
  int CardId = 0, FlagId = 0, Medal1 = 0, Medal2 = 0, LogoId = 0;
  int League = 0, Level = 0;
  std::map<int, engine::Table> UserKitsAll;  // by kit id
  std::map<uint8_t, engine::Table> Enhancers;
  // The keys of these two records are sent in this record's own table. Both records contain the fighter's speeds under
  // the same keys. The speeds of the kit are sent.
  KitDC CurrentKit;
  MotorSettingDataContract MotorSettingDC;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayerInfoDataContract>& is);
};

struct PlayerDataDataContract {
  std::optional<PlayerInfoDataContract> ActorInfo;  // without it, no fighter can be created
  int AuthID = 0;                                   // the user id
  std::string UserName;
  int League = 0;        // 1 is the best
  int RewardLeague = 0;  // the league whose table in RewardTables applies to him; 1 is the lowest
  std::optional<bool> BotData;
  // For a bot: its actor number. In this case, the record is sent under the actor number of the player whose client
  // runs the bot.
  std::optional<uint8_t> BotActorID;
  std::optional<int> GameModeMoney;  // a bot's money in modes with a shop; the client that runs the bot updates it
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
  std::optional<float> Health, Energy;      // set both the current value and the maximum
  std::optional<SpawnTransform> Transform;  // absent if the server sent none or a damaged one
  std::optional<KitDC> UserKits;            // absent: the kit does not change
  std::optional<uint8_t> BotActorNr_OLD;    // overrides the event's actor number
  std::optional<SpawnErrorCode> ErrorCode;
  std::optional<uint8_t> CurrentWeaponSlotIndex;
  int SpawnTime = 0;  // battle-server time in milliseconds, when the spawn shield starts
  bool IsInvulnerable = true;
  std::optional<uint8_t> CS_ArmorType;

  bool IsRefused() const { return ErrorCode.value_or(SpawnErrorCode::None) != SpawnErrorCode::None; }
  // Creates a spawn without a spawn shield, for the tutorial.
  static SpawnDC CreateOffline(BattleTeam team, float health, float armor, const SpawnTransform& transform);
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<SpawnDC>& is);
};

}  // namespace battle
