#pragma once

#include <string>

#include "game/assets/AssetManager.h"

// Cancels what `load` stood for, and lets it stand for this.
template <class T, class Owner>
void LoadWearAnew(engine::LoadHandle& load, AssetGroupType group, const std::string& path, Owner* owner,
                  void (Owner::*done)(T*)) {
  load.Cancel();
  load = AssetManager::Instance().GetLoader(group)->LoadAsync<T>(path, {owner, done});
}
