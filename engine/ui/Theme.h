#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class Component;

// Shapes that the theme draws at any resolution. They are tinted by the colour of the image.
ENGINE_ENUM(Shape, uint8_t, Plain, Slot, Panel, Card, Header, Button, MainButton, Field, Frame, CardFrame, Track, Bar,
            Knob, Box, Check, Round, Ring, ArrowDown, Cross, Glow, Fade);

// Colours, sizes and spacing of all screens.
struct Theme {
  // Colours
  Color background = Color::FromBytes(13, 17, 23);
  Color panel = Color::FromBytes(25, 32, 42, 240);
  Color card = Color::FromBytes(38, 48, 61);
  Color button = Color::FromBytes(56, 70, 88);
  Color field = Color::FromBytes(13, 17, 23, 220);  // input fields, slider tracks and check boxes
  Color accent = Color::FromBytes(255, 178, 36);    // main actions and selected items
  Color accentText = Color::FromBytes(28, 19, 4);
  Color good = Color::FromBytes(104, 211, 108);
  Color bad = Color::FromBytes(240, 82, 66);
  Color text = Color::FromBytes(238, 243, 248);
  Color textSoft = Color::FromBytes(150, 165, 182);
  Color info = Color::FromBytes(74, 168, 255);
  Color veil = Color::FromBytes(5, 8, 13, 196);  // behind popups
  Color focus = Color::FromBytes(255, 255, 255);

  // Parses the name of a colour above, or a format of Color::Parse. "accent/40" has 40 % opacity. Returns false and
  // leaves `color` unchanged if it is neither.
  bool ParseColor(std::string_view words, Color& color) const;

  // Font sizes, in canvas units
  float titleSize = 44, headingSize = 30, textSize = 24, smallSize = 19;

  // Spacing, in canvas units
  float gap = 12, margin = 24, rowHeight = 64, buttonHeight = 64;

  float fadeSeconds = 0.09f;  // fade between the states of a control

  static Theme& Current();

  // Raised when a widget wants to play a sound: "click", "toggle", "hover", "back", "open", "close", or a button's own
  // sound.
  static Event<std::string_view, const Component&> OnSound;
};

}  // namespace engine
