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
  is.Field("skyTop", &Environment::skyTop);
  is.Field("skyHorizon", &Environment::skyHorizon);
  is.Field("ground", &Environment::ground);
  is.Field("ambientPower", &Environment::ambientPower);
  is.Field("hasFog", &Environment::hasFog);
  is.Field("fogColor", &Environment::fogColor);
  is.Field("fogStart", &Environment::fogStart);
  is.Field("fogEnd", &Environment::fogEnd);
  is.Field("exposure", &Environment::exposure);
}

}  // namespace engine
