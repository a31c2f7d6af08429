#include "game/ui/menu/items/ItemCharacteristics.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/profile/items/AdditionalValuesManager.h"

using namespace engine;

namespace {

Color ColorOfDifference(float difference) {
  return difference < 0 ? Theme::Current().bad : Theme::Current().good;
}

// Rounds to two decimals.
float Rounded(float value) {
  return std::round(value * 100) / 100;
}

}  // namespace

// --- WeaponPowerDiffPanelV2

ENGINE_DESCRIBE(WeaponPowerDiffPanelV2) {
  is.Fields<&WeaponPowerDiffPanelV2::_valueLabel>();
}

void WeaponPowerDiffPanelV2::Fill(float value, TextFormat format, bool isLessBetter) {
  value = Rounded(value);
  SetVisibility(value != 0);
  _valueLabel->SetText((value < 0 ? "-" : "+") + ItemCharacteristics::TextOf(std::abs(value), format));
  _valueLabel->SetColor(ColorOfDifference(isLessBetter ? -value : value));
}

// --- CharacteristicValueV2

ENGINE_DESCRIBE(CharacteristicValueV2) {
  using Self = CharacteristicValueV2;
  is.Fields<&Self::_name, &Self::_currentValue, &Self::_difference>();
}

void CharacteristicValueV2::Fill(const ItemCharacteristic& of) {
  _name->SetTerm(of.term);
  if (of.change != ItemCharacteristic::Change::None) {
    _currentValue->SetText(of.text);
    return _difference->Fill(of.value, of.format, of.change == ItemCharacteristic::Change::LessIsBetter);
  }
  _currentValue->SetText(of.text.empty() ? ItemCharacteristics::TextOf(of.value, of.format) : of.text);
  if (_difference) _difference->Fill(of.value - of.other.value_or(of.value), of.format);
}

// --- ItemCharacteristicSliderV2

ENGINE_DESCRIBE(ItemCharacteristicSliderV2) {
  is.Base<CharacteristicValueV2>();
  is.Fields<&ItemCharacteristicSliderV2::_track, &ItemCharacteristicSliderV2::_slider,
            &ItemCharacteristicSliderV2::_difSlider>();
}

void ItemCharacteristicSliderV2::Fill(const ItemCharacteristic& of) {
  CharacteristicValueV2::Fill(of);
  _track->SetActive(of.maximum > 0);
  const float other = of.other.value_or(of.value);
  const auto part = [&](float value) { return of.maximum > 0 ? Clamp01(value / of.maximum) : 0; };
  _slider->SetFillAmount(part(std::min(of.value, other)));
  _difSlider->SetFillAmount(part(std::max(of.value, other)));
  _difSlider->SetColor(ColorOfDifference(of.value - other));
}

// --- ItemAdditinalValue

ENGINE_DESCRIBE(ItemAdditinalValue) {
  is.Fields<&ItemAdditinalValue::_loc>();
}

void ItemAdditinalValue::Fill(const AVDesc::AdditionalValueDesc& desc) {
  const Color color = desc.IsDrawback() ? Theme::Current().bad : Theme::Current().accent;
  _loc->SetTerm(desc.LocTerm());
  for (size_t i = 0; i < desc.Values.size(); ++i) {
    _loc->SetMarkedParameter(Format("value_{0}", i),
                             Format("<color=#{0}>{1}</color>", color.ToHex(), Text::WithoutMarks(desc.Values[i])));
  }
}

// --- ItemCharacteristics

std::string ItemCharacteristics::TextOf(float value, TextFormat format) {
  constexpr std::string_view kFormats[] = {"{0}", "{0}%", "X{0}", "{0}m"};
  return Format(kFormats[static_cast<size_t>(format)], ToText(Rounded(value)));
}

void ItemCharacteristics::Fill(const ListOf<CharacteristicValueV2>& rows,
                               std::vector<ItemCharacteristic> characteristics) {
  std::erase_if(characteristics, std::mem_fn(&ItemCharacteristic::IsEmpty));
  FillList(rows, static_cast<int>(characteristics.size()),
           [&](int index, CharacteristicValueV2& row) { row.Fill(characteristics[index]); });
}

void ItemCharacteristics::FillAdditionalValues(const ListOf<ItemAdditinalValue>& rows, const CCItem& item) {
  const auto& lines = AVDesc::AdditionalValuesManager::Instance().GetAdditionalValues(&item);
  FillList(rows, static_cast<int>(lines.size()), [&](int index, ItemAdditinalValue& row) { row.Fill(lines[index]); });
}
