/*
 * Shows the running season's reward track, sells the paid pass and missing ranks, and keeps the
 * lobby's season panel up to date. A season pairs a common and a legendary line, and StateOf
 * derives the state of a reward from the player's points and his entry for its line. The track
 * window and the lobby panel read SeasonsManager afresh and refill when points or season entries
 * change, and their routines also notice a season that begins or ends. Clicks start claims and
 * purchases, whose replies lead to popups or back out of the shop.
 */
#include "game/ui/menu/progress/SeasonPassWindowV2.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/assets/TimedVisualsManager.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/utils/UtilsText.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Medal.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/frame/MenuBackgroundsManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/ui/menu/progress/SeasonPopups.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/motion/AnimationCard.h"
#include "game/uikit/views/Backgrounds.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;
using RewardItem = SeasonData::RewardItem;

namespace {

// Returns the state of a reward. Rewards must be claimed in order, so only the next one can be Ready.
StepState StateOf(const SeasonData& season, const RewardItem& step) {
  const SeasonsManager::UserSeason* const own = SeasonsManager::GetUserSeason(season.ID);
  // Without an entry for this line, its rewards are locked however many points the player has.
  if (!own) return StepState::Locked;
  // own->s is the index of the next step to claim. With s = 3 and enough points, step 2 is Taken,
  // step 3 is Ready and step 4 is Reached. This test comes before the one for points, so a claimed
  // step stays Taken whatever the points are.
  if (step.StepIndex < own->s) return StepState::Taken;
  if (LocalUser::SeasonPoints() < step.NeededSeasonPointsCount) return StepState::Locked;
  return step.StepIndex == own->s ? StepState::Ready : StepState::Reached;
}

// For testers: the season's id, and the first step that is missing in the season's data.
std::string IdOf(const SeasonData& season) {
  // A negative index means that no step is missing.
  const int lost = season.GetLostRewardIndex();
  return lost < 0 ? ToText(season.ID) : Format("{0} without step {1}", season.ID, lost);
}

// Looked up on each call instead of being stored. The result may be null, so callers check it.
BankCurExchangePack* RankUpRate() {
  return BankManager::Instance().GetCurrecnyExchangeRatePack(CurrencyExchangeGroup::SCur);
}

// Without a running season, the value is left as it was.
void NameSeason(std::optional<int>& season) {
  if (const auto pass = SeasonsManager::Instance().CurrentPass()) season = pass->Legendary->ID;
}
// Held for the whole run of the program, so the backgrounds get an answer even while no season
// window exists.
[[maybe_unused]] const Subscription namesSeason = MenuBackgroundsManager::OnSeasonWanted.Add(&NameSeason);

}  // namespace

// --- SeasonPassStepViewV2

ENGINE_DESCRIBE(SeasonPassStepViewV2) {
  using Self = SeasonPassStepViewV2;
  is.Fields<&Self::_legendary, &Self::_common, &Self::_rankCountLabel, &Self::_legendaryId, &Self::_commonId,
            &Self::_progress>();
}

