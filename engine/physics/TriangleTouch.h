#pragma once

class btCollisionDispatcher;

namespace engine {

// Where bodies with flat sides lie on the triangles of a mesh. The solver's own class for it prepares each triangle
// anew in each step, which takes a twentieth of a millisecond.
void RegisterTriangleTouch(btCollisionDispatcher& dispatcher);

}  // namespace engine
