#pragma once

// The game does not use this file yet. It is meant for phones and tablets.

#include "engine/device/AssetPacks.h"
#include "game/assets/IAssetLoader.h"

// Tracks the download of one pack. The pack's assets can be used after the next AssetManager::Init.
class AssetPackDownloader : public engine::Object {
 public:
  explicit AssetPackDownloader(const IAssetLoader& loader) : _assetLoader(&loader) {}

  // Returns true if the pack is being downloaded or already installed.
  bool DownloadAssetBundleAndPrepare();
  bool CancelDownload();  // returns false if the pack is not being downloaded
  // Lets the store ask the player whether to download a large pack. Calls `onSuccess` if the player agrees, otherwise
  // `onFailure`.
  void ProcessConfirmationPopup(engine::Callback<> onSuccess, engine::Callback<> onFailure);
  void Clear();  // ignores all later events of this download

  const engine::AssetPackState& State() const { return _state; }
  std::string ToString() const;

 private:
  void OnDownloadStateUpdated(const engine::AssetPackState& update);

  engine::Ref<const IAssetLoader> _assetLoader;
  engine::AssetPackState _state;
  bool _downloadingHasBeenRequested = false, _isCleared = false;
};

// A pack that the store delivers on demand when the player reaches a certain level.
struct OnDemandAssetBundleData {
  std::string Name;
  int MinLevel = 0;
  bool OnlyForDev() const;

  // Reads all packs from `document`, the JSON text of the document ASSET_BUNDLE. If two packs have the same name, the
  // first one is used. Throws JsonError if the document is invalid.
  static std::vector<OnDemandAssetBundleData> ReadAll(std::string_view document);
};
