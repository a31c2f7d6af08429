#include "engine/device/Heap.h"

#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <string>

namespace engine {

namespace {

constexpr uintptr_t kPage = 4096, kLargePage = 2 << 20;

bool IsInFullUse(void* largePage) {
  std::array<unsigned char, kLargePage / kPage> pages{};
  if (mincore(largePage, kLargePage, pages.data()) != 0) return false;
  return std::ranges::all_of(pages, [](unsigned char page) { return page & 1; });
}

}  // namespace

void ReturnFreeMemory() {
  malloc_trim(0);
}

void UseLargePages() {
  constexpr int kCollapse = 25;                    // MADV_COLLAPSE, which is younger than some headers
  constexpr uintptr_t kMost = uintptr_t{1} << 30;  // beyond that it is a tool's that watches the process
  std::ifstream maps("/proc/self/maps");
  for (std::string line; std::getline(maps, line);) {
    uintptr_t begin = 0, end = 0;
    int length = 0;  // of what fits: memory that is written to, and is no file's
    std::sscanf(line.c_str(), "%lx-%lx rw-p 00000000 00:00 0%n", &begin, &end, &length);
    if (length == 0 || end - begin > kMost) continue;
    for (begin = (begin + kLargePage - 1) & ~(kLargePage - 1); begin + kLargePage <= end; begin += kLargePage) {
      void* const place = reinterpret_cast<void*>(begin);
      if (IsInFullUse(place)) madvise(place, kLargePage, kCollapse);
    }
  }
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
