/*
 * Enabled environments join a list in the order of their enabling, and the one that joined first
 * applies. A second one takes over only after the first is disabled.
 */
#include "engine/render/Environment.h"

#include <vector>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Environment*> activeEnvironments;

}  // namespace

Environment& Environment::Current() {
  // Allocated on first use and never deleted, so references to it stay valid even during exit.
  static Environment& midday = *new Environment;
  return activeEnvironments.empty() ? midday : *activeEnvironments.front();
}
void Environment::OnEnable() {
  activeEnvironments.push_back(this);
}
void Environment::OnDisable() {
  std::erase(activeEnvironments, this);
}

ENGINE_DESCRIBE(Environment) {
  is.Base<Component>();
  is.Fields<&Environment::skyTop, &Environment::skyHorizon, &Environment::ground, &Environment::ambientPower,
            &Environment::hasFog, &Environment::fogColor, &Environment::fogStart, &Environment::fogEnd,
            &Environment::exposure>();
}

}  // namespace engine
