#include "game/battle/units/killstreaks/KillstreakLooks.h"

#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "game/assets/AssetManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;

namespace {

// Returns the appearance of the fighter's whole body, or null. For the local player in first-person view, that is the
// body that falls when he dies.
const PlayerAppearance* AppearanceOf(const IBattlePlayer& fighter) {
  const auto* const local = dynamic_cast<const IFirstLookBattlePlayer*>(&fighter);
  const SceneObject* const body = KillstreakLooks::IsWhole(fighter) || !local ? &fighter.Body() : local->DeathView();
  return body ? body->GetComponent<PlayerAppearance>() : nullptr;
}

}  // namespace

KillstreakLooks::Costume KillstreakLooks::Suit(const std::string& look, const std::string& skin) {
  const auto* const suit = AssetManager::Instance().GetLoader(AssetGroupType::SkinPrefab)->Load<SkinAsset>(look + skin);
  if (!suit || suit->attachments.empty() || !suit->attachments.front().meshSet) return {};
  return {.model = suit->attachments.front().meshSet->model};
}

void KillstreakLooks::PreloadSuit(const std::string& look, const std::string& skin) {
  for (const bool isEnemy : {false, true}) {
    Model::LoadAsync(FighterModelPath(look + skin), SuitPaints(BattleTeam::Swat, isEnemy));
  }
}

KillstreakLooks::Costume KillstreakLooks::Disguise(const std::string& skin) {
  const auto* const disguise =
      AssetManager::Instance().GetLoader(AssetGroupType::SkinMaterial)->Load<SkinMaterialAsset>("thirdlook/" + skin);
  if (!disguise || disguise->attachments.empty() || !disguise->attachments.front().material) return {};
  return {.paints = disguise->attachments.front().material->paints};
}

bool KillstreakLooks::IsWhole(const IBattlePlayer& fighter) {
  return fighter.Body().GetComponent<PlayerAppearance>() != nullptr;
}

void KillstreakLooks::Dress(const IBattlePlayer& fighter, std::string Costume::*part, const std::string& look) {
  const PlayerAppearance* const appearance = AppearanceOf(fighter);
  if (!appearance) return;
  ThirdLookWearController& wear = appearance->wearController();
  Costume costume = wear.Slots().Worn();
  costume.*part = look;
  const bool hasNoCostume = costume == Costume();
  wear.Slots().SetCostume(std::move(costume));
  wear.Slots().OLD_SetHeadSlotState(hasNoCostume);
  if (!hasNoCostume) {
    wear.HideAccessories();
  } else if (wear.IsVisible) {
    wear.ApplyCurrentAccessories();
  }
}

void KillstreakLooks::DisguiseWeapons(const IBattlePlayer& fighter, const std::string& paints) {
  if (!fighter.WeaponController()) return;
  const auto* const hands = fighter.Body().GetComponentInChildren<ICharacterContainer>(true);
  const SceneObject* shieldHolder = hands ? hands->ShieldContainer() : nullptr;
  for (const auto& [slot, weapon] : fighter.WeaponController()->Slots()) {
    BaseWeaponViewController* const view = weapon ? weapon->WeaponView() : nullptr;
    if (!view) continue;
    view->SetDisguise(paints);
    // In the first-person view, the shield is attached to the pistol's model.
    auto* const pistol = dynamic_cast<FirstLookHandGunShieldViewController*>(view);
    if (pistol) shieldHolder = pistol->ShieldContainer.Get();
  }
  ModelInstance* const shield = shieldHolder ? shieldHolder->GetComponentInChildren<ModelInstance>() : nullptr;
  if (!shield || shield->SkinPath() == paints) return;
  if (!Model::IsLoaded(shield->ModelPath(), paints)) return Model::LoadAsync(shield->ModelPath(), paints);
  shield->SetSkin(paints);
}

void KillstreakLooks::Build(const IBattlePlayer& fighter, const std::string& skin) {
  auto* const body = fighter.Body().GetComponent<ThirdLookPlayerAnimator>();
  const auto* const appearance = fighter.Body().GetComponent<PlayerAppearance>();
  if (!body || !appearance) return;
  const std::string& ownSkin = appearance->GetInitedSkin(SkinLoadingInfo::SkinTeamOf(fighter.Team())).SkinSystemName;
  body->TrySetProportionBySkinName(skin.empty() ? ownSkin : skin);
}