// Fills one rank of the track with up to one reward from each line. A line may have none at this
// rank, and then its tile and id are hidden.
void SeasonPassStepViewV2::Fill(const GroupedSeasonPass& pass, int rank,
                                const Callback<const SeasonData&, int>& onClicked) {
  const auto fill = [&](StepTileView& tile, Text& id, const SeasonData& season) {
    // A reward belongs to the rank that its needed points fall into. If a line has several at one
    // rank, the first is shown.
    const auto step = std::ranges::find_if(
        season.RewardItems, [&](const RewardItem& each) { return pass.RankOf(each.NeededSeasonPointsCount) == rank; });
    const bool hasReward = step != season.RewardItems.end();
    tile.Owner().SetActive(hasReward);
    id.Owner().SetActive(hasReward && LocalUser::Permission().ExtraIdInfo);
    if (!hasReward) return;
    id.SetText(Format("ID:{0}", step->StepIndex));
    // The callback outlives this call, so it copies onClicked and the step's number. It points to
    // the line's own data and not to the pass object, which is a local of the caller.
    tile.Fill({.look = LookOf(step->reward), .state = StateOf(season, *step)},
              {this, [onClicked, line = &season, number = step->StepIndex] { onClicked(*line, number); }});
  };
  fill(*_legendary, *_legendaryId, *pass.Legendary);
  fill(*_common, *_commonId, *pass.Common);
  _rankCountLabel->SetText(ToText(rank));
  const int reached = pass.CurrentRank();
  // At rank 4 with a progress of 0.3, ranks 1 to 4 are full, rank 5 is filled to 0.3 and rank 6 is
  // empty.
  _progress->SetFillAmount(rank <= reached ? 1 : rank == reached + 1 ? pass.CurrentStepProgress() : 0);
}

// --- SeasonPassWindowV2

ENGINE_DESCRIBE(SeasonPassWindowV2) {
  using Self = SeasonPassWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_seasonNameLocLabel, &Self::_daysLeftLocLabel, &Self::_userRankLabel, &Self::_userPoints,
            &Self::_pointsScollBar, &Self::_cardTex, &Self::_medalTex, &Self::_grid, &Self::_scroll,
            &Self::_legendaryPanel, &Self::_buySCur, &Self::_buyLegendaryBtn, &Self::_rankUpPrice>();
  is.Methods<&Self::OnBuyBtnClicked, &Self::OnBuyScurBtnClicked, &Self::OnAboutBtnClicked,
             &Self::OnExchangeMoneyBtnClicked>();
}

// Returns false and shows nothing if there is no window manager or no current pass, so that the
// caller can react.
bool SeasonPassWindowV2::Open() {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  const auto pass = SeasonsManager::Instance().CurrentPass();
  if (!windows || !pass) {
    Log::Warning("[SeasonPassWindow.Open] No season runs");
    return false;
  }
  windows->Show(WindowType::SeasonPass);
  return true;
}

void SeasonPassWindowV2::Preload() {
  if (const auto pass = SeasonsManager::Instance().CurrentPass())
    PreloadBackdrop(Format("Seasons/BackgroundSeason_{0}", pass->Legendary->ID));
}

void SeasonPassWindowV2::OnEnable() {
  LocalUser::OnSeasonPointsAmountChangedEvent.Add(this, [this](auto&&...) { Fill(); });
  ProfileParts::OnSeasons.Add(this, [this](auto&&...) { Fill(); });
  Fill();
  // Started after Fill, which sets _shownSeason; the routine's first round then finds the same
  // season and doesn't fill again.
  StartRoutine(ShowTimeLeft());
}

// Undoes what OnEnable set up. Otherwise each reopening would add another timer and another pair
// of handlers.
void SeasonPassWindowV2::OnDisable() {
  StopAllRoutines();
  LocalUser::OnSeasonPointsAmountChangedEvent.RemoveReceiver(*this);
  ProfileParts::OnSeasons.RemoveReceiver(*this);
}

