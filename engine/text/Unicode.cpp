/*
 * Decodes and encodes UTF-8 one character at a time, and wraps PCRE2 for regular expressions. The
 * functions that read UTF-8 share one pattern: decode the next character, use its code, move past
 * its bytes. An invalid byte is decoded as one byte with code 0, so such a loop advances in each
 * round and ends. The regular expressions use the same decoder to step over a character after an
 * empty match.
 */
#include "engine/text/Unicode.h"

// Must come before pcre2.h, which uses it to choose the functions for 8-bit characters.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <locale.h>
#include <pcre2.h>
#include <wctype.h>

#include <stdexcept>

#include "engine/base/Format.h"

namespace engine {

namespace {

struct Character {
  size_t length = 1;  // in bytes
  char32_t code = 0;  // 0 for an invalid byte
};

// Past the end, `byte` gives 0, which does not continue a character, so one that is cut off is
// invalid. Empty text gives length 1, which Regex::FindAll relies on to end its loop.
Character FirstOf(std::string_view text) {
  const auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  const unsigned lead = byte(0);
  if (lead < 0x80) return {1, lead};
  const size_t length = lead >= 0xf0 ? 4 : lead >= 0xe0 ? 3 : 2;
  // Keeps the lead byte's share of the code. For "é", C3 A9, that is 3, and 3 << 6 | 0x29 is 0xE9.
  char32_t code = lead & (0x7f >> length);
  for (size_t i = 1; i < length; ++i) {
    if ((byte(i) & 0xc0) != 0x80) return {};
    code = code << 6 | (byte(i) & 0x3f);
  }
  // The smallest code for each length. C0 80 would give 0 in two bytes and is rejected, as 0 fits
  // in one.
  constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool isSurrogate = code >= 0xd800 && code < 0xe000;
  if (lead < 0xc0 || code < smallest[length] || code > 0x10ffff || isSurrogate) return {};
  return {length, code};
}

void Append(std::string& text, char32_t code) {
  const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((code >> shift) & 0x3f)); };
  if (code < 0x80) {
    text += static_cast<char>(code);
  } else if (code < 0x800) {
    text += static_cast<char>(0xc0 | code >> 6);
    tail(0);
  } else if (code < 0x10000) {
    text += static_cast<char>(0xe0 | code >> 12);
    tail(6);
    tail(0);
  } else {
    text += static_cast<char>(0xf0 | code >> 18);
    tail(12);
    tail(6);
    tail(0);
  }
}

std::string WithCase(std::string_view utf8, wint_t (*convert)(wint_t, locale_t)) {
  // Uses a locale that knows every script, because the player's own may not.
  static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::string converted;
  converted.reserve(utf8.size());
  while (!utf8.empty()) {
    const Character first = FirstOf(utf8);
    // Invalid bytes and zero bytes are copied. So is the whole text if the locale could not be
    // created.
    if (first.code == 0 || !locale) {
      converted.append(utf8, 0, first.length);
    } else {
      Append(converted, convert(first.code, locale));
    }
    utf8.remove_prefix(first.length);
  }
  return converted;
}

size_t Utf16Units(const Character& character) {
  return character.code >= 0x10000 ? 2 : 1;
}

}  // namespace

std::string ToUpper(std::string_view utf8) {
  return WithCase(utf8, towupper_l);
}

std::string ToLower(std::string_view utf8) {
  return WithCase(utf8, towlower_l);
}

size_t CountUtf16(std::string_view utf8) {
  size_t units = 0;
  while (!utf8.empty()) {
    const Character first = FirstOf(utf8);
    units += Utf16Units(first);
    utf8.remove_prefix(first.length);
  }
  return units;
}

std::string_view CutUtf16(std::string_view utf8, size_t maxUnits) {
  size_t end = 0;
  for (size_t units = 0; end < utf8.size();) {
    const Character next = FirstOf(utf8.substr(end));
    units += Utf16Units(next);
    // A character is not split: with one unit left, a character of two units ends the prefix.
    if (units > maxUnits) break;
    end += next.length;
  }
  return utf8.substr(0, end);
}

