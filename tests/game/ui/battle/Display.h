#pragma once

#include <string>

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

// Functions that read a part of the battle's UI as a player would.
namespace display {

inline engine::SceneObject& Part(const engine::SceneObject& whole, std::string_view path) {
  engine::SceneObject* const part = engine::Templates::FindPart(whole, path);
  if (!part) throw std::invalid_argument("The display has no " + std::string(path));
  return *part;
}

// The effective alpha; 0 while the object is inactive.
inline float VisibleAlpha(const engine::SceneObject& part) {
  const auto* const graphic = part.GetComponentInChildren<engine::Graphic>();
  if (!part.IsActive() || !graphic || !graphic->IsEnabled()) return 0;
  float alpha = graphic->RendererAlpha();
  for (const engine::SceneObject* above = &graphic->Owner(); above; above = above->Parent()) {
    if (const auto* const group = above->GetComponent<engine::CanvasGroup>()) alpha *= group->Alpha();
  }
  return alpha;
}

// Returns an empty text if it is not visible.
inline std::string Words(const engine::SceneObject& part) {
  return VisibleAlpha(part) > 0 ? engine::Ref(part.GetComponent<engine::Text>())->GetText() : "";
}

inline std::string SignOn(const engine::SceneObject& part) {
  return VisibleAlpha(part) > 0 ? part.GetComponent<engine::Image>()->GetSprite()->Name() : "";
}

}  // namespace display
