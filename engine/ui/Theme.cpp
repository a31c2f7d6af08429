#include "engine/ui/Theme.h"

namespace engine {

Event<std::string_view, const Component&> Theme::OnSound;

Theme& Theme::Current() {
  static Theme theme;
  return theme;
}

}  // namespace engine
