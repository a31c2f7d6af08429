/*
 * Checks whose account a device opens, by handing requests straight to the web server's Answer
 * function, with no network between. A Phone keeps the registration and session from its replies,
 * so Ask needs a Register or LogIn before it. Two tests link a platform account, one with the test
 * store and one after it is switched off. The last test deletes an account and then opens the same
 * database file in new backends to see what is left of it.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "backend/Backend.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonAuth.h"
#include "tests/TestFolder.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The requests of one device.
struct Phone {
  JSON_Auth Register(const std::string& proof = {}) {
    return Enter("/auth/reg/&type=android", "data[did]=" + device + "&data[dui]=" + device + proof);
  }
  JSON_Auth LogIn() {
    return Enter("/auth/au/&type=android", "data[did]=" + device + "&data[reguid]=" + uid + "&data[regtoken]=" + token);
  }
  template <class Reply = JSON_Response>
  Reply Ask(const std::string& path, const std::string& form = {}) const {
    const std::string session = "&ccid=" + std::to_string(user) + "&cckey=" + key;
    return FromJson<Reply>(servers.web.Answer(path + session, form).body);
  }

  backend::Backend& servers;
  // The order matters: Phone{servers, "phone", uid, token} fills the members in turn, which is how
  // a test restores a device that registered earlier.
  std::string device, uid{}, token{}, key{};
  int user = 0;

 private:
  JSON_Auth Enter(const std::string& path, const std::string& form) {
    auto reply = FromJson<JSON_Auth>(servers.web.Answer(path, form).body);
    // The id and token change together, and only when the reply brings a new token. A reply
    // without one leaves the old registration usable for LogIn, while user and key are always
    // replaced.
    if (reply.regtoken) uid = *reply.reguid, token = *reply.regtoken;
    user = static_cast<int>(reply.user_id);
    key = reply.key;
    return reply;
  }
};

const std::string kAnn = "&data[playerId]=ann&data[googleToken]=code";

struct Identities : testing::Test {
  Identities() {
    Time::UseManualClock();
    servers.hasTestStore = true;
  }
  backend::Backend servers;
  Phone phone{servers, "phone"}, tablet{servers, "tablet"};
};

}  // namespace

TEST_F(Identities, APlatformsAccountOpensOneAccountOnEveryDevice) {
  EXPECT_TRUE(phone.Register().ig);
  const int ann = phone.user;
  for (int attempt = 0; attempt < 2; ++attempt) {  // repeats the request, as if the first reply had been lost
    EXPECT_TRUE(phone.Ask("/account/cg/", kAnn).result);
  }
  EXPECT_FALSE(phone.Ask("/account/cg/", "&data[playerId]=bob&data[googleToken]=code").result);

  tablet.Register();
  const int guest = tablet.user;
  EXPECT_NE(guest, ann);
  JSON_ConnectSocial elsewhere;
  for (int attempt = 0; attempt < 3; ++attempt) {
    // Ann's account already holds this platform account, so the guest is not linked. The reply
    // brings a registration for Ann's account instead, and does so again on each repeat.
    elsewhere = tablet.Ask<JSON_ConnectSocial>("/account/cg/", kAnn);
    ASSERT_TRUE(elsewhere.reg && elsewhere.uinfo);
  }
  EXPECT_EQ(elsewhere.uinfo->un, servers.accounts.Find(ann)->info.un);
  EXPECT_TRUE(servers.accounts.Find(guest)->links.empty());
  tablet.uid = elsewhere.reg->reguid;
  tablet.token = elsewhere.reg->regtoken;
  EXPECT_FALSE(tablet.LogIn().ig);
  EXPECT_EQ(tablet.user, ann);
  phone.LogIn();  // the phone's registration is still valid
  EXPECT_EQ(phone.user, ann);

  // A device that registers without the platform account gets an account of its own. With the platform account, even a
  // new device opens Ann's account.
  tablet.Register();
  phone.Register();
  EXPECT_EQ(tablet.user, guest);
  EXPECT_TRUE(phone.user != ann && phone.user != guest);
  Phone watch{servers, "watch"};
  watch.Register(kAnn);
  EXPECT_EQ(watch.user, ann);
}

TEST_F(Identities, WhoCannotAskThePlatformBelievesNobody) {
  phone.Register();
  phone.Ask("/account/cg/", kAnn);
  const int ann = phone.user;
  servers.hasTestStore = false;
  tablet.Register(kAnn);
  EXPECT_NE(tablet.user, ann);
  for (const char* path : {"/account/cg/", "/account/cfb/", "/account/cgc/", "/account/caid/"}) {
    const auto reply =
        tablet.Ask<JSON_ConnectSocial>(path, kAnn + "&data[token]=t&data[sig]=00&data[uid]=ann&data[idToken]=t");
    // Without the store, no path may link the guest or hand out a registration for another
    // account, whatever the form claims.
    EXPECT_FALSE(reply.result || reply.reg) << path;
  }
  phone.Register();  // the device on which the account was created still opens it
  EXPECT_EQ(phone.user, ann);
}

TEST(Deletion, TakesEverythingOfThePlayerAndTellsHisDevice) {
  Time::UseManualClock();
  const TestFolder folder;
  const std::string file = folder / "accounts.db";
  int ann = 0, bob = 0, cid = 0;
  std::string uid, token;
  {
    backend::Backend servers(file);
    // These references stay in use while the phone's registration creates a third account, so
    // accounts must not move in memory.
    backend::Account &friendOfHers = servers.accounts.Create("Bob"), &stranger = servers.accounts.Create("Cid");
    bob = friendOfHers.Id();
    cid = stranger.Id();
    Phone phone{servers, "phone"};
    phone.Register();
    backend::Account& player = *servers.accounts.Find(ann = phone.user);
    player.info.un = "Ann";
    backend::Clan& clan = servers.accounts.CreateClan("Anns own", "ANN", player);
    // Cid gets a rank in the clan and Bob gets none. Once Ann is gone, Cid is the one expected as
    // founder.
    clan.ranks[cid] = static_cast<int>(MemberAccessLevel::Admin);
    friendOfHers.clan = stranger.clan = clan.id;
    friendOfHers.info.trop = 100;
    friendOfHers.friends = {ann, cid};
    player.friends = {bob};
    stranger.requests = {ann};
    servers.accounts.Store({&player, &friendOfHers, &stranger}, &clan);

    const int64_t due = phone.Ask<JSON_DeleteUser>("/pr/deleteAccount/").t2d;
    EXPECT_GT(due, Time::UtcMilliseconds() / 1000);
    EXPECT_TRUE(phone.Ask("/pr/cancelDeleteAccount/").result);
    // The cancelled deletion must not happen later either: 20 days on, the login still opens Ann's
    // account.
    Time::AdvanceReal(20 * 24 * 3600);
    phone.LogIn();
    EXPECT_EQ(phone.user, ann);
    servers.deletionDelay.Set(20);
    phone.Ask("/pr/deleteAccount/");
    uid = phone.uid;
    token = phone.token;
  }
  // The delay was 20 seconds, so the deletion falls due while no backend is running, and the next
  // start has to carry it out.
  Time::AdvanceReal(21);
  // The second start reads what the first one left in the file, which shows that the deletion was
  // stored and not just applied in memory.
  for (int start = 0; start < 2; ++start) {
    backend::Backend servers(file);
    Phone phone{servers, "phone", uid, token};
    EXPECT_EQ(phone.LogIn().error, static_cast<int>(ErrorInfo::CODE::USER_NOT_FOUND));
    EXPECT_FALSE(servers.accounts.Find(ann) || servers.accounts.FindByName("Ann"));
    EXPECT_THAT(servers.accounts.Find(bob)->friends, ElementsAre(cid));
    EXPECT_THAT(servers.accounts.Find(cid)->requests, ElementsAre());
    EXPECT_EQ(servers.accounts.FindClan(1)->founder, cid);
    // Registering adds an account to the file, so it waits until the second start has been
    // checked.
    if (start == 0) continue;
    phone.Register();
    EXPECT_GT(phone.user, ann);  // ids are not reused, because others may still refer to the old one
  }
}
