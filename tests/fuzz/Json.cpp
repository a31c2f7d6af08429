// Reads random texts as JSON and as a record. Each must be refused, or be the same after writing and reading it again.
#include "engine/json/Json.h"

#include <cstdlib>

#include "engine/base/Math.h"

using namespace engine;

namespace {

ENGINE_ENUM(Kind, uint8_t, None, Small = 3, Large = 200);

// Items contain items, so an input can nest them.
struct Item {
  Kind kind = Kind::None;
  std::string text;
  std::vector<Item> items;
  std::optional<int16_t> count;
  static void Describe(ClassBuilder<Item>& is) { is.Fields<&Item::kind, &Item::text, &Item::items, &Item::count>(); }
};

struct Document {
  bool flag = false;
  int64_t big = 0;
  uint32_t id = 0;
  float ratio = 0;
  double exact = 0;
  Vec3 place;
  Json rest;
  std::map<int, int64_t> prices;
  std::map<std::string, std::string> names;
  std::unique_ptr<Item> item;
  static void Describe(ClassBuilder<Document>& is) {
    is.Fields<&Document::flag, &Document::big, &Document::id, &Document::ratio, &Document::exact, &Document::place,
              &Document::rest, &Document::prices, &Document::names, &Document::item>();
  }
};

// Aborts instead of throwing, so that the handlers for JsonError below cannot swallow a mismatch.
void Expect(bool isSame) {
  if (!isSame) std::abort();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  const std::string_view text(data, size);
  try {
    // The first output, not the input, is the reference, because the input's spacing may differ
    // from what Write produces. From then on, another round must change nothing.
    const std::string written = Json::Parse(text).Write();
    Expect(Json::Parse(written).Write() == written);
    // This only has to finish; its text is not compared.
    Json::Parse(text).Write(JsonStyle::Pretty);
  } catch (const JsonError&) {
  }
  // Each reader has its own try block, so a text that one refuses still reaches the next.
  try {
    Json::ParseAuthored(text);
  } catch (const JsonError&) {
  }
  try {
    const std::string written = ToJson(FromJson<Document>(text));
    Expect(ToJson(FromJson<Document>(written)) == written);
  } catch (const JsonError&) {
  }
  return 0;
}
