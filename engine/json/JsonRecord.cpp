// Converts described records from and to JSON. It only uses TypeInfo, so that records need no code of their own.

#include <cmath>
#include <limits>

#include "engine/base/Format.h"
#include "engine/json/JsonWriter.h"

namespace engine {

namespace {

// The position of a value in the document, for error messages. It is stored on the reader's stack.
struct Place {
  const Place* parent = nullptr;
  std::string_view key;
  size_t index = 0;

  std::string ToString() const {
    if (!parent) return {};
    const std::string before = parent->ToString();
    if (key.empty()) return Format("{0}[{1}]", before, index);
    return before.empty() ? std::string(key) : Format("{0}.{1}", before, key);
  }
};

// Calls `visit` with a zero of the integer type for `kind`.
template <class Visit>
auto WithInteger(TypeKind kind, Visit visit) {
  switch (kind) {
    case TypeKind::Int8:
      return visit(int8_t{});
    case TypeKind::UInt8:
      return visit(uint8_t{});
    case TypeKind::Int16:
      return visit(int16_t{});
    case TypeKind::UInt16:
      return visit(uint16_t{});
    case TypeKind::Int32:
      return visit(int32_t{});
    case TypeKind::UInt32:
      return visit(uint32_t{});
    case TypeKind::Int64:
      return visit(int64_t{});
    default:
      return visit(uint64_t{});
  }
}

class Reader {
 public:
  explicit Reader(const JsonReferenceReader& references) : _references(references) {}

  void Read(const Json& json, const TypeInfo& type, void* value, const Place& place) const {
    if (type.kind == TypeKind::Tree) {
      *static_cast<Json*>(value) = json;
      return;
    }
    if (json.IsNull()) {
      if (type.kind == TypeKind::Optional) type.clear(value);
      return;
    }
    switch (type.kind) {
      case TypeKind::Bool:
        Expect(json.GetKind() == Json::Kind::Bool, "true or false", json, place);
        *static_cast<bool*>(value) = json.Bool();
        break;
      case TypeKind::Float:
        Expect(json.IsNumber(), "a number", json, place);
        *static_cast<float*>(value) = static_cast<float>(json.Number());
        Expect(std::isfinite(*static_cast<float*>(value)), "in range", json, place);
        break;
      case TypeKind::Double:
        Expect(json.IsNumber(), "a number", json, place);
        *static_cast<double*>(value) = json.Number();
        Expect(std::isfinite(json.Number()), "in range", json, place);
        break;
      case TypeKind::String:
        Expect(json.IsText(), "a text", json, place);
        *static_cast<std::string*>(value) = json.Text();
        break;
      case TypeKind::Enum:
        ReadEnum(json, type, value, place);
        break;
      case TypeKind::Text:
        Expect(type.fromText(value, json.IsText() ? json.Text() : NumbersOf(json)), "a value of its kind", json, place);
        break;
      case TypeKind::List:
        ReadList(json, type, value, place);
        break;
      case TypeKind::Map:
        ReadMap(json, type, value, place);
        break;
      case TypeKind::Optional:
        type.clear(value);
        Read(json, type.element(), type.append(value, 0), place);
        break;
      case TypeKind::Record:
        ReadRecord(json, type.classInfo(), value, place);
        break;
      case TypeKind::Reference:
        Expect(_references != nullptr, "readable here", json, place);
        try {
          _references(json, type, value);
        } catch (const JsonError& error) {
          throw JsonError(Format("{0}: {1}", place.ToString(), error.what()));
        }
        break;
      case TypeKind::Tree:
      case TypeKind::Wire:
        Expect(false, "readable here", json, place);
        break;
      default:
        ReadInteger(json, type.kind, value, place);
    }
  }

