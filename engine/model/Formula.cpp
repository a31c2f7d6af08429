/*
 * Parses arithmetic by recursive descent and turns it into a graph of shared steps, or straight
 * into a number where nothing depends on the unknown. Chain handles the operator ranks, Single the
 * operands and Named the names and calls; they hand each operation to Apply, which computes it at
 * once or stores it as a Step. Evaluate later walks the graph and remembers the last result in
 * each step. Copies of a formula share these steps, and even const calls write to them, so one
 * formula must not be evaluated on two threads at once.
 */
#include "engine/model/Formula.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <stdexcept>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

namespace {

// Sizes the value arrays in Apply and Evaluate, so it must be at least the largest argument count
// in kFunctions, which is the 5 of "pulse".
constexpr size_t kMaxArguments = 5;
constexpr int kMaxNesting = 64;  // maximum nesting of brackets
// Evaluate calls itself once for each level, so this also bounds its use of the stack.
constexpr int kMaxSteps = 500;   // maximum depth of an expression, including the formulas that it refers to by name

float Ease(float x, float from, float to) {
  // Equal limits give a jump from 0 to 1 at `to` instead of a division by zero. `from` may be the
  // larger one: with x = 1, from = 4 and to = 0, t is 0.75 and the result 0.84375.
  const float t = from == to ? x >= to : Clamp01((x - from) / (to - from));
  return t * t * (3 - 2 * t);
}

// Returns a pseudo-random number from 0 to 1. It is the same on every computer, because the positions of colliders may
// depend on it.
float Scatter(float seed) {
  // Seeds are rounded to steps of 1/64, so tiny differences in floating-point results do not
  // usually change the number. The arithmetic is unsigned because it has to wrap around.
  uint32_t bits = static_cast<uint32_t>(RoundToInt(seed * 64)) * 0x9e3779b1u + 0x7f4a7c15u;
  bits = (bits ^ bits >> 16) * 0x85ebca6bu;
  bits = (bits ^ bits >> 13) * 0xc2b2ae35u;
  // Keeps the upper 24 bits, which a float holds exactly, so the result stays below 1.
  return static_cast<float>(bits >> 8) / (1 << 24);
}

struct Function {
  std::string_view name;
  size_t arguments;
  float (*operation)(const float* a);
};
constexpr Function kFunctions[] = {
    {"sin", 1, [](const float* a) { return std::sin(a[0] * kDegToRad); }},
    {"cos", 1, [](const float* a) { return std::cos(a[0] * kDegToRad); }},
    {"atan", 2, [](const float* a) { return std::atan2(a[0], a[1]) * kRadToDeg; }},
    {"sqrt", 1, [](const float* a) { return std::sqrt(std::max(a[0], 0.0f)); }},
    {"abs", 1, [](const float* a) { return std::fabs(a[0]); }},
    {"floor", 1, [](const float* a) { return std::floor(a[0]); }},
    {"frac", 1, [](const float* a) { return a[0] - std::floor(a[0]); }},
    {"min", 2, [](const float* a) { return std::min(a[0], a[1]); }},
    {"max", 2, [](const float* a) { return std::max(a[0], a[1]); }},
    {"clamp", 3, [](const float* a) { return Clamp(a[0], a[1], a[2]); }},
    {"mix", 3, [](const float* a) { return LerpUnclamped(a[0], a[1], a[2]); }},
    {"pick", 3, [](const float* a) { return a[0] != 0 ? a[1] : a[2]; }},
    {"rand", 1, [](const float* a) { return Scatter(a[0]); }},
    {"ease", 3, [](const float* a) { return Ease(a[0], a[1], a[2]); }},
    {"pulse", 5, [](const float* a) { return Ease(a[0], a[1], a[2]) * (1 - Ease(a[0], a[3], a[4])); }}};

struct Operator {
  std::string_view sign;
  int rank;  // operators with a higher rank are applied first
  float (*operation)(const float* a);
};
// Chain takes the first sign that matches the text, so a sign that begins with another one would
// have to stand before it. Comparisons give 1 or 0. The remainder takes the sign of the divisor:
// -1%4 is -1 - 4 * floor(-0.25) = 3.
constexpr Operator kOperators[] = {{"==", 0, [](const float* a) { return static_cast<float>(a[0] == a[1]); }},
                                   {"<", 0, [](const float* a) { return static_cast<float>(a[0] < a[1]); }},
                                   {">", 0, [](const float* a) { return static_cast<float>(a[0] > a[1]); }},
                                   {"+", 1, [](const float* a) { return a[0] + a[1]; }},
                                   {"-", 1, [](const float* a) { return a[0] - a[1]; }},
                                   {"*", 2, [](const float* a) { return a[0] * a[1]; }},
                                   {"/", 2, [](const float* a) { return a[0] / a[1]; }},
                                   {"%", 2, [](const float* a) { return a[0] - a[1] * std::floor(a[0] / a[1]); }}};

}  // namespace

// A node of the expression graph. Its height is 0 for the unknown, and otherwise one more than
// that of its highest argument that is not constant.
struct Formula::Step {
  Operation operation = nullptr;  // null: the result is the formula's variable
  std::vector<Formula> arguments;
  int height = 0;
  // The last result is cached, because a named formula may be part of many others.
  float lastUnknown = std::numeric_limits<float>::quiet_NaN(), lastResult = 0;
};

