#pragma once

#include "engine/net/Peer.h"
#include "engine/wire/Encoding.h"

namespace engine {

// What clients and servers say to each other. The first byte of a message is its kind, the last four are a sum of the
// others.
ENGINE_ENUM(MessageKind, uint8_t,
            Hello = 1,  // client: protocol version, application, authentication table or null
            Welcome,    // server: its clock
            Goodbye,    // server: StatusCode
            Operation,  // client: code, parameters
            Response,   // server: code, return code, debug message, parameters
            Event,      // server: code, parameters
            Ping,       // client: its clock
            Pong);      // server: the ping's clock, its own

constexpr uint8_t kMessageVersion = 1;

inline void WriteField(ByteWriter& writer, PlainNumber auto field) {
  writer.Write(field);
}
inline void WriteField(ByteWriter& writer, const Value& field) {
  WireEncoding::Write(field, writer);
}

uint32_t ChecksumOf(std::string_view message);
// Takes the sum off. False for a message that was damaged on its way: what follows it cannot be trusted to be complete,
// so the connection has to end.
bool RemoveChecksum(std::string& message);

// The bytes of a message; they last until the next one is made.
template <class... Fields>
std::string_view MakeMessage(MessageKind kind, const Fields&... fields) {
  static ByteWriter writer;
  writer.Clear();
  writer.Write(kind);
  (WriteField(writer, fields), ...);
  writer.Write(ChecksumOf(writer.Bytes()));
  return writer.Bytes();
}

// Reads the fields of a message without its sum, in their order. WireError for one that holds something else; Finish
// makes sure that it was read whole.
class MessageReader {
 public:
  explicit MessageReader(std::string_view message) : _reader(message) {}
  template <PlainNumber T>
  T Number() {
    return _reader.Read<T>();
  }
  Value Any() { return WireEncoding::Read(_reader); }
  Dictionary Parameters() {
    const Value value = Any();
    if (value.Type() != ValueType::Dictionary) throw WireError("no parameters");
    return value.As<Dictionary>();
  }
  void Finish() const {
    if (_reader.Left() > 0) throw WireError("more than a message");
  }

 private:
  ByteReader _reader;
};

}  // namespace engine
