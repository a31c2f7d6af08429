// Buying a kit.

#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/Loadout.h"

using namespace engine;

// Slots 2 to 6 are for sale: slot 2 reads the first price and slot 6 the fifth, while 1 or 7 is
// reported and gives nullopt. The table holds pointers, so the price is the one configured at the
// time of the call. A price that is not set also gives nullopt.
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
  // The price is captured by value, so the analytics report the amount that was offered, even if
  // the configuration changes before the reply.
  const auto onEnd = [this, slotID, price, done = std::move(onResponseHandler)](const Purchase::Reply& reply) {
    if (!reply.IsAccepted()) return done(nullptr);
    done(AddBoughtKit(slotID));
    Analytic::BuyEquipmentSet(slotID, *price);
  };
  Purchase{.url = WebUrls::GetUrl(UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid={0}", slotID),
           .operation = &GMNetworkManager::BuyUserKit,
           .price = *price,
           .name = "UserKits/txtPurchaseConfirmationPopupName"}
      .Start({&LocalUser::Session(), onEnd});
}

UserKit* UserKitsController::AddBoughtKit(int slot) {
  auto made = std::make_unique<UserKit>(slot, Loadout());
  const UserKit* source = nullptr;
  for (const UserKit* other : Kits()) {
    // Kits come sorted by number, so the last match is the nearest bought kit below this one. For
    // slot 4, with kit 3 empty and kit 2 bought, the source is kit 2.
    if (other->Slot < slot && !other->IsEmpty) source = other;
  }
  if (source) made->CopyFrom(*source);
  // Replaces the empty kit with this number and destroys it, so earlier pointers to it become
  // invalid. This has to come before SelectKit, which expects the number to be known and whose
  // handlers may ask for the new kit.
  SetKit(slot, std::move(made));
  SelectKit(slot);
  return (*this)[slot];
}
