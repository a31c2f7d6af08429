/*
 * Runs DataManager against a web server that is just a map of replies. A test changes the replies
 * or the stored preferences, calls Run to start the game anew, and compares the events in `ends`
 * and the documents in `fetched`. The preferences outlive the manager that Run replaces, so a
 * second run shows what was kept on the device.
 */
#include "game/profile/data/DataManager.h"

#include <gmock/gmock.h>

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "engine/web/Http.h"
#include "game/net/web/Ajax.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

const std::string kNewMaps = R"({"result":true,"crc":900,"d":[]})";

// A web server whose documents 3 (maps) and 27 (weapons) are newer than the shipped ones.
struct Cache : testing::Test, Object {
  Cache() {
    Time::UseManualClock();
    Preferences::Open(":memory:");
    // The key contains a word that a later test looks for in the error messages, where it must not
    // appear.
    WebUrls::Instance().SetSessionKey("ccid=7&cckey=secret");
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string&) {
      // Takes the part after the last `/d/`, so `/d/27/x` gives `27`. The list of versions, `c`,
      // is not recorded as a document.
      const size_t start = url.rfind("/d/") + 3;
      const std::string what = url.substr(start, url.find('/', start) - start);
      if (what != "c") fetched.push_back(what);
      return replies.at(what);
    });
  }

  void Start(DataManager& cache) {
    cache.Init({this, [this] { ends.push_back("complete"); }},
               {this, [this](const std::string& error) { ends.push_back(error); }});
  }
  // Restarts the game, and returns the events of the run.
  std::vector<std::string> Run() {
    fetched.clear();
    data = std::make_unique<DataManager>();
    Start(*data);
    FrameLoop::Run(30, 0.1f);
    // Empties `ends` as well, so that a run returns only its own events.
    return std::exchange(ends, {});
  }

  // Document 3 is listed twice but must be fetched once.
  std::map<std::string, HttpReply> replies = {
      {"c", {.body = R"({"result":true,"crc":[{"t":3,"v":900},{"t":27,"v":900},{"t":3,"v":900}]})"}},
      {"3", {.body = kNewMaps}},
      {"27", {.body = R"({"result":true,"crc":900})"}}};
  std::vector<std::string> fetched, ends;
  std::unique_ptr<DataManager> data;
};

}  // namespace

TEST_F(Cache, FetchesWhatDiffersAndKeepsItForTheNextStart) {
  EXPECT_THAT(Run(), ElementsAre("complete"));
  EXPECT_THAT(fetched, ElementsAre("3", "27"));
  EXPECT_THAT(Run(), ElementsAre("complete"));
  EXPECT_THAT(fetched, IsEmpty());
  EXPECT_EQ(data->GetData(CRCType::MAP), kNewMaps);
  EXPECT_THAT(data->GetData(CRCType::WEARS), HasSubstr("Gloves_Work"));
  // Only fetched documents are stored. This one is used as shipped.
  EXPECT_FALSE(Preferences::Has("CRCD28"));

  // If the server returns to an older version, the client follows.
  replies["c"].body = R"({"result":true,"crc":[{"t":3,"v":899}]})";
  Run();
  EXPECT_THAT(fetched, ElementsAre("3"));
}

TEST_F(Cache, FetchesAgainWhatWasDroppedOrIsDamagedOnTheDevice) {
  Run();
  EXPECT_TRUE(data->ClearData(CRCType::MAP));
  EXPECT_FALSE(data->ClearData(CRCType::MAP));
  // After ClearData the text is empty, and the document comes back only with the next start.
  EXPECT_EQ(data->GetData(CRCType::MAP), "");
  Run();
  EXPECT_THAT(fetched, ElementsAre("3"));
  Preferences::SetString("CRCD27", "");
  Run();
  EXPECT_THAT(fetched, ElementsAre("27"));
  // Without a readable list of versions, the two stored documents are not relied on, although they
  // are intact.
  Preferences::SetString("CRC", "{\"3\":");
  EXPECT_THAT(Run(), ElementsAre("complete"));
  EXPECT_THAT(fetched, ElementsAre("3", "27"));
}

