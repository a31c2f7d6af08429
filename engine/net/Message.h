#pragma once

#include "engine/net/Peer.h"
#include "engine/wire/Encoding.h"

namespace engine {

// The messages of the realtime protocol. The first byte is the kind, the last four are a CRC-32 checksum of the rest.
ENGINE_ENUM(MessageKind, uint8_t,
            Hello = 1,  // from the client: protocol version, application, authentication table or null
            Welcome,    // from the server: its clock
            Goodbye,    // from the server: a StatusCode as the reason
            Operation,  // from the client: code, parameters
            Response,   // from the server: code, return code, debug message, parameters
            Event,      // from the server: code, parameters
            Ping,       // from the client: its clock
            Pong);      // from the server: the clock in the Ping, and its own

constexpr uint8_t kMessageVersion = 1;

inline void WriteField(ByteWriter& writer, PlainNumber auto field) {
  writer.Write(field);
}
inline void WriteField(ByteWriter& writer, const Value& field) {
  WireEncoding::Write(field, writer);
}

uint32_t ChecksumOf(std::string_view message);
// Removes the checksum. Returns false if the message was damaged in transit. Then the connection has to end, because
// later messages may be incomplete, too.
bool RemoveChecksum(std::string& message);

// Encodes a message and returns its bytes. They are valid until the next call.
template <class... Fields>
std::string_view MakeMessage(MessageKind kind, const Fields&... fields) {
  static ByteWriter writer;
  writer.Clear();
  writer.Write(kind);
  (WriteField(writer, fields), ...);
  writer.Write(ChecksumOf(writer.Bytes()));
  return writer.Bytes();
}

// Reads the fields of a message in their order, after its checksum was removed. Throws WireError if a field has another
// type. Finish throws it if there is data left.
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
