#pragma once

#include "engine/device/AssetPacks.h"
#include "game/assets/IAssetLoader.h"

// Serves a folder that a store may deliver as a pack of its own. Where no store delivers packs, as on the desktop, all
// of them have come with the game.
class AssetPackLoader : public IAssetLoader {
 public:
  AssetPackLoader(std::string file, std::string folder, Kind kind);

  const std::string& FileName() const override { return _file; }  // the pack's name
  // Asks the store whether the pack is there. Whoever asks again meanwhile hears the same answer.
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
