/*
 * Holds the clothes of a character as nine slots, each with an item id and a reference to the
 * wear, and finds a slot by the position of its type in kSlots. Dressing and undressing go through
 * SetWear, which writes the slot and reports whether it changed. For single wears and lists, a
 * change then calls OnWearsChanged, the hook for derived views, and after it raises the event, so
 * handlers run when the slots are already up to date. Sets skip the hook and raise their own
 * event.
 */
#include "game/profile/kits/PlayerView.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/items/Wear.h"

using namespace engine;

namespace {

// Returns SlotsCount if the type has no slot.
int IndexOf(CCWearType type) {
  // A type that is not in kSlots makes find return the end, whose distance from the start is
  // SlotsCount (9), so callers test the index against SlotsCount before they touch _wears.
  return static_cast<int>(std::ranges::find(PlayerView::kSlots, type) - PlayerView::kSlots.begin());
}

}  // namespace

PlayerView::PlayerView(const PlayerView& other) : Object() {
  for (const CCWearType type : kSlots) SetWear(type, other[type]);
}

PlayerView::PlayerView(const std::array<int, SlotsCount>& ids) {
  for (int i = 0; i < SlotsCount; ++i) _wears[i].WearID = ids[i];
}

// --- reading

PlayerView::SlotData* PlayerView::SlotOf(CCWearType type) {
  const int index = IndexOf(type);
  return index < SlotsCount ? &_wears[index] : nullptr;
}

Wear* PlayerView::operator[](CCWearType type) const {
  const int index = IndexOf(type);
  return index < SlotsCount ? _wears[index].Wear.Get() : nullptr;
}

std::array<Wear*, PlayerView::SlotsCount> PlayerView::Wears() const {
  std::array<Wear*, SlotsCount> wears{};
  for (int i = 0; i < SlotsCount; ++i) wears[i] = _wears[i].Wear.Get();
  return wears;
}

// Compares item ids, not pointers, so another object for the same item counts as dressed. Null
// gives false.
bool PlayerView::IsDressed(const Wear* wear) const {
  const Wear* const worn = wear ? (*this)[wear->WearType] : nullptr;
  return worn && worn->ItemID == wear->ItemID;
}

bool PlayerView::IsTypeDressed(CCWearType type) const {
  const Wear* const worn = (*this)[type];
  return worn && worn->ItemID != 0;
}

// A wear that is not bought may sit in a slot, but its id is not passed on: the error is logged
// and the result is 0, as for an empty slot.
int PlayerView::GetWearID(CCWearType type) const {
  const Wear* const worn = (*this)[type];
  if (!worn) return 0;
  if (worn->IsBuyed) return worn->ItemID;
  Log::Error(
      "[PlayerView.GetWearID(...)] Error! Wear is not buyed, it must not be there! 0 will be returned instead of wear "
      "ID! CCWearType={0}, WearID={1}",
      type, worn->ItemID);
  return 0;
}

std::string PlayerView::ToString() const {
  std::string text = "[PlayerView]";
  for (const CCWearType type : kSlots) {
    if (const Wear* const worn = (*this)[type]) text += Format("\n{0}, ID={1}", type, worn->ItemID);
  }
  return text;
}

// --- changing

bool PlayerView::SetWear(CCWearType type, Wear* wear) {
  SlotData* const slot = SlotOf(type);
  if (!slot) return false;
  // Must be computed before the slot is overwritten. A null wear is a change if the slot held a
  // wear; a real one is a change if the slot had no wear or a different id. An id stored without
  // its wear therefore still counts as changed when the wear arrives.
  const bool isChanged = wear ? !slot->Wear || slot->WearID != wear->ItemID : static_cast<bool>(slot->Wear);
  *slot = {wear ? wear->ItemID : 0, wear};
  return isChanged;
}

bool PlayerView::SetWearID(CCWearType type, int id) {
  SlotData* const slot = SlotOf(type);
  if (slot) slot->WearID = id;
  return slot;
}

void PlayerView::Dress(Wear* newWear, bool delayedRequest) {
  if (!newWear) return;
  // Read before SetWear replaces it, because the event reports the previous wear.
  Wear* const oldWear = (*this)[newWear->WearType];
  if (!SetWear(newWear->WearType, newWear)) return;
  OnWearsChanged(delayedRequest);
  OnWearDressed(newWear, oldWear);
}

// Fills all slots first and then calls the hook and the event once for the whole list. The old
// wears include those that were put on again unchanged, and null entries are skipped here but
// still reach the handlers in `wears`.
void PlayerView::Dress(const std::vector<Wear*>& wears, bool delayedRequest) {
  std::vector<Wear*> oldWears;
  bool isChanged = false;
  for (Wear* wear : wears) {
    if (!wear) continue;
    if (Wear* const old = (*this)[wear->WearType]) oldWears.push_back(old);
    isChanged |= SetWear(wear->WearType, wear);
  }
  if (!isChanged) return;
  OnWearsChanged(delayedRequest);
  OnWearsDressed(wears, oldWears);
}

void PlayerView::Undress(const Wear* wear, bool delayedRequest) {
  if (!IsDressed(wear)) return;
  // The event gets the object from the slot, which may differ from `wear` although the ids match.
  // The check above has already ruled out null.
  Wear* const worn = (*this)[wear->WearType];
  SetWear(wear->WearType, nullptr);
  OnWearsChanged(delayedRequest);
  OnWearUndressed(worn);
}

void PlayerView::DressAssemblage(Assemblage& assemblage) {
  bool isChanged = false;
  for (const Ref<Wear>& wear : assemblage.Wears) isChanged |= SetWear(wear->WearType, wear.Get());
  if (isChanged) OnAssemblageDressed(assemblage);
}

void PlayerView::UndressAssemblage(Assemblage& assemblage) {
  bool isChanged = false;
  for (const Ref<Wear>& wear : assemblage.Wears) isChanged |= SetWear(wear->WearType, nullptr);
  if (isChanged) OnAssemblageUndressed(assemblage);
}
