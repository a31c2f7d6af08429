// A typical realtime event, a player's death, on its way through our encoding and through msgpack-c.
#define MSGPACK_NO_BOOST
#include <benchmark/benchmark.h>

#include <msgpack.hpp>

#include "engine/base/Math.h"
#include "engine/wire/Encoding.h"

using namespace engine;

namespace {

const std::string name = "ProudEagle";
const std::string medals = "\2\3\6";

Dictionary MakeEvent() {
  return {
      {254, uint8_t{7}},
      {27, 1234567},
      {11, Vec3(12.5f, 0.25f, -80)},
      {12, 45 + 90 * 512},
      {106, uint8_t{2}},
      {18, true},
      {81, int16_t{62}},
      {98, name},
      {16, 301.25f},
      {245, Table{{97, 7}, {94, 11}, {33, Array::Bytes(medals)}, {92, 76.5f}, {102, int16_t{31}}, {68, uint8_t{32}}}}};
}

void EncodeOurs(benchmark::State& state) {
  const Dictionary event = MakeEvent();
  ByteWriter writer;
  for (auto _ : state) {
    writer.Clear();
    WireEncoding::Write(event, writer);
    benchmark::DoNotOptimize(writer.Bytes());
  }
  state.counters["bytes"] = static_cast<double>(writer.Bytes().size());
}
BENCHMARK(EncodeOurs);

void DecodeOurs(benchmark::State& state) {
  ByteWriter writer;
  WireEncoding::Write(MakeEvent(), writer);
  for (auto _ : state) {
    ByteReader reader(writer.Bytes());
    const Value value = WireEncoding::Read(reader);
    benchmark::DoNotOptimize(value);
  }
}
BENCHMARK(DecodeOurs);

void PackEvent(msgpack::packer<msgpack::sbuffer>& packer) {
  float position[] = {12.5f, 0.25f, -80};
  packer.pack_map(10);
  packer.pack(uint8_t{254}).pack(uint8_t{7});
  packer.pack(uint8_t{27}).pack(1234567);
  packer.pack(uint8_t{11})
      .pack_ext(sizeof position, -1)
      .pack_ext_body(reinterpret_cast<char*>(position), sizeof position);
  packer.pack(uint8_t{12}).pack(45 + 90 * 512);
  packer.pack(uint8_t{106}).pack(uint8_t{2});
  packer.pack(uint8_t{18}).pack(true);
  packer.pack(uint8_t{81}).pack(int16_t{62});
  packer.pack(uint8_t{98}).pack(name);
  packer.pack(uint8_t{16}).pack(301.25f);
  packer.pack(uint8_t{245}).pack_map(6);
  packer.pack(uint8_t{97}).pack(7);
  packer.pack(uint8_t{94}).pack(11);
  packer.pack(uint8_t{33}).pack_bin(3).pack_bin_body(medals.data(), 3);
  packer.pack(uint8_t{92}).pack(76.5f);
  packer.pack(uint8_t{102}).pack(int16_t{31});
  packer.pack(uint8_t{68}).pack(uint8_t{32});
}

void EncodeMsgpack(benchmark::State& state) {
  msgpack::sbuffer buffer;
  msgpack::packer<msgpack::sbuffer> packer(buffer);
  for (auto _ : state) {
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
    const msgpack::object_handle handle = msgpack::unpack(buffer.data(), buffer.size());
    benchmark::DoNotOptimize(handle.get());
  }
}
BENCHMARK(DecodeMsgpack);

}  // namespace
