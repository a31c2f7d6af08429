#pragma once

#include <string>

namespace engine {

// Prints how the program is called, and returns its exit code: 0 if the arguments include --help, otherwise 2, because
// they are wrong.
int ShowUsage(int argc, char** argv, const std::string& usage);

}  // namespace engine
