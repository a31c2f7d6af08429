#pragma once

namespace engine {

// Returns unused heap memory to the system, for example after much has been loaded. Takes a few milliseconds.
void ReturnFreeMemory();

// From now on, freed blocks of a megabyte or more are returned to the system immediately. By default, the C library
// raises this limit when it frees such a block, and then keeps later blocks of that size. Also limits the number of
// heaps, because by default each thread may have a heap of its own.
void ReturnLargeBlocks();

// From now on, the heap keeps up to some hundred megabytes of freed memory. Use it if megabytes are allocated and freed
// in each frame, because new pages are expensive.
void KeepFreeMemory();

}  // namespace engine
