#include "game/uikit/popups/RewardPopupV2.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"
#include "game/core/utils/UtilsText.h"
#include "game/records/Reward.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

ENGINE_DESCRIBE(RewardPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&RewardPopupV2::_rewardCount, &RewardPopupV2::_rewardCurrencySprite, &RewardPopupV2::_background>();
}

void RewardPopupV2::Fill(int rewardCount, ShopCost::Currency currency) {
  const Reward reward{.id = static_cast<int>(currency), .count = rewardCount};
  FillCurrencyPack(rewardCount, currency, LookOf(reward).picture);
}

void RewardPopupV2::FillWithBackground(int rewardCount, ShopCost::Currency currency) {
  Utils::ChangeSceneObjectActiveState(_background, true);
  Fill(rewardCount, currency);
}

void RewardPopupV2::FillCurrencyPack(int rewardCount, ShopCost::Currency, Sprite* packSprite) {
  _rewardCount->SetText(Utils::GetMoneyFormattedStr(rewardCount));
  _rewardCurrencySprite->SetSprite(packSprite);
}

void RewardPopupV2::OnCloseBtnClicked() {
  PopupInfoV2::OnCloseBtnClicked();
  Destroy();
}
