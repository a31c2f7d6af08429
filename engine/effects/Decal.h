#pragma once

#include "engine/effects/FloatRange.h"
#include "engine/render/Visual.h"

namespace engine {

class EffectTexture;

// A flat mark on a surface, into which its object looks. It tints what it lies on, and so has that surface's light and
// shadow: a picture's shade of a half leaves it as it is, less darkens and more brightens.
class Decal : public Visual {
 public:
  struct Look {
    Ref<EffectTexture> picture;
    Color color;
    FloatRange size{0.1f};  // metres
    FloatRange turn{0, 360};
    static void Describe(ClassBuilder<Look>& is);
  };

  // Lays it on a surface in one of the picture's variants. It moves with the carrier, and ends with it.
  void Put(const Look& look, const Vec3& point, const Vec3& normal, SceneObject* carrier = nullptr);

  Mesh* DrawnMesh() const override;
  const Mat4& DrawnPlace() const override;
  Texture* DrawnTexture() const override;
  const Material& PlainMaterial() const override { return Stain(); }
  static void Describe(ClassBuilder<Decal>& is);

  // All marks share these, so that those of one picture are drawn at one call. The square is seen along its forward.
  static Mesh& Square();
  static const Material& Stain();

 private:
  Ref<EffectTexture> _picture;
  float _size = 0;
  mutable Mat4 _place;
};

}  // namespace engine
