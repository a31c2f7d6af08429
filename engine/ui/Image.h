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
  // Drawn where there is no sprite.
  Shape GetShape() const { return _shape; }
  void SetShape(Shape shape);

  // How much of the picture shows, for bars and timers: 0..1. Setting it on an image without a fill kind fills it from
  // the left.
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount);
  FillKind GetFillKind() const { return _fillKind; }
  void SetFillKind(FillKind kind);
  // From the right, from the top, or anticlockwise.
  void SetFillReversed(bool reversed);

  // The sprite keeps its proportions inside the rectangle.
  bool KeepsAspect() const { return _keepsAspect; }
  void SetKeepsAspect(bool keeps);
  // The rectangle takes the sprite's size.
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

// A texture as it is, or a part of it: pictures from the web, maps, what a camera sees. Without one it draws nothing.
class RawImage : public Graphic {
 public:
  Texture* GetTexture() const { return _texture.Get(); }
  void SetTexture(Texture* texture);
  // The part that shows, in fractions from the lower left; beyond 0..1 the edge goes on.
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
