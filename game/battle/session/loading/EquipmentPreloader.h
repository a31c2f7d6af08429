#pragma once

#include <functional>
#include <vector>

// What the catalogue lets another fighter carry and wear. He may join or change his kit at any moment, and to read a
// model or to make a sound takes many frames; so all of it is read before the map appears. What is read stays for the
// rest of the run. Painted weapons are left out: each is a model of its own, and all of them would take 20 MB.
namespace EquipmentPreloader {

// One step for each item.
std::vector<std::function<void()>> StepsToReadAll();

}  // namespace EquipmentPreloader
