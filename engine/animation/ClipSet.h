#pragma once

#include <map>
#include <memory>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipReader.h"

namespace engine {

// The clips of a .clips file. assets/Animations/README.md describes the format. When a source file changes, the
// existing clips are updated.
class ClipSet {
 public:
  // Returns null and logs the reason if the file is missing or invalid. The set is kept until the process ends.
  static ClipSet* Load(std::string_view path);
  // Reads the files on worker threads. After `done`, Load returns each of them immediately, or logs its errors.
  static void LoadAsync(const std::vector<std::string>& paths, Callback<> done = {});

  AnimationClip* Find(std::string_view name) const;

 private:
  static void LoadOneAsync(const std::string& path, Callback<> done);
  static void RefreshAll();
  bool IsUpToDate() const;
  bool Refresh(std::string_view path);
  void Take(std::string_view path, std::vector<ClipReader::Clip> clips);

  std::map<std::string, std::unique_ptr<AnimationClip>, std::less<>> _clips;
  std::vector<Ref<Script>> _sources;
};

}  // namespace engine
