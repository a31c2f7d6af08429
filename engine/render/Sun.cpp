#include "engine/render/Sun.h"

#include <vector>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Sun*> active;

}  // namespace

Sun* Sun::Current() {
  return active.empty() ? nullptr : active.front();
}
void Sun::OnEnable() {
  active.push_back(this);
}
void Sun::OnDisable() {
  std::erase(active, this);
}

ENGINE_DESCRIBE(Sun) {
  is.Base<Component>();
  is.Fields<&Sun::color, &Sun::power, &Sun::castsShadow, &Sun::shadowDistance>();
}

}  // namespace engine
