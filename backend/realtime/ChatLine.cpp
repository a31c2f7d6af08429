#include "backend/realtime/ChatLine.h"

#include "engine/text/Unicode.h"

using namespace engine;

namespace backend {

bool IsValidChatLine(const std::string& text, size_t maxLength) {
  static const Regex kWritten(R"([^\s\p{Z}])"), kControl(R"(\p{Cc})");
  return text.size() <= 4 * maxLength && CountUtf16(text) <= maxLength && kWritten.Matches(text) &&
         !kControl.Matches(text);
}

}  // namespace backend
