#pragma once

#include <string_view>

#include "engine/text/Localisation.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Text;
}

// Base class of popups with a title and a message.
class MessagePopup : public PopupInfoV2 {
 public:
  // `parameters` apply to both terms and are shown as plain text.
  void FillWithLocalization(std::string_view titleTerm, std::string_view msgTerm,
                            const engine::Localisation::Parameters& parameters = {});
  // Shows both as plain text and ignores markup, because they may contain text of other players.
  void FillWithText(std::string_view title, std::string_view msg);

  const std::string& Title() const;
  const std::string& Message() const;

  static void Describe(engine::ClassBuilder<MessagePopup>& is);

 protected:
  // After ShowText, a label keeps its text: neither ShowTerm nor a change of the language replaces it.
  static void ShowTerm(engine::Text& label, std::string_view term, const engine::Localisation::Parameters& = {});
  static void ShowText(engine::Text& label, std::string_view text);

  engine::Ref<engine::Text> _titleLabel, _msgLabel;
};
