/*
 * Ties the shop, armour and defuse-kit events to their message keys and lists the records that a
 * message with the CS_Base rule can become. The family base describes the event type under key 1,
 * and the events add their own fields from key 2 on.
 */
#include "game/net/battle/modes/BuyRoundEvents.h"

#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(CS_BaseUniqueEvent) {
  is.Base<BaseGameModeUniqueEvent>();
  is.Key<&CS_BaseUniqueEvent::UniqueEventType>(kUniqueEventTypeKey);
}

std::unique_ptr<CS_BaseUniqueEvent> CS_BaseUniqueEvent::DeserializeUniqueEvent(const Dictionary& parameters) {
  // A class that is missing from this list isn't a candidate for decoding, even if its type has a
  // value in the enum.
  return ReadUniqueEvent<CS_BaseUniqueEvent, CS_BuyGameModeShopItemEvent, CS_ArmorTypeChangedEvent,
                         CS_PickDefuseKitEvent, CS_DropDefuseKitEvent>(
      parameters, "CS_BaseUniqueEvent.DeserializeUniqueEvent", "CSGameModeUniqueEventType");
}

ENGINE_DESCRIBE(CS_BuyGameModeShopItemEvent) {
  is.Base<CS_BaseUniqueEvent>();
  is.Key<&CS_BuyGameModeShopItemEvent::ActorID>(2);
  is.Key<&CS_BuyGameModeShopItemEvent::ShopItemType>(3);
  is.Key<&CS_BuyGameModeShopItemEvent::ItemIndex>(4);
}

ENGINE_DESCRIBE(CS_ArmorTypeChangedEvent) {
  is.Base<CS_BaseUniqueEvent>();
  is.Key<&CS_ArmorTypeChangedEvent::ActorID>(2);
  is.Key<&CS_ArmorTypeChangedEvent::CurrentArmorType>(3);
}

ENGINE_DESCRIBE(CS_PickDefuseKitEvent) {
  is.Base<CS_BaseUniqueEvent>();
  is.Key<&CS_PickDefuseKitEvent::BearerActorID>(2);
  is.OptionalKey<&CS_PickDefuseKitEvent::DefuseKitBattleUnitDC>(3);
  is.OptionalKey<&CS_PickDefuseKitEvent::DefuseKitBattleUnitID>(4);
}

ENGINE_DESCRIBE(CS_DropDefuseKitEvent) {
  is.Base<CS_BaseUniqueEvent>();
  // The unit comes first here and the bearer second, while CS_PickDefuseKitEvent starts with the
  // bearer under the same key 2.
  is.Key<&CS_DropDefuseKitEvent::DefuseKitBattleUnitID>(2);
  is.Key<&CS_DropDefuseKitEvent::PreviousBearerActorID>(3);
  is.Key<&CS_DropDefuseKitEvent::DropDirection>(4);
}

}  // namespace battle
