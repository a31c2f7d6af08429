#pragma once

namespace engine {

// Returns unused heap memory to the system, for example after much has been loaded. Takes a few milliseconds.
void ReturnFreeMemory();

// From now on, freed blocks of a megabyte or more are returned to the system at once. By default, the C library raises
// this limit when it frees such a block, and then keeps later ones of that size. Also limits the number of heaps,
// because each thread may have one of its own.
void ReturnLargeBlocks();

// From now on, the heap keeps up to some hundred megabytes of freed memory. Use it if megabytes are allocated and freed
// in each frame, because new pages are expensive.
void KeepFreeMemory();

}  // namespace engine