void SeasonPassWindowV2::Fill() {
  const auto pass = SeasonsManager::Instance().CurrentPass();
  // 0 stands for no season. ShowTimeLeft compares this id with the current one to notice a change.
  _shownSeason = pass ? pass->Common->ID : 0;
  if (!pass) {  // the season has ended, so nothing is sold for it
    _buySCur->SetActive(false);
    for (const auto& price : {_buyLegendaryBtn, _rankUpPrice}) price->FillWithInGameCurrency(std::nullopt, false, true);
    return;
  }
  UIUtils::SetTermWithId(*_seasonNameLocLabel, pass->NameLocKey(), IdOf(*pass->Common) + ", " + IdOf(*pass->Legendary));
  FillRankPanel(*pass);
  FillPictures(*pass);
  const bool isOwned = pass->IsLegendaryOwned();
  _legendaryPanel->SetActive(isOwned);
  // An owned pass gets no price.
  _buyLegendaryBtn->FillWithInGameCurrency(isOwned ? std::nullopt : pass->Legendary->Cost, false, true);

  // Scrolls to the first reward that can be claimed, otherwise to the next rank.
  int target = std::min(pass->CurrentRank() + 1, pass->RanksCount());
  // A line has at most one Ready reward, and the lower rank wins. At rank 6 the target starts at
  // 7; Ready rewards at ranks 3 and 5 bring it down to 3. At the last rank, the limit above keeps
  // the target on an existing tile.
  for (const SeasonData* line : {pass->Common, pass->Legendary}) {
    for (const RewardItem& step : line->RewardItems) {
      if (StateOf(*line, step) == StepState::Ready)
        target = std::min(target, pass->RankOf(step.NeededSeasonPointsCount));
    }
  }
  FillList(_grid, pass->RanksCount(), [&](int index, SeasonPassStepViewV2& rank) {
    rank.Fill(*pass, index + 1, {this, &SeasonPassWindowV2::OnSeasonItemClicked});
    // Ranks count from 1 and tiles from 0. Scrolling happens here because this is where the
    // target's tile is at hand.
    if (index + 1 == target) _scroll->ShowInMiddle(rank.Owner());
  });
}

void SeasonPassWindowV2::FillRankPanel(const GroupedSeasonPass& pass) {
  _userRankLabel->SetParameter("VALUE", ToText(pass.CurrentRank()));
  _userPoints->SetText(pass.IsMaxRanked() ? "MAX"
                                          : Format("{0} / {1}", Utils::GetMoneyFormattedStr(pass.PointsInRank()),
                                                   Utils::GetMoneyFormattedStr(pass.PointsOfRank())));
  _pointsScollBar->SetFillAmount(pass.CurrentStepProgress());
  // Ranks are sold only while the pass is open and a rank is left to reach.
  const bool sellsRanks = pass.IsOpened() && !pass.IsMaxRanked();
  _buySCur->SetActive(sellsRanks);

  // Season points are only sold in whole packs, so round up the number of packs.
  const BankCurExchangePack* const rate = RankUpRate();
  // Without a rate the pack size is 0, which the next line tests before it divides.
  const int points = rate ? static_cast<int>(rate->RewardCost.SCost) : 0;
  // Adding points - 1 makes the integer division round up. With packs of 100, 250 missing points
  // give 349 / 100 = 3 packs, and 200 give 299 / 100 = 2.
  _exchangeCount = sellsRanks && points > 0 ? (pass.MissingPoints() + points - 1) / points : 0;
  // A count above 0 implies that the rate isn't null, because without a rate the pack size is 0.
  // That is why it can be dereferenced here.
  _rankUpPrice->FillWithInGameCurrency(
      _exchangeCount > 0 ? ShopCostHelper::Multiply(rate->ShopCost, static_cast<uint32_t>(_exchangeCount))
                         : std::nullopt,
      false, true);
}

// A season may lack a card or a medal; the picture of a missing one is hidden.
void SeasonPassWindowV2::FillPictures(const GroupedSeasonPass& pass) {
  Card* const card = pass.GetSesaonCard();
  _cardTex->Owner().SetActive(card != nullptr);
  if (card) AnimationCard::Show(*_cardTex, GUIHelperV2::GetFrames(*card));
  Medal* const medal = pass.GetSeasonMedal();
  _medalTex->Owner().SetActive(medal != nullptr);
  GUIHelperV2::FillMedal(medal, *_medalTex);
}

// Buys the number of packs that FillRankPanel worked out. A count of 0 means that there is nothing
// to exchange.
void SeasonPassWindowV2::OnExchangeMoneyBtnClicked() {
  BankCurExchangePack* const rate = RankUpRate();
  if (rate && _exchangeCount > 0) BaseShopTabItemViewV2::Exchange(*rate, _exchangeCount);
}

