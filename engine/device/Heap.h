#pragma once

namespace engine {

// Gives the system back what the heap holds without using it, as it does after much has been loaded. It takes some
// milliseconds.
void ReturnFreeMemory();

}  // namespace engine
