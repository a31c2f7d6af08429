#pragma once

#include <exception>
#include <string>

namespace engine {

// Information about caught exceptions for logs and reports, in addition to what().
std::string TypeNameOf(const std::exception& error);  // "JsonError"
// The call stack of the last throw on this thread, as addresses, innermost first, one on each line.
std::string StackOfLastError();
// Converts the addresses to function names. The first call reads the program's debug information, which takes up to
// half a second and 30 MB, so use a worker thread. Each line looks like this:
//   Lobby::OnLevelChanged(int) Lobby.cpp:41
std::string SymbolisedStack(const std::string& stack);
// Waits until the log has written the call stacks of all logged exceptions. The log does this in the background. Call
// this function before the process ends.
void FinishSymbolisingStacks();

// Installs a crash handler that prints the call stack in the format of SymbolisedStack. Does nothing in builds with
// sanitizers, because they report crashes themselves.
void ReportCrashes();

// The unqualified name of a type. `mangled` is its type_info::name().
std::string ShortTypeName(const char* mangled);

}  // namespace engine
