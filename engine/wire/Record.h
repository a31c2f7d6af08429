#pragma once

#include "engine/base/Format.h"
#include "engine/describe/ClassInfo.h"
#include "engine/wire/Value.h"

// This folder defines the format of realtime messages: typed values, their encoding, and classes sent as records.

namespace engine {

// A class that is sent in messages lists the keys of its fields once, in its .cpp. Reading, writing and its text for
// the log follow from that list:
//
//   ENGINE_DESCRIBE(WeaponDC) {
//     is.Table();                                                       // sent as a general Table, not with byte keys
//     is.Key<&WeaponDC::WeaponID>(WeaponKeys::WeaponID);    // required; must be an int
//     is.OptionalKey<&WeaponDC::Zoom>(WeaponKeys::Zoom);        // if absent, the field keeps its default
//     is.OptionalKey<&WeaponDC::Type>(WeaponKeys::Type).TakesAnyNumber();  // or WireError if it does not fit
//     is.Key<&WeaponDC::Owner>(WeaponKeys::Owner).TravelsAs<int>();    // an int, whose low byte is read
//     is.Key<&WeaponDC::Price>(WeaponKeys::Price).TravelsAs<float>();  // a float, whose fraction is dropped
//     is.OptionalKey<&WeaponDC::Parts>(WeaponKeys::Parts);     // std::vector<PartDC>: an array of tables
//   }
//
// The C++ type of a field determines the exact type in the message:
//   uint8_t, int16_t, int32_t, int64_t, float, double, bool, std::string   the same; other unsigned numbers are sent as
//                                      signed ones of the same width
//   an enumeration                     its underlying number
//   Vec3                               custom type 255: three floats
//   a described record                 a dictionary or Table, or packed bytes after is.Custom(code)
//   std::vector, std::array            an array of their element's type
//   std::map, std::unordered_map       a dictionary from their key's to their element's type
//   std::vector<std::pair<K, V>>       the same, but keeps the order of the message
//                                      Both: TravelsAs<int>() sends wider keys, which must stay unique when they are
//                                      read; TravelsAs<Table>() and TravelsAs<Dictionary>() choose the container
//   a class around a number            that number; see Wrapped.h
//   std::optional                      its content. Null is read as empty, but is an error for a number
//   Value, Dictionary, Table, Array    unchanged
// An optional key is not written while its field has the default value.
//
// For anything else, the record may define two methods, which are called after the fields:
//   void ReadRest(const engine::Dictionary& table);  // throws WireError to refuse the record
//   void WriteRest(engine::Dictionary& table) const;
//
// Single values convert the same way: parameters.Get<Vec3>(11), parameters.Set(86, targets).
void ReadRecord(const Dictionary& table, const ClassInfo& type, void* record);
Dictionary WriteRecord(const ClassInfo& type, const void* record);

// Throws WireError with the names of the class and the field if a required key is missing or any value has another
// type. Keys that the class does not know are ignored.
template <class T>
T ReadRecord(const Dictionary& table) {
  T record{};
  ReadRecord(table, ClassOf<T>(), &record);
  return record;
}
template <class T>
Dictionary WriteRecord(const T& record) {
  return WriteRecord(ClassOf<T>(), &record);
}

// For example "[JoinRequest] UserId=5, Name=Ann". Format uses it for records without a ToString of their own.
template <class T>
std::string DescribeText(const T& record) {
  return DescribeText(ClassOf<T>(), &record);
}

}  // namespace engine
