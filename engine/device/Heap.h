#pragma once

namespace engine {

// Gives the system back what the heap holds without using it, as it does after much has been loaded. It takes some
// milliseconds.
void ReturnFreeMemory();

// From here on a large block goes back to the system as soon as it is freed. Else the C library learns from the first
// one that such blocks are common, and each thread's heap keeps as much for the next. For the same reason the threads
// share a few heaps.
void ReturnLargeBlocks();

// From here on the heap holds on to what it has, up to some hundred megabytes: for whoever takes and frees megabytes in
// each frame, and would get other pages each time.
void KeepFreeMemory();

}  // namespace engine
