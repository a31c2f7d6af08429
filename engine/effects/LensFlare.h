#pragma once

#include <vector>

#include "engine/render/Visual.h"

namespace engine {

class Camera;
class EffectTexture;

// The reflections of a bright light in the main camera's lens: spots on the line from the light through the centre of
// the screen. They fade in smoke and behind colliders, except those of the object's parent, which carries the light.
class LensFlare : public Visual {
 public:
  struct Spot {
    float place = 0;  // 0: at the light, 1: in the centre, 2: on the opposite side
    Vec2 size;        // fractions of the screen's height
    Color color;
    int variant = 0;  // index of the variant in `picture`
    static void Describe(ClassBuilder<Spot>& is);
  };

  Ref<EffectTexture> picture;
  std::vector<Spot> spots;
  float glow = 1;
  bool isDistant = false;  // for the sun: infinitely far away, shining along its object's forward axis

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
  mutable Mat4 _place;  // transform of the main camera
  mutable Mesh _mesh;
};

}  // namespace engine
