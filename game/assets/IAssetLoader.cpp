/*
 * Finds the files of one folder by name, ignoring case, and loads them, with the makers as a
 * fallback for names without a file. Paths lists the folder on first use and keeps that list as
 * long as the loader lives. A request goes from Load or LoadAsync through PathOf to the engine's
 * storage and, if nothing is found there, to Make.
 */
#include "game/assets/IAssetLoader.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/text/Unicode.h"

using namespace engine;

namespace {

bool IsTemplate(const ClassInfo& type) {
  return &type == &ClassOf<SceneObject>();
}

}  // namespace

const std::map<std::string, std::string>& IAssetLoader::Paths() const {
  if (_paths) return *_paths;
  _paths.emplace();
  const std::string_view parentFolder = IsTemplate(_kind()) ? "templates/" : "";
  for (const std::string& file : Resources::FindAll(std::string(parentFolder) + _folder, _kind())) {
    // The search needs the prefix "templates/", but the stored paths are relative to that folder,
    // as Templates::Load gets them. With the folder "Guns/", the file "templates/Guns/Big" becomes
    // the entry "guns/big" with the value "Guns/Big". If two files differ only in case, the first
    // one is kept.
    const std::string path = file.substr(parentFolder.size());
    _paths->emplace(ToLower(path), path);
  }
  return *_paths;
}

std::string IAssetLoader::PathOf(std::string_view name) const {
  const std::string path = _folder + std::string(name);
  const auto written = Paths().find(ToLower(path));
  return written != Paths().end() ? written->second : path;
}

Object* IAssetLoader::Load(std::string_view name, const ClassInfo& type) const {
  if (_state != AssetBundleLoaderState::Ready) return nullptr;
  if (!IsTemplate(type)) {
    Asset* const found = Resources::Load(PathOf(name), type);
    return found ? found : Make(name, type);
  }
  const auto made = _madeTemplates.find(name);
  // A cached reference may have become null. The search then starts again, and a newly made object
  // replaces the entry.
  if (made != _madeTemplates.end() && made->second) return made->second.Get();
  if (SceneObject* const found = Templates::Load(PathOf(name))) return found;
  Object* const object = Make(name, type);
  if (object) _madeTemplates[std::string(name)] = object;
  return object;
}

Object* IAssetLoader::Make(std::string_view name, const ClassInfo& type) const {
  // The makers are asked in the order in which they were added, and the first result wins.
  for (const Maker maker : _makers) {
    if (Object* const made = maker(name, type)) return made;
  }
  return nullptr;
}

LoadHandle IAssetLoader::LoadAsync(std::string_view name, const ClassInfo& type, Callback<Object*> done) const {
  if (IsTemplate(type) || _state != AssetBundleLoaderState::Ready) {
    // Load runs when the delayed call does, so it checks the state at that time. The name is
    // copied because the view may not outlive this call.
    return LoadHandle::Later({this, [this, name = std::string(name), &type, done] { done(Load(name, type)); }});
  }
  return Resources::LoadAsync(PathOf(name), type, {this, [this, name = std::string(name), &type, done](Asset* found) {
                                                     done(found ? found : Make(name, type));
                                                   }});
}

std::vector<Sprite*> IAssetLoader::LoadAssetWithSubAssets(std::string_view name) const {
  std::vector<Sprite*> sprites;
  if (const SpriteAtlas* const sheet = Load<SpriteAtlas>(name)) {
    for (const auto& sprite : sheet->Sprites()) sprites.push_back(sprite.get());
  } else if (Sprite* const whole = Load<Sprite>(name)) {
    sprites.push_back(whole);
  }
  return sprites;
}

std::vector<std::string> IAssetLoader::NamesWith(std::string_view filter) const {
  const std::string wanted = ToLower(filter);
  std::vector<std::string> names;
  for (const auto& [lower, path] : Paths()) {
    // The filter is compared with the whole path, including the folder. The folder is then cut off
    // because Load adds it again.
    if (lower.find(wanted) != std::string::npos) names.push_back(path.substr(_folder.size()));
  }
  return names;
}

std::vector<std::string> IAssetLoader::GetAllAssetNames() const {
  std::vector<std::string> names;
  if (_state != AssetBundleLoaderState::Ready) return names;
  for (const auto& [lower, path] : Paths()) names.push_back(lower);
  return names;
}
