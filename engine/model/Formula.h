#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>

namespace engine {

// A formula in a script, such as "w/2+0.1". It may depend on one variable, called the unknown, which is the time in a
// clip. Constant parts are calculated when the formula is parsed.
class Formula {
 public:
  Formula(float constant = 0) : _constant(constant) {}
  static Formula Unknown();

  // Returns the value of a name, or null.
  using Names = std::function<const Formula*(std::string_view name)>;
  // Throws std::invalid_argument with the reason if the text is invalid.
  static Formula Parse(std::string_view text, const Names& names);
  static bool IsFunction(std::string_view name);

  bool IsConstant() const { return !_step; }
  float At(float unknown = 0) const { return _step ? Evaluate(unknown) : _constant; }

 private:
  struct Step;
  class Parser;
  using Operation = float (*)(const float* arguments);
  static Formula Apply(Operation operation, std::span<const Formula> arguments);
  float Evaluate(float unknown) const;

  float _constant;
  std::shared_ptr<Step> _step;
};

}  // namespace engine
