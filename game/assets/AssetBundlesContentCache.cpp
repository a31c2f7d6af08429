/*
 * Answers both lookups with one linear search through the loaders, in the manager's order, that
 * stops at the first match.
 */
#include "game/assets/AssetBundlesContentCache.h"

#include "engine/base/Math.h"
#include "engine/text/Unicode.h"
#include "game/assets/AssetManager.h"

using namespace engine;

namespace {

std::string FirstPackWith(const auto& isWanted) {
  for (const auto& [type, loader] : AssetManager::Instance().GetLoadersEnumerable()) {
    for (const std::string& path : loader->GetAllAssetNames()) {
      // Compares only the part after the last slash, so folders do not matter.
      if (isWanted(std::string_view(path).substr(path.rfind('/') + 1))) return loader->FileName();
    }
  }
  return {};
}

}  // namespace

std::string AssetBundlesContentCache::GetAssetBundleNameByAssetFileName(std::string_view assetFileNameWithExt) {
  // "Rifle.prefab" becomes "rifle". Only the wanted name is converted, so the names in the packs
  // must already be in lower case to match.
  const std::string wanted = ToLower(assetFileNameWithExt.substr(0, assetFileNameWithExt.rfind('.')));
  return FirstPackWith([&](std::string_view name) { return name == wanted; });
}

std::string AssetBundlesContentCache::GetAssetBundleNameByAssetFileNameHash(int assetFileNameHash) {
  return FirstPackWith([=](std::string_view name) { return StringHash(name) == assetFileNameHash; });
}
