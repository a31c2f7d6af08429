/*
 * Builds armed and dressed fighters and takes pictures of them. DrawRow puts the model into a copy
 * of the equipment and, for each skin, goes through the rows of kShots that match the model. Take
 * shows a fighter from outside, or hands over to TakeOwnView if the shot has no area. Fighters
 * seen from outside come from OnPuppet or OnMenuCharacter, which both arm them with FitParts and
 * clothe them with Dress. A failure travels up as null or false and ends the row. After a picture
 * its objects are destroyed, so that they do not appear in the next one.
 */
#include "tools/viewer/Equipment.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/battle/config/Settings.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/items/WeaponViewController.h"
#include "game/battle/views/wear/BaseWearController.h"
#include "tools/viewer/OwnHands.h"
#include "tools/viewer/Puppet.h"

using namespace engine;
using enum WeaponPartType;

namespace {

// FitParts takes the first row whose prefix fits: "Optic_Dot" is an OPTIC, while "Gold" falls
// through to SKIN. Every name begins with the empty prefix, so that row must stay last, and the
// search always finds a row.
constexpr std::pair<std::string_view, WeaponPartType> kPartTypes[] = {
    {"Optic_", OPTIC},     {"Muzzle_", MUZZLE}, {"Under_", UNDERBARREL}, {"Mag_", MAGAZINE}, {"Butt_", BUTT},
    {"Trinket_", TRINKET}, {"", SKIN}};

struct Shot {
  std::string_view subject;  // applies to models whose names begin with this
  // kResting takes the menu's fighter, the others the battle's. In the first-person view only
  // kAiming and kReloading make a difference.
  enum Doing { kResting, kStanding, kAiming, kReloading } doing;
  std::optional<Bounds> seen;  // the area that the camera shows; empty: the first-person view
  float yaw = 0;
};
// These areas are fixed in the scene and not measured on the fighter, so they fit only while he
// stands where he was created.
const Bounds kUpperBody{{0, 1.35f, 0.25f}, {0.2f, 0.45f, 0.4f}}, kHead{{0, 1.66f, 0}, {0.12f, 0.2f, 0.12f}},
    kBack{{0, 1.36f, -0.15f}, {0.2f, 0.42f, 0.15f}};
// The order here is the order of the pictures. A weapon on two skins gives 1 + 2 * 5 = 11
// pictures: one from the side, then five for each skin.
const Shot kShots[] = {{"Weapons/", Shot::kResting, kUpperBody, 10},
                       {"Weapons/", Shot::kAiming, kUpperBody, 70},
                       {"Weapons/", Shot::kStanding},
                       {"Weapons/", Shot::kAiming},
                       {"Weapons/", Shot::kReloading},
                       {"Wears/Mask_", Shot::kResting, kHead, 35},
                       {"Wears/Pack_", Shot::kResting, kBack, 145},
                       {"Wears/Gloves_", Shot::kReloading}};

bool TakeOwnView(Studio& studio, const Shot& shot, const Equipment& equipment, const std::string& skin) {
  OwnHands* const hands = OwnHands::Create(skin, equipment);
  if (!hands) return false;
  hands->Aim(shot.doing == Shot::kAiming);
  if (shot.doing == Shot::kReloading) hands->Weapon()->Reload(1000, false, 0);
  // The reload has already begun, so the picture shows it after 0.6 seconds.
  FrameLoop::Run(0.6f);
  for (LodGroup* group : hands->Owner().GetComponentsInChildren<LodGroup>()) group->forcedLevel = 0;
  hands->ShowTo(studio);
  studio.TakePicture();
  SceneObject::DestroyNow(&hands->Owner());
  return true;
}

bool Take(Studio& studio, const Shot& shot, const Equipment& equipment, const std::string& skin) {
  if (!shot.seen) return TakeOwnView(studio, shot, equipment, skin);
  Puppet* const puppet = shot.doing == Shot::kResting ? nullptr : equipment.OnPuppet(skin);
  const Component* const resting = shot.doing == Shot::kResting ? equipment.OnMenuCharacter(skin) : nullptr;
  // Only one of the two is ever requested, so both are null only if that one could not be made.
  if (!puppet && !resting) return false;
  if (puppet) puppet->motion.isAiming = shot.doing == Shot::kAiming;
  SceneObject& root = puppet ? puppet->Owner() : resting->Owner();
  FrameLoop::Run(0.8f);
  for (LodGroup* group : root.GetComponentsInChildren<LodGroup>()) group->forcedLevel = 0;
  studio.Frame(*shot.seen, shot.yaw, 6);
  studio.TakePicture();
  SceneObject::DestroyNow(&root);
  return true;
}

bool TakeFromTheSide(Studio& studio, const Equipment& equipment) {
  SceneObject* const weapon = Templates::Instantiate("Models/Weapons/" + equipment.weapon);
  if (!weapon || !equipment.FitParts(*weapon)) return false;
  weapon->SetPosition({0, 1, 0});
  // Measured after the parts are fitted, so that a long muzzle is inside the picture too.
  studio.Frame(Studio::BoundsAround(*weapon), 90, 0);
  studio.TakePicture();
  SceneObject::DestroyNow(weapon);
  return true;
}

}  // namespace

