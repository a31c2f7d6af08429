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

  // Takes both players' current names and teams. The caller fills the fields below "How it happened".
  FragKill(const IBattlePlayer& killer, const IBattlePlayer& victim, UserId localPlayerUserID);
  // Changes the type to Assist, even if it was Domination or Revenge.
  void SetAssistant(const IBattlePlayer& assistant, BattleTeam team);
  // Returns a copy of type None without the assistant.
  FragKill WithoutAssistant() const;
  // Returns a copy that names the launcher instead of its grenade, for display. Quests count the grenade.
  FragKill WithLauncher() const;

  bool CanBeDeleted() const;
  bool IsKillerALocalPlayer() const { return KillerUserID == _localPlayerUserID; }
  bool IsKilledALocalPlayer() const { return VictimUserID == _localPlayerUserID; }
  bool IsAssistantALocalPlayer() const { return AssistantID == _localPlayerUserID; }
  bool IsSuicide() const { return VictimUserID == KillerUserID; }
  std::string ToString() const;

  ActorId KillerActorID, VictimActorID;
  UserId KillerUserID, VictimUserID;
  std::optional<UserId> AssistantID;
  // KillerShowedName, VictimShowedName and AssistantShowedName begin with the clan tag, if the player has a clan.
  std::string KillerName, KillerClanTag, KillerShowedName;
  std::string VictimName, VictimClanTag, VictimShowedName;
  std::string AssistantClanTag, AssistantShowedName;
  BattleTeam KillerTeam, VictimTeam, AssistantTeam = BattleTeam::None;
  int KillerLogoId, KillerLeague, KillerClanLogoId;

  // --- How it happened
  FragType FType = FragType::None;
  battle::KillerType KillerType{};
  std::optional<uint8_t> KillerDamageSourceInnerType;  // a WeaponType or a BattleUnitType, depending on KillerType
  std::optional<int> KillerDamageSourceInnerID;        // the catalogue id
  std::optional<int> LauncherID;  // the weapon that launched the deadly grenade; empty if it was thrown
  ::PlayerHitZone PlayerHitZone = ::PlayerHitZone::BASE;
  float KillerHealth = 0, KillerEnergy = 0;
  int16_t KillerLvl = 0;

  float TimeKill;    // engine time in seconds
  int timeToDelete;  // when the entry is removed, in seconds of battle time

 private:
  UserId _localPlayerUserID;
};

// Counts the kills between the local player and each opponent.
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
