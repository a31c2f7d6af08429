#pragma once

#include <map>
#include <memory>

#include "engine/animation/AnimationClip.h"

namespace engine {

class Script;

// The clips of a file .clips, whose form assets/Animations/README.md teaches. When one of its files changes, the same
// clips get the new movements.
class ClipSet {
 public:
  // Null, with the reason in the log, when it is missing or faulty. It stays until the process ends.
  static ClipSet* Load(std::string_view path);

  AnimationClip* Find(std::string_view name) const;

 private:
  static void RefreshAll();
  bool Refresh(std::string_view path);

  std::map<std::string, std::unique_ptr<AnimationClip>, std::less<>> _clips;
  std::vector<Ref<Script>> _sources;
};

}  // namespace engine
