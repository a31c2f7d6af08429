#include "game/battle/units/killstreaks/WeaponKillstreaks.h"

#include "engine/model/Model.h"
#include "game/animation/weapon/Holds.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/units/killstreaks/KillstreakLooks.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

namespace {

std::unique_ptr<BattleWeapon> MakeLentWeapon(const battle::KillstreakDC& ksData, IBattlePlayer& owner,
                                             IBattle& battle) {
  const battle::LooseWeaponDC record = battle::LooseWeaponDC::From(ksData.WeaponData);
  std::unique_ptr<BattleWeapon> weapon = BattleWeapon::CreateKillstreakBattleWeapon(
      {record.WeaponSlot, record.SystemName, record, owner, battle}, ksData.ID);
  if (!weapon) throw std::runtime_error("Has no killstreak weapon!");
  return weapon;
}

}  // namespace

BattleKillstreakWeaponBase::BattleKillstreakWeaponBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner,
                                                       IBattle& battle)
    : BattleKillstreakBase(ksData, owner, battle), _killstreakWeapon(MakeLentWeapon(ksData, owner, battle)) {
  const std::string& weapon = _killstreakWeapon->ModelName;
  Model::LoadAsync("Models/Weapons/" + weapon);
  if (!KillstreakLooks::IsWhole(owner)) Holds::PreloadArms(weapon);
}

BattleKillstreakWeaponBase::~BattleKillstreakWeaponBase() = default;

void BattleKillstreakWeaponBase::OverrideWeaponToRestoreAfterFinishingForTutorial(BattleWeapon& weapon) {
  _storedWpn = &weapon;
}

void BattleKillstreakWeaponBase::OnActivated() {
  BattleWeapon& weapon = KillstreakWeapon();
  weapon.ResetWeapon();
  weapon.RestoreAmmo();
  if (KillstreakOwner().IsDead()) return;
  BattleWeapon* const inSlot = KillstreakOwner().WeaponController()->Item(weapon.SlotIndex);
  if (inSlot != &weapon) _storedWpn = inSlot;
  weapon.IsPickedDroppedWeapon = false;
  weapon.IsPickedWeapon = true;
  // If the owner was disguised as a spy when he last put the weapon away, its model still has the disguise.
  if (BaseWeaponViewController* const view = weapon.WeaponView()) view->SetDisguise({});
  KillstreakOwner().PickKillstreakWeapon(weapon);
}

bool BattleKillstreakWeaponBase::HasRunOut() const {
  return !KillstreakWeapon().HasAmmo();
}

// Gives the owner's previous weapon back. Does nothing for a dead owner, who has already lost the killstreak's weapon.
void BattleKillstreakWeaponBase::OnFinished() {
  if (KillstreakOwner().IsDead()) return;
  IWeaponController& weapons = *KillstreakOwner().WeaponController();
  if (!_storedWpn) weapons.RemoveSlot(KillstreakWeapon().SlotIndex);
  weapons.RestoreWeapon(_storedWpn.Get(), false);
}

void BattleKillstreakWeaponBase::OnReset() {
  KillstreakWeapon().ResetWeapon();
  KillstreakWeapon().ResetAmmoToZero();
}

// --- With a suit

static std::string SuitOf(KillStreakType type) {
  return type == KillStreakType::Flamer ? "JuggernautFlamer" : "Juggernaut";
}

BattleKillstreakJuggernaut::BattleKillstreakJuggernaut(const battle::KillstreakDC& ksData, IBattlePlayer& owner,
                                                       IBattle& battle)
    : BattleKillstreakWeaponBase(ksData, owner, battle) {
  KillstreakLooks::PreloadSuit("thirdlook/", SuitOf(Type));
  if (!KillstreakLooks::IsWhole(owner)) KillstreakLooks::PreloadSuit("firstlook/", SuitOf(Type));
}

void BattleKillstreakJuggernaut::OnActivated() {
  BattleKillstreakWeaponBase::OnActivated();
  if (!KillstreakOwner().IsDead()) PutSuitOn();
}

void BattleKillstreakJuggernaut::PutSuitOn() {
  const bool isOptional = Type == KillStreakType::Flamer && !KillstreakOwner().IsLocalPlayer();
  if (isOptional && !Configuration::FlamerUseJuggernautSkin) return;
  _isInSuit = true;
  KillstreakOwner().ImpactEffectModification = {"HealthHitJager"};
  if (!KillstreakLooks::IsWhole(KillstreakOwner())) DressArms(SuitOf(Type));
  KillstreakLooks::Dress(KillstreakOwner(), &KillstreakLooks::Costume::model,
                         KillstreakLooks::Suit("thirdlook/", SuitOf(Type)).model);
  KillstreakLooks::Build(KillstreakOwner(), SuitOf(Type));
}

void BattleKillstreakJuggernaut::DressArms(const std::string& skin) const {
  const BaseWeaponViewController* const view = KillstreakWeapon().WeaponView();
  if (auto* const arms = view ? view->GetComponent<WearSlotsControler>() : nullptr)
    arms->SetCostume(skin.empty() ? KillstreakLooks::Costume() : KillstreakLooks::Suit("firstlook/", skin));
}

// Remove the suit from the arms, because the weapon's model returns to its pool.
void BattleKillstreakJuggernaut::OnReset() {
  BattleKillstreakWeaponBase::OnReset();
  if (!KillstreakLooks::IsWhole(KillstreakOwner())) DressArms({});
}

void BattleKillstreakJuggernaut::OnFinished() {
  BattleKillstreakWeaponBase::OnFinished();
  if (!KillstreakOwner().IsDead()) RestoreLooks();
}

void BattleKillstreakJuggernaut::RestoreLooks() {
  if (!std::exchange(_isInSuit, false)) return;
  KillstreakOwner().ImpactEffectModification.reset();
  KillstreakLooks::Dress(KillstreakOwner(), &KillstreakLooks::Costume::model, {});
  KillstreakLooks::Build(KillstreakOwner(), {});
}
