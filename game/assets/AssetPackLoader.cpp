#include "game/assets/AssetPackLoader.h"

#include "engine/base/Log.h"

using namespace engine;
using State = AssetBundleLoaderState;

AssetPackLoader::AssetPackLoader(std::string file, std::string folder, Kind kind)
    : IAssetLoader(std::move(folder), kind), _file(std::move(file)) {
  if (AssetPacks::IsAvailable()) _state = State::None;
}

void AssetPackLoader::InitializeContent(Callback<> onDone) {
  if (_state == State::Ready) return onDone();
  _onDone.Add(std::move(onDone));
  if (std::exchange(_state, State::Loading) == State::Loading) {
    return Log::Error("[AssetPackLoader.InitializeContent] AssetBundle is already loading! _file={0}, _path={1}", _file,
                      _folder);
  }
  Log::Info("[AssetPackLoader.InitializeContent] _file={0}, _path={1}", _file, _folder);
  AssetPacks::Get().Locate(_file, {this, &AssetPackLoader::OnLocated});
}

void AssetPackLoader::OnLocated(const Outcome& outcome, const AssetPackPlace& place) {
  if (!outcome) {
    Log::Info("[AssetPackLoader.OnGetAssetPackDataFailure] _file={0}, errorDesc={1}", _file, outcome.message);
    return AssetPacks::Get().QueryState(_file, {this, &AssetPackLoader::OnState});
  }
  Log::Info("[AssetPackLoader.OnGetAssetPackDataSuccess] _file={0}, assetPackFilePath={1}, offset={2}, size={3}", _file,
            place.file, place.offset, place.size);
  CallOnDoneCallback(State::Ready);
}

void AssetPackLoader::OnState(const Outcome& outcome, const AssetPackState& pack) {
  using enum AssetPackStatus;
  const AssetPackError error = outcome ? pack.error : static_cast<AssetPackError>(outcome.code);
  const std::string info = Format("_file={0}, errorCode={1}({1:D}), status={2}({2:D}), progress={3}/{4} Bytes {5}",
                                  _file, error, pack.status, pack.bytesDownloaded, pack.bytesInTotal, outcome.message);
  if (error == AssetPackError::NETWORK_ERROR) {
    Log::Info("[AssetPackLoader] NETWORK_ERROR for '{0}'. Has been marked as NeedToDownload! {1}", _file, info);
    return CallOnDoneCallback(State::NeedToDownload);
  }
  if (error != AssetPackError::NO_ERROR) {
    Log::Error("[AssetPackLoader] Failed! {0}", info);
    return CallOnDoneCallback(State::Failed);
  }
  if (pack.status < DOWNLOADING || pack.status == COMPLETED || pack.status > REQUIRES_USER_CONFIRMATION) {
    Log::Error("[AssetPackLoader.OnGetAssetPackStateSuccess] Unsupported status={0}({0:D}). assetPackDebugInfo={1}",
               pack.status, info);
    return CallOnDoneCallback(State::Failed);
  }
  Log::Info("[AssetPackLoader] Asset pack '{0}' isn't installed so it needs to be downloaded! {1}", _file, info);
  CallOnDoneCallback(State::NeedToDownload);
}

void AssetPackLoader::CallOnDoneCallback(State state) {
  _state = state;
  std::exchange(_onDone, {}).Raise();
}

std::string AssetPackLoader::ToString() const {
  return Format("[AssetPackLoader] File={0}, CurrentState={1}, Path={2}", _file, _state, _folder);
}
