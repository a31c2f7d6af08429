/*
 * Chooses the sprite that stands for an item by trying sources from most to least specific.
 * ItemPicture looks for a paint among the fitted parts first and otherwise hands over to
 * PlainItemPicture, which tries the included paint, the item's own image or sign, and at last the
 * sign of its kind. PaintedWeaponPicture enters the same chain with a part found by name.
 */
#include "game/uikit/ItemPicture.h"

#include "engine/base/Format.h"
#include "engine/ui/Signs.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/WeaponPart.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

namespace {

// A null item gives null, so PaintPicture can pass the content of an empty paint slot. An image
// with the stub name counts as missing, and the sign with the item's file name is looked up
// instead.
Sprite* ImageOrSignOf(CCItem* item) {
  if (!item) return nullptr;
  Sprite* const picture = item->Ico().Sprite();
  return picture && picture->Name() != Ico::kStubName ? picture : Signs::All().Find(item->IcoFileName);
}

// Returns the sprite of the paint on a weapon. `partsOf` selects the parts that are searched, such as the included
// ones. Null if there is no paint, or if the item is no weapon.
template <class Parts>
Sprite* PaintPicture(const CCItem& item, Parts partsOf) {
  const Weapon* const weapon = dynamic_cast<const Weapon*>(&item);
  // std::invoke lets callers pass a pointer to a member of Weapon, as both callers here do.
  return weapon ? ImageOrSignOf(std::invoke(partsOf, *weapon)[WeaponPartType::SKIN]) : nullptr;
}

const char* SignOf(CCItemType type) {
  constexpr std::pair<CCItemType, const char*> kSigns[] = {{CCItemType::GRENADE, "class_GRENADE"},
                                                           {CCItemType::BOOSTER, "class_Booster"},
                                                           {CCItemType::KILLSTREAK, "class_KillStreak"},
                                                           {CCItemType::WEAPON_PART, "class_WeaponPart"},
                                                           {CCItemType::WEAR, "class_Mask"},
                                                           {CCItemType::CARD, "Backdrop"}};
  const auto found = std::ranges::find(kSigns, type, [](const auto& row) { return row.first; });
  // Types without a row get "Question", so KindSign has a name to look up for every type.
  return found != std::end(kSigns) ? found->second : "Question";
}

}  // namespace

Sprite* ItemPicture(CCItem& item) {
  Sprite* const painted = PaintPicture(item, &Weapon::FittedParts);
  return painted ? painted : PlainItemPicture(item);
}

Sprite* PlainItemPicture(CCItem& item) {
  // An included paint wins over the weapon's own image, because it is how the weapon looks before
  // the player changes it.
  if (Sprite* const painted = PaintPicture(item, &Weapon::IncludedPartsSlot)) return painted;
  if (Sprite* const own = ImageOrSignOf(&item)) return own;
  return KindSign(item);
}

Sprite* KindSign(const CCItem& item) {
  const Weapon* const weapon = dynamic_cast<const Weapon*>(&item);
  return SpriteAtlasCache::Sign(weapon ? Format("class_{0}", weapon->WeaponType) : SignOf(item.ItemType()));
}

Sprite* PaintedWeaponPicture(Weapon& weapon, std::string_view paint) {
  for (const Ref<WeaponPart>& part : weapon.PossibleParts) {
    // An empty paint matches no part, even one whose SystemName is empty, so the plain weapon is
    // returned.
    if (part && !paint.empty() && part->SystemName == paint) return PlainItemPicture(*part);
  }
  return PlainItemPicture(weapon);
}
