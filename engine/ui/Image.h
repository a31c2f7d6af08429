#pragma once

#include "engine/render/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Theme.h"

namespace engine {

ENGINE_ENUM(FillKind, uint8_t, None, Horizontal, Vertical, Radial);

// A sprite, one of the theme's shapes, or a plain colour.
class Image : public Graphic {
 public:
  Sprite* GetSprite() const { return _sprite.Get(); }
  void SetSprite(Sprite* sprite);
  // Drawn if there is no sprite.
  Shape GetShape() const { return _shape; }
  void SetShape(Shape shape);

  // The visible fraction of the image, 0 to 1, for bars and timers. Setting it on an image without a fill kind selects
  // Horizontal.
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount);
  FillKind GetFillKind() const { return _fillKind; }
  void SetFillKind(FillKind kind);
  // Fills from the right, from the top, or anticlockwise.
  void SetFillReversed(bool reversed);

  // The sprite keeps its aspect ratio inside the rectangle.
  bool KeepsAspect() const { return _keepsAspect; }
  void SetKeepsAspect(bool keeps);
  // Sets the rectangle to the size of the sprite.
  void SetNativeSize();

  Vec2 PreferredSize(float maxWidth) override;
  static void Describe(ClassBuilder<Image>& is);

 protected:
  void Draw(Painter& painter) override;

 private:
  Ref<Sprite> _sprite;
  Shape _shape = Shape::Plain;
  FillKind _fillKind = FillKind::None;
  bool _isFillReversed = false, _keepsAspect = false;
  float _fillAmount = 1;
};

// Shows a texture or a part of it, for example web images, maps or render targets. Draws nothing without one.
class RawImage : public Graphic {
 public:
  Texture* GetTexture() const { return _texture.Get(); }
  void SetTexture(Texture* texture);
  // The visible part, as fractions of the texture from its lower left corner. Beyond 0 to 1, the edge pixels are
  // repeated.
  const Rect& UvRect() const { return _uvRect; }
  void SetUvRect(const Rect& rect);

  Vec2 PreferredSize(float maxWidth) override;
  static void Describe(ClassBuilder<RawImage>& is);

 protected:
  void Draw(Painter& painter) override;

 private:
  Ref<Texture> _texture;
  Rect _uvRect{0, 0, 1, 1};
};

}  // namespace engine
