#include "engine/json/Json.h"

#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/json/JsonWriter.h"

namespace engine {

namespace {

constexpr size_t kMaxDepth = 128;

// Builds the tree from the parser's events. Finished values are kept on a stack until their array or object ends.
class TreeBuilder {
 public:
  static constexpr size_t max_object_size = SIZE_MAX;
  static constexpr size_t max_array_size = SIZE_MAX;
  static constexpr size_t max_key_size = SIZE_MAX;
  static constexpr size_t max_string_size = SIZE_MAX;
  using Error = boost::system::error_code;
  using View = boost::json::string_view;

  Json Take() { return std::move(_values.front()); }

  bool on_document_begin(Error&) { return true; }
  bool on_document_end(Error&) { return true; }
  bool on_array_begin(Error&) { return true; }
  bool on_array_end(size_t count, Error&) {
    std::vector<Json> items(std::make_move_iterator(_values.end() - count), std::make_move_iterator(_values.end()));
    _values.resize(_values.size() - count);
    _values.push_back(Json::Array(std::move(items)));
    return true;
  }
  bool on_object_begin(Error&) { return true; }
  bool on_object_end(size_t count, Error&) {
    std::vector<Json::Member> members;
    members.reserve(count);
    for (size_t i = 0; i < count; ++i) {
      members.push_back({std::move(_keys[_keys.size() - count + i]), std::move(_values[_values.size() - count + i])});
    }
    _keys.resize(_keys.size() - count);
    _values.resize(_values.size() - count);
    _values.push_back(Json::Object(std::move(members)));
    return true;
  }
  bool on_string_part(View part, size_t, Error&) {
    _part += part;
    return true;
  }
  bool on_string(View rest, size_t, Error&) {
    _values.emplace_back(Whole(rest));
    return true;
  }
  bool on_key_part(View part, size_t, Error&) {
    _part += part;
    return true;
  }
  bool on_key(View rest, size_t, Error&) {
    _keys.push_back(Whole(rest));
    return true;
  }
  bool on_number_part(View, Error&) { return true; }
  bool on_int64(int64_t value, View, Error&) { return Add(value); }
  bool on_uint64(uint64_t value, View, Error&) { return Add(value); }
  bool on_double(double value, View text, Error&) {
    // Parses the text again, because the parser's result is sometimes wrong in the last bit. That result is kept if the
    // number is out of range.
    std::from_chars(text.data(), text.data() + text.size(), value);
    return Add(value);
  }
  bool on_bool(bool value, Error&) { return Add(value); }
  bool on_null(Error&) { return Add({}); }
  bool on_comment_part(View, Error&) { return true; }
  bool on_comment(View, Error&) { return true; }

 private:
  bool Add(Json value) {
    _values.push_back(std::move(value));
    return true;
  }
  std::string Whole(View rest) {
    std::string text = std::move(_part);
    _part.clear();
    text += rest;
    return text;
  }

