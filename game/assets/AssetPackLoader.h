#pragma once

#include "engine/device/AssetPacks.h"
#include "game/assets/IAssetLoader.h"

// Loads assets from a folder that a store may deliver as a separate pack. On platforms without such a store, like the
// desktop, all packs are shipped with the game.
class AssetPackLoader : public IAssetLoader {
 public:
  AssetPackLoader(std::string file, std::string folder, Kind kind);

  const std::string& FileName() const override { return _file; }  // the name of the pack
  // Asks the store whether the pack is installed, then calls `onDone`. If a request is already pending, waits for its
  // result instead of sending another one.
  void InitializeContent(engine::Callback<> onDone) override;
  std::string ToString() const;

 private:
  void OnLocated(const engine::Outcome& outcome, const engine::AssetPackPlace& place);
  void OnState(const engine::Outcome& outcome, const engine::AssetPackState& pack);
  void OnStateFailure(const engine::Outcome& outcome);
  void CallOnDoneCallback(AssetBundleLoaderState state);

  const std::string _file;
  engine::Event<> _onDone;
};
