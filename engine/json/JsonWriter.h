#pragma once

#include "engine/json/Json.h"

namespace engine {

// Writes a document piece by piece and knows where commas, line breaks and escapes belong.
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
  // What JSON cannot hold (an endless number, or none) becomes null.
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
  bool _isFirst = true;  // nothing stands yet in the innermost brackets
  bool _isAfterKey = false;
};

}  // namespace engine
