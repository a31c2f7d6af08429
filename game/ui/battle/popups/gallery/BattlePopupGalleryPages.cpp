// This folder shows the popups of a battle in the gallery, with sample data in place of a battle.

#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/UiRect.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/core/config/Configuration.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/state/Scores.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/SettingRecords.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/startup/steps/Documents.h"
#include "game/ui/battle/popups/EnterBattlePopupV2.h"
#include "game/ui/battle/popups/GameMenuPopupV2.h"
#include "game/ui/battle/popups/podium/MvpCharacterViewContainer.h"
#include "game/ui/battle/popups/podium/MvpPopup.h"
#include "game/ui/battle/popups/respawn/KillerInfoPanel.h"
#include "game/ui/battle/popups/respawn/KitSlotsInGameViewPanelV2.h"
#include "game/ui/battle/popups/respawn/UIStartBattleButtonV2.h"
#include "game/ui/battle/popups/results/BattleResultsPopupV2.h"
#include "game/ui/battle/popups/results/ShortResultPopups.h"
#include "game/ui/battle/popups/scores/TabScorePopupV2.h"
#include "game/ui/battle/widgets/BattleGallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/slots/BuyConsumableCCItemPopupV2.h"

using namespace engine;

namespace {

constexpr GameModeType kTeams = GameModeType::TEAM_DEATHMATCH, kAllAgainstAll = GameModeType::DEATHMATCH;
constexpr RewardType kSampleRewards[] = {RewardType::KillFirstBlood, RewardType::Kill,           RewardType::KillCabine,
                                         RewardType::Kill,           RewardType::KillCabine,     RewardType::KillX2,
                                         RewardType::KillAssist,     RewardType::KillDomination, RewardType::KillX3,
                                         RewardType::KillX4,         RewardType::KillX5,         RewardType::KillX10,
                                         RewardType::KillRevenge,    RewardType::KillWithKnife};
constexpr RewardType kForTheEnd[] = {RewardType::EndRoundTeam, RewardType::EndRoundWinTeam, RewardType::End2stTeamWin};

struct SampleBattle {
  SampleBattle(GameModeType mode, std::string_view player);

