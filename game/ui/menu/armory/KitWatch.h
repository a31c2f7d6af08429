#pragma once

#include "engine/base/Callback.h"
#include "game/profile/kits/UserKitsController.h"

// Tells a window when the selected kit holds something else, whoever has changed it, or another kit is selected.
class KitWatch : public engine::Object {
 public:
  explicit KitWatch(engine::Callback<> onChange);
  ~KitWatch() override;

  UserKit* Kit() const { return _kit.Get(); }  // null without one

 private:
  void Follow(UserKit* kit);
  static void ForEachEvent(UserKit& of, const auto& visit);

  engine::Callback<> _onChange;
  engine::Ref<UserKit> _kit;
};
