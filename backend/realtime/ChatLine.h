#pragma once

#include <string>

namespace backend {

// Whether a chat line may be sent to others: not blank, without control characters, and at most `longest` UTF-16 units.
bool IsValidChatLine(const std::string& text, size_t longest);

}  // namespace backend
