#include "game/battle/modes/score/FragKill.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/WeaponType.h"
#include "game/net/battle/events/CombatEvents.h"

using namespace engine;

namespace {

constexpr int kOwnKillSeconds = 12, kOtherKillSeconds = 10;

int BattleSecond() {
  return BattleTimeMSec() / 1000;
}

}  // namespace

FragKill::FragKill(const IBattlePlayer& killer, const IBattlePlayer& victim, UserId localPlayerUserID)
    : KillerActorID(killer.ActorID()),
      VictimActorID(victim.ActorID()),
      KillerUserID(killer.UserID()),
      VictimUserID(victim.UserID()),
      KillerName(killer.UserName()),
      KillerClanTag(killer.Profile().ClanTag),
      KillerShowedName(NameWithClan(KillerClanTag, KillerName)),
      VictimName(victim.UserName()),
      VictimClanTag(victim.Profile().ClanTag),
      VictimShowedName(NameWithClan(VictimClanTag, VictimName)),
      KillerTeam(killer.Team()),
      VictimTeam(victim.Team()),
      KillerLogoId(killer.Profile().LogoId),
      KillerLeague(killer.Profile().League),
      KillerClanLogoId(killer.Profile().ClanLogoId),
      TimeKill(Time::Now()),
      timeToDelete(BattleSecond() + (KillerUserID == localPlayerUserID ? kOwnKillSeconds : kOtherKillSeconds)),
      _localPlayerUserID(localPlayerUserID) {}

void FragKill::SetAssistant(const IBattlePlayer& assistant, BattleTeam team) {
  AssistantID = assistant.UserID();
  AssistantClanTag = assistant.Profile().ClanTag;
  AssistantShowedName = NameWithClan(AssistantClanTag, assistant.UserName());
  AssistantTeam = team;
  FType = FragType::Assist;
}

FragKill FragKill::WithoutAssistant() const {
  FragKill plain = *this;
  plain.FType = FragType::None;
  plain.AssistantID.reset();
  plain.AssistantClanTag = plain.AssistantShowedName = "";
  plain.AssistantTeam = BattleTeam::None;
  return plain;
}

FragKill FragKill::WithLauncher() const {
  FragKill shown = *this;
  if (!LauncherID) return shown;
  shown.KillerType = battle::KillerType::Weapon;
  shown.KillerDamageSourceInnerType = static_cast<uint8_t>(WeaponType::GRENADE_LAUNCHER);
  shown.KillerDamageSourceInnerID = LauncherID;
  return shown;
}

bool FragKill::CanBeDeleted() const {
  return BattleSecond() >= timeToDelete;
}

std::string FragKill::ToString() const {
  return Format(
      "[FragKill] FType={0}, KillerAuthID={1}, KillerShowedName={2}, VictimUserID={3}, timeToDelete={4}, TimeKill={5}, "
      "AssistantID={6}, AssistantShowedName={7}, IsSuicide={8}",
      FType, KillerUserID, KillerShowedName, VictimUserID, timeToDelete, TimeKill, AssistantID.value_or(-1),
      AssistantShowedName, IsSuicide());
}

void PersonalScoreManager::OnFrag(const FragKill& frag) {
  const bool isBomb = frag.KillerType == battle::KillerType::GameMode &&
                      frag.KillerDamageSourceInnerType == static_cast<uint8_t>(BattleUnitType::BombInBombGameMode);
  // A kill with an assistant has two entries: a plain one, and then the assist. The plain one has already been counted.
  const bool isRepeated = frag.FType == FragKill::FragType::Assist && !frag.IsAssistantALocalPlayer();
  if (isBomb || isRepeated || frag.IsSuicide()) return;
  if (frag.IsKilledALocalPlayer()) ++_scoresDict[frag.KillerUserID].OpponentFragsCount;
  if (frag.IsKillerALocalPlayer()) ++_scoresDict[frag.VictimUserID].LocalPlayerFragsCount;
}

PersonalScoreManager::Score PersonalScoreManager::GetScore(UserId opponentID) const {
  const auto found = _scoresDict.find(opponentID);
  return found != _scoresDict.end() ? found->second : Score{};
}
