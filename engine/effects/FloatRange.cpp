/*
 * Picks evenly spread numbers from a range, and converts the range to and from text.
 */
#include "engine/effects/FloatRange.h"

#include <random>

#include "engine/base/Format.h"
#include "engine/base/Parse.h"

namespace engine {

float FloatRange::Pick() const {
  // Has no seed, so each run of the game starts with the same sequence.
  static std::mt19937 dice;
  // Keeps 24 bits, which a float holds exactly, so the fraction is at most 16777215 / 16777216.
  return low + (high - low) * static_cast<float>(dice() >> 8) / (1 << 24);
}

std::string FloatRange::ToString() const {
  return Format("{0}, {1}", low, high);
}

bool FloatRange::Read(std::string_view text) {
  const size_t comma = text.find(',');
  const auto first = ParseNumber<float>(Trim(text.substr(0, comma)));
  const auto second = comma == text.npos ? first : ParseNumber<float>(Trim(text.substr(comma + 1)));
  if (first && second) *this = {*first, *second};
  return first && second;
}

}  // namespace engine
