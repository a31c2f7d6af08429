#pragma once

#include "engine/json/Json.h"

namespace engine {

// Writes a document step by step, with correct commas, line breaks and escapes.
class JsonWriter {
 public:
  explicit JsonWriter(JsonStyle style) : _isPretty(style == JsonStyle::Pretty) {}

  void BeginObject() { Open('{'); }
  void EndObject() { Close('}'); }
  void BeginArray() { Open('['); }
  void EndArray() { Close(']'); }
  void Key(std::string_view key);

  void Null() { Literal("null"); }
  void Bool(bool value) { Literal(value ? "true" : "false"); }
  void Integer(std::integral auto value) { Literal(std::to_string(value)); }
  // Values that JSON does not support (infinity and NaN) are written as null.
  void Number(float value);
  void Number(double value);
  void Text(std::string_view text);
  void Tree(const Json& tree);

  std::string Take() { return std::move(_text); }

 private:
  void Open(char bracket);
  void Close(char bracket);
  void Literal(std::string_view text);
  void BeforeValue();
  void BreakLine();
  void Quote(std::string_view text);

  std::string _text;
  int _depth = 0;
  bool _isPretty;
  bool _isFirst = true;  // nothing was written yet in the innermost brackets
  bool _isAfterKey = false;
};

}  // namespace engine
