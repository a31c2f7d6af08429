#include "game/ui/battle/popups/results/BattleResultsPopupV2.h"

#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Signs.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/ADSManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/SignedChange.h"
#include "game/shop/BankManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;
using Results = BattleResultsPopupV2;

namespace {

void ShowResultsOfLastBattle() {
  UISounds::PlayMusic();  // the music continues in the menu
  using Last = LastFinishedBattleDataContainer;
  Ref(PopupManagerV2::Instance().Show<Results>())
      ->Fill(Last::GameMode->GameScore(), *Last::RoomSettings, Last::AllReceivedByLocalUserBattleRewards);
}

[[maybe_unused]] const Subscription showsResults =
    LastFinishedBattleDataContainer::OnShowResults.Add(&ShowResultsOfLastBattle);

// The request to double the last battle's reward for an advert.
SignedChange DoublingFor(const std::string& zone, const std::string& source) {
  return {WebUrls::GetUrl(UrlType::ADS_BATLLE_X2, "&ads={0}&adsT={1}", zone, source),
          &GMNetworkManager::BattleRewardX2};
}

}  // namespace

ENGINE_DESCRIBE(BattleResultsPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&Results::_texture, &Results::_scoresTab, &Results::_resultTab, &Results::_rewardX2Tab,
            &Results::_rewardX2Tab_Total>();
  is.Methods<&Results::OnClickContinueScoreTab, &Results::OnClickContinueResultTab, &Results::OnClickOkRewardX2Tab,
             &Results::ShowMenuScene>();
}

// Updates the offer to double the reward when the player buys premium, because it is only for players without premium.
void Results::OnCreate() {
  BankManager::Instance().OnBuyPremiumRequestDone.Add(
      this, [this](BankPremium&, bool) { _resultTab->SetOffersDoubling(CanDoubleRewards()); });
}

void Results::Fill(GameScore& gameScore, const RoomSettingsResponse& roomSettings,
                   std::span<const RewardType> allReceivedRewards) {
  if (Sprite* const poster = roomSettings.Map ? Signs::All().Find("map_" + roomSettings.Map->SystemName) : nullptr)
    _texture->SetSprite(poster);
  SetViewState(BattleResultsState::Score);
  _scoresTab->Fill(gameScore, roomSettings);
  if (roomSettings.IsSpectator) return;  // spectators earn nothing

  const BattleRewards rewards(allReceivedRewards, gameScore);
  _totalRewardsValues = rewards.Total;
  _resultTab->Fill(gameScore, rewards,
                   BattleServerConfigsController::RewardsConfig().GetReward(RewardType::KoefPremium));
  _resultTab->SetOffersDoubling(CanDoubleRewards());
  _rewardX2Tab->Fill(_totalRewardsValues);
  _rewardX2Tab_Total->Fill(_totalRewardsValues, 2);
}

void Results::SetViewState(BattleResultsState state) {
  using enum BattleResultsState;
  _battleResultsState = state;
  _scoresTab->Owner().SetActive(state == Score);
  _resultTab->Owner().SetActive(state == Result);
  _rewardX2Tab->Owner().SetActive(state == RewardX2);
  _rewardX2Tab_Total->Owner().SetActive(state == RewardX2_Total);
}

// --- Switching tabs and closing

void Results::OnCloseBtnClicked() {
  if (_battleResultsState == BattleResultsState::Score) return OnClickContinueScoreTab();
  if (_battleResultsState == BattleResultsState::Result) return OnClickContinueResultTab();
  ShowMenuScene();
}

// Closes the popup, because in this scene the back key does not do so by default.
void Results::OnUICancelActionPerformed() {
  if (!CustomSceneManager::IsNeedCheckBackButton()) OnCloseBtnClicked();
}

void Results::OnClickContinueScoreTab() {
  _totalRewardsValues.IsEmpty() ? ShowMenuScene() : SetViewState(BattleResultsState::Result);
}

void Results::OnClickContinueResultTab() {
  if (CanDoubleRewards()) return SetViewState(BattleResultsState::RewardX2);
  Log::Info(
      "[BattleResultsPopup.OnClickContinueResultTab] Can't show ads. AdsRewardX2Enable={0}, HavePremium={1}, "
      "HaveAds(BattleRewardX2)={2}, UserLevel={3}",
      Configuration::AdsRewardX2Enable, LocalUser::HavePremium(), ADSManager::HaveAds(ADSType::BattleRewardX2),
      LocalUser::Level());
  ShowMenuScene();
}

void Results::ShowMenuScene() {
  if (IsDestroyed()) return;
  PopupManagerV2::Instance().Show<WaitingPopupV2>(PopupPriority::Critical);
  CustomSceneManager::LoadScene(SceneNames::Menu);
  Destroy();
}

// --- Doubling the reward by an advert

bool Results::CanDoubleRewards() {
  return Configuration::AdsRewardX2Enable && !LocalUser::HavePremium() && LocalUser::Level() > 1 &&
         ADSManager::HaveAds(ADSType::BattleRewardX2);
}

void Results::OnClickOkRewardX2Tab() {
  if (std::exchange(_isADSInProgress, true))
    return Log::Error("[BattleResultsPopup.OnClickOkRewardX2Tab] ADS is already in progress!");
  // The advert counts even if the squad's leader has started the next battle meanwhile, which closes this popup.
  const auto onShown = [popup = Ref(this)](ShowResult result, const std::string& zone, const std::string& source) {
    const bool isWatched = result == ShowResult::Finished;
    if (popup && !popup->IsDestroyed()) {
      isWatched ? popup->RequestDoubling(zone, source) : popup->ShowMenuScene();
    } else if (isWatched) {
      static_cast<void>(DoublingFor(zone, source).Send({}));
    }
  };
  if (ADSManager::Show(ADSType::BattleRewardX2, {&LocalUser::Session(), onShown})) return;
  Log::Error("[BattleResultsPopup.OnClickOkRewardX2Tab] Cannot show ads");
  ShowMenuScene();
}

// Asks the server to double the reward after an advert. The player sees the doubled amounts only once the server has
// granted them.
void Results::RequestDoubling(const std::string& zone, const std::string& source) {
  const Ref<PopupInfoV2> waiting = PopupManagerV2::Instance().Show<WaitingPopupV2>();
  const auto onReply = [this, waiting](const SignedChange::Reply& reply) {
    if (waiting) waiting->Destroy();
    reply.IsAccepted() ? SetViewState(BattleResultsState::RewardX2_Total) : ShowMenuScene();
  };
  if (!DoublingFor(zone, source).Send({this, onReply})) ShowMenuScene();
}
