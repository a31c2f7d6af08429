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

// One player in a list: his picture, his clan's tag, his name, and a figure. The template is "Kit/PlayerRow".
class PlayerRowView : public engine::Component {
 public:
  // Name and tag are shown as plain text, the name without bad words.
  void Fill(std::string_view name, std::string_view clanTag, std::string_view value);
  // One picture, or the frames of one that moves; with none it keeps its own.
  void SetPicture(const std::vector<engine::Ref<engine::Sprite>>& frames);
  // The second line, in rows that have one, with a dot before it. `value` is for a term that has one.
  void SetNote(std::string_view term, const engine::Color& color, std::string_view value = {});
  // For the player's own row, and for the one that is selected.
  void SetHighlighted(bool isHighlighted) { _highlight->SetActive(isHighlighted); }

  static void Describe(engine::ClassBuilder<PlayerRowView>& is);

 private:
  engine::Ref<engine::Image> _picture;
  engine::Ref<engine::Text> _name, _clanTag, _value;
  engine::Ref<engine::SceneObject> _highlight;
  engine::Ref<engine::LocalisedText> _note;
  engine::Ref<engine::Image> _noteMark;
};
