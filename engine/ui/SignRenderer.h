#pragma once

#include <string>

#include "engine/render/SpriteRenderer.h"

namespace engine {

// One of the signs, in the world. Each of its units is a centimetre.
//
//   "SignRenderer": { "sign": "MarkerEnemy", "color": "#f05242", "liesInFront": true }
class SignRenderer : public SpriteRenderer {
 public:
  void SetSign(std::string_view name);  // one that nobody has drawn is an error, and shows nothing

  void OnCreate() override;
  static void Describe(ClassBuilder<SignRenderer>& is);

 private:
  std::string _sign;
};

}  // namespace engine
