// The armory's windows in the gallery.

#include "game/profile/catalogue/ShopManager.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/frame/MenuGallery.h"

using namespace engine;

namespace {

using SamplePlayer::kNewcomer, SamplePlayer::kVeteran;

void ShowWeapon(std::string_view player, int weaponID) {
  MenuGallery::ShowOnStage(WindowType::Weapons, player, [weaponID](WindowBaseV2& window) {
    Weapon* const weapon = FindItem(ShopManager::Instance().Weapons, weaponID);
    dynamic_cast<WeaponsWindowV2&>(window).Init(static_cast<WeaponSlot::SlotType>(weapon->Slot), weapon);
  });
}

const Gallery::Pages pages = {
    {"MenuWeaponsNewcomer", [] { ShowWeapon(kNewcomer, 140); }},
    {"MenuWeaponsCrafted", [] { ShowWeapon(kVeteran, 120); }},
    {"MenuWeaponsLocked", [] { ShowWeapon(kNewcomer, 200); }},
    {"MenuWeaponsInUse", [] { ShowWeapon(kVeteran, 110); }},
    {"MenuWeaponsBlade", [] { ShowWeapon(kVeteran, 420); }},
    {"MenuWeaponsInBank", [] { ShowWeapon(kVeteran, 230); }},
};

}  // namespace