// Loops until OnDisable stops it, once a second.
Routine SeasonPassWindowV2::ShowTimeLeft() {
  while (true) {
    const auto pass = SeasonsManager::Instance().CurrentPass();
    // Refills only when the season's id changes. A refill in each round would also scroll the list
    // back to its target every second.
    if (_shownSeason != (pass ? pass->Common->ID : 0)) Fill();
    // Repeated in each round, so that a season which begins while the window is open is joined as
    // well.
    SeasonsManager::Instance().JoinSeason();
    _daysLeftLocLabel->SetTerm(pass ? "Gui/txtSeasonEndInValue" : "Gui/txtSeasonIsOver");
    if (pass) _daysLeftLocLabel->SetMarkedParameter("VALUE", TimeUtils::GetTimeTranslationStr(pass->TimeToEndSeason()));
    co_await WaitSeconds(1);
  }
}

// Handles clicks on rewards of both lines. A click on a paid reward without the pass leads to the
// shop, and one on a Ready reward claims it.
void SeasonPassWindowV2::OnSeasonItemClicked(const SeasonData& season, int number) {
  // The number comes from a tile that was filled from this same list, so the search finds the
  // step.
  const auto step = std::ranges::find(season.RewardItems, number, &RewardItem::StepIndex);
  const bool isOpen = SeasonsManager::GetUserSeason(season.ID);
  // A season has free rewards and paid ones. The paid ones can only be claimed after the pass has been bought.
  if (!isOpen && season.Cost && *season.Cost != ShopCost()) return OnBuyBtnClicked();
  // Clicks on rewards that are taken, locked or not yet next in order do nothing.
  if (StateOf(season, *step) != StepState::Ready) return;
  SeasonsManager::Instance().TakeSeasonPassStepReward(
      season, {this, [](const std::optional<Reward>& reward) {
                 // Chests are opened automatically, in a window of their own.
                 if (!reward || reward->kind == Reward::Kind::Chest) return;
                 // Read again when the reply arrives, because since the click the season may have
                 // ended or the pass may have been bought.
                 const auto pass = SeasonsManager::Instance().CurrentPass();
                 PopupManagerV2& popups = PopupManagerV2::Instance();
                 // With the pass owned or no season running, there is nothing to promote, so the
                 // plain reward popup is used. Otherwise the promo shows the reward together with
                 // the legendary line.
                 if (!pass || pass->IsLegendaryOwned()) {
                   if (auto* const popup = popups.Show<SeasonPassRewardPopupV2>()) popup->Fill(*reward);
                 } else if (auto* const promo = popups.Show<SeasonPassRewardPromoPopup>()) {
                   promo->Fill(*reward, *pass->Legendary);
                 }
               }});
}

// Also called for a click on a paid reward. Does nothing once the pass is owned or the season is
// over.
void SeasonPassWindowV2::OnBuyBtnClicked() {
  const auto pass = SeasonsManager::Instance().CurrentPass();
  if (pass && !pass->IsLegendaryOwned()) Ref(WindowsManagerV2::Instance())->Show(WindowType::SeasonPassesShop);
}

void SeasonPassWindowV2::OnBuyScurBtnClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::ScurPurchasingPopup);
}

void SeasonPassWindowV2::OnAboutBtnClicked() {
  const auto pass = SeasonsManager::Instance().CurrentPass();
  if (!pass) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<SeasonsAboutPopup>()) popup->Fill(*pass);
}

// --- SeasonPassesShopScrollViewItemV2 and SeasonPassesShopWindowV2

