/*
 * Builds JSON text in one growing string. Keys and values first pass through BeforeValue, which
 * decides from two flags and the depth whether a comma or a line break is due, while Open and
 * Close keep the depth and the first-item flag in step with the brackets. Tree replays a parsed
 * document through the same calls. A key must come directly before its value, and each Begin needs
 * its End.
 */
#include "engine/json/JsonWriter.h"

#include <charconv>
#include <cmath>

namespace engine {

namespace {

// The shortest text that is read as the same value. It always has a fraction or exponent, so that it is not read as an
// integer.
template <class T>
std::string_view ShortestText(T value, std::span<char, 40> buffer) {
  // The shortest form of a double has at most 24 characters, so 40 leave room for the two that may
  // follow.
  char* end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value).ptr;
  std::string_view text(buffer.data(), end);
  // 3.0f is converted to "3" and becomes "3.0", while "1e+20" stays as it is.
  if (text.find_first_of(".e") == std::string_view::npos) {
    *end++ = '.';
    *end++ = '0';
    text = {buffer.data(), end};
  }
  return text;
}

}  // namespace

void JsonWriter::Number(float value) {
  std::array<char, 40> buffer;
  Literal(std::isfinite(value) ? ShortestText(value, buffer) : "null");
}

void JsonWriter::Number(double value) {
  std::array<char, 40> buffer;
  Literal(std::isfinite(value) ? ShortestText(value, buffer) : "null");
}

void JsonWriter::Text(std::string_view text) {
  BeforeValue();
  Quote(text);
}

void JsonWriter::Key(std::string_view key) {
  BeforeValue();
  Quote(key);
  _text += _isPretty ? ": " : ":";
  _isAfterKey = true;
}

void JsonWriter::Tree(const Json& tree) {
  switch (tree.GetKind()) {
    case Json::Kind::Null:
      return Null();
    case Json::Kind::Bool:
      return Bool(tree.Bool());
    case Json::Kind::Integer:
      return tree.Int64() < 0 ? Integer(tree.Int64()) : Integer(tree.UInt64());
    case Json::Kind::Number:
      return Number(tree.Number());
    case Json::Kind::Text:
      return Text(tree.Text());
    case Json::Kind::Array:
      BeginArray();
      for (const Json& item : tree.Items()) Tree(item);
      return EndArray();
    case Json::Kind::Object:
      BeginObject();
      for (const auto& [key, value] : tree.Members()) {
        Key(key);
        Tree(value);
      }
      return EndObject();
  }
}

void JsonWriter::Open(char bracket) {
  BeforeValue();
  _text += bracket;
  ++_depth;
  _isFirst = true;
}

void JsonWriter::Close(char bracket) {
  --_depth;
  // Empty brackets stay together, as "[]". The depth is lowered first, so that the closing bracket
  // is indented like the line that opened it.
  if (!_isFirst) BreakLine();
  _text += bracket;
  // The closed value is now an item of the outer brackets, so the next item there needs a comma.
  _isFirst = false;
}

void JsonWriter::Literal(std::string_view text) {
  BeforeValue();
  _text += text;
}

void JsonWriter::BeforeValue() {
  // The key has already taken the comma and the line break for its value.
  if (std::exchange(_isAfterKey, false)) return;
  if (!std::exchange(_isFirst, false)) _text += ',';
  if (_depth > 0) BreakLine();
}

void JsonWriter::BreakLine() {
  if (!_isPretty) return;
  _text += '\n';
  _text.append(2 * _depth, ' ');
}

void JsonWriter::Quote(std::string_view text) {
  _text += '"';
  size_t written = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const unsigned char c = text[i];
    if (c >= 0x20 && c != '"' && c != '\\') continue;
    // Copies the run of plain characters since the last escape in one go. Bytes from 0x80 up count
    // as plain, so UTF-8 passes unchanged.
    _text.append(text, written, i - written);
    written = i + 1;
    _text += '\\';
    switch (c) {
      case '\n':
        _text += 'n';
        break;
      case '\r':
        _text += 'r';
        break;
      case '\t':
        _text += 't';
        break;
      case '"':
      case '\\':
        _text += static_cast<char>(c);
        break;
      default:
        _text += "u00";
        _text += "01"[c >> 4];
        _text += "0123456789abcdef"[c & 15];
    }
  }
  _text.append(text, written);
  _text += '"';
}

}  // namespace engine
