#pragma once

#include <map>
#include <optional>
#include <string>

#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/HitZones.h"

class IBattlePlayer;
namespace battle {
enum class KillerType : int32_t;
}

// One entry of the kill table: who killed whom, with what, and with whose help.
struct FragKill {
  ENGINE_NESTED_ENUM(FragType, int32_t, None, Domination, Revenge, Assist);

  // Of this moment. The caller adds how it happened.
  FragKill(const IBattlePlayer& killer, const IBattlePlayer& victim, UserId localPlayerUserID);
  // Makes it an Assist, also a domination or a revenge.
  void SetAssistant(const IBattlePlayer& assistant, BattleTeam team);
  // The same kill as a plain one, without its assistant.
  FragKill WithoutAssistant() const;

  bool CanBeDeleted() const;
  bool IsKillerALocalPlayer() const { return KillerUserID == _localPlayerUserID; }
  bool IsKilledALocalPlayer() const { return VictimUserID == _localPlayerUserID; }
  bool IsAssistantALocalPlayer() const { return AssistantID == _localPlayerUserID; }
  bool IsSuicide() const { return VictimUserID == KillerUserID; }
  std::string ToString() const;

  // A shown name has the clan's tag before it.
  ActorId KillerActorID, VictimActorID;
  UserId KillerUserID, VictimUserID;
  std::optional<UserId> AssistantID;
  std::string KillerName, KillerClanTag, KillerShowedName;
  std::string VictimName, VictimClanTag, VictimShowedName;
  std::string AssistantClanTag, AssistantShowedName;
  BattleTeam KillerTeam, VictimTeam, AssistantTeam = BattleTeam::None;
  int KillerLogoId, KillerLeague, KillerClanLogoId;

  // --- How it happened
  FragType FType = FragType::None;
  battle::KillerType KillerType{};
  std::optional<uint8_t> KillerDamageSourceInnerType;  // a WeaponType, or a BattleUnitType
  std::optional<int> KillerDamageSourceInnerID;        // in the catalogue
  ::PlayerHitZone PlayerHitZone = ::PlayerHitZone::BASE;
  float KillerHealth = 0, KillerEnergy = 0;
  int16_t KillerLvl = 0;

  float TimeKill;    // seconds, on the frames' clock
  int timeToDelete;  // seconds, on the battle's

 private:
  UserId _localPlayerUserID;
};

// How the local player stands against each of the others.
class PersonalScoreManager {
 public:
  struct Score {
    int LocalPlayerFragsCount = 0, OpponentFragsCount = 0;
  };

  void OnFrag(const FragKill& frag);
  Score GetScore(UserId opponentID) const;

 private:
  std::map<UserId, Score> _scoresDict;
};