  std::vector<Json> _values;
  std::vector<std::string> _keys;
  std::string _part;  // the start of a string that the parser delivers in parts
};

Json ParseWith(boost::json::parse_options options, std::string_view text) {
  options.max_depth = kMaxDepth;
  // Accepts invalid UTF-8, because servers may send names that were cut in the middle of a character, and the game
  // stores them in its own files.
  options.allow_invalid_utf8 = true;
  boost::json::basic_parser<TreeBuilder> parser(options);
  boost::system::error_code error;
  // If a comment is not closed, the parser returns a position after the end.
  const size_t read = std::min(parser.write_some(false, text.data(), text.size(), error), text.size());
  if (!error && read < text.size()) error = boost::json::error::extra_data;
  if (error) {
    const auto line = 1 + std::count(text.begin(), text.begin() + read, '\n');
    throw JsonError(Format("line {0}: {1}", line, error.message()));
  }
  return parser.handler().Take();
}

// The nearest value of T, without the fraction.
template <class T>
T Truncated(double number) {
  constexpr double end = std::is_signed_v<T> ? 0x1p63 : 0x1p64;
  if (std::isnan(number)) return 0;
  if (number >= end) return std::numeric_limits<T>::max();
  if (number <= static_cast<double>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  return static_cast<T>(number);
}

const Json kNull{};

// The actual type of an object's members. A long list creates an index when it is first searched.
struct MemberList : std::vector<Json::Member> {
  static constexpr size_t kMinIndexedSize = 64;
  mutable std::unique_ptr<std::unordered_map<std::string, size_t>> lastWithKey;
};

}  // namespace

template <>
const TypeInfo& TypeOf<Json>() {
  static constexpr TypeInfo info = {.kind = TypeKind::Tree, .size = sizeof(Json), .copy = &CopyValue<Json>};
  return info;
}

Json::Json(float value) : _kind(Kind::Number) {
  std::array<char, 32> text;
  const char* const end = std::to_chars(text.data(), text.data() + text.size(), value).ptr;
  _number = value;
  std::from_chars(text.data(), end, _number);
}

Json::Json(const Json& other) : _kind(other._kind), _isHuge(other._isHuge) {
  switch (_kind) {
    case Kind::Text:
      _text = new std::string(*other._text);
      break;
    case Kind::Array:
      _items = new std::vector<Json>(*other._items);
      break;
    case Kind::Object:
      _members = new MemberList{*other._members};
      break;
    default:
      _integer = other._integer;
  }
}

Json& Json::operator=(Json other) noexcept {
  std::swap(_kind, other._kind);
  std::swap(_isHuge, other._isHuge);
  std::swap(_integer, other._integer);
  return *this;
}

void Json::Release() {
  if (_kind == Kind::Text) delete _text;
  if (_kind == Kind::Array) delete _items;
  if (_kind == Kind::Object) delete static_cast<MemberList*>(_members);
}

Json Json::Array(std::vector<Json> items) {
  Json json;
  json._items = new std::vector<Json>(std::move(items));
  json._kind = Kind::Array;
  return json;
}

Json Json::Object() {
  return Object(std::vector<Member>());
}

Json Json::Object(std::vector<Member> members) {
  Json json;
  json._members = new MemberList{std::move(members)};
  json._kind = Kind::Object;
  return json;
}

Json Json::Parse(std::string_view text) {
  return ParseWith({}, text);
}

Json Json::ParseAuthored(std::string_view text) {
  boost::json::parse_options options;
  options.allow_comments = true;
  options.allow_trailing_commas = true;
  return ParseWith(options, text);
}

std::string Json::Write(JsonStyle style) const {
  JsonWriter writer(style);
  writer.Tree(*this);
  return writer.Take();
}

int Json::Int() const {
  return static_cast<int>(std::clamp<int64_t>(Int64(), INT_MIN, INT_MAX));
}

int64_t Json::Int64() const {
  if (_kind == Kind::Integer) return _isHuge ? INT64_MAX : _integer;
  if (_kind == Kind::Number) return Truncated<int64_t>(_number);
  return ParseNumber<int64_t>(Text()).value_or(0);
}

uint64_t Json::UInt64() const {
  if (_kind == Kind::Integer) return _isHuge || _integer > 0 ? static_cast<uint64_t>(_integer) : 0;
  if (_kind == Kind::Number) return Truncated<uint64_t>(_number);
  return ParseNumber<uint64_t>(Text()).value_or(0);
}

double Json::Number() const {
  if (_kind == Kind::Number) return _number;
  if (_kind != Kind::Integer) return 0;
  return _isHuge ? static_cast<double>(static_cast<uint64_t>(_integer)) : static_cast<double>(_integer);
}

const std::string& Json::Text() const& {
  static const std::string none;
  return _kind == Kind::Text ? *_text : none;
}

const std::vector<Json::Member>& Json::Members() const& {
  static const std::vector<Member> none;
  return _kind == Kind::Object ? *_members : none;
}

const std::vector<Json>& Json::Items() const& {
  static const std::vector<Json> none;
  return _kind == Kind::Array ? *_items : none;
}

std::string Json::Text() && {
  return _kind == Kind::Text ? std::move(*_text) : std::string();
}
std::vector<Json::Member> Json::Members() && {
  return _kind == Kind::Object ? std::move(*_members) : std::vector<Member>();
}
std::vector<Json> Json::Items() && {
  return _kind == Kind::Array ? std::move(*_items) : std::vector<Json>();
}
// Moves a part out of its tree. Only called on temporary trees.
Json Json::Take(const Json& part) {
  return &part == &kNull ? Json() : std::move(const_cast<Json&>(part));
}

size_t Json::Size() const {
  return IsObject() ? Members().size() : Items().size();
}

const Json& Json::Item(size_t index) const {
  return index < Items().size() ? Items()[index] : kNull;
}

const Json* Json::Find(std::string_view key) const {
  const std::vector<Member>& members = Members();
  if (members.size() >= MemberList::kMinIndexedSize) {
    auto& index = static_cast<const MemberList&>(members).lastWithKey;
    if (!index) {
      index = std::make_unique<std::unordered_map<std::string, size_t>>();
      for (size_t i = 0; i < members.size(); ++i) (*index)[members[i].key] = i;
    }
    const auto found = index->find(std::string(key));
    return found != index->end() ? &members[found->second].value : nullptr;
  }
  const auto found = std::find_if(members.rbegin(), members.rend(), [&](const Member& m) { return m.key == key; });
  return found != members.rend() ? &found->value : nullptr;
}

const Json& Json::operator[](std::string_view key) const& {
  const Json* const found = Find(key);
  return found ? *found : kNull;
}

bool Json::Has(std::string_view key) const {
  return Find(key) != nullptr;
}

void Json::Add(Json item) {
  if (!IsArray()) *this = Array();
  _items->push_back(std::move(item));
}

void Json::Set(std::string_view key, Json value) {
  if (!IsObject()) *this = Object();
  if (const Json* const found = Find(key)) {
    *const_cast<Json*>(found) = std::move(value);
  } else {
    if (const auto& index = static_cast<MemberList*>(_members)->lastWithKey) index->emplace(key, _members->size());
    _members->push_back({std::string(key), std::move(value)});
  }
}

void Json::Remove(std::string_view key) {
  if (!IsObject()) return;
  std::erase_if(*_members, [&](const Member& member) { return member.key == key; });
  static_cast<MemberList*>(_members)->lastWithKey = nullptr;
}

}  // namespace engine
