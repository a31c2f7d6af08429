#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

ENGINE_ENUM(TextFormat, int32_t, Number, Percent, MultiplyingFactor, Meters);

// What an item adds or takes, as a sign and a figure: "Kit/Characteristic". Nothing counts as taking.
class ItemCharacteristicItemV2 : public engine::Component {
 public:
  // Whether it shows: a value of 0 hides it unless zeros are wanted.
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
