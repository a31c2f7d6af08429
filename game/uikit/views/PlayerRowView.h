#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
struct Color;
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// A player in a list, with picture, clan tag, name and a value (template "Kit/PlayerRow").
class PlayerRowView : public engine::Component {
 public:
  // Name and tag are shown as plain text. Swear words in the name are masked.
  void Fill(std::string_view name, std::string_view clanTag, std::string_view value);
  // Sets the picture, or the frames of an animated one. Does nothing if `frames` is empty.
  void SetPicture(const std::vector<engine::Ref<engine::Sprite>>& frames);
  // Sets the second line, with a coloured dot before it, if the row has one. `value` is the parameter of the term.
  void SetNote(std::string_view term, const engine::Color& color, std::string_view value = {});
  // Used for the local player's row and for the selected one.
  void SetHighlighted(bool isHighlighted) { _highlight->SetActive(isHighlighted); }

  static void Describe(engine::ClassBuilder<PlayerRowView>& is);

 private:
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::Text> _name, _clanTag, _value;
  engine::Ref<engine::SceneObject> _highlight;
  engine::Ref<engine::LocalisedText> _note;
  engine::Ref<engine::Image> _noteMark;
};