bool Equipment::FitParts(SceneObject& made) const {
  auto* view = made.GetComponent<BaseWeaponViewController>();
  // Without a view of its own, the object must at least have a ModelInstance, to which a menu view
  // is added.
  if (!view) view = &MenuWeaponViewController::AddTo(*made.GetComponent<ModelInstance>());
  return std::ranges::all_of(parts, [&](const std::string& part) {
    const auto type = std::ranges::find_if(kPartTypes, [&](const auto& row) { return part.starts_with(row.first); });
    // The result depends only on whether the part has a model, not on whether it was attached. The
    // first part without a model ends the loop, and later ones are not tried.
    view->Attach(part, type->second, made.Layer());
    return Model::Load((type->second == SKIN ? "Models/Skins/" : "Models/WeaponParts/") + part);
  });
}

bool Equipment::Dress(SceneObject& fighter) const {
  BaseWearController& controller = *fighter.GetComponent<BaseWearController>();
  controller.IsVisible = true;
  for (const std::string& wear : wears) {
    const std::string model = "Models/Wears/" + wear;
    if (!Model::Load(model)) return false;
    // The prefix decides how a wear is put on. One with another prefix is not put on, but still
    // counts as success if its model exists.
    if (wear.starts_with("Mask_")) controller.AddAccessory(wear, CCWearType::Masks);
    if (wear.starts_with("Pack_")) controller.AddAccessory(wear, CCWearType::Others);
    if (wear.starts_with("Gloves_")) fighter.GetComponent<ModelInstance>()->SetSkin(model);
  }
  return true;
}

Puppet* Equipment::OnPuppet(const std::string& skin) const {
  Puppet* const puppet = Puppet::Create(skin);
  BaseWeaponViewController* const view = puppet ? puppet->Hold(weapon) : nullptr;
  return view && FitParts(view->Owner()) && Dress(puppet->Owner()) ? puppet : nullptr;
}

MenuCharacter* Equipment::OnMenuCharacter(const std::string& skin) const {
  if (!Settings::Instance().gameConfig) Settings::Instance().Init();
  MenuCharacter& character = *FighterManager::GetMenuCharacter()->GetComponent<MenuCharacter>();
  if (!character.GetComponent<ModelInstance>()->SetModel("Models/Fighters/" + skin)) return nullptr;
  character.wearController().currentSkinInfo.SkinSystemName = skin;
  character.UpdateProportions();
  character.SetMenuIdleControllerState(false);
  // Unlike the puppet, the menu's fighter must also be told the type of the weapon.
  MenuWeaponViewController* const view = character.Hold(weapon, Puppet::TypeByName(weapon));
  return view && FitParts(view->Owner()) && Dress(character.Owner()) ? &character : nullptr;
}

bool Equipment::DrawRow(Studio& studio, const std::string& model, const std::vector<std::string>& skins) const {
  const auto showsIt = [&](const Shot& shot) { return model.starts_with(shot.subject); };
  if (std::ranges::none_of(kShots, showsIt)) {
    // This counts as success, so that a whole folder of wears can be drawn even if some have no
    // shot.
    if (model.starts_with("Wears/")) return Log::Info("[Look] {0} is only seen in pictures", model), true;
    Log::Error("[Look] {0} is neither a weapon nor a wear", model);
    return false;
  }
  Log::Info("[Look] {0}", model);
  studio.BeginRow();
  Equipment with = *this;
  // A weapon replaces the one in the copy, while a wear joins those that are already worn. The
  // name loses its folder: "Weapons/MG_Badger" becomes "MG_Badger".
  const bool isWeapon = model.starts_with("Weapons/");
  (isWeapon ? with.weapon : with.wears.emplace_back()) = model.substr(model.find('/') + 1);
  if (isWeapon && !TakeFromTheSide(studio, with)) return false;
  for (const std::string& skin : skins) {
    for (const Shot& shot : kShots) {
      if (showsIt(shot) && !Take(studio, shot, with, skin)) return false;
    }
  }
  return true;
}
