// Measures reading the game's JSON documents into their records. This should take no more than twice as long as parsing
// the JSON alone.

#include <benchmark/benchmark.h>

#include <boost/json/parse.hpp>

#include "engine/base/Format.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/records/BankRecords.h"
#include "game/records/CRCType.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/EventRecords.h"
#include "game/records/ItemRecords.h"
#include "game/records/ProgressionRecords.h"
#include "game/records/SettingRecords.h"

using namespace engine;

namespace {

// Pairs a text with the function that reads it. The plain function pointer hides the record type,
// so documents of different types fit into one vector.
struct Document {
  std::string text;
  void (*read)(const std::string&);
};

// Loads the text of the document whose name contains the number of `type`, and binds it to a
// reader for `Record`. The lambda captures nothing, which is what lets it convert to the function
// pointer. `Record` and `type` must belong together, as the compiler does not check the pair.
template <class Record>
Document Shipped(CRCType type) {
  Document document{{}, [](const std::string& text) { benchmark::DoNotOptimize(FromJson<Record>(text)); }};
  Resources::ReadText(Format("Config/CRC/CRCD{0:D}", type), document.text);
  return document;
}

// All documents with more than a few lines.
const std::vector<Document>& Documents() {
  using enum CRCType;
  // Filled on the first call and kept for the whole process, so both benchmarks work on the same
  // texts.
  static const std::vector<Document> documents = {
      Shipped<JSON_WEAPONS>(WEAPONS),
      Shipped<JSON_WEAPON_PARTS>(WEAPON_PARTS),
      Shipped<JSON_WEARS>(WEARS),
      Shipped<JSON_KILLSTREAKS>(KILLSTREAK),
      Shipped<JSON_GRENADES>(GRENADES),
      Shipped<JSON_BOOSTERS>(BOOSTERS),
      Shipped<JSON_WEAPON_UPGRADES>(WEAPON_UPGRADES),
      Shipped<JSON_WEAR_UPGRADES>(WEAR_UPGRADES),
      Shipped<JSON_KILLSTREAK_UPGRADES>(KILLSTREAK_UPGRADES),
      Shipped<JSON_BLUEPRINTS>(BLUEPRINT),
      Shipped<JSON_CHESTS>(CHESTS),
      Shipped<JSON_CHEST_LOC>(CHEST_LOC),
      Shipped<JSON_CARDS>(CARD),
      Shipped<JSON_LOGOS>(LOGO),
      Shipped<JSON_MEDALS>(MEDAL),
      Shipped<JSON_FLAGS>(FLAG),
      Shipped<JSON_AVDESC>(AV_DESC_WEAPON),
      Shipped<JSON_SETTING>(SETTING),
      Shipped<JSON_ACHIEVEMENTS>(ACHIEVEMENT),
      Shipped<JSON_CONTRACTS>(CONTRACT),
      Shipped<JSON_SEASONS>(SEASON),
      Shipped<JSON_GLORY>(GLORY),
      Shipped<JSON_ARMORY>(ARMORY),
      Shipped<JSON_NLVLREWARD>(NLVLREWARD),
      Shipped<JSON_LEAGUEVALUE>(LEAGUEVALUE),
      Shipped<JSON_ABILITIES>(ABILITY),
      Shipped<JSON_GACHA>(GACHA),
      Shipped<JSON_GAME_EVENTS_GROUP>(GAME_EVENT_GROUP),
      Shipped<JSON_BANK_PACKAGE>(BANK_PACKAGE),
      Shipped<JSON_BANK_MONEY>(BANK_MONEY),
  };
  return documents;
}

// Runs `work` on every document once per iteration, so the reported time is for the whole set and
// not for one document.
void ForEachDocument(benchmark::State& state, void (*work)(const Document&)) {
  size_t bytes = 0;
  // This pass also makes the first call of `Documents`, which keeps loading the files out of the
  // timed loop.
  for (const Document& document : Documents()) bytes += document.text.size();
  for (auto _ : state) {
    for (const Document& document : Documents()) work(document);
  }
  state.SetBytesProcessed(state.iterations() * bytes);
}

// The baseline: builds the generic JSON tree of each text and drops it, without filling any
// record.
void ParseDocuments(benchmark::State& state) {
  ForEachDocument(state, [](const Document& document) { benchmark::DoNotOptimize(boost::json::parse(document.text)); });
}

// Goes through the stored function pointer, so the same texts end as typed records. Comparing its
// time with that of `ParseDocuments` shows what the records add.
void ReadDocuments(benchmark::State& state) {
  ForEachDocument(state, [](const Document& document) { document.read(document.text); });
}

}  // namespace

BENCHMARK(ParseDocuments)->Unit(benchmark::kMicrosecond);
BENCHMARK(ReadDocuments)->Unit(benchmark::kMicrosecond);
