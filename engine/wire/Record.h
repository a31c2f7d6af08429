#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/wire/Value.h"

namespace engine {

// Reads and writes described records as keyed tables. The C++ type of a field is the exact type on the wire: uint8_t is
// a byte, std::vector<uint8_t> a byte array, a described struct a nested table.
void ReadRecord(const Dictionary& table, const ClassInfo& type, void* record);
Dictionary WriteRecord(const ClassInfo& type, const void* record);

// WireError when a required key is missing or any value has another type; the record is then worthless as a whole.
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

// "[JoinRequest] UserId=5, Name=Ann", for logs.
std::string DescribeText(const ClassInfo& type, const void* record);
template <class T>
std::string DescribeText(const T& record) {
  return DescribeText(ClassOf<T>(), &record);
}

}  // namespace engine
