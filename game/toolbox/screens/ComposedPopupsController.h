#pragma once

#include <map>

#include "engine/base/Callback.h"
#include "game/uikit/PopupInfoV2.h"

// The popups that belong to one owner, of each type at most one. Those that are still open end with it.
class ComposedPopupsController : public engine::Object {
 public:
  ~ComposedPopupsController() override { Dispose(); }

  // The handler hears the popup's closing result. A second popup of a type is left alone.
  void Compose(PopupInfoV2& popup, engine::Callback<const std::string&> handler);
  void Decompose(const PopupInfoV2& popup);
  void Dispose();

 private:
  std::map<PopupType, engine::Ref<PopupInfoV2>> _popups;
};
