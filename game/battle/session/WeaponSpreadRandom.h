#pragma once

#include <cstdint>
#include <vector>

// The random numbers (0 to 1) for the spread of a battle's shots. Server and clients must generate the same list from
// the same seed, so the algorithm must not change: Knuth's subtractive generator.
std::vector<float> DrawWeaponSpreadRandomArray(int32_t seed, int length);
