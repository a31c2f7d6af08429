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

int purchasesOnTheirWay = 0;

// Keeps the same purchase from being started again for as long as somebody holds it: the question's popup, or the
// request.
class PurchaseClaim {
 public:
  // Null while another one lives.
  static std::shared_ptr<PurchaseClaim> Make(const std::string& url) {
    return Claimed().insert(url).second ? std::make_shared<PurchaseClaim>(url) : nullptr;
  }
  explicit PurchaseClaim(std::string url) : _url(std::move(url)) {}
  PurchaseClaim(const PurchaseClaim&) = delete;
  ~PurchaseClaim() { Release(); }

  void OnSent() {
    _isOnItsWay = true;
    ++purchasesOnTheirWay;
    Purchase::OnWayChanged();
  }
  void Release() {
    Claimed().erase(std::exchange(_url, {}));
    if (!std::exchange(_isOnItsWay, false)) return;
    --purchasesOnTheirWay;
    Purchase::OnWayChanged();
  }

 private:
  static std::set<std::string>& Claimed() {
    static auto& urls = *new std::set<std::string>;
    return urls;
  }

  std::string _url;
  bool _isOnItsWay = false;
};

// Tells the server the tries of one purchase from a second one. It must differ from all that this account has used, so
// it does not come from the game's own random numbers, which can be repeated.
std::string NewRequestId() {
  std::random_device random;
  return Format("{0}{1}", random(), random());
}

void Explain(ErrorInfo::CODE refusal) {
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
      if (!isQuiet) Explain(reply.Refusal());
      // The player saw an offer that he does not have.
      if (reply.record) GMNetworkManager::Instance().ReloadProfile();
    }
    done(reply);
  };
  const std::string url = purchase.operation ? purchase.url : purchase.url + "&rid=" + NewRequestId();
  if (purchase.isCovered) claim->OnSent();
  const Callback<const Purchase::Reply&> heard(&LocalUser::Session(), onReply);
  const auto send = [change = SignedChange{url, purchase.operation}, heard](bool isReady) {
    if (!isReady || !change.Send(heard)) heard({});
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
  const auto onAnswer = [purchase = *this, claim, done](bool isWanted) {
    if (isWanted) Send(purchase, claim, done);
  };
  ShopCostHelper::OnConfirmationWanted({name, isNameTerm, price, rarity}, {&LocalUser::Session(), onAnswer});
  return true;
}

bool Purchase::IsAnyOnItsWay() {
  return purchasesOnTheirWay > 0;
}
