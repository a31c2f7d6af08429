#pragma once

namespace engine {

// Returns unused heap memory to the system, for example after much has been loaded. Takes a few milliseconds.
void ReturnFreeMemory();

// From now on, large blocks are returned to the system as soon as they are freed. By default, the C library only does
// that until the first of them was freed; later ones stay in the heap. Each thread may have a heap of its own, so this
// also limits the number of heaps.
void ReturnLargeBlocks();

// From now on, the heap keeps up to some hundred megabytes of freed memory. Use it if megabytes are allocated and freed
// in each frame, because new pages are expensive.
void KeepFreeMemory();

}  // namespace engine
