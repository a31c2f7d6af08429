/*
 * Runs the chain of popups that follows a level-up, as a step before the lobby appears. The
 * routine at the end takes the pending levels from SEventsManager and opens the announcement, the
 * rewards and the unlocked items one after another, waiting for each to close. The rewards popup
 * works through a queue: its button confirms one level, and the manager's done event then loads
 * the next pending level or closes the popup. The routine listens to the same event to collect the
 * levels reached meanwhile, and that set decides which items are shown.
 */
#include "game/ui/menu/progress/LevelPopups.h"

#include <set>

#include "engine/device/SystemDialogs.h"
#include "engine/input/Devices.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "game/core/config/Configuration.h"
#include "game/platform/ADSManager.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

// --- RankBadgeView

ENGINE_DESCRIBE(RankBadgeView) {
  is.Fields<&RankBadgeView::_icon, &RankBadgeView::_level, &RankBadgeView::_rank>();
}

// Icon and rank name both follow from the level, so callers pass only the number. A badge without
// a rank label still shows the other two.
void RankBadgeView::Fill(int level) {
  _icon->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(level)));
  _level->SetText(ToText(level));
  if (_rank) _rank->SetTerm(std::string(UIUtils::GetUserRankTerm(level)));
}

// --- NewLevelVideoPopupV2

ENGINE_DESCRIBE(NewLevelVideoPopupV2) {
  using Self = NewLevelVideoPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_prevRank, &Self::_rank, &Self::_confirmBtn, &Self::_confirmFreeBtn>();
  is.Methods<&Self::OnButtonClicked, &Self::OnFreeBtnClicked>();
}

// Exactly one of the two buttons is active: the player leaves either through an advert or for
// free. For level 5 the badges show 4 and 5.
void NewLevelVideoPopupV2::Show(int newLevel, bool showAds) {
  _prevRank->Fill(newLevel - 1);
  _rank->Fill(newLevel);
  _confirmBtn->SetActive(showAds);
  _confirmFreeBtn->SetActive(!showAds);
}

// The popup stays open during the advert. The callback then closes it with the result string that
// ProcessLevelUpdatePopups compares, whatever ShowResult it receives.
void NewLevelVideoPopupV2::OnButtonClicked() {
  const bool isShown = ADSManager::Show(
      ADSType::LevelUp,
      {this, [this](ShowResult, const std::string&, const std::string&) { Destroy(SHOWED_LEVEL_UP_ADS); }});
  // If no advert starts, the popup closes at once and without the advert result, so the player
  // isn't held up here.
  if (!isShown) Destroy();
}

void NewLevelVideoPopupV2::OnFrame() {
  if (!_isPlaying || !Devices::WasMousePressed(MouseButton::Left)) return;
  // Only the first press skips. The flag isn't set again, so later clicks no longer touch the
  // tweens.
  _isPlaying = false;
  for (Tween* tween : Owner().GetComponentsInChildren<Tween>(true)) tween->Finished();
}

// --- NewLevelPopupV2

ENGINE_DESCRIBE(NewLevelPopupV2) {
  using Self = NewLevelPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_rank, &Self::_localUserNameLabel, &Self::_localUserCardSprite, &Self::_content,
            &Self::_confirmBtn>();
  is.Methods<&Self::OnButtonClicked>();
}

// Both arguments of the event are ignored, because the manager's list decides what comes next.
// While it has entries, its front refills this same popup; once it is empty, the popup closes.
void NewLevelPopupV2::OnCreate() {
  SEventsManager::Instance().OnSEventProcessingDoneEvent.Add(this, [this](bool, const NewLvlSEvent&) {
    const auto& waiting = SEventsManager::Instance().NewLevels();
    waiting.empty() ? Destroy() : ProcessNewLvlData(waiting.front());
  });
}

void NewLevelPopupV2::ProcessNewLvlData(const NewLvlSEvent& newLvl) {
  // Keeps its own copy, because the button confirms this level later, when the caller's reference
  // may no longer be valid.
  _current = newLvl;
  _rank->Fill(_current.Level);
  _localUserNameLabel->SetText(LocalUser::Name());
  // If the card isn't found, the sprite stays as it was.
  if (Card* const card = CardList::Instance().GetCard(LocalUser::CardID()))
    _localUserCardSprite->SetSprite(ItemPicture(*card));
  // OnButtonClicked has switched the button off for the previous level. Without this line, the
  // second pending level could not be confirmed.
  _confirmBtn->SetInteractable(true);
  const auto& rewards = SEventsManager::Instance().NewLevelRewards();
  const auto found = rewards.find(_current.Level);
  // A level without an entry in the map counts as one with no rewards, so the list is filled with
  // 0 tiles.
  const std::vector<Reward> own = found == rewards.end() ? std::vector<Reward>() : found->second;
  FillList(_content, static_cast<int>(own.size()),
           [&](int index, ItemCardView& tile) { ShowReward(tile, own[index]); });
}

// The close button ends up here too, so closing also confirms the level. The popup isn't destroyed
// here: that is left to the handler in OnCreate.
void NewLevelPopupV2::OnButtonClicked() {
  // The disabled button doubles as a guard: a second click before the reply would otherwise
  // confirm the same level twice.
  if (!_confirmBtn->IsInteractable()) return;
  _confirmBtn->SetInteractable(false);
  SEventsManager::Instance().Confirm(_current);
  Analytic::LevelUp(_current.Level, LocalUser::Trophies());
}

