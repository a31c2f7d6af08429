// Gallery pages of the upgrade popups.

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

ShopUpgradesManager& SampleUpgrades() {
  SamplePlayer::SignIn(SamplePlayer::kVeteran);
  return ShopManager::Instance().UpgradesManager;
}

// Shows the upgrade popup for the level `rank` of the upgrade chain with the id `chain`.
template <class Popup>
void ShowUpgrade(CCItemType kind, int chain, int rank) {
  BaseUpgrade* const upg = SampleUpgrades().GetUpgrade(kind, chain, rank);
  PopupManagerV2::Instance().Show<Popup>()->Fill(upg);
}

// Shows the upgrade popup of the killstreak with the upgrade chain `shownChain`, while the upgrade of chain 110 is in
// progress. Only one upgrade is possible at a time.
void ShowDelay(int shownChain) {
  ShopUpgradesManager& upgrades = SampleUpgrades();
  BaseUpgrade& running = *upgrades.GetUpgrade(CCItemType::KILLSTREAK, 110, 2);
  running.UpdateUpgradeDelayDuration(Duration(2500));
  upgrades.CacheActiveDelayedUpgrade(running);
  BaseUpgrade* const shown = shownChain == 110 ? &running : upgrades.GetUpgrade(CCItemType::KILLSTREAK, shownChain, 1);
  PopupManagerV2::Instance().Show<UpgradePopup_KillstreakV2>()->Fill(shown);
}

void ShowTrack() {
  BaseUpgrade* const upg = SampleUpgrades().GetUpgrade(CCItemType::WEAPON, 110, 1);
  auto* const popup = Gallery::Show("Menu/UpgradeTrackPopup").GetComponent<UpgradePopup_WeaponVosk>();
  popup->Fill(upg);
}

const Gallery::Pages pages = {
    {"PopupUpgradeWeapon", [] { ShowUpgrade<UpgradePopup_WeaponV2>(CCItemType::WEAPON, 110, 1); }},
    {"PopupUpgradeWeaponCopies", [] { ShowUpgrade<UpgradePopup_WeaponV2>(CCItemType::WEAPON, 110, 2); }},
    {"PopupUpgradeTrack", &ShowTrack},
    {"PopupUpgradeWear", [] { ShowUpgrade<UpgradePopup_WearV2>(CCItemType::WEAR, 311, 1); }},
    {"PopupUpgradeKillstreak", [] { ShowUpgrade<UpgradePopup_KillstreakV2>(CCItemType::KILLSTREAK, 110, 1); }},
    {"PopupUpgradeRunning", [] { ShowDelay(110); }},
    {"PopupUpgradeOther", [] { ShowDelay(120); }},
};

}  // namespace