  void ReadRecord(const Json& json, const ClassInfo& type, void* record, const Place& place) const {
    Expect(json.IsObject(), "an object", json, place);
    // Tries the next field first, because members usually come in the order of declaration.
    const std::span<const FieldInfo> fields = type.Fields();
    size_t next = 0;
    for (const auto& [key, value] : json.Members()) {
      const FieldInfo* const field =
          next < fields.size() && fields[next].name == key ? &fields[next] : type.FindField(key);
      if (!field) continue;
      next = field - fields.data() + 1;
      Read(value, *field->type, field->In(record), {&place, key});
    }
  }

 private:
  static void Expect(bool isMet, std::string_view wanted, const Json& json, const Place& place) {
    if (isMet) return;
    constexpr size_t kMaxLength = 40;
    std::string found = json.Write();
    if (found.size() > kMaxLength) found = found.substr(0, kMaxLength) + "...";
    throw JsonError(Format("{0}: {1} is not {2}", place.parent ? place.ToString() : "document", found, wanted));
  }

  template <class T>
  static bool Store(const Json& json, void* value) {
    // Negative integers can only be read with Int64(), and those above its range only with UInt64().
    if (json.Int64() < 0 ? !std::in_range<T>(json.Int64()) : !std::in_range<T>(json.UInt64())) return false;
    *static_cast<T*>(value) = static_cast<T>(json.Int64() < 0 ? json.Int64() : json.UInt64());
    return true;
  }

  static bool StoreAs(TypeKind kind, const Json& json, void* value) {
    return WithInteger(kind, [&](auto zero) { return Store<decltype(zero)>(json, value); });
  }

  static void ReadInteger(const Json& json, TypeKind kind, void* value, const Place& place) {
    // Also accepts a value such as 17.0, if it is small enough to be exact.
    const bool isWhole =
        json.GetKind() == Json::Kind::Integer ||
        (json.IsNumber() && std::abs(json.Number()) < 0x1p53 && std::trunc(json.Number()) == json.Number());
    Expect(isWhole, "a whole number", json, place);
    Expect(StoreAs(kind, json, value), "in range", json, place);
  }

  static void ReadEnum(const Json& json, const TypeInfo& type, void* value, const Place& place) {
    if (!json.IsText()) return ReadInteger(json, type.underlying, value, place);
    const EnumInfo* const names = type.enumInfo();
    const std::optional<int64_t> named = names ? names->ValueOf(json.Text()) : std::nullopt;
    Expect(named && StoreAs(type.underlying, *named, value), names ? "one of " + names->TypeName() : "a number", json,
           place);
  }

  void ReadList(const Json& json, const TypeInfo& type, void* list, const Place& place) const {
    Expect(json.IsArray(), "a list", json, place);
    type.clear(list);
    const std::vector<Json>& items = json.Items();
    // Create all elements before reading them. A JsonReferenceReader may store the address of a field in an element,
    // and adding further elements would move it.
    for (size_t i = 0; i < items.size(); ++i) Expect(type.append(list, i) != nullptr, "short enough", json, place);
    for (size_t i = 0; i < items.size(); ++i) {
      Read(items[i], type.element(), type.at(list, i), {&place, {}, i});
    }
  }

  void ReadMap(const Json& json, const TypeInfo& type, void* map, const Place& place) const {
    Expect(json.IsObject(), "an object", json, place);
    type.clear(map);
    for (const auto& [key, value] : json.Members()) {
      const Place at{&place, key};
      if (type.key().kind == TypeKind::String) {
        Read(value, type.element(), type.insert(map, &key), at);
      } else {
        alignas(uint64_t) std::byte number[sizeof(uint64_t)] = {};
        Read(KeyOf(key), type.key(), number, at);
        Read(value, type.element(), type.insert(map, number), at);
      }
    }
  }

  // Converts keys that are integers to numbers.
  static Json KeyOf(const std::string& text) {
    const Json key(text);
    if (std::to_string(key.Int64()) == text) return key.Int64();
    if (std::to_string(key.UInt64()) == text) return key.UInt64();
    return key;
  }

