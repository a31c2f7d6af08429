/*
 * Turns a kit into the look of a fighter that others see, by driving the wear controller on the
 * same object. Init clears the controller and registers the skins and accessories, so it has to
 * run before Spawn, which chooses the paints for the side and then applies that side's skin.
 */
#include "game/battle/views/wear/PlayerAppearance.h"

#include "engine/base/Log.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/profile/items/Wear.h"

using namespace engine;

void PlayerAppearance::Init(const battle::KitWearsDC& wears) {
  _currentWearDC = wears;
  ThirdLookWearController& controller = wearController();
  controller.SetDefaults();
  controller.CleanAccessories();
  controller.WorkingLayer = LayersHelper::IGNORE_PHYSICS;
  controller.EnableSlotOnLoadingDone = true;
  std::string gloves;
  for (const auto& [slot, record] : wears) {
    const Wear* const wear = FindCatalogueWear(record.WearID);
    if (!wear) {
      Log::Error("[PlayerAppearance.Init] Can't find in shop wear with ID '{0}'!", record.WearID);
      continue;
    }
    switch (wear->WearType) {
      case CCWearType::Gloves:
        // The name is also kept for PrepareFighterModel below, which loads the body with the
        // paints of the gloves.
        gloves = wear->SystemName;
        [[fallthrough]];
      case CCWearType::Hats:
      case CCWearType::Masks:
      case CCWearType::Backpacks:
      case CCWearType::Others:
        controller.AddAccessory(wear->SystemName, wear->WearType);
        break;
      case CCWearType::Shirts:
      case CCWearType::Pants:
        controller.SetSkinWear(wear->SystemName, Configuration::IsSingleSkinSlot ? CCWearType::Shirts : wear->WearType);
        break;
      default:
        break;
    }
  }
  // Both sides are prepared, because the team is not known until the spawn.
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    PrepareFighterModel(controller.GetInitedSkin(team).SkinSystemName, gloves, team);
  }
}

void PlayerAppearance::Spawn(BattleTeam newTeam) {
  // Sets the paints on the slots before the skin is applied.
  SetTeam(newTeam);
  wearController().ApplyWearByTeam(SkinLoadingInfo::SkinTeamOf(newTeam));
}

void PlayerAppearance::SetTeam(BattleTeam team) {
  Hide();
  // While isEnemy is unset, no colours are used. An enemy Swat gets RedSide and a friendly Terror
  // gets BlueSide; the opposite pairs get no side paints.
  wearController().Slots().sidePaints = isEnemy ? SidePaints(team, *isEnemy) : "";
  wearController().Slots().suitPaints = isEnemy ? SuitPaints(team, *isEnemy) : "";
  wearController().SetSkinSlot(SkinLoadingInfo::SkinTeamOf(team));
  Show();
}

void PlayerAppearance::Show() {
  wearController().IsVisible = true;
  wearController().ApplyCurrentAccessories();
  wearController().Slots().SetSlotState(SkinWearType::Gloves, true);
}

void PlayerAppearance::Hide() {
  wearController().IsVisible = false;
  wearController().HideAccessories();
  wearController().Slots().SetSlotsState(false);
}

void PlayerAppearance::Kill(PlayerHitZone hitZone, const Vec3& shotImpulse) {
  if (hitZone != PlayerHitZone::HEAD) return;
  const auto* const headgear = wearController().GetAccessoryModel<BaseAccessoryModel>(
      // Only masks can fly off; hats stay on.
      [](const BaseAccessoryModel& model) { return model.physicsModel() != nullptr; });
  // A killstreak's suit or disguise hides the headgear.
  const bool isWorn = headgear && headgear->physicsModel()->IsActiveAndEnabled();
  // With an impulse of (600, 0, 0), the mask is detached with (10, 45, 0).
  if (isWorn) headgear->physicsModel()->Detach(shotImpulse / 60 + Vec3::Up() * 45);
}

ENGINE_DESCRIBE(PlayerAppearance) {}
