#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

namespace engine {

class TextAsset : public Asset {
 public:
  std::string text;
};

// An asynchronous load. Dropping the handle lets it go on; Cancel promises that the callback never runs.
class LoadHandle {
 public:
  bool IsDone() const;
  void Cancel();

 private:
  friend class Resources;
  std::shared_ptr<struct LoadState> _state;
};

// Assets by their path below assets/, without the file's ending. A path may come from a server, so one that is
// absolute, holds "..", or leads out of assets/ is refused with a log line.
class Resources {
 public:
  static void SetRoot(const std::string& folder);
  static const std::string& Root();

  // Null when there is none. T: TextAsset, Texture, Sprite, SpriteAtlas, Sound, or a described data asset.
  template <class T>
  static T* Load(std::string_view path);
  // Every asset of this kind in the folder, by name.
  template <class T>
  static std::vector<T*> LoadAll(std::string_view folder);
  // The callback runs once, on the main thread, never inside this call, and not after Cancel; with null when there is
  // none.
  template <class T>
  static LoadHandle LoadAsync(std::string_view path, std::function<void(T*)> done);
  static void Unload(Asset* asset);
  static void UnloadAll();

  // A text file as it is; false when there is none. For documents that nobody needs to keep.
  static bool ReadText(std::string_view path, std::string& text);

  // How a kind of asset is read. The reader gets the file's bytes, maybe on a worker thread, and answers null for a
  // damaged file.
  using Reader = std::unique_ptr<Asset> (*)(const std::string& bytes, const std::string& file);
  static void RegisterReader(std::type_index type, std::vector<std::string> endings, Reader reader);
};

}  // namespace engine

#include "engine/storage/Resources.inl"
