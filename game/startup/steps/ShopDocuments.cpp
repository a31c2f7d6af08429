/*
 * Passes cached documents to the shop and bank managers. Each table pairs a document type with the
 * manager's method that takes it, and ReadCached works through one table between InitBegin and
 * InitEnd.
 */
#include "game/profile/catalogue/ShopManager.h"
#include "game/records/BankRecords.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/ItemRecords.h"
#include "game/shop/BankManager.h"
#include "game/startup/steps/DocumentRows.h"
#include "game/startup/steps/Documents.h"

namespace {

using documents::Row, documents::To;
using enum CRCType;

// Item rows come before the rows for their upgrades. Keep the order when adding a row, because the
// documents are handed over in a fixed one.
constexpr Row kShop[] = {
    {WEAPONS, To<&ShopManager::InitWeapons>},
    {WEAPON_PARTS, To<&ShopManager::InitWeaponsParts>},
    {WEARS, To<&ShopManager::InitWears>},
    {KILLSTREAK, To<&ShopManager::InitKillstreaks>},
    {BLUEPRINT, To<&ShopManager::InitBlueprints>},
    {CHESTS, To<&ShopManager::InitChests>},
    {GRENADES, To<&ShopManager::InitGrenades>},
    {BOOSTERS, To<&ShopManager::InitBoosters>},
    {WEAPON_UPGRADES, To<&ShopManager::InitWeaponUpgrades>},
    {WEAR_UPGRADES, To<&ShopManager::InitWearUpgrades>},
    {KILLSTREAK_UPGRADES, To<&ShopManager::InitKillstreakUpgrades>},
    {ASSEMBLAGE, To<&ShopManager::InitAssemblages>},
    {WEAR_REF_KILLSTRIKE, To<&ShopManager::InitWearRefKillstreak>},
};

constexpr Row kBank[] = {
    {BANK_IAP, To<&BankManager::InitIAP>},
    {BANK_PREMIUM, To<&BankManager::InitPremiums>},
    {BANK_MONEY, To<&BankManager::InitCurExchangePacks>},
    {BANK_PACKAGE, To<&BankManager::InitSetPacks>},
};

}  // namespace

// If a document is rejected, the exception skips InitEnd and reaches the load step, which then
// fails.
void ReadShopDocuments() {
  ShopManager::Instance().InitBegin();
  documents::ReadCached(kShop);
  ShopManager::Instance().InitEnd();
}

void ReadBankDocuments() {
  BankManager::Instance().InitBegin();
  documents::ReadCached(kBank);
  BankManager::Instance().InitEnd();
}