  RoomSettingsResponse room = RoomSettingsResponse::CreateRoomSettingsForTutorial();
  GameScore score;
};

SampleBattle::SampleBattle(GameModeType mode, std::string_view player) : score(mode, BattleTeam::Swat) {
  SamplePlayer::SignIn(player);
  Configuration::AdsRewardX2Enable = false;  // the gallery has no adverts
  room.GameMode = mode;
  room.Map = std::make_shared<Map>(JSON_MapBase{.n = "Harbor"});
  score.LocalPlayerStartData = {LocalUser::Level(), LocalUser::Exp(), LocalUser::MinExp(), LocalUser::MaxExp()};

  const std::string names[] = {
      "Marlin", "WWWWWWWWWWWWWWWW", LocalUser::Name(), "Шкипер", "<b>Gull</b>", "OldSalt", "Kraken_88", "Möwe", "Bosun",
      "Tide"};
  for (int i = 0; i < std::ssize(names); ++i) {
    const int userID = names[i] == LocalUser::Name() && i > 1 ? LocalUser::UserID() : 30 + i;
    ScorePlayer& listed = *score.AddPlayer({.ActorID = i + 1,
                                            .UserID = userID,
                                            .UserName = names[i],
                                            .ClanTag = i % 5 == 1 ? "SEA" : "",
                                            .Level = 4 + 7 * i,
                                            .CardId = i + 1},
                                           i % 2 ? BattleTeam::Terror : BattleTeam::Swat);
    listed.IsDead = i % 4 == 3;
    score.AddPlayerBattleResultsData(
        {{.Kills = 19 - 2 * i, .Deaths = 3 + i, .Assists = i % 4, .Points = 2350 - 235 * i, .Trophies = 20},
         userID,
         {std::begin(kForTheEnd), std::end(kForTheEnd)}});
  }
  score.ApplyServerBattleResultsData();
  score.ReplaceTeamPoints(BattleTeam::Swat, 50);
  score.ReplaceTeamPoints(BattleTeam::Terror, 43);

  RewardTable table{{RewardType::KoefPremium, {.Exp = 1.5f, .VCur = 1.5f}}};
  for (const RewardType type : kSampleRewards) table[type] = {.Exp = 10, .VCur = 10};
  for (const RewardType type : kForTheEnd) table[type] = {.Exp = 60, .VCur = 120, .TCur = 5, .ACur = 1};
  BattleServerConfigsController::RewardsConfig().Initialize({{mode, {{0, table}}}});
  BattleServerConfigsController::RewardsConfig().SwitchLeague(mode, 0);
}

// Creates the battle that a page shows. It is kept until the next page creates one.
SampleBattle& NewSampleBattle(GameModeType mode, std::string_view player = SamplePlayer::kNewcomer) {
  static std::optional<SampleBattle> battle;
  return battle.emplace(mode, player);
}

template <class T>
T& Open(PopupType type = T::kType) {
  return *Ref(PopupManagerV2::Instance().ShowPopup(type))->template GetComponent<T>();
}

SceneObject& ShowRespawn(PopupType type = PopupType::RespawnPopup) {
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  SceneObject& popup = Open<PopupInfoV2>(type).Owner();
  popup.GetComponentInChildren<KitSlotsInGameViewPanelV2>()->Fill(LocalUser::KitsCtrl().SelectedKit());
  return popup;
}

void ShowWaitingRespawn(PopupType type, UIStartBattleButtonV2::Mode mode) {
  UIStartBattleButtonV2& button = *ShowRespawn(type).GetComponentInChildren<UIStartBattleButtonV2>();
  button.SetButtonViewState(mode);
  button.Fill(3);
}

void ShowKiller(SceneObject& popup) {
  SceneObject& panel = popup.GetComponentInChildren<KillerInfoPanel>(true)->Owner();
  panel.SetActive(true);
  KillerCard& card = *panel.GetComponentInChildren<KillerCard>();
  card.Fill({.Name = "[SEA] Kraken_88", .Code = "4F7K2Q", .Level = 38, .CardId = 4, .Medal1 = 3, .Duel = {1, 3}});
  card.FillVitals(63.2f, 18);
  Weapon& weapon = *ShopManager::Instance().Weapons.front();
  card.FillWeapon(weapon, PlainItemPicture(weapon));
}

void ShowScores(PopupType type, GameModeType mode) {
  SampleBattle& battle = NewSampleBattle(mode);
  Open<TabScorePopupV2>(type).Init(battle.score, battle.room);
}

void ShowShortResult(PopupType type, GameModeType mode) {
  const SampleBattle& battle = NewSampleBattle(mode);
  Open<BattleShortResultPopup>(type).Fill(battle.score, 60);
}

void ShowPodium() {
  const SampleBattle& battle = NewSampleBattle(kTeams);
  const PlayerMvpInfo best[] = {{{30, "Marlin", "", 2, 2, 18},
                                 19,
                                 2350,
                                 {CCWearType::Shirts, "Warden"},
                                 {},
                                 {"MG_Badger", "MG_Badger", WeaponType::MACHINE_GUN}},
                                {{LocalUser::UserID(), LocalUser::Name(), "", 1, 1, 2},
                                 15,
                                 1880,
                                 {CCWearType::Shirts, "Ranger"},
                                 {},
                                 {"MG_Badger", "MG_Badger", WeaponType::MACHINE_GUN}},
                                {{31, "WWWWWWWWWWWWWWWW", "SEA", 5, 4, 74},
                                 11,
                                 1410,
                                 {CCWearType::Pants, "Nomad"},
                                 {},
                                 {"MG_Badger", "MG_Badger", WeaponType::MACHINE_GUN}}};
  const MapMvpDisplayData& place = MapMvpDisplayData::Of("Harbor");
  static std::optional<MvpCharacterViewContainer> podium;
  podium.emplace(best, place).PutInPlace();
  MvpPopup& popup = Open<MvpPopup>();
  popup.Init(battle.score, best, 6);
  popup.StartTimer(0);
  FrameLoop::Run(1);

  BattleGallery::BeforeScreenshot([&place, popup = Ref(&popup)] {
    Camera& camera = *Camera::Active().front();
    camera.Owner().SetPosition(place.CameraDestinationPoint.Position);
    camera.Owner().SetEulerAngles(place.CameraDestinationPoint.Rotation);
    FrameLoop::Step();
    std::vector<Vec2> feet;
    for (const Vec3& position : podium->GetCharactersPositions()) {
      const Vec3 seen = camera.WorldToScreen(position);
      feet.push_back(popup->MainRect()->ScreenToLocal({seen.x, seen.y}));
    }
    popup->SetPlayerInfoPositions(feet);
  });
}

using ResultsTab = BattleResultsPopupV2::BattleResultsState;

void ShowResults(ResultsTab tab, GameModeType mode = kTeams, std::string_view player = SamplePlayer::kNewcomer) {
  SampleBattle& battle = NewSampleBattle(mode, player);
  BattleResultsPopupV2& popup = Open<BattleResultsPopupV2>();
  popup.Fill(battle.score, battle.room, kSampleRewards);
  popup.SetViewState(tab);
  FrameLoop::Run(2);
}

// Shows the results to a player who can buy premium: there is a store, and he has enough gold for a day.
void ShowOffers() {
  constexpr std::string_view kCustomer =
      R"({"u_id":9,"un":"Dockhand","lvl":6,"exp":{"cur":1340,"min":1200,"max":1900},"rcur":95,"trop":140})";
  SamplePlayer::SignIn(kCustomer);  // needed first, because the bank's offers refer to the player's catalogue
  DevelopmentStore::Open();
  ReadBankDocuments();
  ShowResults(ResultsTab::Result, kTeams, kCustomer);
}

const BattleGallery::Pages pagesOverMap = {
    {"PopupMenu", [] { Open<GameMenuPopupV2>().FillTimeLeftLabel(205); }},
    {"PopupRespawn", [] { ShowRespawn(); }},
    {"PopupRespawnKiller", [] { ShowKiller(ShowRespawn()); }},
    {"PopupKiller",
     [] {
       SamplePlayer::SignIn(SamplePlayer::kNewcomer);
       auto& popup = Open<KillerInfoPopupV2>();
       popup.ShowNextLife(3);
       ShowKiller(popup.Owner());
     }},
    {"PopupRespawnKnives",
     [] { ShowWaitingRespawn(PopupType::RespawnPopup_DEATHMATCH_KNIVES, UIStartBattleButtonV2::Mode::WaitingTimer); }},
    {"PopupRespawnGunGame",
     [] { ShowWaitingRespawn(PopupType::RespawnPopup_GUN_GAME, UIStartBattleButtonV2::Mode::WaitingText); }},
    {"PopupScoresTeams", [] { ShowScores(PopupType::TMTabScorePopup, kTeams); }},
    {"PopupScoresDeathmatch", [] { ShowScores(PopupType::DMTabScorePopup, kAllAgainstAll); }},
    {"PopupScoresGunGame", [] { ShowScores(PopupType::GGTabScorePopup, GameModeType::GUN_GAME); }},
    {"PopupShortTeams", [] { ShowShortResult(PopupType::TMBattleShortResultPopup, kTeams); }},
    {"PopupShortDeathmatch", [] { ShowShortResult(PopupType::DMBattleShortResultPopup, kAllAgainstAll); }},
    {"PopupShortGunGame", [] { ShowShortResult(PopupType::GGBattleShortResultPopup, GameModeType::GUN_GAME); }},
    {"PopupPodium", &ShowPodium},
    {"PopupShortRound",
     [] {
       Open<CS_TDMComplexRoundResultPopup>().Init(BattleTeam::Swat, BattleTeam::Swat, "Battlescreens/txtEnemiesFell",
                                                  60);
     }},
};

const Gallery::Pages pagesWithoutMap = {
    {"ResultsEntering",
     [] {
       Open<EnterBattlePopupV2>();
       FrameLoop::Run(EnterBattlePopupV2::DELAY_FOR_SHOW_CANCEL_BTN_SEC);
     }},
    {"ResultsBuyGrenades",
     [] {
       SamplePlayer::SignIn(SamplePlayer::kNewcomer);
       Open<BuyConsumableCCItemPopupV2>().Fill(*ShopManager::Instance().Grenades.front());
     }},
    {"ResultsScoresTeams", [] { ShowResults(ResultsTab::Score); }},
    {"ResultsScoresDeathmatch", [] { ShowResults(ResultsTab::Score, kAllAgainstAll); }},
    {"ResultsRewards", [] { ShowResults(ResultsTab::Result); }},
    {"ResultsRewardsPremium", [] { ShowResults(ResultsTab::Result, kAllAgainstAll, SamplePlayer::kVeteran); }},
    {"ResultsRewardsOffers", &ShowOffers},
    {"ResultsDouble", [] { ShowResults(ResultsTab::RewardX2); }},
    {"ResultsDoubled", [] { ShowResults(ResultsTab::RewardX2_Total); }},
    {"ResultsBill",
     [] {
       const BattleRewards rewards(kSampleRewards, NewSampleBattle(kTeams).score);
       BattleGallery::Show<BattleResultsMedalsRewardsPanelV2>("Battle/Popups/Bill").Fill(rewards.Medals);
     }},
};

}  // namespace
