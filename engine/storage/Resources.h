#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder reads and stores files: assets by path, and settings that are kept for the next start.

namespace engine {

// A file of text: .txt, .json, .csv or .xml.
class TextAsset : public Asset {
 public:
  std::string text;
};

// An asynchronous load. It continues when the handle is destroyed. After Cancel, the callback is not called.
class LoadHandle {
 public:
  bool IsDone() const { return !_state || _state->isDone; }  // the callback has been called, or never will be
  void Cancel();
  // For results that are available at once: calls `done` in the next frame, unless the load is cancelled.
  static LoadHandle Later(Callback<> done);

 private:
  friend class Resources;
  struct State {
    bool isDone = false;
    Callback<Asset*> callback;
  };
  std::shared_ptr<State> _state;
};

// Loads assets by their path below assets/, without the file extension. A path may come from a server, so one that is
// absolute, contains ".." or leads out of assets/ is refused with an error.
//
// A class that derives from Asset and lists its fields with ENGINE_DESCRIBE is a data asset. It is read from a JSON
// file.
//   { "class": "WeaponShotAssetData", "delay": 0.2, "icon": "Gui/Icons/rifle" }
// "class" is optional if the caller requests exactly this class. Fields that refer to assets contain their paths.
class Resources {
 public:
  // Sets the folder of the assets. By default, it is "assets" beside the program, or the nearest one further up.
  static void SetRoot(const std::string& folder);
  static const std::string& Root();

  // Returns null if there is none. T: TextAsset, Texture, Sprite, SpriteAtlas, Sound, or a data asset.
  template <class T>
  static T* Load(std::string_view path) {
    return dynamic_cast<T*>(Load(path, ClassOf<T>()));
  }
  // Loads all assets of this class in the folder and its subfolders, sorted by path.
  template <class T>
  static std::vector<T*> LoadAll(std::string_view folder) {
    std::vector<T*> assets;
    for (const std::string& path : FindAll(folder, ClassOf<T>())) {
      if (T* const asset = Load<T>(path)) assets.push_back(asset);
    }
    return assets;
  }
  // Calls `done` once on the main thread, after this function has returned, unless the load is cancelled. It receives
  // null if there is no such asset.
  template <class T>
  static LoadHandle LoadAsync(std::string_view path, Callback<T*> done) {
    return LoadAsync(path, ClassOf<T>(), {kNoOwner, [done](Asset* asset) { done(dynamic_cast<T*>(asset)); }});
  }
  // Reads a separate copy that the caller owns. Can be called on any thread. Null if there is none. Not for data
  // assets, because they may refer to others.
  template <class T>
  static std::unique_ptr<T> ReadOwn(std::string_view path) {
    return std::unique_ptr<T>(static_cast<T*>(ReadOwn(path, ClassOf<T>()).release()));
  }
  static void Unload(Asset* asset);
  static void UnloadAll();

  // For classes that are only known at run time.
  static Asset* Load(std::string_view path, const ClassInfo& type);
  static LoadHandle LoadAsync(std::string_view path, const ClassInfo& type, Callback<Asset*> done);
  static std::vector<std::string> FindAll(std::string_view folder, const ClassInfo& type);  // sorted paths

  // Reads a text file without caching it. Returns false if there is none.
  static bool ReadText(std::string_view path, std::string& text);

  // Reads an asset from the content of its file, possibly on a worker thread. Returns null if the file is damaged.
  using Reader = std::unique_ptr<Asset> (*)(const std::string& bytes, const std::string& file);
  // Registers the function that reads a class of assets.
  static void RegisterReader(std::type_index type, std::vector<std::string> fileExtensions, Reader reader);
  // Sets a reference from a data asset to another object, such as a template. Returns false if there is no such object.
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
