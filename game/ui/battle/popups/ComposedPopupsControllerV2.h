#pragma once

#include <map>

#include "engine/base/Callback.h"
#include "game/uikit/PopupInfoV2.h"

// Remembers one open popup of each type, so that all can be closed at once.
class ComposedPopupsControllerV2 : public engine::Object {
 public:
  // Adds a popup. The handler receives its closing result. Ignores null, and a second popup of the same type.
  void Compose(PopupInfoV2* p, engine::Callback<const std::string&> onPopupDestroyHandler = {});
  void Decompose(const PopupInfoV2* p);
  void Dispose();

 private:
  std::map<PopupType, engine::Ref<PopupInfoV2>> _dict;
};
