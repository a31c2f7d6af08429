/*
 * Converts C++ values to and from wire values by walking run-time type descriptions instead of
 * generated code. Read and Write choose a branch by the kind of the type and call themselves for
 * elements, map entries and the content of optionals. Records go through ReadRecord and
 * WriteRecord, which loop over the described fields and call back into Read and Write, passing the
 * settings of each field along. WireType decides which type a value has in the message, and both
 * directions rely on it, so a change there changes the format. Reading fills the target in place,
 * so a WireError can leave it partly filled.
 */
#include "engine/wire/Record.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/json/Json.h"
#include "engine/wire/Bytes.h"

namespace engine {

// Gives each of the four wire classes one static description. Its address serves as the identity
// of the type, which is why the code below compares pointers to TypeInfo.
#define ENGINE_WIRE_TYPE(T)                                                                              \
  template <>                                                                                            \
  const TypeInfo& TypeOf<T>() {                                                                          \
    static constexpr TypeInfo info = {.kind = TypeKind::Wire, .size = sizeof(T), .copy = &CopyValue<T>}; \
    return info;                                                                                         \
  }
ENGINE_WIRE_TYPE(Value)
ENGINE_WIRE_TYPE(Dictionary)
ENGINE_WIRE_TYPE(Table)
ENGINE_WIRE_TYPE(Array)

namespace {

constexpr uint8_t kVectorCode = 255;

// Whether the type is an integer or bool of any width, an enumeration, or a floating-point number.
bool IsNumber(const TypeInfo& type) {
  // Relies on the order of TypeKind: the numeric kinds must stand at its beginning, with Double as
  // the last of them.
  return type.kind <= TypeKind::Double || type.kind == TypeKind::Enum;
}
TypeKind NumberKind(const TypeInfo& type) {
  return type.kind == TypeKind::Enum ? type.underlying : type.kind;
}

// Tells the exact type that a field has in the message. Signed and unsigned integers of one width
// share a wire type, so the sign is restored from the C++ type when reading.
ValueType WireType(const TypeInfo& type) {
  switch (NumberKind(type)) {
    case TypeKind::Bool:
      return ValueType::Bool;
    case TypeKind::Int8:
    case TypeKind::UInt8:
      return ValueType::Byte;
    case TypeKind::Int16:
    case TypeKind::UInt16:
      return ValueType::Int16;
    case TypeKind::Int32:
    case TypeKind::UInt32:
      return ValueType::Int32;
    case TypeKind::Int64:
    case TypeKind::UInt64:
      return ValueType::Int64;
    case TypeKind::Float:
      return ValueType::Float;
    case TypeKind::Double:
      return ValueType::Double;
    case TypeKind::String:
      return ValueType::String;
    case TypeKind::Wire:
      // These types all have the kind Wire, so only the address of the description tells them
      // apart.
      return &type == &TypeOf<Value>()        ? ValueType::Any
             : &type == &TypeOf<Dictionary>() ? ValueType::Dictionary
             : &type == &TypeOf<Table>()      ? ValueType::Table
                                              : ValueType::Array;
    case TypeKind::List:
      return ValueType::Array;
    case TypeKind::Map:
      return ValueType::Dictionary;
    // An optional is declared as its content. Whether it is empty shows only in the value, which
    // is then null.
    case TypeKind::Optional:
      return WireType(type.element());
    case TypeKind::Record: {
      const ClassInfo::WireFormat& travel = type.classInfo().GetWireFormat();
      // A custom code takes precedence over a Table, and code 0 means that the class has none.
      return travel.customCode != 0 ? ValueType::Custom : travel.isTable ? ValueType::Table : ValueType::Dictionary;
    }
    default:
      // Vec3 has no kind of its own in this switch and is recognized by its description.
      if (&type == &TypeOf<Vec3>()) return ValueType::Custom;
      throw WireError("a field of this type cannot travel");
  }
}

// Widens an integer, enumeration or bool of any size to 64 bits. An unsigned 64-bit number above
// the signed maximum comes out negative, with the same bits.
int64_t LoadInteger(const TypeInfo& type, const void* from) {
  int64_t number = 0;
  // Fills the low bytes of a zeroed number, which presumes a little-endian machine.
  std::memcpy(&number, from, type.size);
  const int unused = 64 - 8 * static_cast<int>(type.size);
  const TypeKind kind = NumberKind(type);
  const bool isSigned =
      kind == TypeKind::Int8 || kind == TypeKind::Int16 || kind == TypeKind::Int32 || kind == TypeKind::Int64;
  // Extends the sign by shifting the number to the top and back. For an int8_t of -1 the copy
  // yields 255; shifted left by 56 and arithmetically right by 56 it becomes -1. A uint8_t of 255
  // stays 255.
  return isSigned ? static_cast<int64_t>(static_cast<uint64_t>(number) << unused) >> unused : number;
}

// Narrows to the width of the wire type without a check and keeps the low bits: 300 as a Byte
// becomes 44, and 65535 as an Int16 becomes -1.
Value MakeNumber(ValueType type, int64_t number) {
  switch (type) {
    case ValueType::Float:
      return static_cast<float>(number);
    case ValueType::Byte:
      return static_cast<uint8_t>(number);
    case ValueType::Int16:
      return static_cast<int16_t>(number);
    case ValueType::Int32:
      return static_cast<int32_t>(number);
    default:
      return number;
  }
}

void Expect(const Value& value, ValueType type) {
  if (value.Type() != type) throw WireError(Format("{0} expected, not {1}", type, value.Type()));
}

// Declared ahead because WriteMap and Write call each other.
Value Write(const TypeInfo& type, const void* from, const FieldInfo* field = nullptr);

// Throws WireError for infinite, invalid or absurdly large numbers. No field needs them, and they would spread to
// everything computed from them.
float ReadFiniteNumber(const Value& value) {
  const auto real = value.Number<float>();
  // The comparison is negated so that NaN, for which every comparison is false, is refused too.
  // The limit also keeps the later cast to int64_t in range.
  if (!(std::abs(real) < 1e9f)) throw WireError("no number, or an absurd one");
  return real;
}

// Reads a value that is sent as `type`, or as another numeric type if `field` says so.
void ReadNumber(const Value& value, const TypeInfo& type, void* to, const FieldInfo* field) {
  const bool takesAny = field && field->takesAnyNumber;
  // Without TakesAnyNumber the wire type must match exactly; even a narrower integer is refused.
  // TravelsAs replaces the expected type, not the type that is stored.
  if (!takesAny) Expect(value, WireType(field && field->travelsAs ? *field->travelsAs : type));
  switch (NumberKind(type)) {
    case TypeKind::Bool:
      *static_cast<bool*>(to) = value.As<bool>();
      return;
    case TypeKind::Float:
      *static_cast<float*>(to) = ReadFiniteNumber(value);
      return;
    case TypeKind::Double:
      *static_cast<double*>(to) = value.Number<double>();
      return;
    default: {
      // A float that stands for an integer field is cut toward zero by the cast: 12.9 gives 12 and
      // -12.9 gives -12.
      const bool isCut = !takesAny && value.Type() == ValueType::Float;
      const int64_t number = isCut ? static_cast<int64_t>(ReadFiniteNumber(value)) : value.Number<int64_t>();
      // Stores only the low bytes that the field has room for. An Int16 of -1 thus becomes 65535
      // again in a uint16_t, and an int of 300 sent for a uint8_t field leaves 44.
      std::memcpy(to, &number, type.size);
      // Reads the stored number back to find out whether anything was lost. 300 in a uint8_t comes
      // back as 44 and is refused, as is -1, which comes back as 255.
      if (takesAny && LoadInteger(type, to) != number) throw WireError(Format("{0} does not fit", number));
    }
  }
}

// Makes the value in the natural wire type of the field first, and converts it by way of an
// int64_t if the field travels as another number.
Value WriteNumber(const TypeInfo& type, const void* from, const FieldInfo* field) {
  Value value;
  switch (NumberKind(type)) {
    case TypeKind::Bool:
      return *static_cast<const bool*>(from);
    case TypeKind::Float:
      value = *static_cast<const float*>(from);
      break;
    case TypeKind::Double:
      value = *static_cast<const double*>(from);
      break;
    default:
      // Unsigned numbers leave as signed ones with the same bits, which ReadNumber reverses.
      value = MakeNumber(WireType(type), LoadInteger(type, from));
  }
  if (!field || !field->travelsAs) return value;
  // An int field of 12 that travels as a float is sent as 12.0.
  return MakeNumber(WireType(*field->travelsAs), value.Number<int64_t>());
}

void Read(const Value& value, const TypeInfo& type, void* to, const FieldInfo* field = nullptr);

// Replaces the previous content of the list. The types of the elements are checked one by one in
// Read, not the declared element type of the array, so a mixed array that holds only ints fits a
// list of ints.
void ReadList(const Value& value, const TypeInfo& type, void* to) {
  type.clear(to);
  const Array array = value.As<Array>();
  const TypeInfo& element = type.element();
  for (size_t i = 0; i < array.Size(); ++i) {
    void* const place = type.append(to, i);
    // A null place means that the container has no room for another element, so surplus elements
    // are an error and are not dropped.
    if (!place) throw WireError(Format("more than {0} elements", i));
    // The element is read before the next append, which could move the storage that the place
    // points into.
    Read(array[i], element, place);
  }
}

// Whether a field with a map is sent as another kind of container, or with another type of keys.
bool TravelsAsContainer(const FieldInfo* field) {
  return field && field->travelsAs && field->travelsAs->kind == TypeKind::Wire;
}
// TravelsAs on a map means either the container or the type of the keys. The container form must
// not reach the keys, or ReadNumber would expect a Table where a number stands.
const FieldInfo* FormOfKeys(const FieldInfo* field) {
  return TravelsAsContainer(field) ? nullptr : field;
}

// Throws WireError if two keys are equal. This can happen if keys were sent in a wider type and are then narrowed.
void RefuseEqualKeys(std::vector<int64_t> keys) {
  // Sorting brings equal keys next to each other, so one pass finds them. Keys 1 and 257 both
  // become 1 in a uint8_t and are refused here.
  std::ranges::sort(keys);
  const auto twice = std::ranges::adjacent_find(keys);
  if (twice != keys.end()) throw WireError(Format("key {0} stands twice", *twice));
}

// Replaces the previous content of the map. Each key is converted first; insert then yields the
// place into which the item is read.
void ReadMap(const Value& value, const TypeInfo& type, void* to, const FieldInfo* field) {
  type.clear(to);
  std::vector<int64_t> keys;
  const TypeInfo& element = type.element();
  for (const auto& [key, item] : value.As<Dictionary>()) {
    if (type.key().kind == TypeKind::String) {
      const std::string text = key.As<std::string>();
      Read(item, element, type.insert(to, &text));
    } else {
      // Wide enough for an integer key of any size. ReadNumber fills only the bytes of the key
      // type, and the zeros above them keep equal keys equal in the check for duplicates.
      int64_t number = 0;
      ReadNumber(key, type.key(), &number, FormOfKeys(field));
      // Collected only where TravelsAs is set, since a key sent in its own type cannot lose bits.
      if (field && field->travelsAs) keys.push_back(number);
      Read(item, element, type.insert(to, &number));
    }
  }
  RefuseEqualKeys(std::move(keys));
}

// Creates the dictionary with its declared types, which are part of the message even if it stays
// empty. A map from uint8_t to float with TravelsAs<int>() is declared from Int32 to Float.
Dictionary EmptyMap(const TypeInfo& type, const FieldInfo* field) {
  if (TravelsAsContainer(field)) return field->travelsAs == &TypeOf<Table>() ? Table() : Dictionary();
  return Dictionary(WireType(field && field->travelsAs ? *field->travelsAs : type.key()), WireType(type.element()));
}

Value WriteMap(const TypeInfo& type, const void* from, const FieldInfo* field) {
  // Carries the state of the loop through the untyped pointer of each, because the callback is a
  // lambda without captures.
  struct Context {
    const TypeInfo& type;
    const FieldInfo* keys;
    Dictionary dictionary;
  } context{type, FormOfKeys(field), EmptyMap(type, field)};
  type.each(from, &context, [](void* to, const void* key, const void* value) {
    auto& [type, keys, dictionary] = *static_cast<Context*>(to);
    // Only the keys get the settings of the field; elements are written in their natural type. If
    // a list of pairs repeats a key, Set replaces the earlier value, so the last one is sent.
    dictionary.Set(Write(type.key(), key, keys), Write(type.element(), value));
  });
  return context.dictionary;
}

// Writes the bytes of all fields in sequence.
void Pack(const TypeInfo& type, const void* from, ByteWriter& writer) {
  if (IsNumber(type)) {
    // Goes from the last byte to the first, so that numbers stand with their high byte first:
    // 0x01020304 is packed as 01 02 03 04 on a little-endian machine.
    for (size_t i = type.size; i-- > 0;) writer.Write(static_cast<const char*>(from)[i]);
  } else if (&type == &TypeOf<Vec3>()) {
    const Vec3& vector = *static_cast<const Vec3*>(from);
    writer.Write(vector.x).Write(vector.y).Write(vector.z);
  } else if (type.kind == TypeKind::Record) {
    // Neither keys nor lengths are written, and keys, optional marks and TravelsAs play no part.
    // The order of the described fields is therefore the format itself.
    for (const FieldInfo& field : type.classInfo().Fields()) Pack(*field.type, field.In(from), writer);
  } else {
    throw WireError("a field of this type cannot be packed");
  }
}

// Mirrors Pack step by step; a change to one needs the same change in the other.
void Unpack(const TypeInfo& type, void* to, ByteReader& reader) {
  // Bool is separated from the other numbers because a byte other than 0 or 1 must not be copied
  // into a bool.
  if (type.kind == TypeKind::Bool) {
    *static_cast<bool*>(to) = reader.Read<char>() != 0;
  } else if (IsNumber(type)) {
    for (size_t i = type.size; i-- > 0;) static_cast<char*>(to)[i] = reader.Read<char>();
  } else if (&type == &TypeOf<Vec3>()) {
    Vec3& vector = *static_cast<Vec3*>(to);
    vector.x = reader.Read<float>();
    vector.y = reader.Read<float>();
    vector.z = reader.Read<float>();
  } else if (type.kind == TypeKind::Record) {
    for (const FieldInfo& field : type.classInfo().Fields()) Unpack(*field.type, field.In(to), reader);
  } else {
    throw WireError("a field of this type cannot be packed");
  }
}

// Reads a record with a custom code, or a Vec3, which has no class description and uses the fixed
// code. A value with a different code is refused by CustomBytes.
void ReadCustom(const Value& value, const TypeInfo& type, void* to) {
  const ClassInfo::WireFormat* travel = type.kind == TypeKind::Record ? &type.classInfo().GetWireFormat() : nullptr;
  // This view points into the value and is valid only as long as the value is.
  const std::string_view bytes = value.CustomBytes(travel ? travel->customCode : kVectorCode);
  if (travel && travel->unpack) {
    // A class can bring its own function for its bytes, which refuses them by returning false.
    if (!travel->unpack(to, bytes)) throw WireError(Format("no {0} in these bytes", type.classInfo().Name()));
  } else {
    ByteReader reader(bytes);
    Unpack(type, to, reader);
  }
}

// The counterpart of ReadCustom: the packing function of the class if it has one, otherwise the
// fields in sequence.
Value WriteCustom(const TypeInfo& type, const void* from) {
  const ClassInfo::WireFormat* travel = type.kind == TypeKind::Record ? &type.classInfo().GetWireFormat() : nullptr;
  if (travel && travel->pack) return Value::Custom(travel->customCode, travel->pack(from));
  ByteWriter writer;
  Pack(type, from, writer);
  return Value::Custom(travel ? travel->customCode : kVectorCode, writer.Bytes());
}

void ReadWire(const Value& value, const TypeInfo& type, void* to) {
  if (&type == &TypeOf<Value>()) {
    *static_cast<Value*>(to) = value;
  } else if (&type == &TypeOf<Array>()) {
    *static_cast<Array*>(to) = value.As<Array>();
  } else if (&type == &TypeOf<Table>()) {
    *static_cast<Table*>(to) = value.As<Table>();
  } else {
    // As<Dictionary>() also takes a Table, as the reading of records shows, so a Table has to be
    // refused here. Null passes this check.
    if (!value.IsNull()) Expect(value, ValueType::Dictionary);
    *static_cast<Dictionary*>(to) = value.As<Dictionary>();
  }
}

Value WriteWire(const TypeInfo& type, const void* from) {
  if (&type == &TypeOf<Value>()) return *static_cast<const Value*>(from);
  if (&type == &TypeOf<Array>()) return *static_cast<const Array*>(from);
  // Serves Table as well. The value inside knows whether it is a Table, so the type in the message
  // is kept.
  return *static_cast<const Dictionary*>(from);
}

// Settings of the field reach numbers, the keys of maps and the content of an optional, but not
// the elements of lists or maps.
void Read(const Value& value, const TypeInfo& type, void* to, const FieldInfo* field) {
  switch (type.kind) {
    case TypeKind::String:
      *static_cast<std::string*>(to) = value.As<std::string>();
      return;
    case TypeKind::Wire:
      return ReadWire(value, type, to);
    case TypeKind::List:
      return ReadList(value, type, to);
    case TypeKind::Map:
      return ReadMap(value, type, to, field);
    case TypeKind::Optional:
      // Null for an optional number is not caught here; it goes on to ReadNumber, which throws.
      if (value.IsNull() && !IsNumber(type.element())) return type.clear(to);
      return Read(value, type.element(), type.append(to, 0), field);
    default:
      if (IsNumber(type)) return ReadNumber(value, type, to, field);
      // Records and Vec3 remain at this point; WireType throws for other kinds.
      const ValueType expected = WireType(type);
      Expect(value, expected);
      if (expected == ValueType::Custom) return ReadCustom(value, type, to);
      // The exact container has been checked above, so a Table can be handed over as a Dictionary.
      ReadRecord(value.As<Dictionary>(), type.classInfo(), to);
  }
}

Value Write(const TypeInfo& type, const void* from, const FieldInfo* field) {
  switch (type.kind) {
    case TypeKind::String:
      return *static_cast<const std::string*>(from);
    case TypeKind::Wire:
      return WriteWire(type, from);
    case TypeKind::List: {
      Array array(WireType(type.element()));
      // Add compares each written element with the declared type of the array and throws if they
      // differ.
      for (size_t i = 0; i < type.count(from); ++i) array.Add(Write(type.element(), type.at(from, i)));
      return array;
    }
    case TypeKind::Map:
      return WriteMap(type, from, field);
    case TypeKind::Optional:
      return type.count(from) > 0 ? Write(type.element(), type.at(from, 0), field) : Value();
    default:
      if (IsNumber(type)) return WriteNumber(type, from, field);
      return WireType(type) == ValueType::Custom ? WriteCustom(type, from) : WriteRecord(type.classInfo(), from);
  }
}

// Whether an optional field has its default value, and so need not be sent.
bool IsDefault(const FieldInfo& field, const void* record, const void* defaults) {
  const TypeInfo& type = *field.type;
  // Lists, maps and optionals are left out only if both they and the default are empty. If the
  // default has elements, an emptied list must be sent, or the reader would keep the default.
  if (type.count) return type.count(field.In(record)) == 0 && (!defaults || type.count(field.In(defaults)) == 0);
  if (!defaults) return false;
  if (type.kind == TypeKind::Wire) return WriteWire(type, field.In(record)) == WriteWire(type, field.In(defaults));
  if (type.kind == TypeKind::String) {
    return *static_cast<const std::string*>(field.In(record)) == *static_cast<const std::string*>(field.In(defaults));
  }
  // Compares bytes, so -0.0 differs from 0.0 and is sent. Records and Vec3 never count as default
  // here and are sent each time.
  return (IsNumber(type) || type.kind == TypeKind::Text) &&
         std::memcmp(field.In(record), field.In(defaults), type.size) == 0;
}

// Makes the text for logs. A text function of the type itself goes before everything else.
std::string TextOf(const TypeInfo& type, const void* value) {
  if (type.toText) return type.toText(value);
  // The loops put a comma and a space before every item, and the first pair is cut off here: ", 1,
  // 2" becomes "(1, 2)".
  const auto joined = [&](const std::string& text) { return text.empty() ? "()" : "(" + text.substr(2) + ")"; };
  switch (type.kind) {
    case TypeKind::Bool:
      return ToText(*static_cast<const bool*>(value));
    case TypeKind::Float:
      return ToText(*static_cast<const float*>(value));
    case TypeKind::Double:
      return ToText(*static_cast<const double*>(value));
    // Kept apart from the other integers because LoadInteger would show numbers above the signed
    // maximum as negative.
    case TypeKind::UInt64:
      return ToText(*static_cast<const uint64_t*>(value));
    case TypeKind::Enum:
      if (const EnumInfo* names = type.enumInfo()) return names->TextOf(LoadInteger(type, value));
      return ToText(LoadInteger(type, value));
    case TypeKind::String:
      return *static_cast<const std::string*>(value);
    case TypeKind::Tree:
      return static_cast<const Json*>(value)->Write();
    case TypeKind::Wire:
      return WriteWire(type, value).ToString();
    case TypeKind::List: {
      std::string text;
      for (size_t i = 0; i < type.count(value); ++i) text += ", " + TextOf(type.element(), type.at(value, i));
      return joined(text);
    }
    case TypeKind::Map: {
      std::pair<const TypeInfo&, std::string> context(type, {});
      type.each(value, &context, [](void* to, const void* key, const void* item) {
        auto& [type, text] = *static_cast<std::pair<const TypeInfo&, std::string>*>(to);
        text += ", " + TextOf(type.key(), key) + "=" + TextOf(type.element(), item);
      });
      return joined(context.second);
    }
    case TypeKind::Optional:
      return type.count(value) > 0 ? TextOf(type.element(), type.at(value, 0)) : "";
    case TypeKind::Record: {
      const ClassInfo& info = type.classInfo();
      return info.OwnText() ? info.OwnText()(value) : DescribeText(info, value);
    }
    case TypeKind::Reference: {
      // Shows only the type of the object and does not descend into it.
      const Object* object = type.getObject(value);
      return object ? object->TypeName() : "";
    }
    default:
      return ToText(LoadInteger(type, value));
  }
}

}  // namespace

void Value::Read(const TypeInfo& type, void* value) const {
  // The qualification is needed because the member of the same name hides the function. Without a
  // field there are no settings, so the exact wire type is required.
  engine::Read(*this, type, value);
}
Value Value::Write(const TypeInfo& type, const void* value) {
  return engine::Write(type, value);
}

void ReadRecord(const Dictionary& table, const ClassInfo& type, void* record) {
  // Sorts the entries by key in one pass, so that each field is found without a search. The
  // pointers refer to the table, which must not change meanwhile.
  const Dictionary::Entry* byKey[256] = {};
  for (const Dictionary::Entry& entry : table) {
    // Entries with other types of keys are passed over here, but ReadRest still sees them.
    if (entry.key.Is<uint8_t>()) byKey[entry.key.As<uint8_t>()] = &entry;
  }
  for (const FieldInfo& field : type.Fields()) {
    // A negative key marks a field that is not sent as an entry of its own.
    if (field.key < 0) continue;
    const Dictionary::Entry* entry = byKey[field.key];
    // The record keeps the value that it had before the call.
    if (!entry && field.isOptional) continue;
    try {
      if (!entry) throw WireError("missing");
      Read(entry->value, *field.type, field.In(record), &field);
    } catch (const WireError& error) {
      // Each level of nested records puts its own class and field in front, so the message reads
      // as a path from the outermost record to the faulty value.
      throw WireError(Format("[{0}] {1} ({2}): {3}", type.Name(), field.name, field.key, error.what()));
    }
  }
  // Runs after the fields, so it can rely on them, and gets the whole table including keys read
  // above.
  if (type.GetWireFormat().readRest) type.GetWireFormat().readRest(record, table);
}

Dictionary WriteRecord(const ClassInfo& type, const void* record) {
  // A Table converted to a Dictionary remains a Table in the message, because its type is stored
  // inside.
  Dictionary table = type.GetWireFormat().isTable ? Table() : Dictionary();
  for (const FieldInfo& field : type.Fields()) {
    if (field.key < 0 || (field.isOptional && IsDefault(field, record, type.Defaults()))) continue;
    table.Set(field.key, Write(*field.type, field.In(record), &field));
  }
  // Comes last, so it can add to or replace what the fields have written.
  if (type.GetWireFormat().writeRest) type.GetWireFormat().writeRest(record, table);
  return table;
}

std::string DescribeText(const ClassInfo& type, const void* record) {
  std::string text = "[" + type.Name() + "]";
  const char* separator = " ";
  for (const FieldInfo& field : type.Fields()) {
    // Secret fields are masked before any text is made of them. Fields without a key are shown
    // too.
    text += separator + field.name + "=" + (field.isSecret ? "***" : TextOf(*field.type, field.In(record)));
    separator = ", ";
  }
  return text;
}

}  // namespace engine
