// Encodes and decodes a typical real-time event, a player's death, with our own encoding and with msgpack-c.
#define MSGPACK_NO_BOOST
#include <benchmark/benchmark.h>

#include <msgpack.hpp>

#include "engine/base/Math.h"
#include "engine/wire/Encoding.h"

using namespace engine;

namespace {

struct Death {
  uint8_t actor = 7, slot = 2, hitZone = 32;
  // Two angles share one integer: 45 in the lower nine bits and 90 above them, together 46125.
  int time = 1234567, angles = 45 + 90 * 512, killer = 7, target = 11;
  Vec3 place{12.5f, 0.25f, -80};
  bool isCritical = true;
  int16_t ping = 62, level = 31;
  float gameTime = 301.25f, health = 76.5f;
  // The medals are three raw bytes, not text. A zero byte among them would end the string early,
  // because it is built from a literal.
  std::string name = "ProudEagle", medals = "\2\3\6";
};
Death death;

// Must hold the same keys and values as PackEvent, or the two encodings are no longer compared on
// equal content.
Dictionary MakeEvent() {
  return {{254, death.actor},
          {27, death.time},
          {11, death.place},
          {12, death.angles},
          {106, death.slot},
          {18, death.isCritical},
          {81, death.ping},
          {98, death.name},
          {16, death.gameTime},
          {245, Table{{97, death.killer},
                      {94, death.target},
                      {33, Array::Bytes(death.medals)},
                      {92, death.health},
                      {102, death.level},
                      {68, death.hitZone}}}};
}

void EncodeWire(benchmark::State& state) {
  // The dictionary is built once outside the loop, so the time covers only the encoding.
  const Dictionary event = MakeEvent();
  ByteWriter writer;
  for (auto _ : state) {
    // Without this, the events would pile up in the writer and the byte count below would not be
    // that of one event.
    writer.Clear();
    WireEncoding::Write(event, writer);
    benchmark::DoNotOptimize(writer.Bytes());
  }
  state.counters["bytes"] = static_cast<double>(writer.Bytes().size());
}
BENCHMARK(EncodeWire);

void DecodeWire(benchmark::State& state) {
  ByteWriter writer;
  WireEncoding::Write(MakeEvent(), writer);
  for (auto _ : state) {
    // A new reader starts at the first byte again. The decoded value is also destroyed within the
    // iteration, so its release counts.
    ByteReader reader(writer.Bytes());
    const Value value = WireEncoding::Read(reader);
    benchmark::DoNotOptimize(value);
  }
}
BENCHMARK(DecodeWire);

void PackEvent(msgpack::packer<msgpack::sbuffer>& packer) {
  benchmark::DoNotOptimize(death);  // prevents the compiler from calculating the result in advance
  // The map header states the number of pairs in advance, so it must change together with the
  // entries below. The nested map counts as the value of one pair.
  packer.pack_map(10);
  packer.pack(uint8_t{254}).pack(death.actor);
  packer.pack(uint8_t{27}).pack(death.time);
  // The vector goes out as its raw memory, in the byte order of the machine. The header and the
  // body must be given the same size.
  packer.pack(uint8_t{11}).pack_ext(sizeof death.place, -1);
  packer.pack_ext_body(reinterpret_cast<const char*>(&death.place), sizeof death.place);
  packer.pack(uint8_t{12}).pack(death.angles);
  packer.pack(uint8_t{106}).pack(death.slot);
  packer.pack(uint8_t{18}).pack(death.isCritical);
  packer.pack(uint8_t{81}).pack(death.ping);
  packer.pack(uint8_t{98}).pack(death.name);
  packer.pack(uint8_t{16}).pack(death.gameTime);
  // The six pairs that follow belong to this inner map and complete the outer one as well.
  packer.pack(uint8_t{245}).pack_map(6);
  packer.pack(uint8_t{97}).pack(death.killer);
  packer.pack(uint8_t{94}).pack(death.target);
  packer.pack(uint8_t{33}).pack_bin(death.medals.size()).pack_bin_body(death.medals.data(), death.medals.size());
  packer.pack(uint8_t{92}).pack(death.health);
  packer.pack(uint8_t{102}).pack(death.level);
  packer.pack(uint8_t{68}).pack(death.hitZone);
}

void EncodeMsgpack(benchmark::State& state) {
  msgpack::sbuffer buffer;
  msgpack::packer<msgpack::sbuffer> packer(buffer);
  for (auto _ : state) {
    // The packer keeps writing to this same buffer, so clearing it is enough to start the next
    // event.
    buffer.clear();
    PackEvent(packer);
    benchmark::DoNotOptimize(buffer.data());
  }
  state.counters["bytes"] = static_cast<double>(buffer.size());
}
BENCHMARK(EncodeMsgpack);

void DecodeMsgpack(benchmark::State& state) {
  msgpack::sbuffer buffer;
  msgpack::packer<msgpack::sbuffer> packer(buffer);
  PackEvent(packer);
  for (auto _ : state) {
    // The handle owns the memory of the decoded object, so it has to live as long as the object is
    // used.
    const msgpack::object_handle handle = msgpack::unpack(buffer.data(), buffer.size());
    benchmark::DoNotOptimize(handle.get());
  }
}
BENCHMARK(DecodeMsgpack);

}  // namespace