ENGINE_DESCRIBE(SeasonPassesShopScrollViewItemV2) {
  using Self = SeasonPassesShopScrollViewItemV2;
  is.Fields<&Self::_infoTitleLocLabel, &Self::_infoDescLocLabel, &Self::_infoItemsListLocLabel,
            &Self::_infoMainItemsListLocLabel, &Self::_tex, &Self::_price, &Self::_owned, &Self::_rewards>();
  is.Methods<&Self::OnBuyBtnClicked>();
}

void SeasonPassesShopScrollViewItemV2::Fill(const GroupedSeasonPass& pass) {
  // A copy, because the row needs the pass again when the player clicks, after the list in
  // OnEnable is gone.
  _pass = pass;
  _infoTitleLocLabel->SetTerm(pass.InfoTitleLocKey());
  _infoDescLocLabel->SetTerm(pass.InfoDescLocKey());
  _infoItemsListLocLabel->SetTerm(pass.InfoRewardItemsListLocKey());
  _infoMainItemsListLocLabel->SetTerm(pass.InfoRewardMainItemsListLocKey());
  _tex->SetSprite(SpriteAtlasCache::Sign(Format("Seasons/BackgroundSeason_{0}", pass.Legendary->ID)));
  const bool isOwned = pass.IsLegendaryOwned();
  _owned->SetActive(isOwned);
  const bool isForSale = !isOwned && !pass.IsSeasonOver();
  const BankPack* const product = StoreProduct();
  // Empty if there is no store product, or if the store has no price for it.
  const std::optional<std::string> price = product ? StoreCheckout::PriceOf(product->SystemName) : std::nullopt;
  if (price && isForSale) {
    _price->FillWithRealCurrency(*price);
  } else {
    // A product whose store price is missing shows no price, not the in-game cost, because
    // OnBuyBtnClicked would still go to the store. Without a product, a pass that is for sale
    // shows its in-game cost.
    _price->FillWithInGameCurrency(product || !isForSale ? std::nullopt : pass.Legendary->Cost, false, true);
  }
  const std::vector<RewardItem>& steps = pass.Legendary->RewardItems;
  // Before the purchase, the rewards are shown as Reached, so they look neither locked nor
  // claimable. The tiles get an empty callback, because rewards aren't claimed in the shop.
  FillList(_rewards, static_cast<int>(steps.size()), [&](int index, StepTileView& tile) {
    tile.Fill({.look = LookOf(steps[index].reward),
               .state = isOwned ? StateOf(*pass.Legendary, steps[index]) : StepState::Reached},
              {});
  });
}

// The store's product for this pass. Null if the pass is sold for in-game currency.
const BankPack* SeasonPassesShopScrollViewItemV2::StoreProduct() const {
  // Products are matched by the id of the legendary line. A disabled product counts as none, which
  // moves the sale to in-game currency.
  const BankPack* const product = BankManager::FindPack(BankManager::Instance().BankSeasonPacks, _pass->Legendary->ID);
  return product && product->Enabled ? product : nullptr;
}

// Checks the pass again before any payment, and only refreshes the row if it can't be sold. Fill
// gets a temporary copy there, because it assigns to _pass, and its argument must not be _pass
// itself.
void SeasonPassesShopScrollViewItemV2::OnBuyBtnClicked() {
  // While the window was open, the season may have ended, or a delayed payment may have arrived.
  if (_pass->IsSeasonOver() || _pass->IsLegendaryOwned()) return Fill(GroupedSeasonPass(*_pass));
  // Both ways of paying share this callback.
  const Callback<bool> leave = {this, [](bool isBought) {
                                  WindowsManagerV2& windows = *Ref(WindowsManagerV2::Instance());
                                  // The player may have left the window before the reply, or be leaving it.
                                  const WindowBaseV2* const coming = windows.ComingWindow();
                                  // Goes back only if the shop is still the window on show or on
                                  // its way. Otherwise a late reply would take the player out of a
                                  // different window.
                                  if (isBought && coming && coming->Type() == WindowType::SeasonPassesShop)
                                    windows.ShowPrevWindow();
                                }};
  // A store product comes first, just as in Fill, so the payment matches the kind of price on the
  // row.
  if (const BankPack* const product = StoreProduct()) return StoreCheckout::Buy(product->SystemName, leave);
  SeasonsManager::Instance().ActivateSeasonPass(*_pass->Legendary, leave);
}

