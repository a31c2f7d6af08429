#include "backend/realtime/ChatLine.h"

#include "engine/text/Unicode.h"

using namespace engine;

namespace backend {

bool IsValidChatLine(const std::string& text, size_t longest) {
  static const Regex kWritten(R"([^\s\p{Z}])"), kControl(R"(\p{Cc})");
  return text.size() <= 4 * longest && CountUtf16(text) <= longest && kWritten.Matches(text) && !kControl.Matches(text);
}

}  // namespace backend
