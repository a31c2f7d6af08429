#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/storage/Resources.h"

namespace engine {
class Sprite;
}

ENGINE_ENUM(AssetBundleLoaderState, int32_t, None, Loading, Ready, NeedToDownload, Failed);

// Loads the assets of one group by name, ignoring case. `T` is an asset class, or SceneObject for a template. The
// functions return null if the asset is missing or of another class, or if the group is not ready.
//
// This class loads from a folder that is shipped with the game; AssetPackLoader handles folders that a store may
// deliver.
class IAssetLoader : public engine::Object {
 public:
  using Kind = const engine::ClassInfo& (*)();
  // `kind` is the class of most assets in the group.
  IAssetLoader(std::string folder, Kind kind) : _folder(std::move(folder)), _kind(kind) {}

  AssetBundleLoaderState CurrentState() const { return _state; }
  virtual const std::string& FileName() const { return _folder; }
  // Prepares the loader. Calls `onDone` at the end, whether that succeeded or not.
  virtual void InitializeContent(engine::Callback<> onDone) { onDone(); }

  template <class T>
  T* Load(std::string_view name) const {
    return dynamic_cast<T*>(Load(name, engine::ClassOf<T>()));
  }
  // Loads an asset in the background. Calls `done` once in a later frame, unless the load is cancelled before.
  template <class T>
  engine::LoadHandle LoadAsync(std::string_view name, engine::Callback<T*> done) const {
    return LoadAsync(name, engine::ClassOf<T>(),
                     {engine::kNoOwner, [done](engine::Object* found) { done(dynamic_cast<T*>(found)); }});
  }
  // Loads all assets whose paths contain `filter`.
  template <class T>
  std::vector<T*> LoadAll(std::string_view filter) const {
    std::vector<T*> all;
    for (const std::string& name : NamesWith(filter)) {
      if (T* const found = Load<T>(name)) all.push_back(found);
    }
    return all;
  }
  // Returns the sprites of a sprite sheet, or the sprite of a single image.
  std::vector<engine::Sprite*> LoadAssetWithSubAssets(std::string_view name) const;
  bool IsValidAsset(std::string_view name) const { return Load(name, _kind()) != nullptr; }
  std::vector<std::string> GetAllAssetNames() const;  // file paths in lower case

  // Creates an asset for which there is no file; for example, renders an item's icon from its model. Returns null for
  // unknown names. A maker caches what it has created.
  using Maker = engine::Object* (*)(std::string_view name, const engine::ClassInfo& type);
  void AddMaker(Maker maker) { _makers.push_back(maker); }

 protected:
  const std::string _folder;  // relative to assets/ or assets/templates/; ends in "/"
  AssetBundleLoaderState _state = AssetBundleLoaderState::Ready;

 private:
  engine::Object* Load(std::string_view name, const engine::ClassInfo& type) const;
  engine::LoadHandle LoadAsync(std::string_view name, const engine::ClassInfo& type,
                               engine::Callback<engine::Object*> done) const;
  engine::Object* Make(std::string_view name, const engine::ClassInfo& type) const;
  std::string PathOf(std::string_view name) const;
  std::vector<std::string> NamesWith(std::string_view filter) const;
  const std::map<std::string, std::string>& Paths() const;

  const Kind _kind;
  std::vector<Maker> _makers;
  // The templates that the makers have created, by name. They are cached because battles request them often, and each
  // request would search the disk first.
  mutable std::map<std::string, engine::Ref<engine::Object>, std::less<>> _madeTemplates;
  // Maps the lower-case path of each file to its actual path.
  mutable std::optional<std::map<std::string, std::string>> _paths;
};
