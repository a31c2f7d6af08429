#pragma once

#include "engine/ui/Theme.h"

namespace engine {

class Painter;

// Draws a shape of the theme into this area, in the painter's pixels. The colour is the shape's own; edges, light and
// glow follow from it.
void DrawShape(Painter& painter, Shape shape, const Rect& area, const Color& color);

}  // namespace engine
