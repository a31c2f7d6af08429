/*
 * Enabled components stand in one shared list. Active returns that list itself, so do not enable
 * or disable a Fading while iterating over it.
 */
#include "engine/render/Fading.h"

#include <algorithm>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Fading*> activeFadings;

}  // namespace

const std::vector<Fading*>& Fading::Active() {
  return activeFadings;
}

void Fading::OnEnable() {
  activeFadings.push_back(this);
}
void Fading::OnDisable() {
  std::erase(activeFadings, this);
}

ENGINE_DESCRIBE(Fading) {
  is.Base<Component>();
  is.Fields<&Fading::opacity>();
}

}  // namespace engine
