/*
 * Loads the decal asset in the background and then fills a ring with copies of its template.
 * CreateDecal picks a random look for the surface, takes the next copy from the ring, places it
 * and makes it visible. Until the asset is there, calls to CreateDecal have no effect and are not
 * caught up later.
 */
#include "game/battle/world/effects/DecalManager.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"

using namespace engine;

ENGINE_DESCRIBE(ShotDecal) {
  is.Base<Decal>();
}

const ShotDecal* DecalsEffectsAssetData::MainPrefab() const {
  return _mainPrefab ? _mainPrefab->GetComponent<ShotDecal>() : nullptr;
}

const DecalsEffectsAssetData::SpriteBank& DecalsEffectsAssetData::SpriteBankOf(WallHitZone zone) const {
  switch (zone) {
    case WallHitZone::METAL:
      return _metal;
    case WallHitZone::WOOD:
      return _wood;
    case WallHitZone::STONE:
      return _stone;
    case WallHitZone::GLASS:
      return _glass;
    case WallHitZone::FABRIC:
      return _fabric;
    case WallHitZone::PLAST:
      return _plast;
    // Zones without a case of their own land here. NONE would too, but CreateDecal turns it into
    // STONE first.
    default:
      return _grass;
  }
}

const Decal::Look* DecalsEffectsAssetData::GetSprite(WallHitZone zone) const {
  const SpriteBank& bank = SpriteBankOf(zone);
  // The upper bound is exclusive, so the index stays within the bank.
  return bank.empty() ? nullptr : &bank[Random::Range(0, static_cast<int>(bank.size()))];
}

ENGINE_DESCRIBE(DecalsEffectsAssetData) {
  using Self = DecalsEffectsAssetData;
  is.Fields<&Self::_mainPrefab, &Self::_metal, &Self::_wood, &Self::_stone, &Self::_grass, &Self::_glass,
            &Self::_fabric, &Self::_plast>();
}

DecalManager::DecalManager(int maxDecalCount) : _maxDecalCount(maxDecalCount) {
  const IAssetLoader& effects = *AssetManager::Instance().GetLoader(AssetGroupType::EffectAssets);
  // The handle is kept so that Dispose can cancel the load.
  _load = effects.LoadAsync<Asset>("Decals/DecalsEffectAsset", {this, &DecalManager::OnLoadEffectAsset});
}

void DecalManager::OnLoadEffectAsset(Asset* asset) {
  if (!asset) return Log::Error("[DecalManager] OnLoadEffectAsset is null");
  _decalsEffectsAssetData = dynamic_cast<DecalsEffectsAssetData*>(asset);
  if (!_decalsEffectsAssetData) return Log::Error("[DecalManager] OnLoadEffectAsset is not DecalsEffectsAssetData");
  if (const ShotDecal* const source = _decalsEffectsAssetData->MainPrefab()) {
    _decalsPool.CreatePool(*source, _maxDecalCount);
  }
  // Create one decal of each kind now, below the ground, so that its texture is generated before the first hit.
  for (int zone = static_cast<int>(WallHitZone::METAL); zone <= static_cast<int>(WallHitZone::PLAST); ++zone) {
    // These decals take places in the ring like any others, and later hits reuse them.
    CreateDecal({0, -100, 0}, static_cast<WallHitZone>(zone), Vec3::Up(), nullptr);
  }
}

void DecalManager::CreateDecal(const Vec3& position, WallHitZone hitZoneType, const Vec3& normal,
                               SceneObject* relativeParent) {
  if (!_decalsEffectsAssetData) return;
  const Decal::Look* const look =
      _decalsEffectsAssetData->GetSprite(hitZoneType == WallHitZone::NONE ? WallHitZone::STONE : hitZoneType);
  // The ring is asked only once a look is found; otherwise a surface without decals would use up
  // the oldest hole and show nothing for it.
  ShotDecal* const decal = look ? _decalsPool.GetItemFromPool() : nullptr;
  if (!decal) return;
  decal->Put(*look, position, normal, relativeParent);
  decal->Enable();
}
