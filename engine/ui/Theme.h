#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

class Component;

// What the theme draws by itself, sharp at every size. An image's colour tints it.
ENGINE_ENUM(Shape, uint8_t, Plain, Slot, Panel, Card, Header, Button, MainButton, Field, Frame, CardFrame, Track, Bar,
            Knob, Box, Check, Round, Ring, ArrowDown, Cross, Glow, Fade);

// The look of the game's own screens. Colours, sizes and shapes are looked up here, so that a change reaches all.
struct Theme {
  // Colours
  Color background = Color::FromBytes(13, 17, 23);
  Color panel = Color::FromBytes(25, 32, 42, 240);
  Color card = Color::FromBytes(38, 48, 61);
  Color button = Color::FromBytes(56, 70, 88);
  Color field = Color::FromBytes(13, 17, 23, 220);  // what is filled in: inputs, tracks, boxes
  Color accent = Color::FromBytes(255, 178, 36);    // the main action, and what is chosen
  Color accentText = Color::FromBytes(28, 19, 4);
  Color good = Color::FromBytes(104, 211, 108);
  Color bad = Color::FromBytes(240, 82, 66);
  Color text = Color::FromBytes(238, 243, 248);
  Color textSoft = Color::FromBytes(150, 165, 182);
  Color info = Color::FromBytes(74, 168, 255);
  Color veil = Color::FromBytes(5, 8, 13, 196);  // behind popups
  Color focus = Color::FromBytes(255, 255, 255);

  // One of these by its name, or what Color::Parse reads; "accent/40" is 40 % as opaque. False leaves `color` as it is.
  bool ParseColor(std::string_view words, Color& color) const;

  // Type, in canvas units
  float titleSize = 44, headingSize = 30, textSize = 24, smallSize = 19;

  // Spacing, in canvas units
  float gap = 12, margin = 24, rowHeight = 64, buttonHeight = 64;

  float fadeSeconds = 0.09f;  // between the states of a control

  static Theme& Current();

  // Widgets name here what should be heard: "click", "toggle", "hover", "back", "open", "close", or a button's own
  // sound.
  static Event<std::string_view, const Component&> OnSound;
};

}  // namespace engine
