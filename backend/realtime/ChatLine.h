#pragma once

#include <string>

namespace backend {

// Whether a chat line may be sent to others: not blank, no control characters, and at most `maxLength` UTF-16 units.
bool IsValidChatLine(const std::string& text, size_t maxLength);

}  // namespace backend
