#pragma once
// `allocations` counts the heap allocations of this thread. This also works with the address sanitizer, which has its
// own malloc.

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>

#include <cstdint>

inline thread_local int64_t allocations = 0;
inline const bool areAllocationsCounted = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
#else
#include "benchmarks/Allocations.h"
#endif
