#pragma once

#include "engine/base/Format.h"
#include "engine/describe/ClassInfo.h"
#include "engine/wire/Value.h"

// This folder is the form of realtime messages: typed values, their bytes, and described classes as records of them.

namespace engine {

// A record that travels says once, in its .cpp, which key holds which field; reading, writing and its text follow:
//
//   ENGINE_DESCRIBE(WeaponDC) {
//     is.Table();                                                       // the general form, not the byte-keyed one
//     is.Key<&WeaponDC::WeaponID>(WeaponKeys::WeaponID);    // required, exactly an int
//     is.OptionalKey<&WeaponDC::Zoom>(WeaponKeys::Zoom);        // absent: the field keeps its default
//     is.OptionalKey<&WeaponDC::Type>(WeaponKeys::Type).TakesAnyNumber();
//     is.Key<&WeaponDC::Owner>(WeaponKeys::Owner).TravelsAs<int>();  // an int whose low byte counts
//     is.Key<&WeaponDC::Price>(WeaponKeys::Price).TravelsAs<float>();  // a float, of which an int keeps the whole part
//     is.OptionalKey<&WeaponDC::Parts>(WeaponKeys::Parts);     // std::vector<PartDC>: an array of tables
//   }
//
// The C++ type of a field is its exact type on the wire:
//   uint8_t, int16_t, int32_t, int64_t, float, double, bool, std::string   themselves; unsigned numbers as the signed
//                                      ones of their width
//   an enumeration                     its underlying number
//   Vec3                               custom type 255: three floats
//   a described record                 a dictionary or Table, or packed if it says is.Custom(code)
//   std::vector, std::array            an array of their element's type
//   std::map, std::unordered_map       a dictionary from their key's to their element's type
//   std::vector<std::pair<K, V>>       the same, in the order in which it travels
//                                      Both: TravelsAs<int>() widens the keys, and no two may then fall together;
//                                      TravelsAs<Table>() and TravelsAs<Dictionary>() make it one of these
//   a class around a number            that number; see Wrapped.h
//   std::optional                      what it holds. Null is nothing, but an error for a number
//   Value, Dictionary, Table, Array    as they are, undecoded
// An optional key is not written while its field has the default value.
//
// What such a list cannot say, the record adds in two methods of its own, called after the fields:
//   void ReadRest(const engine::Dictionary& table);  // WireError refuses the record
//   void WriteRest(engine::Dictionary& table) const;
//
// Single values convert the same way: parameters.Get<Vec3>(11), parameters.Set(86, targets).
void ReadRecord(const Dictionary& table, const ClassInfo& type, void* record);
Dictionary WriteRecord(const ClassInfo& type, const void* record);

// WireError, with the names of the class and the field, when a required key is missing or any value has another type;
// the record is then worthless as a whole. Keys that the class does not know are ignored.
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

// "[JoinRequest] UserId=5, Name=Ann": what "{0}" shows of a record without a ToString of its own.
template <class T>
std::string DescribeText(const T& record) {
  return DescribeText(ClassOf<T>(), &record);
}

}  // namespace engine
