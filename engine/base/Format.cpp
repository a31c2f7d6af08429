#include "engine/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace engine {

namespace {

std::string ShortestText(auto number) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  char buffer[64];
  // Uses plain digits for common magnitudes, and an exponent for very large or very small numbers.
  const double size = std::fabs(static_cast<double>(number));
  const bool isPlain = size == 0 || (size >= 1e-5 && size < (sizeof(number) == 4 ? 1e7 : 1e15));
  const auto end = isPlain ? std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed)
                           : std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::scientific);
  std::string text(buffer, end.ptr);
  if (!isPlain) std::ranges::replace(text, 'e', 'E');
  return text == "-0" ? "0" : text;
}

// A decimal number with a fixed number of fraction digits.
struct Digits {
  bool isNegative = false;
  std::string whole, fraction;
};

// Rounds halves away from zero, based on the decimal representation: with two digits, 0.125 becomes 0.13, and 1.005f
// becomes 1.01.
Digits Round(const FormatArg& arg, int fractionDigits, int powerOfTen = 0) {
  std::string text;
  if (arg.kind == FormatArg::Kind::Unsigned) {
    text = std::to_string(static_cast<uint64_t>(arg.integer));
  } else if (arg.kind == FormatArg::Kind::Integer || arg.kind == FormatArg::Kind::Enum) {
    text = std::to_string(arg.integer);
  } else {
    char buffer[400];
    const auto end =
        arg.kind == FormatArg::Kind::Single
            ? std::to_chars(buffer, buffer + sizeof buffer, static_cast<float>(arg.number), std::chars_format::fixed)
            : std::to_chars(buffer, buffer + sizeof buffer, arg.number, std::chars_format::fixed);
    text.assign(buffer, end.ptr);
  }
  Digits digits;
  if (text.starts_with('-')) {
    digits.isNegative = true;
    text.erase(0, 1);
  }
  size_t point = text.find('.');
  std::string all = text;
  if (point == std::string::npos) {
    point = text.size();
  } else {
    all.erase(point, 1);
  }
  point += powerOfTen;
  const size_t wanted = point + fractionDigits;
  if (all.size() > wanted) {
    const bool isUp = all[wanted] >= '5';
    all.resize(wanted);
    if (isUp) {
      size_t i = all.size();
      while (i > 0 && all[i - 1] == '9') all[--i] = '0';
      if (i > 0) {
        ++all[i - 1];
      } else {
        all.insert(all.begin(), '1');
        ++point;
      }
    }
  } else {
    all.append(wanted - all.size(), '0');
  }
  digits.whole = all.substr(0, point);
  digits.fraction = all.substr(point);
  const size_t firstDigit = digits.whole.find_first_not_of('0');
  digits.whole.erase(0, firstDigit == std::string::npos ? digits.whole.size() : firstDigit);
  if (digits.whole.empty() && digits.fraction.find_first_not_of('0') == std::string::npos) digits.isNegative = false;
  return digits;
}

std::string Grouped(std::string whole) {
  for (size_t i = whole.size(); i > 3;) whole.insert(i -= 3, 1, ',');
  return whole;
}

std::string Joined(const Digits& digits, bool isGrouped) {
  std::string text = digits.isNegative ? "-" : "";
  const std::string whole = digits.whole.empty() ? "0" : digits.whole;
  text += isGrouped ? Grouped(whole) : whole;
  if (!digits.fraction.empty()) text += "." + digits.fraction;
  return text;
}

bool IsWhole(const FormatArg& arg) {
  return arg.kind == FormatArg::Kind::Integer || arg.kind == FormatArg::Kind::Unsigned ||
         arg.kind == FormatArg::Kind::Enum;
}