ENGINE_DESCRIBE(SeasonPassesShopWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&SeasonPassesShopWindowV2::_grid>();
}

// Lists all the grouped passes, not just the current one; each row decides for itself whether its
// pass is for sale.
void SeasonPassesShopWindowV2::OnEnable() {
  const std::vector<GroupedSeasonPass> passes = SeasonsManager::Instance().GroupedPasses();
  FillList(_grid, static_cast<int>(passes.size()),
           [&](int index, SeasonPassesShopScrollViewItemV2& row) { row.Fill(passes[index]); });
}

// --- LobbySeasonPassPanel

ENGINE_DESCRIBE(LobbySeasonPassPanel) {
  using Self = LobbySeasonPassPanel;
  is.Fields<&Self::_panel, &Self::_badge, &Self::_name, &Self::_rank, &Self::_progress>();
  is.Methods<&Self::OnClicked>();
}

void LobbySeasonPassPanel::OnCreate() {
  // A new level can be the one that unlocks the panel, so it is refilled at once and not only in
  // the next round of JoinSeasons.
  LocalUser::OnLevelChangedEvent.Add(this, [this] {
    Fill();
    SeasonsManager::Instance().JoinSeason();
  });
  // Replies to purchases and claims may arrive after the player has returned to the lobby.
  const auto refresh = [this](auto&&...) { Fill(); };
  LocalUser::OnSeasonPointsAmountChangedEvent.Add(this, refresh);
  ProfileParts::OnSeasons.Add(this, refresh);
}

// The routine fills the panel in its first round, so no separate Fill is needed here.
void LobbySeasonPassPanel::OnEnable() {
  StartRoutine(JoinSeasons());
}

// Joins each new season, because battles bring no season points otherwise. Tries this repeatedly, because a season may
// begin while the player is in the lobby.
Routine LobbySeasonPassPanel::JoinSeasons() {
  while (true) {
    // Refilled in each round too, so the panel appears or disappears when a season begins or ends
    // in the meantime.
    Fill();
    SeasonsManager::Instance().JoinSeason();
    co_await WaitSeconds(10);
  }
}

void LobbySeasonPassPanel::Fill() {
  constexpr auto kBackground = TimedVisualsManager::VisualType::Background;
  const auto pass = SeasonsManager::Instance().CurrentPass();
  // The panel needs both a running season and the required level. The lines after the early return
  // use pass without another check and rely on this one.
  const bool isUnlocked = pass && LocalUser::Level() >= AccessLimiter::kSeasonPassLevel;
  _panel->SetActive(isUnlocked);
  // The season's background goes together with the panel; otherwise it would remain after the
  // season.
  if (!isUnlocked) return TimedVisualsManager::Instance().RemoveVisual(kBackground);
  _name->SetTerm(pass->NameLocKey());
  // The accent colour marks a pass whose legendary line is owned.
  _name->GetComponent<Text>()->SetColor(pass->IsLegendaryOwned() ? Theme::Current().accent : Theme::Current().text);
  _rank->SetParameter("VALUE", ToText(pass->CurrentRank()));
  _progress->SetFillAmount(pass->CurrentStepProgress());
  // The badge is on while at least one step counts as untaken.
  _badge->SetActive(pass->UntakenStepsCount() > 0);
  // Fill runs again and again, so the visual is added or updated under the same key. It gets the
  // dates of the common line.
  TimedVisualsManager::Instance().AddOrUpdateVisual(kBackground, Format("SeasonBackground_{0}", pass->Legendary->ID),
                                                    pass->Common->StartDate, pass->Common->EndDate);
}
