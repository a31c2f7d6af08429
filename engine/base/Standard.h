#pragma once

// The standard headers that every file is compiled with, precompiled.

#include <algorithm>
#include <any>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <cstring>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

// What nearly every file uses of them is compiled once, in Standard.cpp.
#define ENGINE_STANDARD_TEMPLATES(Prefix)                                                          \
  Prefix template class std::allocator<char>;                                                      \
  Prefix template class std::basic_string<char>;                                                   \
  Prefix template class std::basic_string_view<char>;                                              \
  Prefix template std::string::basic_string(const char*, const std::allocator<char>&);             \
  Prefix template std::string::basic_string(const std::string_view&, const std::allocator<char>&); \
  Prefix template std::string std::operator+(const std::string&, const std::string&);              \
  Prefix template std::string std::operator+(const char*, const std::string&);                     \
  Prefix template std::string std::operator+(const std::string&, const char*);                     \
  Prefix template class std::vector<std::string>;                                                  \
  Prefix template class std::vector<int>;                                                          \
  Prefix template class std::vector<int64_t>;                                                      \
  Prefix template class std::vector<float>;                                                        \
  Prefix template class std::vector<uint8_t>
#if defined(__GLIBCXX__) && !defined(__clang__)
ENGINE_STANDARD_TEMPLATES(extern);
#endif
