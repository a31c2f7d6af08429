#include "game/progression/quests/QuestGameEventsObserver.h"

#include <algorithm>
#include <memory>
#include <ranges>

#include "engine/storage/Preferences.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/AccountKey.h"
#include "game/core/types/BattleUnitType.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/quests/DailyQuestsManager.h"

using namespace engine;

namespace {

std::unique_ptr<QuestGameEventsObserver> observer;
[[maybe_unused]] const Subscription begins = BattleManager::OnBattleStarting.Add([](BattleManager& battle) {
  if (battle.GameMode().Type() != GameModeType::TUTORIAL) observer = std::make_unique<QuestGameEventsObserver>(battle);
});
[[maybe_unused]] const Subscription ends =
    BattleManager::OnBattleCleaning.Add([](BattleManager&) { observer.reset(); });

DailyQuestsManager& Quests() {
  return DailyQuestsManager::Instance();
}

// Returns the preferences key that exists from the start of a battle until the player finishes or leaves it. If the
// battle breaks off, the key remains.
std::string OpenBattleKey() {
  return AccountKey::Of("HasOpenQuestBattle");
}

// Returns the weapon's id and the ids of the weapons from which it was upgraded.
std::vector<int> WithEarlierLevels(int weaponID) {
  std::vector<int> chainIDs{weaponID};
  for (const auto& [id, chain] : ShopManager::Instance().UpgradesManager.WeaponUpgrades) {
    for (const auto& level : std::views::reverse(chain.Levels())) {
      if (level->RewardShopItemID == chainIDs.front()) chainIDs.insert(chainIDs.begin(), level->SourceShopItemID);
    }
  }
  return chainIDs;
}

}  // namespace

QuestGameEventsObserver::QuestGameEventsObserver(BattleManager& battle) : _battleMngr(&battle) {
  using Self = QuestGameEventsObserver;
  GameScore& score = battle.GameMode().GameScore();
  score.OnAddFragEvent.Add(this, &Self::OnAddFrag);
  score.OnPlayerGameScoreUpdatedEvent.Add(this, &Self::OnPlayerGameScoreUpdated);
  score.OnPlayersScoresHasBeenResetedEvent.Add(this, [this] { _points = 0; });
  const ScorePlayer* const own = score.GetPlayer(UserId{LocalUser::UserID()});
  if (own) _points = own->Points;  // a player who rejoins already has points
  // A player whose last battle broke off, and who begins another one, has left it. After any other battle, the quest
  // must keep its progress, which is the point for an advert.
  const bool isNew = !own || (own->Kills == 0 && own->Points == 0);
  if (isNew && Preferences::Has(OpenBattleKey())) Quests().OnUserLeftBattle();
  Preferences::SetInt(OpenBattleKey(), 1);
  battle.OnWorldStateChangedEvent.Add(this, &Self::OnWorldStateChanged);
  battle.OnLaunchGrenadeResponse.Add(this, &Self::OnLaunchGrenade);
  battle.OnLocalUserGotMedalReward.Add(this, [this](RewardType medal) {
    ReportAction(QuestGameActionType::AchieveBattleMedalReward, static_cast<int>(medal), 1);
  });
  battle.OnPickedDroppedWeaponEvent.Add(
      this, [this](const BattleWeapon&) { ReportAction(QuestGameActionType::PickDroppedWeapon, 0, 1); });
  BattleServerConnectionController::Instance().OnBattleLeftByUserEvent.Add(this, [] {
    Preferences::Delete(OpenBattleKey());
    Quests().OnUserLeftBattle();
  });
}

void QuestGameEventsObserver::ReportAction(QuestGameActionType action, int value, int count) const {
  Quests().Process({.Type = QuestType::GameAction,
                    .GameMode = _battleMngr->GameMode().Type(),
                    .GameActionType = action,
                    .GameActionAdditionalValue = value},
                   count);
}

// Counts kills with weapons and grenades. Kills by turrets and other units do not count.
void QuestGameEventsObserver::OnAddFrag(std::span<const FragKill* const> frags) {
  for (const FragKill* const frag : frags) {
    if (!frag || frag->IsSuicide() || !frag->IsKillerALocalPlayer()) continue;
    if (frag->FType == FragKill::FragType::Assist) continue;  // an assist is a second entry for the same kill
    const uint8_t type = frag->KillerDamageSourceInnerType.value_or(0);
    const bool isGrenade =
        frag->KillerType == battle::KillerType::BattleUnit && BattleUnitType{type} == BattleUnitType::Grenade;
    if (!isGrenade && frag->KillerType != battle::KillerType::Weapon) continue;
    const int id = frag->KillerDamageSourceInnerID.value_or(0);
    Quests().Process({.Type = QuestType::Kill,
                      .GameMode = _battleMngr->GameMode().Type(),
                      .WeaponType = isGrenade ? WeaponType::GRENADE : WeaponType{type},
                      .WeaponIDs = isGrenade ? std::vector{id} : WithEarlierLevels(id),
                      .MapID = _battleMngr->RoomSettings().Map ? _battleMngr->RoomSettings().Map->MapID : 0,
                      .EnemyBodyPart = frag->PlayerHitZone});
  }
}

void QuestGameEventsObserver::OnPlayerGameScoreUpdated(const ScorePlayer& player) {
  if (player.UserID != LocalUser::UserID()) return;
  const GameModeType mode = _battleMngr->GameMode().Type();
  const int gain = player.Points - std::exchange(_points, player.Points);
  if (gain <= 0) return;  // no points gained: the score has changed for another reason, such as a death
  if (mode == GameModeType::CAPTURE_THE_FLAG) ReportAction(QuestGameActionType::CatchFlag, 0, gain);
  if (mode == GameModeType::CONTROL_POINTS) ReportAction(QuestGameActionType::ControllPoint, 0, gain);
}

void QuestGameEventsObserver::OnLaunchGrenade(const BattleGrenade& grenade) {
  Quests().Process({.Type = QuestType::Use,
                    .GameMode = _battleMngr->GameMode().Type(),
                    .ItemType = CCItemType::GRENADE,
                    .ItemID = grenade.GrenadeID});
}

void QuestGameEventsObserver::OnWorldStateChanged(WorldStateType state) {
  if (state != WorldStateType::Finish) return;
  Preferences::Delete(OpenBattleKey());
  const BaseGameMode& mode = _battleMngr->GameMode();
  const ScorePlayer* const player = mode.GameScore().GetPlayer(UserId{LocalUser::UserID()});
  if (!player) return;
  const int place = mode.GameScore().GetLocalPlayerPlaceInTeam(player->Team);
  const bool isWon = mode.IsAllAgainstAllMode() ? place == 1 : player->Team == mode.GameScore().GetTeamModeWinnerTeam();
  Quests().OnBattleEnd({.Type = QuestType::GameMode,
                        .GameMode = mode.Type(),
                        .GameType = isWon ? QuestGameType::Win : QuestGameType::Lose,
                        .PlaceInTeam = place});
}
