/*
 * Turns the state of keyboard and mouse into one frame's wishes, or into none while the mouse is
 * free.
 */
#include "samples/walk/Wishes.h"

#include "engine/input/Devices.h"

using namespace engine;

namespace samples {

// Escape lets go of the mouse, a click takes it again.
Wishes ReadWishes() {
  if (Devices::WasKeyPressed("escape")) Devices::LockMouse(false);
  // Waits for the release, so that the click that takes the mouse is not also read as a shot.
  if (Devices::WasMouseReleased(MouseButton::Left)) Devices::LockMouse(true);
  if (!Devices::IsMouseLocked()) return {};
  // Gives -1, 0 or 1, and opposite keys cancel out. Normalizing then keeps diagonals from being
  // faster: (1, 1) becomes about (0.71, 0.71).
  const auto axis = [](const char* less, const char* more) -> float {
    return Devices::IsKeyDown(more) - Devices::IsKeyDown(less);
  };
  return {.move = Vec2{axis("a", "d"), axis("s", "w")}.Normalized(),
          .turn = Devices::MouseDelta() * 0.1f,
          .jumps = Devices::WasKeyPressed("space"),
          .crouches = Devices::IsKeyDown("left ctrl") || Devices::IsKeyDown("c"),
          .fires = Devices::IsMouseDown(MouseButton::Left),
          .aims = Devices::IsMouseDown(MouseButton::Right),
          .reloads = Devices::WasKeyPressed("r")};
}

}  // namespace samples