  // Returns "1, 2, 3" for [1, 2, 3] and for {"x": 1, "y": 2, "z": 3}.
  static std::string NumbersOf(const Json& json) {
    if (!json.IsArray() && !json.IsObject()) return json.Write();
    std::string text;
    const auto add = [&](const Json& number) {
      text += (text.empty() ? "" : ", ") + (number.IsNumber() ? number.Write() : "?");
    };
    for (const Json& item : json.Items()) add(item);
    for (const std::string_view axis : {"x", "y", "z", "w"}) {
      if (json.Has(axis)) add(json[axis]);
    }
    return text;
  }

  const JsonReferenceReader& _references;
};

void WriteInteger(JsonWriter& writer, TypeKind kind, const void* value) {
  WithInteger(kind, [&](auto zero) { writer.Integer(*static_cast<const decltype(zero)*>(value)); });
}

void Write(JsonWriter& writer, const TypeInfo& type, const void* value);

void WriteMap(JsonWriter& writer, const TypeInfo& type, const void* map) {
  struct Context {
    JsonWriter& writer;
    const TypeInfo& key;
    const TypeInfo& element;
  } context{writer, type.key(), type.element()};
  writer.BeginObject();
  type.each(map, &context, [](void* given, const void* key, const void* element) {
    const Context& to = *static_cast<Context*>(given);
    if (to.key.kind == TypeKind::String) {
      to.writer.Key(*static_cast<const std::string*>(key));
    } else {
      WithInteger(to.key.kind == TypeKind::Enum ? to.key.underlying : to.key.kind,
                  [&](auto zero) { to.writer.Key(std::to_string(*static_cast<const decltype(zero)*>(key))); });
    }
    Write(to.writer, to.element, element);
  });
  writer.EndObject();
}

void Write(JsonWriter& writer, const TypeInfo& type, const void* value) {
  switch (type.kind) {
    case TypeKind::Bool:
      return writer.Bool(*static_cast<const bool*>(value));
    case TypeKind::Float:
      return writer.Number(*static_cast<const float*>(value));
    case TypeKind::Double:
      return writer.Number(*static_cast<const double*>(value));
    case TypeKind::String:
      return writer.Text(*static_cast<const std::string*>(value));
    case TypeKind::Enum:
      return WriteInteger(writer, type.underlying, value);
    case TypeKind::Text:
      return writer.Text(type.toText(value));
    case TypeKind::Tree:
      return writer.Tree(*static_cast<const Json*>(value));
    case TypeKind::List:
      writer.BeginArray();
      for (size_t i = 0; i < type.count(value); ++i) Write(writer, type.element(), type.at(value, i));
      return writer.EndArray();
    case TypeKind::Map:
      return WriteMap(writer, type, value);
    case TypeKind::Optional:
      return type.count(value) ? Write(writer, type.element(), type.at(value, 0)) : writer.Null();
    case TypeKind::Record:
      writer.BeginObject();
      for (const FieldInfo& field : type.classInfo().Fields()) {
        writer.Key(field.name);
        Write(writer, *field.type, field.In(value));
      }
      return writer.EndObject();
    case TypeKind::Reference:
    case TypeKind::Wire:
      throw JsonError("references and keyed tables have no JSON form");
    default:
      return WriteInteger(writer, type.kind, value);
  }
}

}  // namespace

void ReadJson(const Json& json, const ClassInfo& type, void* record, const JsonReferenceReader& references) {
  if (!json.IsNull()) Reader(references).ReadRecord(json, type, record, {});
}

void ReadJson(const Json& json, const TypeInfo& type, void* value, const JsonReferenceReader& references) {
  Reader(references).Read(json, type, value, {});
}

std::string WriteJson(const TypeInfo& type, const void* value, JsonStyle style) {
  JsonWriter writer(style);
  Write(writer, type, value);
  return writer.Take();
}

}  // namespace engine
