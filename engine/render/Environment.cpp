#include "engine/render/Environment.h"

#include <vector>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Environment*> active;

}  // namespace

Environment& Environment::Current() {
  static Environment& midday = *new Environment;
  return active.empty() ? midday : *active.front();
}
void Environment::OnEnable() {
  active.push_back(this);
}
void Environment::OnDisable() {
  std::erase(active, this);
}

ENGINE_DESCRIBE(Environment) {
  is.Base<Component>();
  is.Fields<&Environment::skyTop, &Environment::skyHorizon, &Environment::ground, &Environment::ambientPower,
            &Environment::hasFog, &Environment::fogColor, &Environment::fogStart, &Environment::fogEnd,
            &Environment::exposure>();
}

}  // namespace engine
