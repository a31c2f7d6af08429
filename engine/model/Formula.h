#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>

namespace engine {

// A number as a script writes it: "w/2+0.1". It may depend on one unknown, which in a clip is the time; whatever does
// not is worked out while it is read.
class Formula {
 public:
  Formula(float constant = 0) : _constant(constant) {}
  static Formula Unknown();

  // What a name stands for, or null.
  using Names = std::function<const Formula*(std::string_view name)>;
  // std::invalid_argument tells what is wrong with the text.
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
