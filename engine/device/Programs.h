#pragma once

#include <string>
#include <vector>

namespace engine {

// Converts arguments to the form that system calls need, with a null pointer at the end.
std::vector<char*> ToArgv(std::vector<std::string>& arguments);
// Whether the search path contains a program with this name.
bool HasProgram(const std::string& name);
// Starts another program without waiting for it. The arguments are not interpreted by a shell. Returns false if there
// is no such program.
bool StartProgram(std::vector<std::string> arguments);
// Replaces this process with a new one of the same program. Only returns if that fails.
void RestartProgram(std::vector<std::string> arguments);

}  // namespace engine
