#pragma once

#include "engine/render/Sprite.h"
#include "engine/render/Visual.h"

namespace engine {

// A two-sided sprite in the world, centred at its object. 100 pixels are one metre. Its material can tint it or show a
// part of it, see Material.h. With `liesInFront`, it is visible through walls.
class SpriteRenderer : public Visual {
 public:
  Sprite* GetSprite() const { return _sprite.Get(); }
  void SetSprite(Sprite* sprite);
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

  Mesh* DrawnMesh() const override;
  Texture* DrawnTexture() const override { return _sprite ? _sprite->GetTexture() : nullptr; }
  const Material& PlainMaterial() const override { return Material::PlainUnlit(); }
  static void Describe(ClassBuilder<SpriteRenderer>& is);

 protected:
  float _pixelsAMetre = 100;

 private:
  Ref<Sprite> _sprite;
  Color _color;

  mutable Mesh _mesh;
  mutable bool _isStale = true;
  mutable int _materialVersion = 0;  // the version for which the mesh was made
};

}  // namespace engine
