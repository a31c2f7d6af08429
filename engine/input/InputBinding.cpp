#include "engine/input/InputBinding.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/input/Input.h"

namespace engine {

namespace {

std::string_view NameOf(std::string_view word) {
  return word.substr(0, word.find('('));
}

// Reads the settings named `first` and `second` from the brackets of a word such as "Hold(duration=2)"; "true" is 1.
// Missing ones keep their value from `values`.
Vec2 ReadSettings(std::string_view word, std::string_view first, std::string_view second, Vec2 values) {
  std::string_view rest = word.substr(NameOf(word).size());
  // Here, `rest` begins with the bracket or a comma.
  while (rest.size() > 2) {
    const size_t equals = rest.find('='), end = rest.find_first_of(",)", 1);
    if (end == rest.npos || equals > end) break;
    const std::string_view key = rest.substr(1, equals - 1), text = rest.substr(equals + 1, end - equals - 1);
    if (key != first && key != second) break;
    float& value = key == first ? values.x : values.y;
    if (text == "true" || text == "false") {
      value = text == "true";
    } else {
      value = ParseNumber<float>(text).value_or(NAN);
      if (!std::isfinite(value)) break;
    }
    rest.remove_prefix(end);
  }
  if (rest.empty() || rest == ")" || rest == "()") return values;
  throw std::invalid_argument(Format("the settings of '{0}' cannot be read", word));
}

Vec2 StickDeadzone(Vec2 value, Vec2 range) {
  const float length = value.Length();
  if (length <= range.x) return {};
  return value.Normalized() * (length >= range.y ? 1 : (length - range.x) / (range.y - range.x));
}
Vec2 ScaleVector2(Vec2 value, Vec2 factors) {
  return value * factors;
}
Vec2 InvertVector2(Vec2 value, Vec2 inverts) {
  return {inverts.x != 0 ? -value.x : value.x, inverts.y != 0 ? -value.y : value.y};
}

Vec2 PerFrame(Vec2 value, Vec2 rate) {
  return value * (Time::UnscaledDelta() * rate.x);
}

constexpr struct ProcessorKind {
  std::string_view name, first, second;
  InputBinding::Processor usual;
} kProcessors[] = {{"StickDeadzone", "min", "max", {&StickDeadzone, {0.1f, 0.9f}}},
                   {"ScaleVector2", "x", "y", {&ScaleVector2, {1, 1}}},
                   {"InvertVector2", "invertX", "invertY", {&InvertVector2, {1, 1}}},
                   {"PerFrame", "rate", "rate", {&PerFrame, {60, 0}}}};

constexpr struct CompositeKind {
  std::string_view word;
  InputBinding::Composite composite;
  size_t parts;
} kComposites[] = {{"2DVector", InputBinding::Composite::DigitalVector, 4},
                   {"2DVector(mode=2)", InputBinding::Composite::AnalogVector, 4},
                   {"1DAxis", InputBinding::Composite::Axis, 2},
                   {"ButtonWithOneModifier", InputBinding::Composite::WithModifier, 2}};

Vec2 Compose(const InputBinding& binding) {
  const auto part = [&](size_t index) { return binding.parts[index].control.Read().x; };
  const auto pressed = [&](size_t index) { return part(index) >= Input::kPressPoint ? 1.0f : 0.0f; };
  switch (binding.composite) {
    case InputBinding::Composite::DigitalVector:
      return Vec2{pressed(3) - pressed(2), pressed(0) - pressed(1)}.Normalized();
    case InputBinding::Composite::AnalogVector:
      return {part(3) - part(2), part(0) - part(1)};
    case InputBinding::Composite::Axis:
      return {part(1) - part(0), 0};
    case InputBinding::Composite::WithModifier:
      return {pressed(0) * part(1), 0};
    case InputBinding::Composite::None:
      break;
  }
  return binding.parts[0].control.Read();
}

}  // namespace

bool InputBinding::SetComposite(std::string_view word) {
  const auto* const kind = std::ranges::find(kComposites, word, &CompositeKind::word);
  if (kind == std::end(kComposites)) return false;
  composite = kind->composite;
  return true;
}

size_t InputBinding::WantedParts() const {
  const auto* const kind = std::ranges::find(kComposites, composite, &CompositeKind::composite);
  return kind == std::end(kComposites) ? 1 : kind->parts;
}

bool InputBinding::SetInteraction(std::string_view word) {
  const bool isTap = NameOf(word) == "Tap";
  if (!isTap && NameOf(word) != "Hold") return false;
  const Vec2 settings = ReadSettings(word, "duration", "pressPoint", {isTap ? kTapSeconds : kHoldSeconds, 0});
  interaction = isTap ? Interaction::Tap : Interaction::Hold;
  duration = settings.x;
  if (settings.y > 0) pressPoint = releasePoint = settings.y;
  return true;
}

bool InputBinding::AddProcessor(std::string_view word) {
  const auto* const kind = std::ranges::find(kProcessors, NameOf(word), &ProcessorKind::name);
  if (kind == std::end(kProcessors)) return false;
  processors.push_back({kind->usual.apply, ReadSettings(word, kind->first, kind->second, kind->usual.settings)});
  return true;
}

Vec2 InputBinding::Read() const {
  Vec2 value = Compose(*this);
  for (const Processor& processor : processors) value = processor.apply(value, processor.settings);
  return value;
}

}  // namespace engine
