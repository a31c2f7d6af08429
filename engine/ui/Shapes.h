#pragma once

#include "engine/ui/Theme.h"

namespace engine {

class Painter;

// Draws a shape of the theme into `area`, which is in the painter's pixels. Edges, highlights and glow are derived from
// `color`.
void DrawShape(Painter& painter, Shape shape, const Rect& area, const Color& color);

}  // namespace engine
