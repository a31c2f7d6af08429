#pragma once

#include "engine/base/Callback.h"
#include "game/profile/kits/UserKitsController.h"

// Calls `onChange` when the contents of the selected kit change for any reason, or when another kit is selected.
class KitWatch : public engine::Object {
 public:
  explicit KitWatch(engine::Callback<> onChange);
  ~KitWatch() override;

  UserKit* Kit() const { return _kit.Get(); }  // the selected kit, or null

 private:
  void Follow(UserKit* kit);
  static void ForEachEvent(UserKit& of, const auto& visit);

  engine::Callback<> _onChange;
  engine::Ref<UserKit> _kit;
};
