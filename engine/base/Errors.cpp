#include "engine/base/Errors.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <mutex>
#include <string_view>

#if __has_include(<backtrace.h>)
#include <backtrace.h>  // comes with g++, but not with clang, which builds the fuzzers
#define HAS_STACKS
#endif

namespace engine {

namespace {

std::string Demangled(const char* mangled) {
  int status = 0;
  char* const full = abi::__cxa_demangle(mangled, nullptr, nullptr, &status);
  std::string name = full ? full : mangled;
  std::free(full);
  return name;
}

}  // namespace

std::string ShortTypeName(const char* mangled) {
  std::string name = Demangled(mangled);
  const size_t colon = name.rfind("::", name.find('<'));
  if (colon != std::string::npos) name.erase(0, colon + 2);
  return name;
}

std::string TypeNameOf(const std::exception& error) {
  return ShortTypeName(typeid(error).name());
}

#ifdef HAS_STACKS

namespace {

constexpr int kMaxCalls = 40;

struct Place {
  void* calls[kMaxCalls];
  int count = 0;
};
thread_local Place lastThrow;

backtrace_state* DebugInfo() {
  static backtrace_state* const program = backtrace_create_state(nullptr, true, nullptr, nullptr);
  return program;
}

int AddCall(void* text, uintptr_t address, const char* file, int line, const char* function) {
  std::string& stack = *static_cast<std::string*>(text);
  // The debug information only names functions that contain inlined calls. Look up all other names in the symbol table.
  const auto takeSymbol = [](void* name, uintptr_t, const char* symbol, uintptr_t, uintptr_t) {
    *static_cast<const char**>(name) = symbol;
  };
  if (!function)
    backtrace_syminfo(
        DebugInfo(), address, takeSymbol, [](void*, const char*, int) {}, &function);
  if (!function) return 0;
  if (std::string_view(function) == "__cxa_throw" || std::string_view(function) == "Throw") return stack.clear(), 0;
  const std::string_view path = file ? file : "?";
  if (!stack.empty()) stack += '\n';
  stack += Demangled(function) + " " + std::string(path.substr(path.rfind('/') + 1)) + ":" + std::to_string(line);
  return 0;
}

std::string StackOf(const Place& place) {
  std::string stack;
  for (int i = 0; i < place.count; ++i) {
    // The return address minus 1 is in the line of the call.
    const auto address = reinterpret_cast<uintptr_t>(place.calls[i]) - 1;
    backtrace_pcinfo(
        DebugInfo(), address, &AddCall, [](void*, const char*, int) {}, &stack);
  }
  return stack;
}

// Prints the call stack of a crash. Some calls are unsafe in a signal handler, but the process ends anyway. If one of
// them hangs, the alarm ends the process.
[[maybe_unused]] void Crash(int signal) {
  alarm(5);
  // Skips this function and the signal trampoline.
  constexpr int kSkippedCalls = 2;
  Place place;
  place.count = std::max(backtrace(place.calls, kMaxCalls) - kSkippedCalls, 0);
  std::copy_n(place.calls + kSkippedCalls, place.count, place.calls);
  // StackOf subtracts 1 from return addresses. The faulting instruction is not one, so this compensates for it.
  place.calls[0] = static_cast<char*>(place.calls[0]) + 1;
  std::fprintf(stderr, "The game crashed: %s\n%s\n", strsignal(signal), StackOf(place).c_str());
  raise(signal);
}

}  // namespace

std::string StackOfLastError() {
  std::string stack;
  for (int i = 0; i < lastThrow.count; ++i) {
    char address[24];
    std::snprintf(address, sizeof address, i == 0 ? "%p" : "\n%p", lastThrow.calls[i]);
    stack += address;
  }
  return stack;
}

std::string SymbolisedStack(const std::string& stack) {
  static std::mutex oneAtATime;  // other threads wait while the first one reads the debug information
  const std::lock_guard lock(oneAtATime);
  Place place;
  const char* at = stack.c_str();
  while (*at && place.count < kMaxCalls) {
    char* next = nullptr;
    place.calls[place.count++] = reinterpret_cast<void*>(std::strtoull(at, &next, 16));
    if (next == at) break;
    at = next;
  }
  return StackOf(place);
}

void ReportCrashes() {
#ifndef __SANITIZE_ADDRESS__
  static char stack[1 << 18];  // an endless recursion leaves no space on the normal stack
  const stack_t reserve{.ss_sp = stack, .ss_size = sizeof stack};
  sigaltstack(&reserve, nullptr);
  struct sigaction action {};
  action.sa_handler = &Crash;
  action.sa_flags = SA_ONSTACK | SA_RESETHAND | SA_NODEFER;
  for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(signal, &action, nullptr);
#endif
}

// Replaces __cxa_throw to store the call stack of each throw. The C++ library then throws the exception.
[[noreturn]] void Throw(void* error, void* type, void (*destroy)(void*)) asm("__cxa_throw");
void Throw(void* error, void* type, void (*destroy)(void*)) {
  using Function = void (*)(void*, void*, void (*)(void*));
  static const auto real = reinterpret_cast<Function>(dlsym(RTLD_NEXT, "__cxa_throw"));
  lastThrow.count = backtrace(lastThrow.calls, kMaxCalls);
  real(error, type, destroy);
  __builtin_unreachable();
}

#else

std::string StackOfLastError() {
  return {};
}
std::string SymbolisedStack(const std::string&) {
  return {};
}
void ReportCrashes() {}

#endif

}  // namespace engine
