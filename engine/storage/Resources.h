#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder reads and keeps files: assets by path, and the settings that outlast a run.

namespace engine {

// A file of text: .txt, .json, .csv or .xml.
class TextAsset : public Asset {
 public:
  std::string text;
};

// An asynchronous load. Dropping the handle lets it go on; Cancel promises that the callback never runs.
class LoadHandle {
 public:
  bool IsDone() const { return !_state || _state->isDone; }  // the callback ran, or never will
  void Cancel();
  // For what is found at once but promised for later: the callback runs in the next frame, unless it is cancelled.
  static LoadHandle Later(Callback<> done);

 private:
  friend class Resources;
  struct State {
    bool isDone = false;
    Callback<Asset*> callback;
  };
  std::shared_ptr<State> _state;
};

// Assets by their path below assets/, without the file's ending. A path may come from a server, so one that is
// absolute, holds "..", or leads out of assets/ is refused with a log line.
//
// A described class that derives from Asset is a data asset: its fields stand in a JSON file.
//   { "class": "WeaponShotAssetData", "delay": 0.2, "icon": "Gui/Icons/rifle" }
// The class may be left out where the caller's own is meant. Fields that refer to assets hold their paths.
class Resources {
 public:
  // By default, the folder "assets" next to the program or above it.
  static void SetRoot(const std::string& folder);
  static const std::string& Root();

  // Null when there is none. T: TextAsset, Texture, Sprite, SpriteAtlas, Sound, or a data asset.
  template <class T>
  static T* Load(std::string_view path) {
    return dynamic_cast<T*>(Load(path, ClassOf<T>()));
  }
  // Every asset of this kind in the folder and those below it, by path.
  template <class T>
  static std::vector<T*> LoadAll(std::string_view folder) {
    std::vector<T*> assets;
    for (const std::string& path : FindAll(folder, ClassOf<T>())) {
      if (T* const asset = Load<T>(path)) assets.push_back(asset);
    }
    return assets;
  }
  // The callback runs once, on the main thread, never inside this call, and not after Cancel; with null when there is
  // none.
  template <class T>
  static LoadHandle LoadAsync(std::string_view path, Callback<T*> done) {
    return LoadAsync(path, ClassOf<T>(), {kNoOwner, [done](Asset* asset) { done(dynamic_cast<T*>(asset)); }});
  }
  // One of the caller's own, read now on any thread; null when there is none. Not for data assets, which may refer to
  // others.
  template <class T>
  static std::unique_ptr<T> ReadOwn(std::string_view path) {
    return std::unique_ptr<T>(static_cast<T*>(ReadOwn(path, ClassOf<T>()).release()));
  }
  static void Unload(Asset* asset);
  static void UnloadAll();

  // For whoever knows the class by its description alone.
  static Asset* Load(std::string_view path, const ClassInfo& type);
  static LoadHandle LoadAsync(std::string_view path, const ClassInfo& type, Callback<Asset*> done);
  static std::vector<std::string> FindAll(std::string_view folder, const ClassInfo& type);  // paths, in order

  // A text file as it is; false when there is none. For documents that nobody needs to keep.
  static bool ReadText(std::string_view path, std::string& text);

  // How a kind of asset is read. The reader gets the file's bytes, maybe on a worker thread, and answers null for a
  // damaged file.
  using Reader = std::unique_ptr<Asset> (*)(const std::string& bytes, const std::string& file);
  static void RegisterReader(std::type_index type, std::vector<std::string> endings, Reader reader);
  // How data assets refer to what is no asset, such as a template. It answers false when there is none.
  using ReferenceReader = bool (*)(std::string_view path, const TypeInfo& type, void* reference);
  static void SetReferenceReader(ReferenceReader reader);

 private:
  static std::unique_ptr<Asset> ReadOwn(std::string_view path, const ClassInfo& type);
  static Asset* Finish(std::string_view path, const ClassInfo& type, const std::string& bytes,
                       std::unique_ptr<Asset> asset);
  static Asset* ReadData(std::string_view path, const ClassInfo& type, const std::string& text);
  static Asset& Keep(std::string_view path, const ClassInfo& type, std::unique_ptr<Asset> asset);
  static void Name(Asset& asset, std::string_view path);
};

}  // namespace engine
