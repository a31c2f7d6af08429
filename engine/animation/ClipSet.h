#pragma once

#include <map>
#include <memory>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipReader.h"

namespace engine {

// The clips of a file .clips, whose form assets/Animations/README.md teaches. When one of its files changes, the same
// clips get the new movements.
class ClipSet {
 public:
  // Null, with the reason in the log, when it is missing or faulty. It stays until the process ends.
  static ClipSet* Load(std::string_view path);
  // Reads them on worker threads: once this calls back, Load finds each at once, or says what is wrong with it.
  static void LoadAsync(const std::vector<std::string>& paths, Callback<> done = {});

  AnimationClip* Find(std::string_view name) const;

 private:
  static void LoadOneSoon(const std::string& path, Callback<> done);
  static void RefreshAll();
  bool IsUpToDate() const;
  bool Refresh(std::string_view path);
  void Take(std::string_view path, std::vector<ClipReader::Clip> clips);

  std::map<std::string, std::unique_ptr<AnimationClip>, std::less<>> _clips;
  std::vector<Ref<Script>> _sources;
};

}  // namespace engine