std::u32string ToCharacters(std::string_view utf8) {
  constexpr char32_t kReplacementCharacter = 0xfffd;
  std::u32string characters;
  characters.reserve(utf8.size());
  while (!utf8.empty()) {
    const Character first = FirstOf(utf8);
    // Code 0 may also be a real zero byte, which is kept.
    characters += first.code == 0 && utf8[0] != 0 ? kReplacementCharacter : first.code;
    utf8.remove_prefix(first.length);
  }
  return characters;
}

std::string ToUtf8(std::u32string_view characters) {
  std::string utf8;
  for (const char32_t character : characters) Append(utf8, character);
  return utf8;
}

struct Regex::CompiledPattern {
  pcre2_code* code;
  ~CompiledPattern() { pcre2_code_free(code); }

  // Searches from `start` but passes the whole text, so that lookbehind sees what comes before.
  // Groups are appended, so `match` must come in empty.
  bool FindFrom(size_t start, std::string_view text, Match& match) const {
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> data(
        pcre2_match_data_create_from_pattern(code, nullptr), &pcre2_match_data_free);
    const auto* const subject = reinterpret_cast<PCRE2_SPTR>(text.data());
    if (pcre2_match(code, subject, text.size(), start, 0, data.get(), nullptr) < 0) return false;
    // The position of the whole match, then of each group, as pairs of start and end.
    const size_t* const ends = pcre2_get_ovector_pointer(data.get());
    match.position = ends[0];
    match.text = text.substr(ends[0], ends[1] - ends[0]);
    for (size_t i = 1; i < pcre2_get_ovector_count(data.get()); ++i) {
      // A group that took no part becomes an empty text, so that later groups keep their numbers.
      const bool tookPart = ends[2 * i] != PCRE2_UNSET;
      match.groups.emplace_back(tookPart ? text.substr(ends[2 * i], ends[2 * i + 1] - ends[2 * i]) : "");
    }
    return true;
  }
};

Regex::Regex(std::string_view expression, bool ignoresCase) {
  int error = 0;
  size_t position = 0;
  // Invalid UTF-8 in a searched text does not make the match fail with an error.
  const uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | (ignoresCase ? PCRE2_CASELESS : 0);
  pcre2_code* const code = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(), options,
                                         &error, &position, nullptr);
  if (!code) {
    char message[256];
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(message), sizeof message);
    throw std::invalid_argument(Format("\"{0}\" at {1}: {2}", expression, position, message));
  }
  _compiled.reset(new CompiledPattern{code});
  pcre2_jit_compile(code, PCRE2_JIT_COMPLETE);  // optional: without it, matching is slower
}

// Defined here because CompiledPattern must be complete to be destroyed.
Regex::~Regex() = default;
Regex::Regex(Regex&&) noexcept = default;

bool Regex::Matches(std::string_view text) const {
  Match match;
  return _compiled->FindFrom(0, text, match);
}

std::vector<Regex::Match> Regex::FindAll(std::string_view text) const {
  std::vector<Match> matches;
  size_t start = 0;
  // `start` may equal the size, so that an empty match at the end is found: "x*" has three matches
  // in "ab".
  for (Match match; start <= text.size() && _compiled->FindFrom(start, text, match); match = {}) {
    start = match.position + match.text.size();
    // Step over one character, because an empty match would otherwise be found again.
    if (match.text.empty()) start += FirstOf(text.substr(start)).length;
    matches.push_back(std::move(match));
  }
  return matches;
}

std::string Regex::Replace(std::string_view text, std::string_view replacement) const {
  std::string replaced;
  size_t end = 0;
  for (const Match& match : FindAll(text)) {
    replaced.append(text, end, match.position - end);
    end = match.position + match.text.size();
    for (size_t i = 0; i < replacement.size(); ++i) {
      // 0 means no group. With two groups, "$3" is out of range and is copied as it stands. A
      // character below '0' wraps to a huge number and is out of range too.
      const size_t group = replacement[i] == '$' && i + 1 < replacement.size() ? replacement[i + 1] - '0' : 0;
      if (group >= 1 && group <= match.groups.size()) {
        replaced += match.groups[group - 1];
        ++i;
      } else {
        replaced += replacement[i];
      }
    }
  }
  return replaced.append(text, end);
}

}  // namespace engine
