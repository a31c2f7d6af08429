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

// And by nobody else: a forked process would get a copy of all that it still shares with the others.
bool IsInFullUse(uintptr_t largePage, std::ifstream& ownPages) {
  constexpr uint64_t kPresentAndOurs = uint64_t{1} << 63 | uint64_t{1} << 56;
  std::array<uint64_t, kLargePage / kPage> pages{};
  ownPages.seekg(largePage / kPage * sizeof(uint64_t));
  return ownPages.read(reinterpret_cast<char*>(pages.data()), sizeof pages) &&
         std::ranges::all_of(pages, [](uint64_t page) { return (page & kPresentAndOurs) == kPresentAndOurs; });
}

}  // namespace

void ReturnFreeMemory() {
  malloc_trim(0);
}

void UseLargePages() {
  constexpr int kCollapse = 25;                    // MADV_COLLAPSE, which is younger than some headers
  constexpr uintptr_t kMost = uintptr_t{1} << 30;  // beyond that it is a tool's that watches the process
  std::ifstream maps("/proc/self/maps"), pages;
  pages.rdbuf()->pubsetbuf(nullptr, 0);  // this file is only read by whole entries
  pages.open("/proc/self/pagemap", std::ios::binary);
  for (std::string line; std::getline(maps, line);) {
    uintptr_t begin = 0, end = 0;
    int length = 0;  // of what fits: memory that is written to, and is no file's
    std::sscanf(line.c_str(), "%lx-%lx rw-p 00000000 00:00 0%n", &begin, &end, &length);
    if (length == 0 || end - begin > kMost) continue;
    for (begin = (begin + kLargePage - 1) & ~(kLargePage - 1); begin + kLargePage <= end; begin += kLargePage) {
      if (IsInFullUse(begin, pages)) madvise(reinterpret_cast<void*>(begin), kLargePage, kCollapse);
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