// Applies a standard format, which is a letter with up to two digits: "F1", "D4", "X2", "N0", "P", "R" or "G". Returns
// nothing for any other format.
std::optional<std::string> Standard(const FormatArg& arg, std::string_view form) {
  const char letter = static_cast<char>(form[0] & ~0x20);
  if (form.size() > 3 || letter < 'A' || letter > 'Z') return std::nullopt;
  int precision = -1;
  if (form.size() > 1) {
    const auto end = std::from_chars(form.data() + 1, form.data() + form.size(), precision);
    if (end.ptr != form.data() + form.size()) return std::nullopt;
  }
  switch (letter) {
    case 'F':
      return Joined(Round(arg, precision < 0 ? 2 : precision), false);
    case 'N':
      return Joined(Round(arg, precision < 0 ? 2 : precision), true);
    case 'P':
      return Joined(Round(arg, precision < 0 ? 2 : precision, 2), true) + " %";
    case 'G':
    case 'R':
      return IsWhole(arg) ? std::to_string(arg.integer) : ShortestText(arg.number);
    case 'D': {
      if (!IsWhole(arg)) return std::nullopt;
      Digits digits = Round(arg, 0);
      if (digits.whole.empty()) digits.whole = "0";
      if (const int missing = precision - static_cast<int>(digits.whole.size()); missing > 0) {
        digits.whole.insert(0, missing, '0');
      }
      return (digits.isNegative ? "-" : "") + digits.whole;
    }
    case 'X': {
      if (!IsWhole(arg)) return std::nullopt;
      // A negative hexadecimal number has 32 bits if it fits into an int, and otherwise 64.
      const uint64_t bits = arg.integer < 0 && arg.integer >= INT32_MIN ? static_cast<uint32_t>(arg.integer)
                                                                        : static_cast<uint64_t>(arg.integer);
      char buffer[20];
      std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, bits, 16).ptr);
      if (form[0] == 'X') std::ranges::transform(text, text.begin(), [](char c) { return c >= 'a' ? c - 32 : c; });
      if (const int missing = precision - static_cast<int>(text.size()); missing > 0) text.insert(0, missing, '0');
      return text;
    }
    default:
      return std::nullopt;
  }
}

// Applies a custom format with required and optional digits and plain text, such as "000", "0.0", "0.##", "#,0", "#%"
// or "0.00 s".
std::string Custom(const FormatArg& arg, std::string_view form) {
  if (const size_t semicolon = form.find(';'); semicolon != std::string_view::npos) form = form.substr(0, semicolon);
  const size_t first = form.find_first_of("0#");
  if (first == std::string_view::npos) return std::string(form);
  const size_t last = form.find_last_of("0#");
  const std::string_view digitsForm = form.substr(first, last + 1 - first);
  const size_t point = digitsForm.find('.');
  const std::string_view integerForm = digitsForm.substr(0, point);
  const std::string_view fractionForm =
      point == std::string_view::npos ? std::string_view() : digitsForm.substr(point + 1);

  const bool isPercent = form.find('%') != std::string_view::npos;
  Digits digits = Round(arg, static_cast<int>(fractionForm.size()), isPercent ? 2 : 0);
  // Removes trailing zeros of optional digits.
  const size_t minDigits = fractionForm.rfind('0') == std::string_view::npos ? 0 : fractionForm.rfind('0') + 1;
  while (digits.fraction.size() > minDigits && digits.fraction.back() == '0') digits.fraction.pop_back();
  const size_t firstZero = integerForm.find('0');
  if (firstZero != std::string_view::npos) {
    const size_t minimum =
        std::ranges::count_if(integerForm.substr(firstZero), [](char c) { return c == '0' || c == '#'; });
    if (digits.whole.size() < minimum) digits.whole.insert(0, minimum - digits.whole.size(), '0');
  }
  if (integerForm.find(',') != std::string_view::npos) digits.whole = Grouped(digits.whole);

  std::string text = digits.isNegative ? "-" : "";
  text += form.substr(0, first);
  text += digits.whole;
  if (!digits.fraction.empty()) text += "." + digits.fraction;
  // With "0.", there are no fraction digits, so the point is omitted.
  std::string_view rest = form.substr(last + 1);
  if (point == std::string_view::npos && rest.starts_with('.')) rest.remove_prefix(1);
  text += rest;
  return text;
}

