#pragma once

#include <memory>

#include "engine/base/Format.h"
#include "engine/wire/Record.h"

// Helpers for record classes that share a message code. Each class has its own tag, which is sent with the message.
namespace battle {

// Decodes the record as the class whose tag is `wanted`. Returns null if there is none.
template <class... Variants, class Base, class Tag>
std::unique_ptr<Base> ReadVariant(Tag Base::*tag, Tag wanted, const engine::Dictionary& parameters) {
  struct Row {
    const engine::ClassInfo& type;
    const Base& defaults;
    Base* (*make)();
  };
  const Row rows[] = {{engine::ClassOf<Variants>(),
                       *static_cast<const Variants*>(engine::ClassOf<Variants>().Defaults()),
                       []() -> Base* { return new Variants; }}...};
  for (const Row& row : rows) {
    if (row.defaults.*tag != wanted) continue;
    std::unique_ptr<Base> record(row.make());
    engine::ReadRecord(parameters, row.type, dynamic_cast<void*>(record.get()));
    return record;
  }
  return nullptr;
}

// Calls the handler whose parameter matches the record's class:
//
//   Dispatch(event, [&](const PickBombEvent& pick) { ... }, [&](const DropBombEvent& drop) { ... });
//
// Returns false if there is no handler for this class.
template <class Base, class... Handlers>
bool Dispatch(const Base& record, const Handlers&... handlers) {
  const auto take = [&]<class Handler, class Variant>(const Handler& handle, void (Handler::*)(const Variant&) const) {
    const auto* const own = dynamic_cast<const Variant*>(&record);
    if (own) handle(*own);
    return own != nullptr;
  };
  return (take(handlers, &Handlers::operator()) || ...);
}

// Decodes an event as the record class for its UniqueEventType. `Family` is the common base class of these records.
// Throws WireError if the type is missing or unknown. `decoder` and `typeName` are for the error text.
template <class Family, class... Variants>
std::unique_ptr<Family> ReadUniqueEvent(const engine::Dictionary& parameters, const char* decoder,
                                        const char* typeName) {
  const auto type = parameters.GetOptional<decltype(Family::UniqueEventType)>(Family::kUniqueEventTypeKey);
  if (!type) throw engine::WireError(engine::Format("[{0}] Has no key '1' to parse {1}!", decoder, typeName));
  auto record = ReadVariant<Variants...>(&Family::UniqueEventType, *type, parameters);
  if (!record) throw engine::WireError(engine::Format("[{0}] Unknown unique event type '{1}'!", decoder, *type));
  return record;
}

}  // namespace battle
