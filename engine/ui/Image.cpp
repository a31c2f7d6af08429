#include "engine/ui/Image.h"

#include "engine/render/Texture.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Shapes.h"

namespace engine {

namespace {

// The largest rectangle of these proportions in the middle of the area.
Rect FitInto(const Rect& area, Vec2 size) {
  const float scale = std::min(area.width / size.x, area.height / size.y);
  const Vec2 fitted = size * scale;
  return {area.x + (area.width - fitted.x) / 2, area.y + (area.height - fitted.y) / 2, fitted.x, fitted.y};
}

void DrawSprite(Painter& painter, const Sprite& sprite, const Rect& area, const Color& color) {
  const Texture& texture = *sprite.GetTexture();
  const Vec2 pixel{1.0f / static_cast<float>(texture.Width()), 1.0f / static_cast<float>(texture.Height())};
  const Rect& part = sprite.Area();
  const Rect uv{part.x * pixel.x, part.y * pixel.y, part.width * pixel.x, part.height * pixel.y};
  const SpriteBorder& border = sprite.Border();
  if (border == SpriteBorder{}) return painter.Add(area, uv, color);
  const float scale = painter.Scale();
  painter.AddSliced(area, uv, {border.left * scale, border.top * scale, border.right * scale, border.bottom * scale},
                    {border.left * pixel.x, border.top * pixel.y, border.right * pixel.x, border.bottom * pixel.y},
                    color, color);
}

}  // namespace

ENGINE_DESCRIBE(Image)
{
  is.Base<Graphic>();
  is.Field("sprite", &Image::_sprite);
  is.Field("shape", &Image::_shape);
  is.Field("fillKind", &Image::_fillKind);
  is.Field("isFillReversed", &Image::_isFillReversed);
  is.Field("fillAmount", &Image::_fillAmount);
  is.Field("keepsAspect", &Image::_keepsAspect);
}

void Image::SetSprite(Sprite* sprite) {
  _sprite = sprite;
  SetDirty();
}
void Image::SetShape(Shape shape) {
  _shape = shape;
  SetDirty();
}
void Image::SetFillAmount(float amount) {
  amount = Clamp01(amount);
  if (amount == _fillAmount) return;
  _fillAmount = amount;
  if (_fillKind == FillKind::None) _fillKind = FillKind::Horizontal;
  SetDirty();
}
void Image::SetFillKind(FillKind kind) {
  _fillKind = kind;
  SetDirty();
}
void Image::SetFillReversed(bool reversed) {
  _isFillReversed = reversed;
  SetDirty();
}
void Image::SetKeepsAspect(bool keeps) {
  _keepsAspect = keeps;
  SetDirty();
}
void Image::SetNativeSize() {
  if (_sprite) Rectangle().SetSize(_sprite->Size());
}

Vec2 Image::PreferredSize(float) {
  return _sprite ? _sprite->Size() : Vec2{};
}

void Image::Draw(Painter& painter) {
  const Sprite* const sprite = _sprite && _sprite->GetTexture() ? _sprite.Get() : nullptr;
  Rect area = painter.Area();
  if (sprite) {
    painter.SetTexture(sprite->GetTexture());
    if (_keepsAspect && sprite->Size().x > 0 && sprite->Size().y > 0) area = FitInto(area, sprite->Size());
  }
  if (_fillKind == FillKind::Radial && _fillAmount < 1) {
    Rect uv{};
    if (sprite) {
      const Vec2 size{static_cast<float>(sprite->GetTexture()->Width()),
                      static_cast<float>(sprite->GetTexture()->Height())};
      const Rect& part = sprite->Area();
      uv = {part.x / size.x, part.y / size.y, part.width / size.x, part.height / size.y};
    } else {
      uv = Atlas::White();
    }
    return painter.AddSector(area, uv, _fillAmount, _isFillReversed, GetColor());
  }
  if (sprite) {
    DrawSprite(painter, *sprite, area, GetColor());
  } else {
    DrawShape(painter, _shape, area, GetColor());
  }
  if (_fillKind == FillKind::Horizontal) {
    const float width = area.width * _fillAmount;
    painter.Cut({_isFillReversed ? area.x + area.width - width : area.x, area.y, width, area.height});
  } else if (_fillKind == FillKind::Vertical) {
    const float height = area.height * _fillAmount;
    painter.Cut({area.x, _isFillReversed ? area.y + area.height - height : area.y, area.width, height});
  }
}

ENGINE_DESCRIBE(RawImage)
{
  is.Base<Graphic>();
  is.Field("texture", &RawImage::_texture);
  is.Field("uvRect", &RawImage::_uvRect);
}

void RawImage::SetTexture(Texture* texture) {
  _texture = texture;
  SetDirty();
}
void RawImage::SetUvRect(const Rect& rect) {
  _uvRect = rect;
  SetDirty();
}

Vec2 RawImage::PreferredSize(float) {
  return _texture ? Vec2{static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())} : Vec2{};
}

void RawImage::Draw(Painter& painter) {
  if (!_texture) return;
  painter.SetTexture(_texture.Get());
  painter.Add(painter.Area(), {_uvRect.x, 1 - _uvRect.y - _uvRect.height, _uvRect.width, _uvRect.height}, GetColor());
}

}  // namespace engine
