/*
 * Shows one characteristic of an item, coloured by its sign. The public entry chooses visibility
 * and a format, then the second Fill sets colours and text. The result tells the caller whether
 * the row is shown.
 */
#include "game/uikit/views/ItemCharacteristicItemV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

ENGINE_DESCRIBE(ItemCharacteristicItemV2) {
  using Self = ItemCharacteristicItemV2;
  is.Fields<&Self::_iconPositiveColor, &Self::_iconNegativeColor, &Self::_valuePositiveColor,
            &Self::_valueNegativeColor, &Self::_icon, &Self::_value>();
}

bool ItemCharacteristicItemV2::Fill(float value, TextFormat tf, bool showZeroValues) {
  // Indexed by the value of TextFormat, so the order must match that enum.
  constexpr std::string_view kFormats[] = {"{0}", "{0}%", "X{0}", "{0}m"};
  const bool isShown = value != 0 || showZeroValues;
  SetVisibility(isShown);
  const auto index = static_cast<size_t>(tf);
  // Multiplying factors get no sign. A format outside the table leaves the colours and text
  // unchanged.
  if (isShown && index < std::size(kFormats)) Fill(value, kFormats[index], tf != TextFormat::MultiplyingFactor);
  return isShown;
}

void ItemCharacteristicItemV2::Fill(float value, std::string_view strFormat, bool addSign) {
  // Zero takes the negative colour, here and for the text.
  if (_icon) _icon->SetColor(value > 0 ? _iconPositiveColor : _iconNegativeColor);
  if (!_value) return;
  _value->SetColor(value > 0 ? _valuePositiveColor : _valueNegativeColor);
  _value->SetText(Format(strFormat, addSign ? UIUtils::AddSign(value) : ToText(value)));
}
