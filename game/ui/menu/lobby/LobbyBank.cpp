// The bank's part of the lobby: popups that offer packs, and the button for the subscriptions.

#include <set>

#include "engine/ui/Image.h"
#include "engine/ui/Theme.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/chests/LobbyChestsPanel.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/ui/menu/lobby/LobbyOffers.h"
#include "game/ui/menu/shop/BankSetPopups.h"
#include "game/ui/menu/shop/SubscriptionWindow.h"

using namespace engine;

// The lobby's button for the subscriptions. Hidden if the store sells none. The colour of its crown shows the active
// subscription. This component is on the parent of the button, because it must stay active.
class SubscriptionBtnView : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(ClassBuilder<SubscriptionBtnView>& is);

 private:
  Ref<SceneObject> _mainGo;
  Ref<Image> _crown;
};

namespace {

// Runs whenever LobbyOffers collects offers. It only lists the packs; their popups are created
// later, when an offer's turn comes.
void AddLobbyPacks(std::vector<LobbyOffers::Offer>& offers) {
  for (BankSetPack* pack : BankManager::Instance().GetAvailableBankSetPack()) {
    if (pack->BankPackShowType != BankSetPack::ShowType::LobbyPopup) continue;
    const PopupType popup = pack->PopupLayout == BankSetPack::PopupLayerType::Default ? PopupType::OnlyTodayBankSetPopup
                                                                                      : PopupType::LobbyBankSetPopup;
    // The offer may wait behind other popups, so the pack is checked again when it is shown. If it
    // is gone or no longer on offer, null tells LobbyOffers to go on with the next one.
    offers.push_back({pack->LevelMin, [pack = Ref(pack), popup]() -> PopupInfoV2* {
                        const bool isOnOffer = pack && BankManager::Instance().IsOnOffer(*pack);
                        return isOnOffer ? BankSetPopupV2::Show(popup, *pack) : nullptr;
                      }});
  }
}
[[maybe_unused]] const Subscription offersPacks = LobbyOffers::OnOffersWanted.Add(&AddLobbyPacks);

constexpr auto kSubscriptions = RecentlyUnlockedFunctionalityManager::Feature::Subscription;

// Shows each offer once per start of the game. Packs that LobbyOffers shows are left out.
Routine ProcessSpecialOffers() {
  // Outlives the routine, so a pack isn't repeated when the player returns to the lobby. The user
  // id in the key lets another account see the same pack.
  static std::set<std::pair<int, int>> offered;  // user id and pack id
  const auto found = BankManager::Instance().GetAvailableBankSetPack(BankSetPack::PackType::TriggerTemporary);
  // The loop is suspended while a popup is open, and packs can disappear meanwhile. Hence the
  // Refs, and the null check at the start of each turn.
  const std::vector<Ref<BankSetPack>> packs(found.begin(), found.end());
  for (const Ref<BankSetPack>& pack : packs) {
    if (!pack || pack->BankPackShowType == BankSetPack::ShowType::LobbyPopup) continue;
    if (!BankManager::Instance().IsOnOffer(*pack)) continue;
    // Comes after the other checks, so a pack that was skipped isn't marked and can still be
    // offered later. `second` is false if the pair was already in the set.
    if (!offered.emplace(LocalUser::UserID(), pack->ItemID).second) continue;
    co_await PreHomeSteps::UntilClosed(BankSetPopupV2::Show(PopupType::SpecialOfferPopup, *pack));
  }
}
// Both registrations happen when the program initialises its globals. The badge is added only if
// PreHomeSteps::Add returns true.
[[maybe_unused]] const bool isListed =
    PreHomeSteps::Add(PreHomeStep::SpecialOffers, &ProcessSpecialOffers) &&
    LobbyBadge::Add(LobbyBadge::Kind::Subscription, [] {
      // The badge shows 1 even if a reward is waiting and the feature is new as well.
      return SubscriptionsManager::Instance().HasAnyUntakeSubscriptionReward() ||
                     RecentlyUnlockedFunctionalityManager::IsRecentlyUnlocked(kSubscriptions)
                 ? 1
                 : 0;
    });
[[maybe_unused]] const bool isFreeChestListed = LobbyBadge::Add(
    LobbyBadge::Kind::BlackMarket, [] { return LobbyWindowChestsPanelV2::IsFreeChestAtMarket() ? 1 : 0; });
// Reports the feature as inspected once the window has been seen; the badge above asks about the
// same feature.
[[maybe_unused]] const engine::Subscription passesSeen =
    SubscriptionWindow::OnSeen.Add([] { RecentlyUnlockedFunctionalityManager::OnInspected(kSubscriptions); });

}  // namespace

ENGINE_DESCRIBE(SubscriptionBtnView) {
  is.Fields<&SubscriptionBtnView::_mainGo, &SubscriptionBtnView::_crown>();
}

// Subscribes once at creation, not in OnEnable, which also serves as the handler and would
// otherwise subscribe again on each event.
void SubscriptionBtnView::OnCreate() {
  // Takes any arguments, so one handler fits all three events whatever they pass.
  const auto refresh = [this](auto&&...) { OnEnable(); };
  SubscriptionsManager& subscriptions = SubscriptionsManager::Instance();
  subscriptions.OnSyncedWithInAppEvent.Add(this, refresh);
  subscriptions.OnSubscriptionAddedEvent.Add(this, refresh);
  subscriptions.OnSubscriptionUpdatedEvent.Add(this, refresh);
}

void SubscriptionBtnView::OnEnable() {
  const SubscriptionsManager& subscriptions = SubscriptionsManager::Instance();
  // The button stays hidden until the subscriptions are synchronised with the store.
  // OnSyncedWithInAppEvent then leads here again.
  _mainGo->SetActive(InAppPurchasesManager::Instance().HaveAnySubscriptionProductInBank() &&
                     subscriptions.IsSyncingWithInAppFinished);
  const Theme& theme = Theme::Current();
  // Premium is checked first, so a player with both subscriptions gets its colour. Without either,
  // the crown has the colour of text.
  _crown->SetColor(subscriptions.HasPremium() ? theme.accent : subscriptions.HasBasic() ? theme.info : theme.text);
}
