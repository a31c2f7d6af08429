#include "game/profile/catalogue/Purchase.h"

#include <memory>
#include <random>
#include <set>

#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

int pendingPurchases = 0;

// Prevents the player from starting the same purchase twice. The callbacks of the confirmation popup and of the request
// own the claim, so it ends with them.
class PurchaseClaim {
 public:
  // Returns null if the same purchase is already in progress.
  static std::shared_ptr<PurchaseClaim> Make(const std::string& url) {
    return Claimed().insert(url).second ? std::make_shared<PurchaseClaim>(url) : nullptr;
  }
  explicit PurchaseClaim(std::string url) : _url(std::move(url)) {}
  PurchaseClaim(const PurchaseClaim&) = delete;
  ~PurchaseClaim() { Release(); }

  void OnSent() {
    _isPending = true;
    ++pendingPurchases;
    Purchase::OnPendingChanged();
  }
  void Release() {
    Claimed().erase(std::exchange(_url, {}));
    if (!std::exchange(_isPending, false)) return;
    --pendingPurchases;
    Purchase::OnPendingChanged();
  }

 private:
  static std::set<std::string>& Claimed() {
    static auto& urls = *new std::set<std::string>;
    return urls;
  }

  std::string _url;
  bool _isPending = false;
};

// Returns an id by which the server recognises a repeated request, so that it charges the price only once. The id must
// be unique for the account. The game's own random numbers are not suitable, because their sequence can repeat.
std::string NewRequestId() {
  std::random_device random;
  return Format("{0}{1}", random(), random());
}

void ShowRefusalReason(ErrorInfo::CODE refusal) {
  if (refusal != ErrorInfo::CODE::NONE) ShowGameError(GameError::Of(refusal));
}

void Send(const Purchase& purchase, const std::shared_ptr<PurchaseClaim>& claim,
          const Callback<const Purchase::Reply&>& done) {
  const auto onReply = [price = purchase.price, isQuiet = purchase.isQuiet, claim, done](const Purchase::Reply& reply) {
    claim->Release();
    if (!done) return GMNetworkManager::Instance().ReloadProfile();
    if (reply.IsAccepted()) {
      LocalUser::SubShopCost(price, 1);
    } else {
      if (!isQuiet) ShowRefusalReason(reply.Refusal());
      // The local profile allowed a purchase that the server has refused, so the profile is out of date.
      if (reply.record) GMNetworkManager::Instance().ReloadProfile();
    }
    done(reply);
  };
  const std::string url = purchase.operation ? purchase.url : purchase.url + "&rid=" + NewRequestId();
  if (purchase.showsWaitingPopup) claim->OnSent();
  const Callback<const Purchase::Reply&> onSessionReply(&LocalUser::Session(), onReply);
  const auto onAnyReply = [onSessionReply, onLateReply = purchase.onLateReply](const Purchase::Reply& reply) {
    (onSessionReply ? onSessionReply : onLateReply)(reply);
  };
  const auto send = [change = SignedChange{url, purchase.operation}, onSessionReply, onAnyReply](bool isReady) {
    if (!isReady || !change.Send({kNoOwner, onAnyReply})) onSessionReply({});
  };
  if (!purchase.waitsForAnswers) return send(true);
  GMNetworkManager::Instance().WaitForAnswers({&LocalUser::Session(), send});
}

}  // namespace

bool Purchase::Start(Callback<const Reply&> done) const {
  using ShopCostHelper::NotEnoughMoneyBehaviourType;
  const std::shared_ptr<PurchaseClaim> claim = PurchaseClaim::Make(url);
  if (!claim) return false;
  if (!ShopCostHelper::CanBuyCheck(price, NotEnoughMoneyBehaviourType::ShowAppropriateShopTab)) return false;
  if (name.empty()) {
    Send(*this, claim, done);
    return true;
  }
  const auto onAnswer = [purchase = *this, claim, done](bool isConfirmed) {
    if (isConfirmed) Send(purchase, claim, done);
  };
  ShopCostHelper::OnConfirmationWanted({name, isNameTerm, price, rarity}, {&LocalUser::Session(), onAnswer});
  return true;
}

bool Purchase::IsAnyPending() {
  return pendingPurchases > 0;
}
