#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/List.h"
#include "game/uikit/views/ItemCharacteristicItemV2.h"

class CCItem;
namespace AVDesc {
struct AdditionalValueDesc;
}
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// One of an item's figures, as panels and popups show it.
struct ItemCharacteristic {
  std::string_view term;  // the name
  float value = 0;
  float maximum = 0;           // the bar's full length; 0: it has no bar
  std::optional<float> other;  // the same of the item that this one is compared with
  TextFormat format = TextFormat::Number;
  std::string text = {};  // in the figure's place: "30/150"
  // What the item gives or takes by itself: the figure has a sign, and no bar.
  enum class Change { None, MoreIsBetter, LessIsBetter } change = Change::None;

  bool IsEmpty() const { return value == 0 && other.value_or(0) == 0 && text.empty(); }
};

// How much more or less an item has: a sign and a figure. Nothing, for no difference.
class WeaponPowerDiffPanelV2 : public engine::Component {
 public:
  void Fill(float value, TextFormat format = TextFormat::Number, bool isLessBetter = false);
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<WeaponPowerDiffPanelV2>& is);

 private:
  engine::Ref<engine::Text> _valueLabel;
};

// A figure with its name, and with what is gained or lost: "Menu/Characteristic".
class CharacteristicValueV2 : public engine::Component {
 public:
  virtual void Fill(const ItemCharacteristic& of);
  static void Describe(engine::ClassBuilder<CharacteristicValueV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _name;
  engine::Ref<engine::Text> _currentValue;
  engine::Ref<WeaponPowerDiffPanelV2> _difference;
};

// The same above a bar. Where two items are compared, the bar goes as far as the lesser has it, and the rest is green
// for a gain and red for a loss: "Kit/CharacteristicBar".
class ItemCharacteristicSliderV2 : public CharacteristicValueV2 {
 public:
  void Fill(const ItemCharacteristic& of) override;
  static void Describe(engine::ClassBuilder<ItemCharacteristicSliderV2>& is);

 private:
  engine::Ref<engine::SceneObject> _track;  // holds both
  engine::Ref<engine::Image> _slider, _difSlider;
};

// One of an item's extra lines: "Burns for 3 s".
class ItemAdditinalValue : public engine::Component {
 public:
  void Fill(const AVDesc::AdditionalValueDesc& desc);
  static void Describe(engine::ClassBuilder<ItemAdditinalValue>& is);

 private:
  engine::Ref<engine::LocalisedText> _loc;
};

namespace ItemCharacteristics {

// "12.5%"
std::string TextOf(float value, TextFormat format);
// Shows the characteristics that say anything.
void Fill(const engine::ListOf<CharacteristicValueV2>& rows, std::vector<ItemCharacteristic> characteristics);
void FillAdditionalValues(const engine::ListOf<ItemAdditinalValue>& rows, const CCItem& item);

}  // namespace ItemCharacteristics
