/*
 * Keeps one set of clips for each file path and brings it up to date when its sources change. Load
 * reads a file at once through Refresh, while LoadAsync uses worker threads; both store the result
 * with Take. A set counts as current while it has sources and none of them is null.
 */
#include "engine/animation/ClipSet.h"

#include <algorithm>

#include "engine/model/BackgroundReader.h"
#include "engine/storage/FileErrors.h"

namespace engine {

namespace {

std::map<std::string, ClipSet, std::less<>>& Sets() {
  static auto& sets = *new std::map<std::string, ClipSet, std::less<>>;
  return sets;
}

}  // namespace

ClipSet* ClipSet::Load(std::string_view path) {
  [[maybe_unused]] static const bool isListening = (Script::OnChanged.Add(&ClipSet::RefreshAll), true);
  const auto [entry, isNew] = Sets().try_emplace(std::string(path));
  // A known set is returned even if its file has become invalid, with the clips it had before. A
  // new set that fails is removed, so the next Load tries again.
  if (entry->second.Refresh(path) || !isNew) return &entry->second;
  Sets().erase(entry);
  return nullptr;
}

void ClipSet::RefreshAll() {
  for (auto& [path, set] : Sets()) set.Refresh(path);
}

bool ClipSet::IsUpToDate() const {
  return !_sources.empty() && std::ranges::find(_sources, nullptr) == _sources.end();
}

bool ClipSet::Refresh(std::string_view path) {
  if (IsUpToDate()) return true;
  ClipReader reader;
  bool isValid = true;
  try {
    Take(path, reader.Read(path));
  } catch (const ScriptError& error) {
    FileErrors::Report(path, Format("[ClipSet] {0}", error.what()), error.missingScript);
    isValid = false;
  }
  // Also stored after an error, so that a broken file with known sources is not read again until
  // one of them becomes null.
  _sources = reader.Sources();
  return isValid;
}

void ClipSet::Take(std::string_view path, std::vector<ClipReader::Clip> clips) {
  for (ClipReader::Clip& read : clips) {
    // Existing clips are filled anew in place, so pointers from Find stay valid. A clip that is
    // gone from the file keeps its old content.
    std::unique_ptr<AnimationClip>& clip = _clips[read.name];
    if (!clip) clip = std::make_unique<AnimationClip>();
    clip->SetName(read.name);
    clip->length = read.length;
    clip->isLooping = read.isLooping;
    clip->events = std::move(read.events);
    clip->SetSampled(read.tracks);
  }
  FileErrors::Forget(path);
}

void ClipSet::LoadAsync(const std::vector<std::string>& paths, Callback<> done) {
  if (paths.empty()) return TaskQueue::Post(std::move(done));
  const auto left = std::make_shared<size_t>(paths.size());
  for (const std::string& path : paths) {
    LoadOneAsync(path, {kNoOwner, [=] {
                          if (--*left == 0) done();
                        }});
  }
}

void ClipSet::LoadOneAsync(const std::string& path, Callback<> done) {
  static auto& reading = *new BackgroundReader<std::string, ClipReader, std::vector<ClipReader::Clip>>;
  const auto isKnown = [=] { return Sets().contains(path) && Sets().at(path).IsUpToDate(); };
  if (isKnown()) return TaskQueue::Post(std::move(done));
  const auto keep = [=](std::vector<ClipReader::Clip> clips, std::vector<Ref<Script>> sources) {
    // Load may have read the file in the meantime.
    if (isKnown()) return;
    ClipSet& set = Sets()[path];
    set.Take(path, std::move(clips));
    set._sources = std::move(sources);
  };
  reading.Start(
      path, [=](ClipReader& reader) { return reader.Read(path); }, keep, std::move(done));
}

AnimationClip* ClipSet::Find(std::string_view name) const {
  const auto clip = _clips.find(name);
  return clip == _clips.end() ? nullptr : clip->second.get();
}

}  // namespace engine
