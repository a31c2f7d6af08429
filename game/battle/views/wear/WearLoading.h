#pragma once

#include <string>

#include "game/assets/AssetManager.h"

// Cancels the previous load of this handle, and starts a new one.
template <class T, class Owner>
void RestartWearLoad(engine::LoadHandle& load, AssetGroupType group, const std::string& path, Owner* owner,
                     void (Owner::*done)(T*)) {
  load.Cancel();
  load = AssetManager::Instance().GetLoader(group)->LoadAsync<T>(path, {owner, done});
}
