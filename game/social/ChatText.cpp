/*
 * Checks a chat line before it is sent and shortens it in place if it exceeds the limit.
 */
#include "game/social/ChatText.h"

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "game/core/utils/UtilsText.h"

using namespace engine;

bool PrepareChatText(std::string& text, const ChatLimit& limit, const char* caller) {
  if (!Utils::DoesStringContainAnyCharacterExceptOfSpaces(text)) {
    Log::Error("[{0}] Text is null or empty or contains only spaces. text={1}.", caller, text);
    return false;
  }
  const size_t length = CountUtf16(text);
  if (length > limit.length) {
    Log::Error("[{0}] Text is too long, it will be truncated. text.Length={1}, {2}={3}", caller, length, limit.name,
               limit.length);
    // Strips the markup first, so that the cut cannot split a tag and tags use up no length.
    text = Utils::Truncate(Utils::StripBBCode(text), limit.length);
  }
  return true;
}
