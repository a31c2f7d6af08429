#pragma once

#include "engine/render/Visual.h"

namespace engine {

class EffectTexture;

// A soft dark spot on the ground below its object. It connects the object visually with the ground where it has no
// other shadow: in the shade, and at the lowest quality.
class BlobShadow : public Visual {
 public:
  Ref<EffectTexture> picture;  // multiplied with the ground, like the texture of a Decal
  float size = 1;              // metres
  float reach = 3;             // metres above the ground at which the spot has disappeared
  uint32_t groundLayers = 1;
  // Optional: the spot is visible only while this object's first visual is enabled and opaque.
  Ref<SceneObject> caster;

  Mesh* DrawnMesh() const override;
  const Mat4& DrawnPlace() const override { return _place; }
  Texture* DrawnTexture() const override;
  const Material& PlainMaterial() const override;
  static void Describe(ClassBuilder<BlobShadow>& is);

 private:
  bool IsCast() const;

  mutable Mat4 _place;
};

}  // namespace engine
