/*
 * Chooses the image that stands for a weapon or a piece of wear, and works out two rules for
 * weapons: the slot of a weapon type and the power that parts could add. The texture and the
 * sprite functions share one template for each kind of item and pass it a method of Ico, so both
 * image types follow the same choices.
 */
#include "game/profile/UtilsItems.h"

#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/assets/Ico.h"
#include "game/core/types/TeamUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"

using engine::Log;

namespace Utils {

// --- images

namespace {

// A pointer to the method of Ico that returns this type of image: Ico::Texture2D or Ico::Sprite.
template <class Picture>
using PictureOf = Picture* (Ico::*)();

// Null is not a stub, so code that needs a real image must test for both.
bool IsStub(const engine::Asset* picture) {
  return picture && picture->Name() == Ico::kStubName;
}

template <class Picture>
Picture* ParseForWear(Wear* w, PictureOf<Picture> pictureOf) {
  if (!w) return nullptr;
  return ((IsCCWearTypeReservedForSkin(w->WearType) ? w->IcoBig() : w->Ico()).*pictureOf)();
}

// Returns the image of the skin that is included with the weapon. Without such a skin or image, returns the weapon's
// own image.
template <class Picture>
Picture* ParseForWeapon(Weapon* w, PictureOf<Picture> pictureOf) {
  if (!w) return nullptr;
  Picture* picture = nullptr;
  if (WeaponPart* skin = w->IncludedPartsSlot[WeaponPart::Type::SKIN]) {
    picture = (skin->Ico().*pictureOf)();
    // Only a stub leads to the skin's big icon. A null picture skips this step and falls back to
    // the weapon's own image below.
    if (IsStub(picture)) picture = (skin->IcoBig().*pictureOf)();
  }
  if (!picture || IsStub(picture)) picture = (w->Ico().*pictureOf)();
  return picture;
}

}  // namespace

bool IsStubTexture(const engine::Texture* t) {
  return IsStub(t);
}
bool IsStubSprite(const engine::Sprite* s) {
  return IsStub(s);
}

engine::Texture* ParseTextureForWear(Wear* w) {
  return ParseForWear(w, &Ico::Texture2D);
}
engine::Sprite* ParseSpriteForWear(Wear* w) {
  return ParseForWear(w, &Ico::Sprite);
}
engine::Texture* ParseTextureForWeapon(Weapon* w) {
  return ParseForWeapon(w, &Ico::Texture2D);
}
engine::Sprite* ParseSpriteForWeapon(Weapon* w) {
  return ParseForWeapon(w, &Ico::Sprite);
}

// --- rules

int GetSlotByWeaponType(WeaponType wt) {
  const auto& slots = ShopManager::Instance().WpnSlotToTypeBindDict;
  if (const auto found = slots.find(wt); found != slots.end()) return found->second;
  Log::Error("Have not slot for weapon type {0}", wt);
  return 0;
}

int GetAdditionalPowerByPart(const Weapon& selectedWeapon) {
  using Type = WeaponPart::Type;
  float sum = 0;
  for (const Type type : {Type::OPTIC, Type::AMMO, Type::MUZZLE, Type::MAGAZINE, Type::UNDERBARREL, Type::BUTT}) {
    // Empty until a part of this type is found, so a type without parts adds 0. Powers of 2.5 and
    // 4 for one type add 4, not 6.5.
    std::optional<float> best;
    for (const auto& part : selectedWeapon.PossibleParts) {
      if (part->PartType == type && (!best || part->Power > *best)) best = part->Power;
    }
    sum += best.value_or(0);
  }
  // Rounded once, after the sum: two types with 1.4 each give 3, not 2.
  return engine::RoundToInt(sum);
}

}  // namespace Utils
