#pragma once

#include <vector>

#include "engine/render/Visual.h"

namespace engine {

class Camera;
class EffectTexture;

// What a bright light does in the main camera's lens: spots along the line from it through the picture's middle. They
// fade in smoke and behind colliders, other than those of the thing that carries the light: its object's parent.
class LensFlare : public Visual {
 public:
  struct Spot {
    float place = 0;  // 0 on the light, 1 in the middle, 2 opposite
    Vec2 size;        // as shares of the picture's height
    Color color;
    int variant = 0;  // of the picture
    static void Describe(ClassBuilder<Spot>& is);
  };

  Ref<EffectTexture> picture;
  std::vector<Spot> spots;
  float glow = 1;
  bool isDistant = false;  // a sun: it shines along its object's forward, from beyond everything

  Mesh* DrawnMesh() const override;
  const Mat4& DrawnPlace() const override { return _place; }
  Texture* DrawnTexture() const override;
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<LensFlare>& is);

 private:
  Vec3 LightSeenFrom(const Camera& camera) const;
  float WantedStrength(const Camera& camera) const;

  float _strength = 0;  // 0..1
  mutable Mat4 _place;  // the camera's
  mutable Mesh _mesh;
};

}  // namespace engine
