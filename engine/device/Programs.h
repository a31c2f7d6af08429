#pragma once

#include <string>
#include <vector>

namespace engine {

// The arguments as the system's calls take them, with a null pointer at the end.
std::vector<char*> ToArgv(std::vector<std::string>& arguments);
// Whether the search path holds a program of this name.
bool HasProgram(const std::string& name);
// Starts another program and does not wait for it. No shell reads the arguments. False when there is no such program.
bool StartProgram(std::vector<std::string> arguments);
// Goes on as this program, started anew. Returns only when that fails.
void RestartProgram(std::vector<std::string> arguments);

}  // namespace engine
