/*
 * Finds out whether one asset pack is installed, and reports when the answer is known.
 * InitializeContent asks for the pack's location; if that fails, OnLocated asks for its state, and
 * OnState or OnStateFailure decides between NeedToDownload and Failed. All these paths end in
 * CallOnDoneCallback, which sets the final state and answers everyone who is waiting. The loader
 * does not start a download itself.
 */
#include "game/assets/AssetPackLoader.h"

#include "engine/base/Log.h"

using namespace engine;
using State = AssetBundleLoaderState;

namespace {

constexpr double kTimeoutSeconds = 30;  // short, because the start of the game waits for the packs

}  // namespace

AssetPackLoader::AssetPackLoader(std::string file, std::string folder, Kind kind)
    : IAssetLoader(std::move(folder), kind), _file(std::move(file)) {
  // Where asset packs are not available, the state set by IAssetLoader remains.
  if (AssetPacks::IsAvailable()) _state = State::None;
}

void AssetPackLoader::InitializeContent(Callback<> onDone) {
  if (_state == State::Ready) return onDone();
  // The callback is added before the check below, so a caller that comes during loading gets an
  // error in the log but is still answered when the running request ends.
  _onDone.Add(std::move(onDone));
  // Sets Loading and tests the old state in one step. From NeedToDownload or Failed, a new attempt
  // begins.
  if (std::exchange(_state, State::Loading) == State::Loading) {
    return Log::Error("[AssetPackLoader.InitializeContent] AssetBundle is already loading! _file={0}, _path={1}", _file,
                      _folder);
  }
  Log::Info("[AssetPackLoader.InitializeContent] _file={0}, _path={1}", _file, _folder);
  AssetPacks::Get().Locate(_file, Within(kTimeoutSeconds, Answer<AssetPackPlace>(this, &AssetPackLoader::OnLocated)));
}

void AssetPackLoader::OnLocated(const Outcome& outcome, const AssetPackPlace& place) {
  // Not logged as an error, since the pack may simply not be installed yet. The query below tells
  // this apart from a real failure.
  if (!outcome) {
    Log::Info("[AssetPackLoader.OnGetAssetPackDataFailure] _file={0}, errorDesc={1}", _file, outcome.message);
    const Answer<AssetPackState> answer(this, &AssetPackLoader::OnState);
    // This request has its own time limit, so the two together can take up to 2 * 30 = 60 seconds.
    return AssetPacks::Get().QueryState(_file, Within(kTimeoutSeconds, answer));
  }
  Log::Info("[AssetPackLoader.OnGetAssetPackDataSuccess] _file={0}, assetPackFilePath={1}, offset={2}, size={3}", _file,
            place.file, place.offset, place.size);
  CallOnDoneCallback(State::Ready);
}

void AssetPackLoader::OnState(const Outcome& outcome, const AssetPackState& pack) {
  using enum AssetPackStatus;
  if (!outcome) return OnStateFailure(outcome);
  constexpr const char* kLogPrefix = "[AssetPackLoader.OnGetAssetPackStateSuccess]";
  const std::string info = Format("_file={0}, errorCode={1}({1:D}), status={2}({2:D}), progress={3}/{4} Bytes", _file,
                                  pack.error, pack.status, pack.bytesDownloaded, pack.bytesInTotal);
  // Must come before the general check for errors, which would mark the pack as Failed. Without a
  // connection, the pack can still be downloaded later.
  if (pack.error == AssetPackError::NETWORK_ERROR) {
    Log::Info("{0} NETWORK_ERROR for '{1}'. Has been marked as NeedToDownload! assetPackDebugInfo={2}", kLogPrefix,
              _file, info);
    return CallOnDoneCallback(State::NeedToDownload);
  }
  if (pack.error != AssetPackError::NO_ERROR) {
    Log::Error("{0} {1}", kLogPrefix, info);
    return CallOnDoneCallback(State::Failed);
  }
  // Relies on the order of the enum. COMPLETED is refused although it may lie within the range,
  // because it contradicts the failure to locate the pack.
  if (pack.status < DOWNLOADING || pack.status == COMPLETED || pack.status > REQUIRES_USER_CONFIRMATION) {
    Log::Error("{0} Unsupported status={1}({1:D}). assetPackDebugInfo={2}", kLogPrefix, pack.status, info);
    return CallOnDoneCallback(State::Failed);
  }
  Log::Info("{0} Asset pack '{1}' isn't installed so it needs to be downloaded! assetPackDebugInfo={2}", kLogPrefix,
            _file, info);
  CallOnDoneCallback(State::NeedToDownload);
}

void AssetPackLoader::OnStateFailure(const Outcome& outcome) {
  // The outcome carries the error as a plain number, so it is converted before the comparison.
  const auto error = static_cast<AssetPackError>(outcome.code);
  const bool isOffline = error == AssetPackError::NETWORK_ERROR;
  Log::Error("[AssetPackLoader.OnGetAssetPackStateFailure] {0} _file={1}, errorCode={2}, errorDesc={3}",
             isOffline ? "Has been marked as NeedToDownload!" : "Failed!", _file, error, outcome.message);
  CallOnDoneCallback(isOffline ? State::NeedToDownload : State::Failed);
}

void AssetPackLoader::CallOnDoneCallback(State state) {
  // The state is set first, so the callbacks already see the final one. The list is emptied before
  // it is raised, so each callback runs once, and one that calls InitializeContent again joins a
  // new list.
  _state = state;
  std::exchange(_onDone, {}).Raise();
}

std::string AssetPackLoader::ToString() const {
  return Format("[AssetPackLoader] File={0}, CurrentState={1}, Path={2}", _file, _state, _folder);
}
