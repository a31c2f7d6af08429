#pragma once

// The game does not use this file yet. It is meant for phones and tablets.

#include <string>
#include <string_view>

// Finds the asset pack that contains an asset. Searches the packs' own file lists, so the result is always up to date.
namespace AssetBundlesContentCache {

// Returns the first pack with this asset. Ignores case, and the file extension is optional. Empty if there is none.
std::string GetAssetBundleNameByAssetFileName(std::string_view assetFileNameWithExt);
// `assetFileNameHash` is the StringHash of the name in lower case, without the extension.
std::string GetAssetBundleNameByAssetFileNameHash(int assetFileNameHash);

}  // namespace AssetBundlesContentCache
