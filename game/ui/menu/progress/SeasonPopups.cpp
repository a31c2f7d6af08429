#include "game/ui/menu/progress/SeasonPopups.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/progress/SeasonPassWindowV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

Sprite* PictureOf(const GroupedSeasonPass& pass) {
  return SpriteAtlasCache::Sign(Format("Seasons/BackgroundSeason_{0}", pass.Legendary->ID));
}

void CloseAndOpenPassesShop(PopupInfoV2& popup) {
  popup.Destroy(PopupInfoV2::INTERRUPTION_CLOSING_RESULT);
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(WindowType::SeasonPassesShop);
}

}  // namespace

ENGINE_DESCRIBE(SeasonsAboutPopup) {
  using Self = SeasonsAboutPopup;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_seasonTex, &Self::_about, &Self::_premiumInfoPanel>();
  is.Methods<&Self::OnBuyBtnClicked>();
}

void SeasonsAboutPopup::Fill(const GroupedSeasonPass& pass) {
  _seasonTex->SetSprite(PictureOf(pass));
  _about->SetTerm(pass.AboutLocKey());
  _premiumInfoPanel->SetActive(!pass.IsLegendaryOwned());
}

void SeasonsAboutPopup::OnBuyBtnClicked() {
  CloseAndOpenPassesShop(*this);
}

ENGINE_DESCRIBE(SeasonLevelUpPopupV2) {
  using Self = SeasonLevelUpPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_seasonTex, &Self::_seasonNameLoc, &Self::_rank>();
  is.Methods<&Self::OnReviewBtnClicked>();
}

void SeasonLevelUpPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  const auto pass = SeasonsManager::Instance().CurrentPass();
  if (!pass) return Destroy();
  _seasonTex->SetSprite(PictureOf(*pass));
  _seasonNameLoc->SetTerm(pass->NameLocKey());
  _rank->SetParameter("VALUE", ToText(pass->CurrentRank()));
}

void SeasonLevelUpPopupV2::OnReviewBtnClicked() {
  SeasonPassWindowV2::Open();
  Destroy(INTERRUPTION_CLOSING_RESULT);
}

ENGINE_DESCRIBE(SeasonPassRewardPromoPopup) {
  using Self = SeasonPassRewardPromoPopup;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_reward, &Self::_vipRewards, &Self::_buyPremiumPassBtnGo, &Self::_premiumPanel>();
  is.Methods<&Self::OnContinueBtnClicked, &Self::OnBuyPremiumPassBtnClicked>();
}

std::vector<Reward> SeasonPassRewardPromoPopup::GetGroupRewards(const std::vector<Reward>& rewards) {
  std::vector<Reward> groups;
  for (const Reward& reward : rewards) {
    const auto same = std::ranges::find_if(groups, [&](const Reward& group) {
      return group.kind == reward.kind && group.itemType == reward.itemType && group.id == reward.id;
    });
    if (same == groups.end()) {
      groups.push_back(reward);
    } else {
      same->count += reward.count;
    }
  }
  return groups;
}

void SeasonPassRewardPromoPopup::Fill(const Reward& reward, const SeasonData& legendary) {
  ShowReward(*_reward, reward);
  std::vector<Reward> missed;
  for (const SeasonData::RewardItem& step : legendary.RewardItems) {
    if (step.NeededSeasonPointsCount <= LocalUser::SeasonPoints()) missed.push_back(step.reward);
  }
  missed = GetGroupRewards(missed);
  _premiumPanel->SetActive(!missed.empty());
  _buyPremiumPassBtnGo->SetActive(legendary.IsAccesibleByTime());
  FillList(_vipRewards, static_cast<int>(missed.size()),
           [&](int index, ItemCardView& tile) { ShowReward(tile, missed[index]); });
}

void SeasonPassRewardPromoPopup::OnBuyPremiumPassBtnClicked() {
  CloseAndOpenPassesShop(*this);
}
