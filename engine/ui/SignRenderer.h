#pragma once

#include <string>

#include "engine/render/SpriteRenderer.h"

namespace engine {

// Shows a sign in the 3D scene. One unit of the sign is a centimetre.
//
//   "SignRenderer": { "sign": "MarkerEnemy", "color": "#f05242", "liesInFront": true }
class SignRenderer : public SpriteRenderer {
 public:
  void SetSign(std::string_view name);  // logs an error and shows nothing if there is no such sign

  void OnCreate() override;
  static void Describe(ClassBuilder<SignRenderer>& is);

 private:
  std::string _sign;
};

}  // namespace engine
