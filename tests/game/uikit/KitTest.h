#pragma once

#include "tests/engine/ui/UiTest.h"

// The input helpers of UiTest, and access to the parts of screens by name.
class KitTest : public UiTest {
 protected:
  template <class T>
  static T& Part(const engine::Component& screen, std::string_view path) {
    const engine::Ref<engine::SceneObject> part = engine::Templates::FindPart(screen.Owner(), path);
    return *engine::Ref<T>(part->GetComponent<T>());
  }
  template <class T>
  T& Piece(std::string_view path) {
    const engine::Ref<engine::SceneObject> piece = engine::Templates::Instantiate(path, &root);
    return *engine::Ref<T>(piece->GetComponent<T>());
  }
};
