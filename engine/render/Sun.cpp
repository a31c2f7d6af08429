/*
 * Lists the enabled suns in the order in which they were enabled, so if the current one is
 * disabled, the next takes over, and re-enabling puts it last.
 */
#include "engine/render/Sun.h"

#include <vector>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Sun*> activeSuns;

}  // namespace

Sun* Sun::Current() {
  return activeSuns.empty() ? nullptr : activeSuns.front();
}
void Sun::OnEnable() {
  activeSuns.push_back(this);
}
void Sun::OnDisable() {
  std::erase(activeSuns, this);
}

ENGINE_DESCRIBE(Sun) {
  is.Base<Component>();
  is.Fields<&Sun::color, &Sun::power, &Sun::castsShadow, &Sun::shadowDistance>();
  is.Fields<&Sun::stillLayers, &Sun::stillCenter, &Sun::stillSize>();
}

}  // namespace engine
