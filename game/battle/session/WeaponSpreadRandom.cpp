#include "game/battle/session/WeaponSpreadRandom.h"

#include <array>
#include <cstdlib>
#include <limits>

namespace {

class SubtractiveGenerator {
 public:
  explicit SubtractiveGenerator(int32_t seed) {
    constexpr int32_t kGolden = 161803398;
    int32_t mj = kGolden - (seed == std::numeric_limits<int32_t>::min() ? kModulus : std::abs(seed));
    _state[kLast] = mj;
    int32_t mk = 1;
    for (int i = 1; i < kLast; ++i) {
      int32_t& cell = _state[21 * i % kLast];
      cell = mk;
      mk = Subtract(mj, mk);
      mj = cell;
    }
    for (int pass = 0; pass < 4; ++pass) {
      for (int i = 1; i <= kLast; ++i) _state[i] = Subtract(_state[i], _state[1 + (i + 30) % kLast]);
    }
  }

  double Draw() {
    _first = _first % kLast + 1;
    _second = _second % kLast + 1;
    int32_t drawn = Subtract(_state[_first], _state[_second]);
    if (drawn == kModulus) --drawn;
    _state[_first] = drawn;
    return drawn * (1.0 / kModulus);
  }

 private:
  static constexpr int32_t kModulus = std::numeric_limits<int32_t>::max();
  static constexpr int kLast = 55;  // highest index; index 0 is unused

  // Subtracts modulo kModulus. With large seeds the difference overflows. It must wrap as it does on the server.
  static int32_t Subtract(int32_t a, int32_t b) {
    const auto difference = static_cast<int32_t>(int64_t{a} - b);
    return difference < 0 ? difference + kModulus : difference;
  }

  std::array<int32_t, kLast + 1> _state{};
  int _first = 0, _second = 21;
};

}  // namespace

std::vector<float> DrawWeaponSpreadRandomArray(int32_t seed, int length) {
  SubtractiveGenerator generator(seed);
  std::vector<float> values;
  for (int i = 0; i < length; ++i) values.push_back(static_cast<float>(generator.Draw()));
  return values;
}
