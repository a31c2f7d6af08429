/*
 * Fills a badge with the local user's level, rank icon, experience, card, premium star and count
 * of new items. FillLocalUser runs whenever the component is enabled and hands the values to the
 * smaller fill methods. The arithmetic for the bar is in the static ShowExp, so other screens get
 * the same result.
 */
#include "game/ui/menu/frame/UserRankView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/items/Card.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(UserRankView) {
  using Self = UserRankView;
  is.Fields<&Self::_rankIcon, &Self::_card, &Self::_expBar, &Self::_userLvlLocParams, &Self::_expLabel,
            &Self::_premiumStarGo, &Self::_profileNotifications>();
}

void UserRankView::FillLocalUser() {
  FillLevelInfo(LocalUser::Level());
  FillExp(LocalUser::Exp(), LocalUser::MinExp(), LocalUser::MaxExp());
  FillPremium();
  _profileNotifications->SetCount(NewlyAddedItemsManager::GetNewItemsCount({CCItemType::CARD, CCItemType::MEDAL}));

  Card* card = CardList::Instance().GetCard(LocalUser::CardID());
  // If there is no default card either, the previous sprite stays.
  if (!card) card = CardList::Instance().DefaultCard();
  if (card) _card->SetSprite(ItemPicture(*card));
}

void UserRankView::FillPremium() {
  _premiumStarGo->SetActive(LocalUser::HavePremium());
}

void UserRankView::FillLevelInfo(int level) {
  _userLvlLocParams->SetParameter("value", ToText(level));
  _rankIcon->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(level)));
}

void UserRankView::FillExp(int exp, int minExp, int maxExp) {
  ShowExp(*_expBar, *_expLabel, LocalUser::Level(), exp, minExp, maxExp);
}

void UserRankView::ShowExp(Image& bar, Text& label, int level, int exp, int minExp, int maxExp) {
  // Cuts off the surplus at the last level: for the range 100 to 200 and 250 experience, the bar
  // is full.
  if (SEventsManager::Instance().IsLastLevel(level)) exp = std::min(exp, maxExp);
  // The experience may arrive before the new level. Until then the bar is almost full.
  const int64_t from = std::min(minExp, exp), to = exp > maxExp ? int64_t{exp} + 10 : maxExp;
  // Below the last level, the same numbers give `to` = 260, so the bar shows 150 of 160. With 50
  // experience, `from` drops to 50 and the bar is empty, not negative. The check prevents a
  // division by zero when both ends are equal.
  bar.SetFillAmount(to > from ? static_cast<float>(exp - from) / static_cast<float>(to - from) : 0);
  label.SetText(Format("{0} / {1}", Utils::GetMoneyFormattedStr(exp - from), Utils::GetMoneyFormattedStr(to - from)));
}
