/*
 * Sends name changes through the manager to a local handler that plays the web server, and records
 * the requests and the verdicts announced. A test sets the reply first, then asks for a name and
 * lets the frame loop run, because the verdict comes later through a callback.
 */
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/web/Http.h"
#include "game/core/config/Configuration.h"
#include "game/profile/ChangeNameManager.h"
#include "game/profile/user/LocalUser.h"
#include "tests/game/profile/Profile.h"

using namespace engine;

namespace {

// A web server that accepts or rejects names.
class ChangeName : public testing::Test {
 protected:
  ChangeName() {
    Time::UseManualClock();
    Configuration::CHANGE_NAME_COST = ShopCost{.RCost = 150};
    GiveProfile(R"({"info":{"u_id":7,"un":"Anna","rcur":200}})");
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
      // Cutting the URL at "pl/" keeps the server's address out of the comparison.
      requests.push_back(url.substr(url.find("pl/")) + " " + body);
      return reply;
    });
    ChangeNameManager::Instance().OnCheckCallback.Add(
        &_listener, [this](ChangeNameManager::NameState state, const std::string& name,
                           const std::vector<std::string>& alternatives) {
          // The user's name at the moment of the callback is recorded as well. "Valid Bea 0 Bea"
          // thus shows that the new name is already in place when listeners hear of it.
          verdicts.push_back(Format("{0} {1} {2} {3}", state, name, alternatives.size(), LocalUser::Name()));
        });
  }
  // The handler refers to this fixture, so it must not outlive it.
  ~ChangeName() override { Http::SetLocalHandler(nullptr); }
  void Ask(const std::string& name, bool isPaid) {
    ChangeNameManager::ChangeName(name, isPaid);
    FrameLoop::Run(1);
  }

  HttpReply reply;
  std::vector<std::string> requests, verdicts;

 private:
  Object _listener;
};

using List = std::vector<std::string>;

}  // namespace

TEST_F(ChangeName, APaidOneIsChargedOnce) {
  reply.body = R"({"result":true,"names":[],"gmreq":"signed"})";
  // A name of nothing but spaces is not sent, and the spaces around the next one are removed. One
  // charge of 150 leaves 50 of the 200 rcur.
  Ask("  ", true);
  Ask(" Bea ", true);
  EXPECT_EQ(requests, List{"pl/snamep/ name=Bea"});
  EXPECT_EQ(verdicts, List{"Valid Bea 0 Bea"});
  EXPECT_EQ(LocalUser::RCur(), 50);
}

TEST_F(ChangeName, ARefusedOneComesWithOthers) {
  reply.body = R"({"result":false,"names":["Anna1",null,"Anna2"],"err":[302]})";
  Ask("Bea", false);
  // The null among the suggestions is dropped, which leaves 2. The user is still called Anna.
  EXPECT_EQ(verdicts, List{"NotValid Bea 2 Anna"});
  EXPECT_EQ(ChangeNameManager::Instance().CurrentLastError(), ErrorInfo::CODE::USER_NAME_EXISTS);
}

TEST_F(ChangeName, AFailedCheckLetsThePlayerTryAgain) {
  reply.error = "no network";
  Ask("Bea", false);
  Ask("Cleo", false);  // ignored while the first name is being checked
  EXPECT_EQ(ChangeNameManager::Instance().CurrentNameState(), ChangeNameManager::NameState::Checking);
  FrameLoop::Run(20);
  // The failure is announced once, for Bea; the ignored name gets no verdict. Only after this is
  // the manager ready for another name.
  EXPECT_EQ(verdicts, List{"NotValid Bea 0 Anna"});

  reply = {.body = R"({"result":true})"};
  Ask("Cleo", false);
  EXPECT_EQ(LocalUser::Name(), "Cleo");
}