TEST_F(Cache, KeepsNothingThatHasChangedOnTheDeviceOrThatTheServerNoLongerLists) {
  Run();
  // Valid JSON with the expected version 900 but other contents, so comparing versions alone would
  // not notice the change.
  Preferences::SetString("CRCD27", R"({"result":true,"crc":900,"d":[{"i":1}]})");
  replies["c"].body = R"({"result":true,"crc":[{"t":27,"v":900}]})";
  EXPECT_THAT(Run(), ElementsAre("complete"));
  EXPECT_THAT(fetched, ElementsAre("27"));
  EXPECT_FALSE(Preferences::Has("CRCD3"));
  // The shipped version is used again, immediately and after further starts.
  for (int start = 0; start < 2; ++start) {
    EXPECT_THAT(data->GetData(CRCType::MAP), HasSubstr("Harbor"));
    Run();
    EXPECT_THAT(fetched, IsEmpty());
  }
}

TEST_F(Cache, TakesNoEndlessHeapFromAServer) {
  std::string list;
  // Twenty documents of about a megabyte each. Spaces after the JSON are allowed, so it is their
  // sum that has to be refused.
  for (int type = 200; type < 220; ++type) {
    list += Format(R"({0}{{"t":{1},"v":1}})", list.empty() ? "" : ",", type);
    replies[ToText(type)].body = R"({"result":true,"crc":1})" + std::string(1'000'000, ' ');
  }
  replies["c"].body = R"({"result":true,"crc":[)" + list + "]}";
  EXPECT_THAT(Run(), ElementsAre(HasSubstr("too much")));
}

TEST_F(Cache, ABadReplyIsOneErrorAndSpoilsNothing) {
  // The server refuses, the text is cut off, or there is no connection.
  const std::pair<HttpReply, const char*> cases[] = {
      {{.body = R"({"result":false,"code":100})"}, "DataRequest_OnComplete Tag:WEAPONS msg:SYSTEM_ERROR"},
      {{.body = R"({"result":true,"crc":900,"d":[)"}, "DataRequest_OnComplete Tag:WEAPONS msg:"},
      {{.status = 0, .error = "refused"}, "Cannot get data from "},
  };
  for (const auto& [reply, error] : cases) {
    replies["27"] = reply;
    EXPECT_THAT(Run(), ElementsAre(testing::AllOf(HasSubstr(error), Not(HasSubstr("secret")))));
    EXPECT_THAT(data->GetData(CRCType::WEAPONS), HasSubstr("MG_Badger"));
    // Document 3 is kept although 27 fails in the same run.
    EXPECT_EQ(data->GetData(CRCType::MAP), kNewMaps);
  }
  replies["c"].body = "<html>";
  EXPECT_THAT(Run(), ElementsAre(HasSubstr("OnLoadCrc ")));
  replies["c"].body = R"({"result":false})";
  // A list whose result is false ends the run with neither event.
  EXPECT_THAT(Run(), IsEmpty());
}

TEST_F(Cache, ARunThatIsGivenUpLeavesTheNextOneAlone) {
  const HttpReply good = replies["27"];
  // This reply is still on its way when the damaged document 27 ends the first run.
  replies["3"] = {.body = R"({"result":true,"crc":1,"late":true})", .delaySeconds = 5};
  replies["27"].body = "{";
  DataManager cache;
  Start(cache);
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return !ends.empty(); }));

  replies["3"] = {.body = kNewMaps};
  replies["27"] = good;
  // The same manager starts again, and 20 seconds are enough for the late reply to arrive. It must
  // neither replace the new maps nor add another event.
  Start(cache);
  FrameLoop::Run(20, 0.1f);
  EXPECT_THAT(ends, ElementsAre(HasSubstr("Tag:WEAPONS"), "complete"));
  EXPECT_EQ(cache.GetData(CRCType::MAP), kNewMaps);
  EXPECT_TRUE(Ajax::Complete());
}
