#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

ENGINE_ENUM(TextFormat, int32_t, Number, Percent, MultiplyingFactor, Meters);

// Shows how much an item changes a characteristic, with an icon and a number (template "Kit/Characteristic"). 0 is
// shown like a negative value.
class ItemCharacteristicItemV2 : public engine::Component {
 public:
  // Returns whether the view is visible. A value of 0 hides it, unless `showZeroValues` is true.
  bool Fill(float value, TextFormat tf, bool showZeroValues);
  virtual void Fill(float value, std::string_view strFormat, bool addSign);
  void SetVisibility(bool visible) { Owner().SetActive(visible); }

  static void Describe(engine::ClassBuilder<ItemCharacteristicItemV2>& is);

 private:
  engine::Color _iconPositiveColor = engine::Color::FromBytes(0x46, 0x8A, 0xFA);
  engine::Color _iconNegativeColor = engine::Color::FromBytes(0xE6, 0x36, 0x22);
  engine::Color _valuePositiveColor = engine::Color::FromBytes(0xFB, 0xC9, 0x00);
  engine::Color _valueNegativeColor = engine::Color::FromBytes(0xE6, 0x36, 0x22);
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Text> _value;
};
