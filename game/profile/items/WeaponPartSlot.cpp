/*
 * Keeps the fitted parts in a fixed array in which the type of a part determines its index. Single
 * changes go through Put, which refuses types without a slot and tells whether anything changed.
 * Parse fills the slots from ids by looking the parts up in ShopManager, so the catalogue's parts
 * must be loaded before it is called.
 */
#include "game/profile/items/WeaponPartSlot.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/ShopManager.h"

using namespace engine;

namespace {

using Type = WeaponPart::Type;

bool HasSlot(Type type) {
  return type >= Type::OPTIC && type <= Type::AMMO;
}
// Call this only for types that pass HasSlot. A type value of 0 would wrap around to a huge index.
size_t IndexOf(Type type) {
  return static_cast<size_t>(type) - 1;
}
Type TypeAt(size_t index) {
  return static_cast<Type>(index + 1);
}

}  // namespace

WeaponPart* WeaponPartSlot::operator[](Type type) const {
  return HasSlot(type) ? _parts[IndexOf(type)].Get() : nullptr;
}

bool WeaponPartSlot::IsSet(const WeaponPart& part) const {
  const WeaponPart* fitted = (*this)[part.PartType];
  // Compares ids and not addresses, so another object for the same part also counts as fitted.
  return fitted && fitted->ItemID == part.ItemID;
}

std::vector<WeaponPart*> WeaponPartSlot::Parts() const {
  std::vector<WeaponPart*> parts;
  for (const Ref<WeaponPart>& part : _parts) {
    if (part) parts.push_back(part.Get());
  }
  return parts;
}

WeaponPartSlot::PartIDs WeaponPartSlot::IDs() const {
  PartIDs ids{};
  for (size_t i = 0; i < ids.size(); ++i) ids[i] = _parts[i] ? _parts[i]->ItemID : 0;
  return ids;
}

void WeaponPartSlot::Parse(const PartIDs& ids) {
  for (size_t i = 0; i < ids.size(); ++i) {
    if (WeaponPart* part = ids[i] == 0 ? nullptr : FindItem(ShopManager::Instance().WeaponParts, ids[i])) {
      SetSlot(*part);
      continue;
    }
    // Clearing the slot keeps a part from an earlier Parse from remaining there when the new id is
    // 0 or unknown.
    ResetSlot(TypeAt(i));
    // An id of 0 is an ordinary empty slot, so only other ids are reported.
    if (ids[i] == 0) continue;
    ExceptionAnalytic::Instance().AddException(
        "[WeaponPartSlot.FindInShopAndSet(partID={0}, slot={1})] Can`t find part in ShopManager", ids[i], TypeAt(i));
  }
}

bool WeaponPartSlot::SetSlot(WeaponPart& part) {
  return Put(part.PartType, &part);
}

bool WeaponPartSlot::Put(Type type, WeaponPart* part) {
  // Fitting the same part again, or resetting a slot that is already empty, returns false.
  if (!HasSlot(type) || (*this)[type] == part) return false;
  _parts[IndexOf(type)] = part;
  return true;
}

float WeaponPartSlot::Total(float WeaponPart::*stat) const {
  float sum = 0;
  for (const Ref<WeaponPart>& part : _parts) {
    // Empty slots add nothing, so a weapon without parts has a total of 0.
    if (part) sum += (*part).*stat;
  }
  return sum;
}

std::string WeaponPartSlot::ToString() const {
  std::string text = Format("[{0}]", TypeName());
  const PartIDs ids = IDs();
  for (size_t i = 0; i < ids.size(); ++i) {
    text += Format("\nSlot={0}, WeaponPartID={1}, WeaponPart={2}", TypeAt(i), ids[i], _parts[i].Get());
  }
  return text;
}
