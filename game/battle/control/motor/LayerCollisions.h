#pragma once

// Defines which layers collide and notify each other's triggers. Idempotent.
void SetUpLayerCollisions();
