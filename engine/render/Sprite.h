#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/storage/Asset.h"

namespace engine {

class Texture;

// The borders that do not stretch in nine-slicing, in pixels of the sprite.
struct SpriteBorder {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const SpriteBorder&) const = default;
};

// A 2D image: a texture or a part of one. Any PNG below assets/ can be loaded as a sprite. The border of "frame.png" is
// optional, and stored beside it in "frame.sprite.json": { "border": [12, 12, 12, 12] }, clockwise from the left.
class Sprite : public Asset {
 public:
  Sprite();
  ~Sprite() override;
  // Makes a sprite from a part of a texture. `area` is in pixels from the texture's top left.
  static std::unique_ptr<Sprite> Make(std::string name, Texture* texture, const Rect& area, SpriteBorder border = {});

  Texture* GetTexture() const { return _texture.Get(); }  // null after it was unloaded
  const Rect& Area() const { return _area; }
  Rect Uv() const;  // the area as fractions of the texture; only call it while the texture is loaded
  const SpriteBorder& Border() const { return _border; }
  Vec2 Size() const { return _area.Size(); }

  static std::unique_ptr<Asset> Read(const std::string& bytes, const std::string& file);  // reads a file for Resources

 protected:
  explicit Sprite(Vec2 size);  // for derived classes that draw themselves

 private:
  Ref<Texture> _texture;
  std::unique_ptr<Texture> _ownTexture;
  Rect _area;
  SpriteBorder _border;
};

// Named sprites in one image. "name.atlas.json" is stored beside "name.png":
//   { "sprites": [ { "name": "coin", "x": 0, "y": 0, "width": 64, "height": 64, "border": [8, 8, 8, 8] } ] }
class SpriteAtlas : public Asset {
 public:
  SpriteAtlas();
  ~SpriteAtlas() override;
  Sprite* Find(std::string_view name) const;  // null if there is none
  void Add(std::unique_ptr<Sprite> sprite);   // replaces a sprite with the same name
  int Count() const { return static_cast<int>(_sprites.size()); }
  const std::vector<std::unique_ptr<Sprite>>& Sprites() const { return _sprites; }

  static std::unique_ptr<Asset> Read(const std::string& bytes, const std::string& file);  // reads a file for Resources

 private:
  std::vector<std::unique_ptr<Sprite>> _sprites;  // sorted by name
  std::unique_ptr<Texture> _texture;
};

}  // namespace engine