class Formula::Parser {
 public:
  Parser(std::string_view text, const Names& names) : _whole(text), _rest(text), _names(names) {}

  Formula Whole() {
    const Formula result = Chain(0);
    // Spaces are not skipped anywhere: "1 + 2" stops after the 1, and the rest is refused here.
    if (!_rest.empty()) Fail("cannot be read");
    // Refuses constant results such as that of "1/0". A formula with the unknown passes, because
    // its _constant stays 0; its results are not checked.
    if (!std::isfinite(result._constant)) Fail("has no value");
    return result;
  }

 private:
  // Reads operands joined by operators of at least the given rank, and leaves weaker operators to
  // the caller.
  Formula Chain(int leastRank) {
    Formula left = Single();
    while (!_rest.empty()) {
      const auto next = std::ranges::find_if(kOperators, [&](const Operator& o) { return _rest.starts_with(o.sign); });
      if (next == std::end(kOperators) || next->rank < leastRank) break;
      _rest.remove_prefix(next->sign.size());
      // The right side takes only stronger operators, so equal ranks group from the left: "8-3-2"
      // is (8-3)-2 = 3, while in "2+3*4" the right side becomes 12.
      const Formula both[] = {left, Chain(next->rank + 1)};
      left = Apply(next->operation, both);
    }
    return left;
  }

  Formula Single() {
    // Counts minus signs and calls as well as brackets, since each of them leads back into Single.
    // This keeps a long row of them from exhausting the stack.
    if (++_depth > kMaxNesting) Fail("nests too deeply");
    Formula result;
    if (Take('-')) {
      const Formula negated[] = {Single()};
      result = Apply([](const float* a) { return -a[0]; }, negated);
    } else if (Take('(')) {
      result = Chain(0);
      if (!Take(')')) Fail("lacks a closing bracket");
    } else if (!_rest.empty() && std::isalpha(static_cast<unsigned char>(_rest[0]))) {
      result = Named();
    } else {
      // A sign or a letter has been handled above, so this reads only unsigned numbers, and "inf"
      // or "nan" are looked up as names. A number out of range also fails.
      const auto read = std::from_chars(_rest.data(), _rest.data() + _rest.size(), result._constant);
      if (read.ec != std::errc()) Fail("is no number");
      _rest.remove_prefix(read.ptr - _rest.data());
    }
    --_depth;
    return result;
  }

  Formula Named() {
    size_t length = 0;
    while (length < _rest.size() && std::isalnum(static_cast<unsigned char>(_rest[length]))) ++length;
    const std::string_view name = _rest.substr(0, length);
    _rest.remove_prefix(length);
    // Only a bracket makes a name a function, so a value may have the same name as one. The
    // returned copy shares its step, and thus the cached result, with the named formula.
    if (!Take('(')) {
      const Formula* const value = _names(name);
      if (!value) Fail("is no number: nothing is called " + std::string(name));
      return *value;
    }
    std::vector<Formula> arguments;
    do arguments.push_back(Chain(0));
    while (Take(','));
    const auto function = std::ranges::find(kFunctions, name, &Function::name);
    // The check of the argument count also guarantees that each operation finds all the values it
    // reads. A call without arguments has failed already, because Chain needs an operand.
    if (!Take(')') || function == std::end(kFunctions) || function->arguments != arguments.size()) {
      Fail("calls " + std::string(name) + " wrongly");
    }
    return Apply(function->operation, arguments);
  }

  bool Take(char sign) {
    if (!_rest.starts_with(sign)) return false;
    _rest.remove_prefix(1);
    return true;
  }
  [[noreturn]] void Fail(const std::string& reason) const {
    throw std::invalid_argument('"' + std::string(_whole) + "\" " + reason);
  }

  const std::string_view _whole;
  std::string_view _rest;
  const Names& _names;
  int _depth = 0;
};

Formula Formula::Unknown() {
  Formula unknown;
  unknown._step = std::make_shared<Step>();
  return unknown;
}

Formula Formula::Parse(std::string_view text, const Names& names) {
  return Parser(text, names).Whole();
}

bool Formula::IsFunction(std::string_view name) {
  return std::ranges::find(kFunctions, name, &Function::name) != std::end(kFunctions);
}

Formula Formula::Apply(Operation operation, std::span<const Formula> arguments) {
  // Constant parts collapse here: in "2*3+t", with t as the unknown, the product becomes 6 and
  // only the sum is stored as a step.
  if (std::ranges::all_of(arguments, &Formula::IsConstant)) {
    float values[kMaxArguments];
    std::ranges::transform(arguments, values, &Formula::_constant);
    return operation(values);
  }
  int height = 0;
  for (const Formula& argument : arguments) height = std::max(height, argument._step ? argument._step->height + 1 : 0);
  if (height > kMaxSteps) throw std::invalid_argument("a formula is too long");
  Formula result;
  result._step = std::make_shared<Step>(Step{operation, {arguments.begin(), arguments.end()}, height});
  return result;
}

float Formula::Evaluate(float unknown) const {
  Step& step = *_step;
  if (!step.operation) return unknown;
  // The initial NaN equals nothing, so the first call always calculates.
  if (step.lastUnknown == unknown) return step.lastResult;
  float values[kMaxArguments];
  for (size_t i = 0; i < step.arguments.size(); ++i) values[i] = step.arguments[i].At(unknown);
  step.lastUnknown = unknown;
  return step.lastResult = step.operation(values);
}

}  // namespace engine
