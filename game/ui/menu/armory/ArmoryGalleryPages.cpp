// Gallery pages of the armory's windows.

#include "engine/scene/FrameLoop.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/user/Inventory.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/armory/SellBlueprintsWindowV2.h"
#include "game/ui/menu/armory/WeaponPartWindowV2.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/items/AssemblagePopup.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

using SamplePlayer::kNewcomer, SamplePlayer::kVeteran;

void ShowWeapon(std::string_view player, int weaponID) {
  MenuGallery::ShowOnStage(WindowType::Weapons, player, [weaponID](WindowBaseV2& window) {
    Weapon* const weapon = FindItem(ShopManager::Instance().Weapons, weaponID);
    dynamic_cast<WeaponsWindowV2&>(window).Init(static_cast<WeaponSlot::SlotType>(weapon->Slot), weapon);
  });
}

void Show(WindowType type, std::string_view player) {
  MenuGallery::ShowOnStage(type, player);
}

void ShowPart(WeaponPartType type) {
  MenuGallery::ShowOnStage(WindowType::WeaponParts, kVeteran, [type](WindowBaseV2& window) {
    dynamic_cast<WeaponPartWindowV2&>(window).Init(*FindItem(ShopManager::Instance().Weapons, 110), type);
  });
}

void ShowSpareCopies() {
  const WindowBaseV2& window = MenuGallery::ShowOnStage(WindowType::SellBlueprints, kNewcomer, [](WindowBaseV2&) {
    for (const int plan : {110, 310}) Inventory::Instance().AddBlueprint(plan, 12);
  });
  window.Owner().GetComponentInChildren<SellBlueprintItemViewV2>()->OnItemClicked();
  FrameLoop::Run(1);
}

// Shows an equipment set. kVeteran can buy it, but the level of kNewcomer is too low.
void ShowSet(std::string_view player) {
  SamplePlayer::SignIn(player);
  PopupManagerV2::Instance().Show<AssemblagePopup>()->Fill(*ShopManager::Instance().Assemblages[1]);
}

const Gallery::Pages pages = {
    {"MenuEquipment", [] { Show(WindowType::Equipment, kNewcomer); }},
    {"MenuEquipmentVeteran", [] { Show(WindowType::Equipment, kVeteran); }},
    {"MenuKillStreaks", [] { Show(WindowType::KillStreaks, kVeteran); }},
    {"PopupSet", [] { ShowSet(kVeteran); }},
    {"PopupSetLater", [] { ShowSet(kNewcomer); }},
    {"PopupStreakInOtherSlot", [] { PopupManagerV2::Instance().Show<KillStreaksSlotErrorPopup>(); }},
    {"MenuSupplies", [] { Show(WindowType::GrenadesAndBoostersWindow, kVeteran); }},
    {"MenuWears", [] { Show(WindowType::WearsWindow, kVeteran); }},
    {"MenuSpecialization", [] { Show(WindowType::Specialization, kNewcomer); }},
    {"MenuSellBlueprints", &ShowSpareCopies},
    {"MenuChangeCard", [] { Show(WindowType::ChangeCard, kVeteran); }},
    {"MenuWeaponsNewcomer", [] { ShowWeapon(kNewcomer, 140); }},
    {"MenuWeaponsCrafted", [] { ShowWeapon(kVeteran, 120); }},
    {"MenuWeaponsLocked", [] { ShowWeapon(kNewcomer, 130); }},
    {"MenuWeaponsInUse", [] { ShowWeapon(kVeteran, 110); }},
    {"MenuWeaponsBlade", [] { ShowWeapon(kVeteran, 420); }},
    {"MenuWeaponsInBank", [] { ShowWeapon(kVeteran, 230); }},
    {"MenuWeaponPartsOptic", [] { ShowPart(WeaponPartType::OPTIC); }},
    {"MenuWeaponPartsSkin", [] { ShowPart(WeaponPartType::SKIN); }},
};

}  // namespace
