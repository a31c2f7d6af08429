#pragma once

#include <string>

#include "engine/base/Format.h"

// The ammunition counts of a weapon. The model of a shotgun uses them to end its reload animation.
struct AmmoData {
  int loadedAmmo = 0, maxLoadedAmmo = 0, ammoReserve = 0;

  std::string ToString() const {
    return engine::Format("[ammo data] loadedAmmo:{0}, ammReserve:{1}, maxLoadedAmmo:{2}", loadedAmmo, ammoReserve,
                          maxLoadedAmmo);
  }
};
