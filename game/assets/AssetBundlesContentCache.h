#pragma once

// Not in use yet: for phones and tablets.

#include <string>
#include <string_view>

// Which pack holds the asset of a name. The packs' own listings are the table, so that it cannot go stale.
namespace AssetBundlesContentCache {

// The first pack that has it, in upper or lower case, with or without its ending; empty when none does.
std::string GetAssetBundleNameByAssetFileName(std::string_view assetFileNameWithExt);
// By the StringHash of the name in lower case, without its ending.
std::string GetAssetBundleNameByAssetFileNameHash(int assetFileNameHash);

}  // namespace AssetBundlesContentCache
