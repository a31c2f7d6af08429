/*
 * Checks how server descriptions are turned into ports and addresses and back into text, and how a
 * server list chooses a port and survives a bad update. The last test sends a save record through
 * its dictionary form. Each test builds its own objects and needs neither network nor clock.
 */
#include "game/net/servers/ServerConfigManager.h"

#include <gtest/gtest.h>

#include "game/net/protocol/UserSaveData.h"

TEST(ServerConfig, ReadsPortsAndAddresses) {
  const ServerConfig server({.i = 7, .t = 2, .h = "192.168.0.1", .udp = 1, .uP = {"5055", "x", "5055", "5056"}}, "EU");
  // The text that is not a number is skipped and the repeated port is dropped. Without any TCP
  // ports the list holds a single 0.
  EXPECT_EQ(server.UdpPorts, (std::vector<int>{5055, 5056}));
  EXPECT_EQ(server.TcpPorts, std::vector<int>{0});
  // The first byte, 192, sets the sign bit of the 32-bit number, which becomes -1062731775. The
  // way back to text has to cope with that.
  EXPECT_LT(server.HostIPV4Integer(), 0);
  EXPECT_EQ(ServerConfig::ServerIPToString(server.HostIPV4Integer()), "192.168.0.1");

  const struct {
    const char* text;
    int expected;
  } cases[] = {
      {"10.0.0.1", 10 << 24 | 1}, {"10.0.0.1:5055", 10 << 24 | 1}, {"10.0", 0}, {"host", 0}, {"10.0.x.1", 0}, {"", 0}};
  for (const auto& c : cases) EXPECT_EQ(ServerConfig::ServerIPToInt(c.text), c.expected) << c.text;
}

TEST(ServerConfig, TravelsAsItsDescription) {
  const ServerConfig server({.i = 7, .t = 2, .h = "10.0.0.1", .h6 = "::1", .tcp = 4530, .uP = {"5055", "5056"}}, "EU");
  const auto item = ServerConfig::TryParseServerInfo(server.GetServerDescriptionJson());
  ASSERT_TRUE(item);
  // The region is passed in again, because the item is built without it. The texts stand in for a
  // comparison of all fields.
  EXPECT_EQ(ServerConfig(*item, "EU").ToString(), server.ToString());
  EXPECT_FALSE(ServerConfig::TryParseServerInfo("{\"i\":"));
}

TEST(ServerLists, PreferThePortThatAnswered) {
  BaseServersConfig servers;
  const std::vector<int> ports = {5055, 5056, 5057};
  EXPECT_EQ(servers.GetFavoriteUdpPorts(ports), 5055);
  // 5057 is added first and stays preferred, although 5055 is added later and stands earlier in
  // the list of ports.
  servers.AddFavoriteUdpPort(5057);
  servers.AddFavoriteUdpPort(5055);
  EXPECT_EQ(servers.GetFavoriteUdpPorts(ports), 5057);
}

TEST(ServerLists, KeepTheOldOnesWhenAnUpdateHoldsAnUnknownKind) {
  BaseServersConfig servers;
  const JSON_SrvItem good[] = {{.i = 1, .t = 1, .h = "10.0.0.1"}, {.i = 2, .t = 5, .h = "10.0.0.2"}};
  servers.Update(good, "EU");
  // The valid item comes before the one of unknown kind 9. An update that stored items while
  // reading would already have replaced server 1 with server 3.
  const JSON_SrvItem bad[] = {{.i = 3, .t = 1, .h = "10.0.0.3"}, {.i = 4, .t = 9, .h = "10.0.0.4"}};
  EXPECT_THROW(servers.Update(bad, "EU"), std::runtime_error);
  EXPECT_EQ(servers.GetServer(ServerNetworkType::GameLogic)->ID, 1);
  EXPECT_EQ(servers.GetServersByProtocol(IPType::IPV4).size(), 2u);
}

TEST(UserSaveData, ReadsWhatTheServerWrites) {
  using namespace gamelogic;
  UserSaveData written;
  written.MainStat = MainStat{.Exp = 150, .VCur = -20};
  // One present and one absent element, so both have to survive.
  written.WeaponStat = {{UserSaveData::Statistics{{"kills", 3}}, std::nullopt}};
  written.Achievement = {{{12, 5, true}}};
  written.UsedGrenades = {{{int16_t{4}, int16_t{2}}}};
  written.SystemEvent = true;
  written.GameEvents = {{{.GroupId = 3, .Value = 1, .Data = {{{1, 2}}}}, {.GroupId = 4}}};
  const auto read = engine::ReadRecord<UserSaveData>(engine::WriteRecord(written));
  EXPECT_EQ(read.ToString(), written.ToString());
  EXPECT_FALSE(read.UsedBoosters);

  // Item counts are ignored if their keys have the wrong integer type.
  engine::Dictionary odd;
  // The same counts as above in meaning, but with int keys where the record uses int16_t.
  odd.Set(81, std::map<int, int>{{4, 2}});
  EXPECT_FALSE(engine::ReadRecord<UserSaveData>(odd).UsedGrenades);
}
