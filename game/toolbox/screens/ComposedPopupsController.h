#pragma once

#include <map>

#include "engine/base/Callback.h"
#include "game/uikit/PopupInfoV2.h"

// The popups of one owner, with at most one of each type. Popups that are still open are closed when this object is
// destroyed.
class ComposedPopupsController : public engine::Object {
 public:
  ~ComposedPopupsController() override { Dispose(); }

  // `handler` receives the result when the popup is closed. Ignored if there is already a popup of this type.
  void Compose(PopupInfoV2& popup, engine::Callback<const std::string&> handler);
  void Decompose(const PopupInfoV2& popup);
  void Dispose();

 private:
  std::map<PopupType, engine::Ref<PopupInfoV2>> _popups;
};
