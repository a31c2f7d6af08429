/*
 * Starts the fetch of one pack and follows it through the state events that all packs share.
 * DownloadAssetBundleAndPrepare checks the loader's state, subscribes and then fetches; from then
 * on OnDownloadStateUpdated keeps the last known state until Clear ends the subscription. The list
 * of packs on demand is read separately, from JSON.
 */
#include "game/assets/AssetPackDownloader.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"

using namespace engine;
using enum AssetPackStatus;

bool AssetPackDownloader::DownloadAssetBundleAndPrepare() {
  const auto refuse = [this](std::string_view why) {
    Log::Error("[AssetPackDownloader.DownloadAssetBundleAndPrepare] {0} {1}", why, *this);
    return false;
  };
  // The flag is set once a fetch has been accepted and is not reset, so one object starts at most
  // one download. After a refused fetch it stays false, and the call can be repeated.
  if (_downloadingHasBeenRequested) {
    return refuse(Format("Downloading for '{0}' already has been requested!", _assetLoader->FileName()));
  }
  // Relies on the order of the enum: all values from PENDING to TRANSFERRING count as a running
  // download.
  if (_state.status >= PENDING && _state.status <= TRANSFERRING) return refuse("AssetPack is already downloading!");
  if (_state.status == COMPLETED) return refuse("AssetPack is already downloaded!");
  if (_assetLoader->CurrentState() == AssetBundleLoaderState::Ready) {
    _state.status = COMPLETED;
    return true;
  }
  if (_assetLoader->CurrentState() != AssetBundleLoaderState::NeedToDownload) {
    _state.status = FAILED;
    return refuse("Can't download asset pack, wrong state!");
  }
  // Removing the receiver first keeps a repeated call from subscribing twice. Subscribing before
  // the fetch makes sure that no change of state is missed.
  AssetPacks::OnStateChanged.RemoveReceiver(*this);
  AssetPacks::OnStateChanged.Add(this, &AssetPackDownloader::OnDownloadStateUpdated);
  _downloadingHasBeenRequested = AssetPacks::Get().Fetch(_assetLoader->FileName());
  return _downloadingHasBeenRequested || refuse("Can't fetch asset pack!");
}

void AssetPackDownloader::OnDownloadStateUpdated(const AssetPackState& update) {
  // The event reports on every pack, so updates for others must be dropped before they overwrite
  // the state.
  if (update.pack != _assetLoader->FileName()) return;
  _state = update;
  const bool isBad = update.status == CANCELED || update.status == FAILED;
  Log::Write(isBad ? LogLevel::Error : LogLevel::Log,
             Format("[AssetPackDownloader.OnDownloadStateUpdated] Status is {0}! {1}", update.status, *this));
}

bool AssetPackDownloader::CancelDownload() {
  // The request to cancel is sent only while the status is DOWNLOADING. In other states, including
  // PENDING and TRANSFERRING, the call logs an error and returns false.
  if (_state.status == DOWNLOADING && AssetPacks::Get().CancelFetch(_assetLoader->FileName())) {
    _state.status = CANCELED;
    return true;
  }
  Log::Error("[AssetPackDownloader.CancelDownload] Can't cancel downloading, wrong state '{0}'! {1}", _state.status,
             *this);
  return false;
}

void AssetPackDownloader::ProcessConfirmationPopup(Callback<> onSuccess, Callback<> onFailure) {
  // The request does not name a pack; the file name appears only in the log. The answer arrives
  // later, so both callbacks are copied into the handler.
  AssetPacks::Get().Confirm({this, [=, this](const Outcome& outcome) {
                               Log::Info("[AssetPackDownloader.ProcessConfirmationPopup] {0} assetLoaderFileName={1}",
                                         outcome ? "Accepted!" : "Canceled!", _assetLoader->FileName());
                               (outcome ? onSuccess : onFailure)();
                             }});
}

void AssetPackDownloader::Clear() {
  // Sets the flag and tests its old value in one step, so a second call only logs an error.
  if (std::exchange(_isCleared, true)) {
    return Log::Error("[AssetPackDownloader.Clear] Already has been disposed! {0}", *this);
  }
  AssetPacks::OnStateChanged.RemoveReceiver(*this);
}

std::string AssetPackDownloader::ToString() const {
  return Format(
      "[AssetPackDownloader] State={0}, AssetPackName={1}, ErrorCode={2} ({2:D}), BytesDownloaded={3}/{4}, "
      "TransferProgressPercentage={5}, IsCleared={6}",
      _state.status, _assetLoader->FileName(), _state.error, _state.bytesDownloaded, _state.bytesInTotal,
      _state.transferPercent, _isCleared);
}

bool OnDemandAssetBundleData::OnlyForDev() const {
  // Ignores case, so "Maps_DEV" also counts.
  return ToLower(Name).ends_with("_dev");
}

std::vector<OnDemandAssetBundleData> OnDemandAssetBundleData::ReadAll(std::string_view document) {
  std::vector<OnDemandAssetBundleData> packs;
  // For example, {"d": [{"n": "maps", "l": 5}]} gives one pack "maps" with MinLevel 5.
  for (const Json& entry : Json::Parse(document)["d"].Items()) {
    // Compares with the packs read so far, which is why the first of two equal names wins.
    if (std::ranges::count(packs, entry["n"].Text(), &OnDemandAssetBundleData::Name) > 0) continue;
    packs.push_back({entry["n"].Text(), entry["l"].Int()});
  }
  return packs;
}
