#include "engine/device/Heap.h"

#include <malloc.h>

namespace engine {

void ReturnFreeMemory() {
  malloc_trim(0);
}

void ReturnLargeBlocks() {
  mallopt(M_ARENA_MAX, 3);
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  mallopt(M_TRIM_THRESHOLD, 1 << 20);
}

void KeepFreeMemory() {
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
}

}  // namespace engine
