#include "engine/device/Heap.h"

#include <malloc.h>

namespace engine {

void ReturnFreeMemory() {
  malloc_trim(0);
}

}  // namespace engine
