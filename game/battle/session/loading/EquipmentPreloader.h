#pragma once

#include <functional>
#include <vector>

// Loads every item of the catalogue that other fighters may carry or wear. Players may join or change their kit at any
// time, and loading a model or sound takes many frames, so everything is loaded before the map appears. It stays in
// memory until the process ends. Painted weapons are left out, because each is a separate model, and all of them would
// take 20 MB.
namespace EquipmentPreloader {

// Returns the steps that load everything, one per item.
std::vector<std::function<void()>> LoadingSteps();

}  // namespace EquipmentPreloader
