#pragma once

#include <span>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Light that spreads from one place, and casts no shadow. It is meant for what flares up: each one that shines costs
// every pixel, so a picture takes only the few that count most in it.
class PointLight : public Component {
 public:
  Color color{1, 0.7f, 0.4f};
  float power = 4;  // close by; a sun has about 4
  float range = 5;  // metres at which nothing is left

  struct Shine {
    Vec3 position;
    Vec3 light;  // linear
    float range = 0;
  };
  // Fills the list with those that count most for this eye, the first foremost. Answers how many there are.
  static int Choose(const Vec3& eye, std::span<Shine> shines);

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
