/*
 * Declares the records for purchases, armour changes and the defuse kit. Their constructors fix
 * the event type, and CS_BaseUniqueEvent adds the CS_Base rule, so the two values that select a
 * decoder are set together. The defuse kit is a battle unit, which is why its events refer to a
 * unit id or a unit's data.
 */
#pragma once

#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"
#include "game/net/battle/state/BattleUnitDataContract.h"

// Events about shop, armour and defuse kit, for the modes with a shop.
namespace battle {

ENGINE_ENUM(CS_GameModeUniqueEventType, uint8_t, None, BuyShopItem, ArmorTypeChanged, DefuseKitPicked,
            DefuseKitDropped);

struct CS_BaseUniqueEvent : BaseGameModeUniqueEvent {
  explicit CS_BaseUniqueEvent(CS_GameModeUniqueEventType type)
      : BaseGameModeUniqueEvent(UniqueEventParseRuleType::CS_Base), UniqueEventType(type) {}
  static std::unique_ptr<CS_BaseUniqueEvent> DeserializeUniqueEvent(const engine::Dictionary& parameters);

  CS_GameModeUniqueEventType UniqueEventType;  // identifies the derived class
  static void Describe(engine::ClassBuilder<CS_BaseUniqueEvent>& is);
};

struct CS_BuyGameModeShopItemEvent : CS_BaseUniqueEvent {
  CS_BuyGameModeShopItemEvent() : CS_BaseUniqueEvent(CS_GameModeUniqueEventType::BuyShopItem) {}
  uint8_t ActorID = 0;
  // The empty braces give the value 0, which is None, until a message fills it in.
  CS_ModeShopItemType ShopItemType{};
  uint8_t ItemIndex = 0;
  static void Describe(engine::ClassBuilder<CS_BuyGameModeShopItemEvent>& is);
};

struct CS_ArmorTypeChangedEvent : CS_BaseUniqueEvent {
  CS_ArmorTypeChangedEvent() : CS_BaseUniqueEvent(CS_GameModeUniqueEventType::ArmorTypeChanged) {}
  uint8_t ActorID = 0;
  CS_ArmorType CurrentArmorType{};
  static void Describe(engine::ClassBuilder<CS_ArmorTypeChangedEvent>& is);
};

struct CS_PickDefuseKitEvent : CS_BaseUniqueEvent {
  CS_PickDefuseKitEvent() : CS_BaseUniqueEvent(CS_GameModeUniqueEventType::DefuseKitPicked) {}
  uint8_t BearerActorID = 0;
  // The unit's data and its id are optional separately, so neither can be taken for granted when
  // the kit is picked up.
  std::optional<BattleUnitDataContract> DefuseKitBattleUnitDC;
  std::optional<int16_t> DefuseKitBattleUnitID;
  static void Describe(engine::ClassBuilder<CS_PickDefuseKitEvent>& is);
};

struct CS_DropDefuseKitEvent : CS_BaseUniqueEvent {
  CS_DropDefuseKitEvent() : CS_BaseUniqueEvent(CS_GameModeUniqueEventType::DefuseKitDropped) {}
  int16_t DefuseKitBattleUnitID = 0;
  uint8_t PreviousBearerActorID = 0;
  // Can be empty, so a drop doesn't always come with a direction.
  std::optional<Direction> DropDirection;
  static void Describe(engine::ClassBuilder<CS_DropDefuseKitEvent>& is);
};

}  // namespace battle
