/*
 * Creates one loader for each row of a fixed table, and tracks their initialisation until all have
 * reported. Makers are collected while global variables are initialised, and the constructor hands
 * them to the loaders. Init then starts the loaders and counts their reports; the last report logs
 * the packs still to be downloaded and raises OnInit. Other code gets at the loaders through
 * GetLoader and the list of all loaders.
 */
#include "game/assets/AssetManager.h"

#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/AssetPackLoader.h"

using namespace engine;
using enum AssetGroupType;

namespace {

// One row of the table below. `pack` decides the class of the loader: an AssetPackLoader if it is
// set, otherwise a plain IAssetLoader that reads the folder.
struct Group {
  AssetGroupType type;
  const char* pack;  // name of the asset pack; null: the folder is always shipped with the game
  const char* folder;
  IAssetLoader::Kind kind;
};
constexpr IAssetLoader::Kind kMaterials = &ClassOf<Material>, kTemplates = &ClassOf<SceneObject>,
                             kData = &ClassOf<Asset>;
// The order of the rows is the order in which loaders are created, initialised and listed. A type
// without a row, such as AccessoryMaterial, has no loader.
constexpr Group kGroups[] = {
    {BombMaterial, nullptr, "Misc/Materials/", kMaterials},
    {WeaponMaterial, "weapon_material", "Materials/Weapons/", kMaterials},
    {WeaponPartMaterial, "weaponpart_material", "Materials/WeaponParts/", kMaterials},
    {BoosterMaterial, "booster_material", "Materials/Boosters/", kMaterials},
    {KillstreakMaterial, "killstreak_material", "Materials/Killstreak/", kMaterials},
    {BattleUnitMaterial, "battleunit_material", "Materials/BattleUnits/", kMaterials},
    {GrenadeMaterial, "grenade_material", "Materials/Grenades/", kMaterials},
    {WearMaterial, "wear_material", "Materials/Wears/", kMaterials},
    {SkinMaterial, "skin_material", "Materials/Skins/", kMaterials},
    {ItemIcons, "guiitems_icons", "Gui/Icons/", &ClassOf<Sprite>},
    {WeaponPartPrefab, "weaponpart_prefab", "Prefabs/WeaponParts/", kTemplates},
    {GrenadePrefab, "grenade_prefab", "Prefabs/Grenades/", kTemplates},
    {KillstreakPrefab, "killstreak_prefab", "Prefabs/Killstreaks/", kTemplates},
    {BoosterPrefab, "booster_prefab", "Prefabs/Boosters/", kTemplates},
    {WeaponPrefab, "weapon_prefab", "Prefabs/Weapons/", kTemplates},
    {WearPrefab, "wear_prefab", "Prefabs/Wears/", kData},
    {SkinPrefab, "skin_prefab", "Prefabs/Skins/", kData},
    {BattleUnitPrefab, "battleunit_prefab", "Prefabs/BattleUnits/", kTemplates},
    {FighterPrefab, "fighter_prefab", "Prefabs/Fighter/", kTemplates},
    {SoundAssets, "sounds_asset", "SoundsAssets/", kData},
    {EffectAssets, "effects_asset", "EffectsAssets/", kData},
    {AnimatorsAssets, "animators_asset", "Animations/", kData},
    {AssetGroupType::Scenes, "maps", "scenes/", &ClassOf<TextAsset>},
};

// A static variable inside a function is created at the first call. AddMaker therefore works from
// the initialisers of other source files, whatever order they run in. A group can have several
// makers.
std::multimap<AssetGroupType, IAssetLoader::Maker>& Makers() {
  static std::multimap<AssetGroupType, IAssetLoader::Maker> makers;
  return makers;
}

}  // namespace

AssetManager::AssetManager() {
  for (const Group& group : kGroups) {
    std::unique_ptr<IAssetLoader> loader = group.pack
                                               ? std::make_unique<AssetPackLoader>(group.pack, group.folder, group.kind)
                                               : std::make_unique<IAssetLoader>(group.folder, group.kind);
    // The makers are copied here once. One that is added after the manager was constructed does
    // not reach its loader.
    for (auto [each, end] = Makers().equal_range(group.type); each != end; ++each) loader->AddMaker(each->second);
    _loaders.emplace_back(group.type, std::move(loader));
  }
}

// The result is always true; it merely gives the caller a value with which to initialise a global
// variable.
bool AssetManager::AddMaker(AssetGroupType type, IAssetLoader::Maker maker) {
  Makers().emplace(type, maker);
  return true;
}

void AssetManager::Init() {
  // Must come before the counter is set, or a late report from an earlier Init would be counted as
  // one of the new reports.
  _loaderSubscriptions.End();
  // The full number is set before any loader starts, because a loader that is ready reports at
  // once, inside the loop below. Counting up in the loop could reach 0 after the first such report
  // and raise OnInit too early.
  _initCounter = static_cast<int>(_loaders.size());
  const Callback<> report{_loaderSubscriptions, [this] {
                            if (--_initCounter == 0) OnAllLoadersInitialized();
                          }};
  for (const auto& [type, loader] : _loaders) loader->InitializeContent(report);
}

// The loop only writes to the log; whatever the states are, OnInit follows.
void AssetManager::OnAllLoadersInitialized() {
  for (const auto& [type, loader] : _loaders) {
    if (loader->CurrentState() != AssetBundleLoaderState::NeedToDownload) continue;
    Log::Info("[AssetManager.OnAllLoadersInitialized] '{0}' is needs to be downloaded!", type);
  }
  Log::Info("[AssetManager.OnAllLoadersInitialized] All loaders have been processed!");
  OnInit();
}

// Logs nothing, so that each caller can report a missing loader in its own words.
IAssetLoader* AssetManager::Find(AssetGroupType type) const {
  const auto found = std::ranges::find(_loaders, type, &Loaders::value_type::first);
  return found != _loaders.end() ? found->second.get() : nullptr;
}

IAssetLoader* AssetManager::GetLoader(AssetGroupType type) const {
  IAssetLoader* const loader = Find(type);
  if (!loader) {
    Log::Error("[AssetManager.GetLoader] Has no '{0}' loader!", type);
  } else if (loader->CurrentState() != AssetBundleLoaderState::Ready) {
    Log::Error("[AssetManager.GetLoader] Loader '{0}' has been requested but it isn't ready! CurrentState={1}", type,
               loader->CurrentState());
  }
  return loader;
}

// Unlike GetLoader, this accepts a loader in any state without an error, so it suits code that
// waits for a pack. None can also mean that there is no loader.
AssetBundleLoaderState AssetManager::GetLoaderState(AssetGroupType type) const {
  if (const IAssetLoader* const loader = Find(type)) return loader->CurrentState();
  Log::Error("[AssetManager.GetLoaderState] Can't find loader '{0}'!", type);
  return AssetBundleLoaderState::None;
}

void AssetManager::CancelLoadTokens(LoadTokens& tokens) {
  // Empties the owner's map before the first Cancel. If cancelling leads back to the owner, it can
  // change its map without disturbing this loop.
  for (auto& [key, load] : std::exchange(tokens, {})) load.Cancel();
}
