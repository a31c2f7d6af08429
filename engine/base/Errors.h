#pragma once

#include <exception>
#include <string>

namespace engine {

// What logs and reports tell of an error that somebody has caught, beside its what().
std::string TypeNameOf(const std::exception& error);  // "JsonError"
// The calls that led to the last throw on this thread: their addresses, the innermost first, one a line.
std::string StackOfLastError();
// Their names. The first time reads the program's debug information, which takes up to half a second and 30 MB: a frame
// leaves it to another thread.
//   Lobby::OnLevelChanged(int) Lobby.cpp:41
std::string SymbolisedStack(const std::string& stack);
// The log does so, and writes them some time after an error's line. This waits for that, before a program's last word.
void FinishSymbolisingStacks();

// From now on a crash tells the terminal which calls led to it, in the same form, before it ends the process. Builds
// with the sanitizers do so by themselves.
void ReportCrashes();

// A type's name in the code, without its namespace, from what the compiler made of it: type_info::name().
std::string ShortTypeName(const char* mangled);

}  // namespace engine
