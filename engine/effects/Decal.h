#pragma once

#include "engine/effects/FloatRange.h"
#include "engine/render/Visual.h"

namespace engine {

class EffectTexture;

// A flat mark on a surface, such as a bullet hole. Its object's forward axis points into the surface. The texture is
// multiplied with the surface, so it has the same light and shadow: a shade of 0.5 changes nothing, lower values darken
// and higher ones brighten.
class Decal : public Visual {
 public:
  struct Look {
    Ref<EffectTexture> picture;
    Color color;
    FloatRange size{0.1f};  // metres
    FloatRange turn{0, 360};
    static void Describe(ClassBuilder<Look>& is);
  };

  // Places it on a surface, with a random variant of the texture. It moves with the carrier, and is destroyed with it.
  void Put(const Look& look, const Vec3& point, const Vec3& normal, SceneObject* carrier = nullptr);

  Mesh* DrawnMesh() const override;
  const Mat4& DrawnPlace() const override;
  Texture* DrawnTexture() const override;
  const Material& PlainMaterial() const override { return DecalMaterial(); }
  static void Describe(ClassBuilder<Decal>& is);

  // The mesh and the material of all decals. They are shared, so that decals with the same texture are drawn in one
  // call. The square faces -z.
  static Mesh& Square();
  static const Material& DecalMaterial();

 private:
  Ref<EffectTexture> _picture;
  float _size = 0;
  mutable Mat4 _place;
};

}  // namespace engine
