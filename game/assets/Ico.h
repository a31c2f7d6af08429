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

// The picture of a catalogue record: loaded when first asked for, and kept. A missing picture is replaced by the stub,
// which others know by its name.
class Ico {
 public:
  static constexpr std::string_view kStubName = "errorIcon";

  Ico(const IAssetLoader* loader, std::string name);
  // The picture of an item or an offer, made when it is first looked at.
  static Ico& OfItem(std::unique_ptr<Ico>& kept, const std::string& name);
  ~Ico();

  engine::Texture* Texture2D();
  engine::Sprite* Sprite();
  // Gives the memory back; the next read loads again.
  void UnloadAsset();

 private:
  template <class Picture>
  Picture* Get(engine::Ref<Picture>& cached);

  std::string _name;
  engine::Ref<const IAssetLoader> _loader;
  engine::Ref<engine::Texture> _text;
  engine::Ref<engine::Sprite> _sprite;
};