std::string Plain(const FormatArg& arg) {
  switch (arg.kind) {
    case FormatArg::Kind::Bool:
      return arg.integer ? "True" : "False";
    case FormatArg::Kind::Integer:
      return std::to_string(arg.integer);
    case FormatArg::Kind::Unsigned:
      return std::to_string(static_cast<uint64_t>(arg.integer));
    case FormatArg::Kind::Single:
      return ShortestText(static_cast<float>(arg.number));
    case FormatArg::Kind::Double:
      return ShortestText(arg.number);
    default:
      return arg.Text();
  }
}

std::string FormatValue(const FormatArg& arg, std::string_view form) {
  const bool isNumber = IsWhole(arg) || arg.kind == FormatArg::Kind::Single || arg.kind == FormatArg::Kind::Double;
  if (form.empty() || !isNumber) return Plain(arg);
  if (auto text = Standard(arg, form)) return *text;
  return arg.kind == FormatArg::Kind::Enum ? Plain(arg) : Custom(arg, form);
}

size_t LengthInCharacters(std::string_view utf8) {
  return std::ranges::count_if(utf8, [](char c) { return (c & 0xC0) != 0x80; });
}

// Appends the value for the content of "{...}". Returns false if it is invalid.
bool AppendPlaceholder(std::string& text, std::string_view hole, std::span<const FormatArg> args) {
  size_t index = 0;
  const char* const end = hole.data() + hole.size();
  auto read = std::from_chars(hole.data(), end, index);
  if (read.ec != std::errc() || index >= args.size()) return false;
  const char* at = read.ptr;
  const auto skipBlanks = [&] {
    while (at != end && *at == ' ') ++at;
  };
  skipBlanks();
  int width = 0;
  if (at != end && *at == ',') {
    ++at;
    skipBlanks();
    read = std::from_chars(at, end, width);
    if (read.ec != std::errc() || std::abs(width) > 1000) return false;
    at = read.ptr;
    skipBlanks();
  }
  std::string_view form;
  if (at != end) {
    if (*at != ':') return false;
    form = std::string_view(at + 1, end);
  }
  std::string value = FormatValue(args[index], form);
  const size_t length = LengthInCharacters(value);
  const size_t missing = static_cast<size_t>(std::abs(width)) > length ? std::abs(width) - length : 0;
  if (width > 0) text.append(missing, ' ');
  text += value;
  if (width < 0) text.append(missing, ' ');
  return true;
}

}  // namespace

FormatArg::FormatArg(const char* value) : FormatArg(std::string_view(value ? value : "")) {}
FormatArg::FormatArg(const std::string& value) : FormatArg(std::string_view(value)) {}
FormatArg::FormatArg(std::string_view value)
    : kind(Kind::Text), integer(static_cast<int64_t>(value.size())), _pointer(value.data()) {}

std::string FormatArg::Text() const {
  if (kind == Kind::Character) return std::string(1, static_cast<char>(integer));
  if (kind == Kind::Enum)
    return _pointer ? static_cast<const EnumInfo*>(_pointer)->TextOf(integer) : std::to_string(integer);
  if (!_pointer) return {};
  return kind == Kind::Object ? _textOf(_pointer) : std::string(static_cast<const char*>(_pointer), integer);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args) {
  std::string text;
  // Reserves memory only for a long pattern, because a short text fits into the string object itself.
  if (pattern.size() > text.capacity()) text.reserve(pattern.size() + 16 * args.size());
  size_t i = 0;
  while (i < pattern.size()) {
    const size_t brace = std::min(pattern.find_first_of("{}", i), pattern.size());
    text += pattern.substr(i, brace - i);
    i = brace;
    if (i == pattern.size()) break;
    if (i + 1 < pattern.size() && pattern[i + 1] == pattern[i]) {
      text += pattern[i];
      i += 2;
      continue;
    }
    const size_t close = pattern[i] == '{' ? pattern.find('}', i) : std::string_view::npos;
    if (close != std::string_view::npos && AppendPlaceholder(text, pattern.substr(i + 1, close - i - 1), args)) {
      i = close + 1;
    } else {
      text += pattern[i++];
    }
  }
  return text;
}

}  // namespace engine
