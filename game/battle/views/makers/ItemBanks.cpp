// Creates the banks of sounds and effects that the animation events of items refer to.

#include <map>
#include <memory>

#include "engine/model/Script.h"
#include "engine/scene/Template.h"
#include "game/animation/weapon/Holds.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/views/makers/CatalogueWeapons.h"

using namespace engine;

namespace {

// The item's name, if the path is in one of `folders` and the item has a model.
std::optional<std::string> ItemOfBank(std::string_view path, std::initializer_list<std::string_view> folders,
                                      const std::string& models) {
  // For "Weapons/firstlook/X" the first matching folder leaves the name "X". A catalogue weapon is
  // accepted even without a model. An empty result makes the calling maker return null.
  for (const std::string_view folder : folders) {
    if (!path.starts_with(folder)) continue;
    std::string name(path.substr(folder.size()));
    if (Script::Load(models + name) || IsCatalogueWeapon(name)) return name;
  }
  return {};
}

std::optional<std::string> WeaponOfBank(std::string_view path) {
  return ItemOfBank(path, {"Weapons/firstlook/", "Weapons/thirdlook/"}, "Models/Weapons/");
}

// Returns the bank for this path. Empties an existing one, because the assets that it refers to may have been unloaded.
template <class Bank>
Bank& EmptiedBank(std::string_view path) {
  // Each Bank type has its own map, which is deliberately never destroyed. The nodes of a std::map
  // do not move, so a returned bank keeps its address when others are added, and a repeated
  // request refills the same object.
  static auto& banks = *new std::map<std::string, Bank>;
  Bank& bank = banks[std::string(path)] = {};
  // Only the last part of the path becomes the name. Without a slash, npos + 1 wraps to 0 and the
  // whole path is used.
  bank.SetName(std::string(path.substr(path.rfind('/') + 1)));
  return bank;
}

void AddBankSound(std::vector<AnimationSound>& bank, const char* event, const std::string& sound) {
  bank.push_back({.EventIdentName = event, .audioClip = Resources::Load<Sound>("Sounds/Weapons/" + sound)});
}

Object* MakeWeaponSounds(std::string_view path, const ClassInfo&) {
  const std::optional<std::string> name = WeaponOfBank(path);
  if (!name) return nullptr;
  auto& bank = EmptiedBank<AudioAssetData>(path);
  const Hold& hold = Holds::Of(*name);
  const auto add = [&](const char* event, const std::string& sound) { AddBankSound(bank.soundBanks, event, sound); };
  add("Get_0", "Draw");
  add("Inspect_0", "Draw");
  // A blade has no magazine, bolt or shots, so its bank ends after the hits, which all use the
  // sound named after the weapon.
  if (hold.isBlade) {
    for (const char* event : {"Hit1_0", "Hit2_0", "QuickHit1_0", "QuickHit2_0"}) add(event, *name);
    return &bank;
  }
  // The magazine's name is a prefix: a value of "Drum" would load "DrumOut" and "DrumIn".
  add("Reload_Out", hold.magazine + "Out");
  add("Reload_In", hold.magazine + "In");
  add("Reload_Shell", "Shell");
  add("Bolt_0", "Bolt");
  // Ordinary guns use one sound for all three shot events. A flamer gets an idle sound and a shot
  // sound under other event names instead.
  if (!hold.isFlamer) {
    for (const char* event : {"HipShot_0", "AimShot_0", "Shot_0"}) add(event, *name);
    return &bank;
  }
  add("FirstLookIdle", "Pilot");
  add("FirstLookShot", *name);
  return &bank;
}

Object* MakeBoosterSounds(std::string_view path, const ClassInfo&) {
  if (!ItemOfBank(path, {"Weapons/Boosters/"}, "Models/Boosters/")) return nullptr;
  auto& bank = EmptiedBank<WeaponAudioAssetData>(path);
  AddBankSound(bank.soundBanks, "Heal_0", "Heal");
  return &bank;
}

Object* MakeSilencerSound(std::string_view path, const ClassInfo&) {
  // Only the folder is checked here, not the model, because every silencer uses the same sound.
  // The rest of the path just keeps the banks apart.
  if (!path.starts_with("Weapons/WeaponParts/Silencer/")) return nullptr;
  auto& bank = EmptiedBank<WeaponPartAudioAssetData>(path);
  bank.audioClip = Resources::Load<Sound>("Sounds/Weapons/Silenced");
  return &bank;
}

Object* MakeWeaponEffects(std::string_view path, const ClassInfo&) {
  constexpr float kMinKickForLargeFlash = 0.5f;
  const std::optional<std::string> name = WeaponOfBank(path);
  if (!name) return nullptr;
  auto& bank = EmptiedBank<WeaponEffectAssetData>(path);
  const Hold& hold = Holds::Of(*name);
  // These weapons get an empty bank, not null, which is kept for paths that do not lead to a
  // weapon.
  if (hold.isBlade || hold.isFlamer) return &bank;
  SceneObject* const flash =
      Templates::Load(hold.kick < kMinKickForLargeFlash ? "Effects/Muzzle/Flash" : "Effects/Muzzle/Blast");
  // If the bolt is worked by hand, the case is ejected by the bolt, and not by the shot.
  SceneObject* const cases = hold.cases.empty() ? nullptr : Templates::Load("Effects/" + hold.cases);
  for (const char* event : {"HipShot_0", "AimShot_0", "Shot_0"}) {
    bank.EffectsBank.push_back(
        {.EventIdentName = event, .effectsClips = {flash}, .bulletEffect = hold.needsBolt ? nullptr : cases});
  }
  // A weapon with a manual bolt thus has four entries: three with only a flash, and this one with
  // only the case. Other guns have three entries that carry both. If the hold names no cases, the
  // case effect is null.
  if (hold.needsBolt) bank.EffectsBank.push_back({.EventIdentName = "Bolt_0", .bulletEffect = cases});
  return &bank;
}

// Creates the effects of a muzzle part. They contain the flash that has the part's name, if there is one.
Object* MakePartEffects(std::string_view path, const ClassInfo&) {
  const auto name = ItemOfBank(path, {"WeaponParts/firstlook/", "WeaponParts/thirdlook/"}, "Models/WeaponParts/");
  if (!name) return nullptr;
  auto& bank = EmptiedBank<WeaponPartEffectAssetData>(path);
  // A part without a flash of its own still gets a bank, with its effects left at their default.
  if (SceneObject* const flash = Templates::Load("Effects/Muzzle/" + *name)) bank.effectsClips = EffectTemplates{flash};
  return &bank;
}

// The array exists only so that its initialisers register the makers at program start. Makers of
// the same group accept different path prefixes, such as "Weapons/Boosters/" and
// "Weapons/WeaponParts/Silencer/", so at most one of them creates a bank for a path and their
// order does not matter. A new maker should keep its prefix distinct too.
[[maybe_unused]] const bool areBanksKnown[] = {AssetManager::AddMaker(AssetGroupType::SoundAssets, &MakeWeaponSounds),
                                               AssetManager::AddMaker(AssetGroupType::SoundAssets, &MakeBoosterSounds),
                                               AssetManager::AddMaker(AssetGroupType::SoundAssets, &MakeSilencerSound),
                                               AssetManager::AddMaker(AssetGroupType::EffectAssets, &MakeWeaponEffects),
                                               AssetManager::AddMaker(AssetGroupType::EffectAssets, &MakePartEffects)};

}  // namespace