// --- NewAvailableEquipmentPopupV2

ENGINE_DESCRIBE(NewAvailableEquipmentPopupV2) {
  using Self = NewAvailableEquipmentPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_content>();
  is.Methods<&Self::OnConfirmBtnClicked>();
}

std::vector<CCItem*> NewAvailableEquipmentPopupV2::ItemsOfLevel(int level) {
  std::vector<CCItem*> items;
  const auto add = [&](const auto& list) {
    for (const auto& item : list) {
      // Disabled items are left out, and so are upgrades, which aren't items in their own right.
      const bool isSeparateItem = item->State != ItemStateType::Disable && item->State != ItemStateType::Upgrade;
      // Matches the exact level, not the levels below it. cmp_equal compares by value even if the
      // two types differ in sign.
      if (std::cmp_equal(item->NeedLvl, level) && isSeparateItem && ItemSources::IsObtainable(*item)) {
        // The result holds plain pointers into the catalogue and owns nothing.
        items.push_back(&*item);
      }
    }
  };
  const ShopManager& shop = ShopManager::Instance();
  // The order of these calls is the order of the tiles. Because Fill cuts the list off, it also
  // decides what is dropped: 20 weapons of one level would leave no room for wears.
  add(shop.Weapons);
  add(shop.Wears);
  add(shop.Grenades);
  add(shop.Boosters);
  add(shop.KillStreaks);
  return items;
}

// Shows at most the first 15 items. Of 18 items the last 3 get no tile, though the routine below
// still handles all 18 as new.
void NewAvailableEquipmentPopupV2::Fill(const std::vector<CCItem*>& items) {
  constexpr int kMaxShown = 15;
  FillList(_content, std::min(static_cast<int>(items.size()), kMaxShown), [&](int index, ItemCardView& tile) {
    CCItem& item = *items[index];
    tile.Fill(item.Name, ItemPicture(item), item.RarityType, TeamOfUniform(item));
  });
}

// --- opening these popups: before the lobby appears, and whenever the player reaches a level

namespace {

Routine ProcessLevelUpdatePopups() {
  // A copy, because the manager's list can change while the routine waits for the popups.
  const std::vector<NewLvlSEvent> levels = SEventsManager::Instance().NewLevels();
  if (levels.empty()) co_return;
  PopupManagerV2& popups = PopupManagerV2::Instance();
  NewLvlSEvent first = levels.front();
  // Shared between this routine and the destroy listener, which carries the popup's result. It
  // stays false if the popup can't be opened.
  const auto watched = std::make_shared<bool>(false);
  if (auto* const moment = popups.Show<NewLevelVideoPopupV2>()) {
    moment->Show(first.Level, ADSManager::HaveAds(ADSType::LevelUp));
    moment->AddDestroyEventListener(moment, [watched](const std::string& result, const std::any&) {
      *watched = result == NewLevelVideoPopupV2::SHOWED_LEVEL_UP_ADS;
    });
    co_await PreHomeSteps::UntilClosed(moment);
  }
  // Must come before ProcessNewLvlData, which copies the event: that copy is what the button
  // confirms, with ShowedAds in it.
  first.ShowedAds = *watched;
  // Includes levels that the player reaches while NewLevelPopupV2 is open.
  std::set<int> reachedLevels;
  // The set keeps each level once and in ascending order: 5 and 6 from the list and another 6 from
  // the event give {5, 6}.
  for (const NewLvlSEvent& level : levels) reachedLevels.insert(level.Level);
  // Declared after the set and so destroyed before it, because the handler refers to the set.
  Subscriptions subscriptions;
  SEventsManager::Instance().OnSEventProcessingDoneEvent.Add(
      subscriptions, [&reachedLevels](bool, const NewLvlSEvent& level) { reachedLevels.insert(level.Level); });
  if (auto* const rewards = popups.Show<NewLevelPopupV2>()) {
    rewards->ProcessNewLvlData(first);
    co_await PreHomeSteps::UntilClosed(rewards);
  }
  std::vector<CCItem*> items;
  bool isAskedToRate = false;
  for (const int level : reachedLevels) {
    std::ranges::copy(NewAvailableEquipmentPopupV2::ItemsOfLevel(level), std::back_inserter(items));
    // One matching level is enough, and later ones don't reset it: with levels 4, 5 and 6 and a
    // configured level of 5, the result is true.
    isAskedToRate |=
        ReviewPrompt::IsAvailable() && Configuration::EnabledRateUs() && level == Configuration::UserLvlToShowRateUs;
  }
  if (!items.empty()) {
    if (auto* const news = popups.Show<NewAvailableEquipmentPopupV2>()) {
      news->Fill(items);
      for (CCItem* const item : items) {
        // Marks the item as new in the armory, unless the player has crafted it before he reached its level.
        if (!ShopManager::Instance().UpgradesManager.HasItemOrUpgrade(*item)) CCItem::OnNewItemAdded(*item);
      }
      co_await PreHomeSteps::UntilClosed(news);
    }
  }
  // Asked last, after the popups about the level have closed.
  if (isAskedToRate) co_await PreHomeSteps::UntilClosed(popups.ShowPopup(PopupType::RateUsPopup));
}
// Registers the routine during static initialisation. The constant only gives the call a place to
// run.
[[maybe_unused]] const bool isListed = PreHomeSteps::Add(PreHomeStep::LevelUpdate, &ProcessLevelUpdatePopups);

}  // namespace
