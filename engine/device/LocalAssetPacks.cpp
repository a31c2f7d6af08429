#include <atomic>
#include <filesystem>
#include <fstream>

#include "engine/device/LocalServices.h"

namespace engine {

namespace {

// Whether this can be the name of a pack: a file name without a path.
bool IsPackName(const std::string& pack) {
  return !pack.empty() && pack.find('/') == std::string::npos && !pack.starts_with('.');
}

// The size of a pack's file, or -1 if there is none.
int64_t SizeOf(const std::string& folder, const std::string& pack) {
  if (folder.empty() || !IsPackName(pack)) return -1;
  std::error_code error;
  const auto size = std::filesystem::file_size(std::filesystem::path(folder) / pack, error);
  return error ? -1 : static_cast<int64_t>(size);
}

}  // namespace

struct LocalAssetPacks::Download {
  AssetPackState state;
  std::atomic<bool> isCanceled = false;
};

void LocalAssetPacks::Locate(const std::string& pack, Answer<AssetPackPlace> done) {
  const int64_t size = SizeOf(folder, pack);
  if (size < 0) return Refuse(done, {AssetPackError::PACK_UNAVAILABLE, "The pack is not installed"});
  Reply(done, kDone, {(std::filesystem::path(folder) / pack).string(), 0, size});
}

void LocalAssetPacks::QueryState(const std::string& pack, Answer<AssetPackState> done) {
  if (const auto download = _downloads.find(pack); download != _downloads.end()) {
    return Reply(done, kDone, download->second->state);
  }
  if (const int64_t size = SizeOf(folder, pack); size >= 0) {
    return Reply(done, kDone, {pack, AssetPackError::NO_ERROR, AssetPackStatus::COMPLETED, size, size, 100});
  }
  const int64_t size = SizeOf(source, pack);
  if (size < 0) return Refuse(done, {AssetPackError::PACK_UNAVAILABLE, "There is no such pack"});
  Reply(done, kDone, {pack, AssetPackError::NO_ERROR, AssetPackStatus::NOT_INSTALLED, 0, size, 0});
}

void LocalAssetPacks::Report(AssetPackState state) {
  const auto download = _downloads.find(state.pack);
  if (download == _downloads.end()) return;
  if (state.status == AssetPackStatus::COMPLETED && download->second->isCanceled) {
    // The worker thread finished the download before it noticed the cancellation. Treat the download as cancelled.
    std::error_code ignored;
    std::filesystem::remove(std::filesystem::path(folder) / state.pack, ignored);
    state.status = AssetPackStatus::CANCELED;
  }
  download->second->state = state;
  const bool isOver = state.status == AssetPackStatus::COMPLETED || state.status == AssetPackStatus::FAILED ||
                      state.status == AssetPackStatus::CANCELED;
  if (isOver) _downloads.erase(download);
  OnStateChanged(state);
}

bool LocalAssetPacks::Fetch(const std::string& pack) {
  const int64_t size = SizeOf(source, pack);
  if (size < 0 || _downloads.contains(pack)) return false;
  const auto download = _downloads[pack] = std::make_shared<Download>();
  const auto report = [self = Ref(this), pack, size](AssetPackStatus status, int64_t bytes) {
    TaskQueue::Post(
        {kNoOwner, [=] {
           const bool isFailed = status == AssetPackStatus::FAILED;
           const AssetPackError error = isFailed ? AssetPackError::INTERNAL_ERROR : AssetPackError::NO_ERROR;
           if (self)
             self->Report({pack, error, status, bytes, size, static_cast<int>(size ? bytes * 100 / size : 100)});
         }});
  };
  report(AssetPackStatus::PENDING, 0);

  const auto copy = [=, from = std::filesystem::path(source) / pack, to = std::filesystem::path(folder) / pack] {
    std::filesystem::path part = to;
    part += ".part";
    std::error_code error;
    std::filesystem::create_directories(to.parent_path(), error);
    std::ifstream in(from, std::ios::binary);
    std::ofstream out(part, std::ios::binary);
    std::vector<char> buffer(1 << 20);
    int64_t bytes = 0;
    while (in && out && !download->isCanceled) {
      in.read(buffer.data(), static_cast<std::streamsize>(buffer.size()));
      out.write(buffer.data(), in.gcount());
      bytes += in.gcount();
      report(AssetPackStatus::DOWNLOADING, bytes);
    }
    out.close();
    if (out && bytes == size && !download->isCanceled) {
      std::filesystem::rename(part, to, error);
      return report(error ? AssetPackStatus::FAILED : AssetPackStatus::COMPLETED, bytes);
    }
    std::filesystem::remove(part, error);
    report(download->isCanceled ? AssetPackStatus::CANCELED : AssetPackStatus::FAILED, bytes);
  };
  TaskQueue::RunInBackground(copy);
  return true;
}

bool LocalAssetPacks::CancelFetch(const std::string& pack) {
  const auto download = _downloads.find(pack);
  if (download == _downloads.end()) return false;
  download->second->isCanceled = true;
  return true;
}

void LocalAssetPacks::Confirm(Answer<> done) {
  Reply(done, isConfirmed ? kDone : Outcome(1, "The player refused"));
}

ENGINE_DESCRIBE(LocalAssetPacks) {
  is.Fields<&LocalAssetPacks::folder, &LocalAssetPacks::source, &LocalAssetPacks::isConfirmed>();
}

}  // namespace engine
