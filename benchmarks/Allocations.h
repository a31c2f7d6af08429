#pragma once
// Counts what a thread and the libraries in it ask of the heap. It replaces malloc in every program that includes
// it.

#include <cstddef>
#include <cstdint>

inline thread_local int64_t allocations = 0;

extern "C" void* __libc_malloc(size_t size);
extern "C" [[gnu::weak]] void* malloc(size_t size) noexcept {
  ++allocations;
  return __libc_malloc(size);
}
