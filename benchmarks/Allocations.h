#pragma once
// Counts the heap allocations of a thread, including those in libraries. Replaces malloc in every program that includes
// this file.

#include <cstddef>
#include <cstdint>

inline thread_local int64_t allocations = 0;

extern "C" void* __libc_malloc(size_t size);
extern "C" [[gnu::weak]] void* malloc(size_t size) noexcept {
  ++allocations;
  return __libc_malloc(size);
}
