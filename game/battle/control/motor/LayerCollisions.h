#pragma once

// Says which layers bump into each other, and notice each other's triggers. A second call changes nothing.
void SetUpLayerCollisions();
