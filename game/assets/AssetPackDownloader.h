#pragma once

// Not in use yet: for phones and tablets.

#include "engine/device/AssetPacks.h"
#include "game/assets/IAssetLoader.h"

// Follows the download of one pack. Its group becomes usable with the next AssetManager::Init.
class AssetPackDownloader : public engine::Object {
 public:
  explicit AssetPackDownloader(const IAssetLoader& loader) : _assetLoader(&loader) {}

  // True when the pack is on its way, or there already.
  bool DownloadAssetBundleAndPrepare();
  bool CancelDownload();  // only while it is downloading
  // The store's question about a large download; one of the two tells what the player said.
  void ProcessConfirmationPopup(engine::Callback<> onSuccess, engine::Callback<> onFailure);
  void Clear();  // the downloader hears no more

  const engine::AssetPackState& State() const { return _state; }
  std::string ToString() const;

 private:
  void OnDownloadStateUpdated(const engine::AssetPackState& update);

  engine::Ref<const IAssetLoader> _assetLoader;
  engine::AssetPackState _state;
  bool _downloadingHasBeenRequested = false, _isCleared = false;
};

// A pack that the store delivers on demand, from the player's level on.
struct OnDemandAssetBundleData {
  std::string Name;
  int MinLevel = 0;
  bool OnlyForDev() const;

  // From the text of the document ASSET_BUNDLE; of two with one name the first counts. JsonError for a damaged one.
  static std::vector<OnDemandAssetBundleData> ReadAll(std::string_view document);
};
