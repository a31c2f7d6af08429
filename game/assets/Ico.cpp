/*
 * Loads a picture on demand as a texture or a sprite; both go through Get, which keeps one cached
 * reference for each.
 */
#include "game/assets/Ico.h"

#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/assets/AssetManager.h"

Ico::Ico(const IAssetLoader* loader, std::string name) : _name(std::move(name)), _loader(loader) {}
Ico::~Ico() = default;

Ico& Ico::OfItem(std::unique_ptr<Ico>& kept, const std::string& name) {
  // Later calls ignore `name` and return the icon that is already in `kept`.
  if (!kept) kept = std::make_unique<Ico>(AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons), name);
  return *kept;
}

engine::Texture* Ico::Texture2D() {
  return Get(_text);
}
engine::Sprite* Ico::Sprite() {
  return Get(_sprite);
}

template <class Picture>
Picture* Ico::Get(engine::Ref<Picture>& cached) {
  if (!cached) cached = _loader->Load<Picture>(_name);
  // The placeholder is cached like a real image, so a missing file is not searched for at every
  // use.
  if (!cached) cached = engine::Resources::Load<Picture>("Gui/Icons/" + std::string(kStubName));
  return cached.Get();
}

void Ico::UnloadAsset() {
  engine::Resources::Unload(_text.Get());
  engine::Resources::Unload(_sprite.Get());
}
