/*
 * Loads a JSON list into a map with one item per kind, then tells the listeners of OnLoad that it
 * is ready. GetWeekItem afterwards compares a weapon with the single entry of the weapon kind.
 */
#include "game/toolbox/servers/WeekItemsManager.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

ENGINE_DESCRIBE(WeekItem) {
  is.Field("id", &WeekItem::ID);
  is.Field("it", &WeekItem::Type);
  is.Field("ii", &WeekItem::ItemID);
  is.Field("d", &WeekItem::Description);
}

void WeekItemsManager::Init(std::string_view json) {
  const auto items = FromJson<std::optional<std::vector<WeekItem>>>(json);
  // Without a list, the map stays as it is and OnLoad is not raised, whereas an empty list does
  // raise it.
  if (!items) return;
  for (const WeekItem& item : *items) {
    // The map is not cleared first, so a kind that an earlier call added also counts as a
    // duplicate. Items added before the exception stay in the map.
    if (!_items.emplace(item.Type, item).second) {
      throw std::invalid_argument(Format("[WeekItemsManager] A second item of the kind {0}", item.Type));
    }
    Log::Error("[WeekItem: ID={0}, Type={1}, itemID={2}, Description={3}]", item.ID, item.Type, item.ItemID,
               item.Description);
  }
  OnLoad(*this);
}

const WeekItem* WeekItemsManager::GetWeekItem(const Weapon& weapon) const {
  const auto found = _items.find(CCItemType::WEAPON);
  // The pointer refers to the map's own entry, so it remains valid as long as that entry exists.
  return found != _items.end() && found->second.ItemID == weapon.ItemID ? &found->second : nullptr;
}
