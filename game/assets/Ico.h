#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {
class Sprite;
class Texture;
}  // namespace engine
class IAssetLoader;

// The icon of a catalogue record. It is loaded on first use and cached. If the image is missing, a placeholder is used
// instead: the image with the name `kStubName`.
class Ico {
 public:
  static constexpr std::string_view kStubName = "errorIcon";

  Ico(const IAssetLoader* loader, std::string name);
  // Returns the icon of an item or offer. The first call creates it and stores it in `kept`.
  static Ico& OfItem(std::unique_ptr<Ico>& kept, const std::string& name);
  ~Ico();

  engine::Texture* Texture2D();
  engine::Sprite* Sprite();
  // Frees the image's memory. The next use loads it again.
  void UnloadAsset();

 private:
  template <class Picture>
  Picture* Get(engine::Ref<Picture>& cached);

  std::string _name;
  engine::Ref<const IAssetLoader> _loader;
  engine::Ref<engine::Texture> _text;
  engine::Ref<engine::Sprite> _sprite;
};
