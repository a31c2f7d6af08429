#include "game/ui/battle/popups/podium/MvpDisplayController.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/ui/UiRect.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/types/TeamUtils.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/popups/podium/MvpCharacterViewContainer.h"
#include "game/ui/battle/popups/podium/MvpPopup.h"

using namespace engine;

namespace {

constexpr size_t kPodiumPlaces = 3;
constexpr float kMaxDressingSeconds = 1.5f;

std::vector<const ScorePlayer*> CandidatesOf(const GameScore& score) {
  const BattleTeam winner = score.GetTeamModeWinnerTeam();
  std::vector<const ScorePlayer*> candidates;
  for (const ScoreTeam& team : score.Teams()) {
    if (winner != BattleTeam::None && team.Team != winner) continue;
    for (const auto& player : team.Players()) candidates.push_back(player.get());
  }
  std::ranges::stable_sort(candidates, std::greater(), &ScorePlayer::Points);
  return candidates;
}

std::vector<const Wear*> WearsOf(const IBattlePlayer& player) {
  std::vector<const Wear*> wears;
  if (const auto* const other = dynamic_cast<const ThirdLookBattlePlayer*>(&player)) {
    for (const auto& [slot, record] : other->PlayerAppearance().CurrentWearDC())
      wears.push_back(FindCatalogueWear(record.WearID));
  } else if (const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit()) {
    std::ranges::copy(kit->View.Wears(), std::back_inserter(wears));
  }
  std::erase(wears, nullptr);
  return wears;
}

// The first weapon of the player's kit, even if he has picked up another.
PlayerMvpInfo::HeldWeapon WeaponOf(const IBattlePlayer& player) {
  IWeaponController* const weapons = player.WeaponController();
  if (!weapons || !weapons->IsValid()) return {};  // the player has never spawned
  if (player.IsLocalPlayer() || !weapons->Item(0)) weapons->RestoreWeaponFromInstances();
  const BattleWeapon* const weapon = weapons->Item(0);
  if (!weapon) return {};
  PlayerMvpInfo::HeldWeapon held{weapon->SystemName, weapon->ModelName, weapon->Type};
  for (const BattleWeaponPart& part : weapon->WeaponParts) {
    if (!part.SystemName.empty()) held.Parts.emplace_back(part.PartType, part.SystemName);
  }
  return held;
}

PlayerMvpInfo DescribeMvp(const ScorePlayer& listed, const IBattlePlayer& player, bool isEnemy) {
  using enum CCWearType;
  PlayerMvpInfo mvp{.Player = {listed.UserID, player.UserName(), listed.ClanTag, listed.CardID, listed.LogoID,
                               listed.Level, listed.ClanLogoID},
                    .Kills = listed.Kills,
                    .Points = listed.Points,
                    .SkinInfo = {Utils::GetWearByTeam(SkinLoadingInfo::SkinTeamOf(player.Team()))},
                    .WeaponInfo = WeaponOf(player),
                    .SidePaints = SidePaints(player.Team(), isEnemy)};
  for (const Wear* const wear : WearsOf(player)) {
    const CCWearType type = wear->WearType;
    if (type == mvp.SkinInfo.WearType) mvp.SkinInfo.SystemName = wear->SystemName;
    if (type == Hats || type == Masks || type == Gloves || type == Heads || HangsOnBack(type))
      mvp.AccessoriesInfo.push_back({type, wear->SystemName});
  }
  return mvp;
}

}  // namespace

MvpDisplayController::MvpDisplayController(IBattle& battle)
    : _battle(&battle),
      _positionsData(
          &MapMvpDisplayData::Of(battle.RoomSettings().Map ? battle.RoomSettings().Map->SystemName : "Default")) {
  for (const ScorePlayer* const listed : CandidatesOf(battle.GameMode().GameScore())) {
    const IBattlePlayer* const player = battle.GetPlayerByUserID(listed->UserID);
    if (!player || _mvpPlayers.size() == kPodiumPlaces) continue;
    const bool isEnemy = !player->IsLocalPlayer() && battle.GameMode().IsPlayerEnemyForLocalPlayer(*player);
    _mvpPlayers.push_back(DescribeMvp(*listed, *player, isEnemy));
  }
}

MvpDisplayController::~MvpDisplayController() {
  _routine.Stop();
}

void MvpDisplayController::Show(MvpPopup& popup) {
  popup.Init(_battle->GameMode().GameScore(), _mvpPlayers, SHOW_MVP_TIME / 1000.0f);
  _characterViewContainer = std::make_unique<MvpCharacterViewContainer>(_mvpPlayers, *_positionsData);
  _routine = _battle->RoutineHost().StartRoutine(Run(&popup));
}

Routine MvpDisplayController::Run(Ref<MvpPopup> popup) {
  for (float waited = 0; !_characterViewContainer->IsDressed() && waited < kMaxDressingSeconds; waited += Time::Delta())
    co_await NextFrame();
  if (!popup) co_return;
  _characterViewContainer->PutInPlace();
  popup->StartTimer(_positionsData->CameraMoveTime);
  StartFlight(*popup);
  co_await WaitSeconds(SHOW_MVP_TIME / 1000.0f);
  if (popup) popup->Destroy();
}

void MvpDisplayController::StartFlight(MvpPopup& popup) const {
  const auto poseAt = [](const MapMvpDisplayData::TransformData& point) {
    return BattleCameraManager::Pose{point.Position, Quat::Euler(point.Rotation)};
  };
  _battle->BattleCameraController()->StartMvpCameraMovement(
      {.start = poseAt(_positionsData->CameraStartPoint),
       .destination = poseAt(_positionsData->CameraDestinationPoint),
       .time = _positionsData->CameraMoveTime,
       .curve = _positionsData->CameraMoveCurve,
       .updateUiPositions = {&popup, &MvpPopup::SetPlayerInfoPositions},
       .containerRect = popup.MainRect(),
       .charactersPositions = _characterViewContainer->GetCharactersPositions()});
}
