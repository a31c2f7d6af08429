#pragma once

#include "engine/render/Visual.h"

namespace engine {

class EffectTexture;

// A soft dark spot on the ground below its object. It stands a thing on the ground where no other shadow does: in the
// shade, and at the lowest quality.
class BlobShadow : public Visual {
 public:
  Ref<EffectTexture> picture;  // as a decal's
  float size = 1;              // metres
  float reach = 3;             // metres above the ground at which it has shrunk to nothing
  uint32_t groundLayers = 1;
  Ref<SceneObject> caster;  // if there is one, the spot is there only while that object's first visual is enabled

  Mesh* DrawnMesh() const override;
  const Mat4& DrawnPlace() const override { return _place; }
  Texture* DrawnTexture() const override;
  const Material& PlainMaterial() const override;
  static void Describe(ClassBuilder<BlobShadow>& is);

 private:
  mutable Mat4 _place;
};

}  // namespace engine
