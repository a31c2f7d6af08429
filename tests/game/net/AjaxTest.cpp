/*
 * Drives the web request queue without a network. A local handler answers every HTTP request, a
 * manual clock carries waits and delays forward, and FrameLoop::Run gives them time to happen. The
 * request tests set a reply, ask for an address and compare what the caller heard with the
 * addresses that were really sent. The reply is looked up when a request goes out, so changing it
 * between two runs changes what the next attempt gets.
 */
#include "game/net/web/Ajax.h"

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "game/net/protocol/WebUrls.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

// Replies instead of the server, and records what the caller receives.
struct Conversation : Object {
  Conversation() {
    Time::UseManualClock();
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string&) {
      urls.push_back(url);
      return reply;
    });
  }
  // The handler captures this object, so it is removed before the members it uses are destroyed.
  ~Conversation() override { Http::SetLocalHandler(nullptr); }

  // Handlers are added before the request is queued, so no outcome can be missed. Each one writes
  // its own first word into the same list, which lets a test check the order across the three
  // events.
  std::shared_ptr<AjaxRequest> Ask(const std::string& url) {
    auto request = Ajax::GetRequest(url);
    request->OnComplete.Add(this, [this](const std::string& body, AjaxRequest&) { heard.push_back("done " + body); });
    request->OnError.Add(this, [this](const std::string& reason, AjaxRequest&) { heard.push_back("error " + reason); });
    request->OnFail.Add(this, [this](const std::string& reason, AjaxRequest&) { heard.push_back("fail " + reason); });
    Ajax::Ask(request);
    return request;
  }

  HttpReply reply;
  std::vector<std::string> urls, heard;
};

const std::string kUrl = "http://web.test/pl/i/";

}  // namespace

TEST(Ajax, SendsSixTimesAndThenFails) {
  Conversation talk;
  talk.reply = {.status = 0, .error = "no way"};
  talk.Ask(kUrl);
  // Six attempts have five waits between them. The extra second leaves time for the last attempt
  // to end.
  FrameLoop::Run(5 * Ajax::ERROR_WAIT_SEC + 1);
  EXPECT_EQ(talk.urls.size(), 6u);
  const std::string error = "error no way";
  // The sixth attempt reports the final failure first and its own error after it, so "fail" is the
  // second to last entry.
  EXPECT_EQ(talk.heard, (std::vector<std::string>{error, error, error, error, error, "fail Max attemt", error}));
  EXPECT_TRUE(Ajax::Complete());
}

TEST(Ajax, TakesEmptyRepliesAndTryAgainForFailures) {
  Conversation talk;
  // The reply still has an empty body here, which gives the first "error ". The body with the
  // number 55 gives the second, and the third attempt succeeds.
  talk.Ask(kUrl);
  FrameLoop::Run(1);
  talk.reply.body = R"({"error":55})";
  FrameLoop::Run(2);
  talk.reply.body = R"({"error":"a text","result":false})";  // this caller handles errors itself
  FrameLoop::Run(2);
  EXPECT_EQ(talk.heard, (std::vector<std::string>{"error ", "error ", "done " + talk.reply.body}));
}

TEST(Ajax, ChangesOnceAndAsksAgain) {
  Conversation talk;
  talk.reply = {.body = "first", .delaySeconds = 1};
  // The second change is refused because the first one for this address is still waiting for its
  // reply.
  EXPECT_TRUE(Ajax::Request(Ajax::GetRequest(kUrl)));
  EXPECT_FALSE(Ajax::Request(Ajax::GetRequest(kUrl)));
  // After half a second the change is still open, as its reply takes one second. It has already
  // received "first", so only later requests can hear "second".
  FrameLoop::Run(0.5f);
  talk.reply.body = "second";
  // Requests that only read wait until the pending change is complete. Several for the same address are sent as one.
  talk.Ask(kUrl);
  talk.Ask(kUrl);
  talk.Ask(kUrl + "&id=2");
  FrameLoop::Run(3);
  EXPECT_EQ(talk.heard, (std::vector<std::string>(3, "done second")));
  EXPECT_EQ(talk.urls, (std::vector<std::string>{kUrl, kUrl + "&id=2", kUrl}));

  // The request is removed from the list before its handler runs, so that the handler can request the same address
  // again.
  auto request = Ajax::GetRequest(kUrl);
  // This request records nothing itself. The fourth entry comes from the request that its handler
  // starts, and three seconds cover both delays of one second.
  request->OnComplete.Add(&talk, [&](const std::string&, AjaxRequest&) { talk.Ask(kUrl); });
  Ajax::Ask(request);
  FrameLoop::Run(3);
  EXPECT_EQ(talk.heard.size(), 4u);
}

TEST(Ajax, LeavesNobodyWaitingWhenAllIsCancelled) {
  Conversation talk;
  talk.reply = {.body = "late", .delaySeconds = 1};
  const auto first = talk.Ask(kUrl), second = talk.Ask(kUrl);
  talk.Ask(kUrl);
  Ajax::Cancel(*first);  // a caller that cancels its own request is not notified
  EXPECT_TRUE(talk.heard.empty());
  FrameLoop::Run(0.1f);
  Ajax::CancelAll();
  EXPECT_TRUE(Ajax::Complete());
  EXPECT_EQ(talk.heard, (std::vector<std::string>(2, "fail Cancelled")));
  // Runs past the moment at which the reply was due, to show that a cancelled request hears
  // nothing more.
  FrameLoop::Run(2);
  EXPECT_EQ(talk.heard.size(), 2u);
}

TEST(Ajax, MaintenanceClosesTheGame) {
  Conversation talk;
  talk.reply.body = R"({"error":50})";
  talk.Ask(kUrl);
  FrameLoop::Run(1);
  // The caller hears nothing of error 50. The game stays open until the popup is closed.
  EXPECT_TRUE(talk.heard.empty());
  EXPECT_FALSE(FrameLoop::IsQuitting());
  PopupInfoV2* popup = PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical);
  ASSERT_TRUE(popup);
  popup->OnCloseBtnClicked();
  FrameLoop::Run(1);
  EXPECT_TRUE(FrameLoop::IsQuitting());
}

TEST(Ajax, DecodesEscapedCharacters) {
  // The second escape is a surrogate pair: 0xd83d and 0xde00 combine to the single character
  // U+1F600. An escape with fewer than four digits throws.
  EXPECT_EQ(Ajax::DecodeUtf(R"(\u0416uk \ud83d\ude00!)"), "Жuk 😀!");
  EXPECT_THROW(Ajax::DecodeUtf(R"(\u04)"), std::invalid_argument);
}

TEST(WebUrls, AppendParametersWithoutAQuestionMark) {
  WebUrls& urls = WebUrls::Instance();
  ASSERT_TRUE(urls.TryChangeRegion("DEV"));
  EXPECT_FALSE(urls.TryChangeRegion("XX"));
  urls.SetSessionKey("ccid=7&cckey=abcdef");
  // The session key goes between the path and the extra parameters, and {0} becomes 3. The next
  // address shows that not every type carries the key.
  EXPECT_EQ(WebUrls::GetUrl(UrlType::USER_CHANGE_CARD_URL, "&cid={0}", 3),
            urls.URL() + "pr/scid/&ccid=7&cckey=abcdef&cid=3");
  EXPECT_EQ(WebUrls::GetUrl(UrlType::GET_CRC_URL), urls.URL() + "d/c/");
  LoggedLines log;
  Log::Info("{0}", WebUrls::GetUrl(UrlType::USER_INVENTORY));
  EXPECT_EQ(log.Take(LogLevel::Log).front().find("abcdef"), std::string::npos);
}
