// Buying a kit.

#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/Loadout.h"

using namespace engine;

struct UserKitsController::Purchase {
  int slot;
  ShopCost price;
  Callback<UserKit*> done;
};

namespace {

void ShowRefusal(const SignedChange::Reply& reply, const std::string& url) {
  const ErrorInfo::CODE code = reply.record         ? reply.record->GetErrorInfo()
                               : reply.IsAnswered() ? ErrorInfo::CODE::SERVER_UNKNOWN_ERROR
                                                    : ErrorInfo::CODE::SERVER_NOT_RESPOND;
  ShowGameError(GameError::Of(code));
  if (reply.record) return;
  ExceptionAnalytic::Instance().AddException(
      "[UserKitsController.ProcessNewSlotBuyingError(...)] result={0}, Error.Code={1}, request.Url={2}",
      Log::Masked(reply.text), code, Log::Masked(url));
}

}  // namespace

std::optional<ShopCost> UserKitsController::GetUserKitShopCost(int slotID) {
  using C = Configuration;
  static constexpr int kFirstForSale = 2;
  static constexpr const std::optional<ShopCost>* kPrices[] = {&C::SecondUserKitSlotPrice, &C::ThirdUserKitSlotPrice,
                                                               &C::FourthUserKitSlotPrice, &C::FifthUserKitSlotPrice,
                                                               &C::SixthUserKitSlotPrice};
  if (slotID >= kFirstForSale && slotID < kFirstForSale + std::ssize(kPrices)) return *kPrices[slotID - kFirstForSale];
  ExceptionAnalytic::Instance().AddException("[UserKitsController.BuyNewSlot(...)] You can`t buy this slot. Slot={0}",
                                             slotID);
  return std::nullopt;
}

void UserKitsController::BuyNewSlot(int slotID, Callback<UserKit*> onResponseHandler) {
  const std::optional<ShopCost> price = GetUserKitShopCost(slotID);
  if (!price) return;
  if (!ShopCostHelper::CanBuyCheck(*price, ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab)) return;
  const Purchase purchase{slotID, *price, std::move(onResponseHandler)};
  ShopCostHelper::OnConfirmationWanted({.name = "UserKits/txtPurchaseConfirmationPopupName", .price = *price},
                                       {this, [this, purchase](bool isConfirmed) {
                                          if (isConfirmed) RequestNewSlot(purchase);
                                        }});
}

void UserKitsController::RequestNewSlot(const Purchase& purchase) {
  const std::string url = WebUrls::GetUrl(UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid={0}", purchase.slot);
  const auto onReply = [this, purchase, url](const SignedChange::Reply& reply) {
    if (reply.IsAccepted()) return OnNewSlotHasBeenBought(purchase);
    ShowRefusal(reply, url);
    purchase.done(nullptr);
  };
  const SignedChange change{url, &GMNetworkManager::BuyUserKit};
  if (!change.Send({&LocalUser::Session(), onReply}))
    Log::Info("[UserKitsController] Kit {0} is being bought", purchase.slot);
}

void UserKitsController::OnNewSlotHasBeenBought(const Purchase& purchase) {
  auto made = std::make_unique<UserKit>(purchase.slot, Loadout());
  const Ref kit(made.get());
  LocalUser::SubShopCost(purchase.price, 1);

  const UserKit* source = nullptr;
  for (const UserKit* other : Kits()) {
    if (other->Slot < purchase.slot && !other->IsEmpty) source = other;
  }
  if (source) kit->CopyFrom(*source);

  SetKit(purchase.slot, std::move(made));
  SelectKit(purchase.slot);
  purchase.done(kit.Get());
  Analytic::BuyEquipmentSet(purchase.slot, purchase.price);
}
