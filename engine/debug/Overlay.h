#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

// Text boxes on top of the game, for testers. They last for one frame, so handlers of OnDraw must draw them each time.
//
//   Overlay::Begin({.scale = Overlay::Width() / 1024 * 1.2f, .color = {0, 1, 0}});
//   Overlay::Box(Format("Logic={0}", state));
//   Overlay::Box(Format("Battle={0}", state));
//
// Texts may contain the tags <b>, <color=#FF0000> and <size=60>. Positions are in pixels from the top left of the
// screen.
class Overlay {
 public:
  struct Style {
    Vec2 topLeft;
    float scale = 1;      // scales all sizes below
    float fontSize = 14;  // pixels
    float padding = 4;    // pixels between a text and the edge of its box
    Color color;          // of the text
    Color background = {0, 0, 0, 0.6f};
  };

  // Raised once in each frame. Only draw in its handlers.
  static Event<> OnDraw;
  static float Width();  // width of the screen in pixels
  static float Height();

  // Starts a column of boxes at style.topLeft.
  static void Begin(const Style& style);
  // Adds a box below the previous ones. It is as large as its text. Returns its position.
  static Rect Box(std::string_view text);
  // Adds a line chart of the values from left to right. The vertical range is from 0 to `top`.
  static Rect Graph(std::span<const float> values, float top, Vec2 size);

  // Panel draws a box at the given position with its text in the centre. Button can also be clicked, and returns true
  // in the frame of the click.
  static void Panel(const Rect& area, std::string_view text);
  static bool Button(const Rect& area, std::string_view text);

  // Draws without a window and returns all texts.
  static std::vector<std::string> Texts();
  // From now on, the boxes and the open console are drawn on top of the game.
  static void Attach();
};

}  // namespace engine
