#pragma once

#include <string>

namespace backend {

// Whether others may be shown what a player wrote: not blank, no control characters, and no longer than that many
// UTF-16 units.
bool IsValidChatLine(const std::string& text, size_t longest);

}  // namespace backend
