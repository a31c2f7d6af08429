#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class Component;

// What the theme draws by itself, sharp at every size. An image's colour tints it.
ENGINE_ENUM(Shape, uint8_t, Plain, Panel, Card, Header, Button, MainButton, Field, Frame, Track, Bar, Knob, Box, Check, Round,
            Ring, ArrowDown, Cross, Glow, Fade);

// The look of the game's own screens. Colours, sizes and shapes are looked up here, so that a change reaches all.
struct Theme {
  // Colours
  Color background = Color::FromBytes(12, 16, 22);
  Color panel = Color::FromBytes(24, 31, 41, 235);
  Color card = Color::FromBytes(35, 44, 57);
  Color accent = Color::FromBytes(255, 176, 32);
  Color accentText = Color::FromBytes(26, 18, 4);
  Color good = Color::FromBytes(104, 211, 108);
  Color bad = Color::FromBytes(240, 82, 66);
  Color text = Color::FromBytes(240, 244, 248);
  Color textSoft = Color::FromBytes(154, 168, 184);
  Color line = Color::FromBytes(255, 255, 255, 26);

  // Type, in canvas units
  float titleSize = 44, headingSize = 30, textSize = 24, smallSize = 19;

  // Spacing, in canvas units
  float gap = 12, margin = 24, rowHeight = 64, buttonHeight = 64;

  float fadeSeconds = 0.09f;  // between the states of a control

  static Theme& Current();

  // Widgets name here what should be heard: "click", "toggle", "hover", "back", or a button's own sound.
  static Event<std::string_view, const Component&> OnSound;
};

}  // namespace engine
