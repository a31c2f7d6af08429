#include "engine/animation/ClipSet.h"

#include <algorithm>

#include "engine/animation/ClipReader.h"
#include "engine/storage/FileFaults.h"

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
  if (entry->second.Refresh(path) || !isNew) return &entry->second;
  Sets().erase(entry);
  return nullptr;
}

void ClipSet::RefreshAll() {
  for (auto& [path, set] : Sets()) set.Refresh(path);
}

bool ClipSet::Refresh(std::string_view path) {
  if (!_sources.empty() && std::ranges::find(_sources, nullptr) == _sources.end()) return true;
  ClipReader reader;
  bool isSound = true;
  try {
    for (ClipReader::Clip& read : reader.Read(path)) {
      std::unique_ptr<AnimationClip>& clip = _clips[read.name];
      if (!clip) clip = std::make_unique<AnimationClip>();
      clip->SetName(read.name);
      clip->length = read.length;
      clip->isLooping = read.isLooping;
      clip->events = std::move(read.events);
      clip->SetSampled(std::move(read.tracks));
    }
    FileFaults::Forget(path);
  } catch (const ScriptError& error) {
    FileFaults::Tell(path, Format("[ClipSet] {0}", error.what()), error.missingScript);
    isSound = false;
  }
  _sources = reader.Sources();
  return isSound;
}

AnimationClip* ClipSet::Find(std::string_view name) const {
  const auto clip = _clips.find(name);
  return clip == _clips.end() ? nullptr : clip->second.get();
}

}  // namespace engine
