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

// Loads the assets of one group by their names within it, in upper or lower case. T is a class of assets, or
// SceneObject for a template. What is missing, of another class, or in a group that is not ready, is null.
//
// As it stands, it serves a folder that comes with the game; AssetPackLoader serves one that a store may deliver.
class IAssetLoader : public engine::Object {
 public:
  using Kind = const engine::ClassInfo& (*)();
  // `kind`: what most of the group's assets are.
  IAssetLoader(std::string folder, Kind kind) : _folder(std::move(folder)), _kind(kind) {}

  AssetBundleLoaderState CurrentState() const { return _state; }
  virtual const std::string& FileName() const { return _folder; }
  // Calls back once the state is final.
  virtual void InitializeContent(engine::Callback<> onDone) { onDone(); }

  template <class T>
  T* Load(std::string_view name) const {
    return dynamic_cast<T*>(Load(name, engine::ClassOf<T>()));
  }
  // The callback runs once, in a later frame, and not after Cancel.
  template <class T>
  engine::LoadHandle LoadAsync(std::string_view name, engine::Callback<T*> done) const {
    return LoadAsync(name, engine::ClassOf<T>(),
                     {engine::kNoOwner, [done](engine::Object* found) { done(dynamic_cast<T*>(found)); }});
  }
  // The assets whose paths contain the filter.
  template <class T>
  std::vector<T*> LoadAll(std::string_view filter) const {
    std::vector<T*> all;
    for (const std::string& name : NamesWith(filter)) {
      if (T* const found = Load<T>(name)) all.push_back(found);
    }
    return all;
  }
  // The sprites of a sheet, or the one that the picture is.
  std::vector<engine::Sprite*> LoadAssetWithSubAssets(std::string_view name) const;
  bool IsValidAsset(std::string_view name) const { return Load(name, _kind()) != nullptr; }
  std::vector<std::string> GetAllAssetNames() const;  // the paths of its files, in lower case

  // What has no file may be made of something else, as an item's picture is of its model. A maker answers null for what
  // it does not know, and keeps what it has made.
  using Maker = engine::Object* (*)(std::string_view name, const engine::ClassInfo& type);
  void AddMaker(Maker maker) { _makers.push_back(maker); }

 protected:
  const std::string _folder;  // below assets/, or below assets/templates/; it ends in "/"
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
  // The templates that they have made, by name: a fight asks often, and would have the disk searched each time.
  mutable std::map<std::string, engine::Ref<engine::Object>, std::less<>> _madeTemplates;
  mutable std::optional<std::map<std::string, std::string>> _paths;  // as they are written, by their lower case
};
