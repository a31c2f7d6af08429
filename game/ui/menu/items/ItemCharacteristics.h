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

// A characteristic of an item, such as its damage, as panels and popups show it.
struct ItemCharacteristic {
  std::string_view term;  // the name, as a term of Localisation
  float value = 0;
  float maximum = 0;           // value of a full bar; 0: no bar
  std::optional<float> other;  // value of the item to compare with
  TextFormat format = TextFormat::Number;
  std::string text = {};  // shown instead of the value, for example "30/150"
  // None: `value` is a plain value. Otherwise it is a bonus or a penalty, which is shown with its sign: green if it is
  // an improvement, otherwise red.
  enum class Change { None, MoreIsBetter, LessIsBetter } change = Change::None;

  bool IsEmpty() const { return value == 0 && other.value_or(0) == 0 && text.empty(); }
};

// Shows a difference with its sign. Hidden for 0.
class WeaponPowerDiffPanelV2 : public engine::Component {
 public:
  void Fill(float value, TextFormat format = TextFormat::Number, bool isLessBetter = false);
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<WeaponPowerDiffPanelV2>& is);

 private:
  engine::Ref<engine::Text> _valueLabel;
};

// A characteristic with its name, value, and difference from the other item.
class CharacteristicValueV2 : public engine::Component {
 public:
  virtual void Fill(const ItemCharacteristic& of);
  static void Describe(engine::ClassBuilder<CharacteristicValueV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _name;
  engine::Ref<engine::Text> _currentValue;
  engine::Ref<WeaponPowerDiffPanelV2> _difference;
};

// A characteristic with a bar (template "Kit/CharacteristicBar"). If two items are compared, the bar shows the smaller
// value, followed by the difference in green for a gain or red for a loss.
class ItemCharacteristicSliderV2 : public CharacteristicValueV2 {
 public:
  void Fill(const ItemCharacteristic& of) override;
  static void Describe(engine::ClassBuilder<ItemCharacteristicSliderV2>& is);

 private:
  engine::Ref<engine::SceneObject> _track;  // contains both bars
  engine::Ref<engine::Image> _slider, _difSlider;
};

// Describes a special property of an item, for example "Burns for 3 s".
class ItemAdditinalValue : public engine::Component {
 public:
  void Fill(const AVDesc::AdditionalValueDesc& desc);
  static void Describe(engine::ClassBuilder<ItemAdditinalValue>& is);

 private:
  engine::Ref<engine::LocalisedText> _loc;
};

namespace ItemCharacteristics {

// Formats a number, for example "12.5%". Rounds to two decimals.
std::string TextOf(float value, TextFormat format);
// Fills the list, without empty characteristics.
void Fill(const engine::ListOf<CharacteristicValueV2>& rows, std::vector<ItemCharacteristic> characteristics);
void FillAdditionalValues(const engine::ListOf<ItemAdditinalValue>& rows, const CCItem& item);

}  // namespace ItemCharacteristics
