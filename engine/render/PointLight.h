#pragma once

#include <span>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A light that shines in all directions without shadows, for short flashes. Each visible one costs time for every
// pixel, so only the most important few are used in a frame.
class PointLight : public Component {
 public:
  Color color{1, 0.7f, 0.4f};
  float power = 4;  // strength at a short distance; a sun has about 4
  float range = 5;  // metres at which the light ends

  struct Lamp {
    Vec3 position;
    Vec3 light;  // colour and strength in linear colour space
    float range = 0;
  };
  // Fills `lamps` with the lights that matter most to this viewpoint, most important first. Returns their count.
  static int Choose(const Vec3& eye, std::span<Lamp> lamps);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<PointLight>& is);

 protected:
  struct Source {
    Vec3 position;
    float strength = 1;  // 0..1
  };
  virtual Source CurrentSource() const { return {Owner().Position()}; }
};

}  // namespace engine
