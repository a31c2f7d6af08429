#include "game/assets/AssetManager.h"

#include "engine/base/Log.h"

const IAssetLoader* AssetManager::GetLoader(AssetGroupType type) const {
  if (const auto found = _loaders.find(type); found != _loaders.end()) return &found->second;
  engine::Log::Error("[AssetManager.GetLoader] Has no '{0}' loader!", type);
  return nullptr;
}
