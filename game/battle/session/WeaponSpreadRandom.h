#pragma once

#include <cstdint>
#include <vector>

// The numbers from 0 to 1 by which a battle's shots scatter. Server and clients draw the same from the same seed, so
// the generator is fixed to the bit: Knuth's subtractive method.
std::vector<float> DrawWeaponSpreadRandomArray(int32_t seed, int length);
