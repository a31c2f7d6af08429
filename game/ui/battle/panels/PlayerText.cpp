#include "game/ui/battle/panels/PlayerText.h"

#include <algorithm>

#include "engine/text/Unicode.h"
#include "game/core/services/BadWordFilter.h"

std::string PlayerText::Line(std::string_view text, size_t maxLength) {
  std::string line(engine::CutUtf16(text, maxLength));
  std::ranges::replace_if(
      line, [](unsigned char byte) { return byte < ' '; }, ' ');
  return line;
}

std::string PlayerText::Name(const std::string& name) {
  return BadWordFilter::Check(Line(name, kMaxNameLength), true);
}
