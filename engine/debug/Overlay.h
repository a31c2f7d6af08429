#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

// Boxes of text over the picture, for testers. They last for one frame: the handlers of OnDraw draw them anew.
//
//   Overlay::Begin({.scale = Overlay::Width() / 1024 * 1.2f, .color = {0, 1, 0}});
//   Overlay::Box(Format("Logic={0}", state));
//   Overlay::Box(Format("Battle={0}", state));
//
// Texts may hold the marks <b>, <color=#FF0000> and <size=60>. Places are pixels from the top left of the screen.
class Overlay {
 public:
  struct Style {
    Vec2 topLeft;
    float scale = 1;      // of everything below
    float fontSize = 14;  // pixels
    float padding = 4;    // between a text and its box
    Color color;          // of the text
    Color background = {0, 0, 0, 0.6f};
  };

  // Raised once a frame, the one time when drawing is allowed.
  static Event<> OnDraw;
  static float Width();  // of the screen
  static float Height();

  // Starts a column of boxes at the style's top left.
  static void Begin(const Style& style);
  // Adds a box below the others, as large as its text. Answers where it stands.
  static Rect Box(std::string_view text);
  // The values from left to right, 0 at the bottom and `top` at the top.
  static Rect Graph(std::span<const float> values, float top, Vec2 size);

  // A box of a given place with its text in the middle, and one that can be clicked: true in the frame of the click.
  static void Panel(const Rect& area, std::string_view text);
  static bool Button(const Rect& area, std::string_view text);

  // Draws without a window and answers what could be read.
  static std::vector<std::string> Texts();
  // From now on the boxes and the open console appear over the renderer's picture.
  static void Attach();
};

}  // namespace engine
