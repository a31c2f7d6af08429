#pragma once

#include <string_view>

#include "engine/text/Localisation.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Text;
}

// What the popups share that have a title and a message.
class MessagePopup : public PopupInfoV2 {
 public:
  // The parameters are for both terms, and are shown as plain text.
  void FillWithLocalization(std::string_view titleTerm, std::string_view msgTerm,
                            const engine::Localisation::Parameters& parameters = {});
  // Shown as they are, marks included: they may hold what other players wrote.
  void FillWithText(std::string_view title, std::string_view msg);

  const std::string& Title() const;
  const std::string& Message() const;

  static void Describe(engine::ClassBuilder<MessagePopup>& is);

 protected:
  // Once a label has a ready-made text, it keeps it: neither a term nor another language takes its place.
  static void ShowTerm(engine::Text& label, std::string_view term, const engine::Localisation::Parameters& = {});
  static void ShowText(engine::Text& label, std::string_view text);

  engine::Ref<engine::Text> _titleLabel, _msgLabel;
};
