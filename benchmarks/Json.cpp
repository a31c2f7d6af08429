/*
 * Measures the JSON layer on one large generated array: parsing it into a tree, reading it into
 * records, and writing the records back to text. All three benchmarks share the text that
 * `Document` builds on its first call. Reading reports bytes per second as well as time, while
 * writing reports only time.
 */
#include "engine/json/Json.h"

#include <benchmark/benchmark.h>

#include "engine/base/Format.h"

using namespace engine;

namespace {

struct Item {
  int id = 0;
  std::string name;
  float price = 0;
  bool enabled = false;
  static void Describe(ClassBuilder<Item>& is);
};

// A document as large as the game's largest JSON documents: 100,000 records, 6.3 MB.
const std::string& Document() {
  static const std::string text = [] {
    std::string made = "[";
    for (int i = 0; i < 100'000; ++i) {
      // Doubled braces stand for literal ones. The first record is
      // {"id":1000,"name":"weapon_1000","price":0.5,"enabled":true}; later ones start with a
      // comma. Prices run from 0.5 to 899.5 and then repeat.
      made += Format("{0}{{\"id\":{1},\"name\":\"weapon_{1}\",\"price\":{2}.5,\"enabled\":true}}", i ? "," : "",
                     1'000 + i, i % 900);
    }
    return made + "]";
  }();
  return text;
}

void ReadTree(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(Document()));
  state.SetBytesProcessed(state.iterations() * Document().size());
}

void ReadRecords(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<std::vector<Item>>(Document()));
  state.SetBytesProcessed(state.iterations() * Document().size());
}

void WriteRecords(benchmark::State& state) {
  // Decoded before the loop, so that only writing is timed.
  const auto items = FromJson<std::vector<Item>>(Document());
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(items));
}

}  // namespace

ENGINE_DESCRIBE(Item) {
  is.Fields<&Item::id, &Item::name, &Item::price, &Item::enabled>();
}

BENCHMARK(ReadTree)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteRecords)->Unit(benchmark::kMillisecond);
