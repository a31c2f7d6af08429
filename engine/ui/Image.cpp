/*
 * Draws sprites, signs, theme shapes and plain textures into a widget's rectangle. Image::Draw
 * first chooses the area and the content, then cuts away what the material or the fill amount
 * hides. The setters mark the graphic dirty, and also the layout if the preferred size can change
 * with the new sprite or texture.
 */
#include "engine/ui/Image.h"

#include "engine/render/Painter.h"
#include "engine/render/Texture.h"
#include "engine/ui/Shapes.h"
#include "engine/ui/Signs.h"

namespace engine {

namespace {

// Returns the largest rectangle with this aspect ratio, centred in `area`.
Rect FitInto(const Rect& area, Vec2 size) {
  // The tighter direction decides: a 50 x 50 sprite in a 200 x 100 area gets the scale min(4, 2) =
  // 2 and a margin of 50 on both sides. Both sizes must be above zero, which Draw checks before
  // the call.
  const float scale = std::min(area.width / size.x, area.height / size.y);
  const Vec2 fitted = size * scale;
  return {area.x + (area.width - fitted.x) / 2, area.y + (area.height - fitted.y) / 2, fitted.x, fitted.y};
}

}  // namespace

ENGINE_DESCRIBE(Image) {
  is.Base<Graphic>();
  is.Fields<&Image::_sprite, &Image::_shape, &Image::_fillKind, &Image::_isFillReversed, &Image::_fillAmount,
            &Image::_keepsAspect>();
}

void Image::SetSprite(Sprite* sprite) {
  if (_sprite != sprite) Rectangle().MarkLayoutDirty();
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
  // Not reached if the amount is unchanged, so setting 1 on a new image leaves it without a fill
  // kind.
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
  const Sign* const sign = dynamic_cast<const Sign*>(_sprite.Get());
  // A sign needs no texture. Another sprite without a texture counts as missing, and the shape is
  // drawn in its place.
  const Sprite* const sprite = sign || (_sprite && _sprite->GetTexture()) ? _sprite.Get() : nullptr;
  Rect area = painter.Area();
  if (sprite && _keepsAspect && sprite->Size().x > 0 && sprite->Size().y > 0) area = FitInto(area, sprite->Size());
  if (sign) {
    sign->Draw(painter, area, GetColor());
  } else if (sprite) {
    painter.Add(area, *sprite, GetColor());
  } else {
    DrawShape(painter, _shape, area, GetColor());
  }
  // The material's sector and the radial fill multiply: half of a half shows a quarter. All cuts
  // use the fitted area, so the fill refers to the visible image and not to the whole rectangle.
  const float sector = Painter::ShownSector(SharedMaterial()) * (_fillKind == FillKind::Radial ? _fillAmount : 1);
  painter.CutSector(area, sector, _isFillReversed);
  if (_fillKind == FillKind::Horizontal) {
    const float width = area.width * _fillAmount;
    // With a width of 200 and an amount of 0.25, 50 remain: from the left edge, or reversed from
    // 150 on.
    painter.Cut({_isFillReversed ? area.x + area.width - width : area.x, area.y, width, area.height});
  } else if (_fillKind == FillKind::Vertical) {
    const float height = area.height * _fillAmount;
    painter.Cut({area.x, _isFillReversed ? area.y + area.height - height : area.y, area.width, height});
  }
}

ENGINE_DESCRIBE(RawImage) {
  is.Base<Graphic>();
  is.Fields<&RawImage::_texture, &RawImage::_uvRect>();
}

void RawImage::SetTexture(Texture* texture) {
  if (_texture != texture) Rectangle().MarkLayoutDirty();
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
  // _uvRect counts from the lower edge, the painter from the upper one. The lowest quarter, y = 0
  // and height = 0.25, therefore begins at 1 - 0 - 0.25 = 0.75.
  painter.Add(painter.Area(), {_uvRect.x, 1 - _uvRect.y - _uvRect.height, _uvRect.width, _uvRect.height}, GetColor());
}

}  // namespace engine
