#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/battle/config/BattleServerConfigsController.h"
#include "game/net/battle/BattleProtocol.h"

using namespace engine;
using battle::ParameterKey;
using Configs = BattleServerConfigsController;

namespace {

BattleServerConfig WholeConfig() {
  BattleServerConfig config{.WpnSpreadRandomArrayLength = 1000,
                            .ShotIndexToCheckWpnSpread = 1,
                            .AISpawnWpnWeights = {9, 1, 0},
                            .SimulationConfig = SimulationConfig{.TickIntervalMSec = 50, .PosQuantScale = 100}};
  config.GameModeConfigs.Set(GameModeType::DEATHMATCH_KNIVES, GameModeConfigs::KnivesDMModeConfig{false, true});
  config.GameModeConfigs.Set(GameModeType::PICK_WEAPON, GameModeConfigs::PickWeaponModeConfig{{4, 7}, 9000});
  config.Rewards[GameModeType::SHORT_TEAM_DEATHMATCH] = {{0, {{RewardType::Kill, {.Exp = 10}}}},
                                                         {3, {{RewardType::Kill, {.Exp = 30}}}}};
  config.BattleUnitThrowTrajectoryDataConfig.Thrown = {ThrowTrajectoryConfig{.Velocity = 1.8f}};
  config.BattleUnitThrowTrajectoryDataConfig.Launched = {ThrowTrajectoryConfig{.Velocity = 5}};
  config.KillstreaksLimitForTeamConfig.Limits = {{GameModeType::BOMB, {{SystemNameHash("abc"), 2}}}};
  return config;
}

}  // namespace

TEST(BattleServerConfig, EachServerKeepsItsOwnAndDamageCostsOnlyItsKey) {
  const Dictionary sent = WholeConfig().Serialize();
  EXPECT_EQ(sent.Get<Dictionary>(ParameterKey::SimulationConfig).KeyType(), ValueType::Int32);
  Configs::AddConfig("first", sent, true);
  Configs::AddConfig("second", {{ParameterKey::WeaponSpreadRandomArrayLength, int16_t{30}}}, true);
  EXPECT_EQ(Configs::WpnSpreadRandomArrayLength(), 30);
  EXPECT_FALSE(Configs::SimulationConfig() || Configs::KillstreaksLimitForTeamConfig().IsInited());

  EXPECT_FALSE(Configs::Switch("third"));
  Configs::AddConfig("first",
                     {{ParameterKey::Rewards, "none"},
                      {ParameterKey::ShotIndexToCheckWpnSpread, uint8_t{5}},
                      {ParameterKey::SimulationConfig, SimulationConfig{}.Serialize()}},
                     true);
  EXPECT_EQ(Configs::ShotIndexToCheckWpnSpread(), 5);
  EXPECT_EQ(Configs::WpnSpreadRandomArrayLength(), 1000);
  EXPECT_EQ(Configs::SimulationConfig()->PosQuantReverseScale(), 0.01f);
  EXPECT_THAT(Configs::AISpawnWpnWeights(), testing::ElementsAre(9, 1, 0));
  EXPECT_EQ(Configs::KillstreaksLimitForTeamConfig().Get(GameModeType::BOMB, 1099313834), 2);
  EXPECT_EQ(Configs::GameModeConfigs().WeaponsIDs(GameModeType::PICK_WEAPON), (std::vector{4, 7}));
  EXPECT_FALSE(Configs::GameModeConfigs()
                   .GetConfig<GameModeConfigs::KnivesDMModeConfig>(GameModeType::DEATHMATCH_KNIVES)
                   ->AllowedToUseFirstSlotGrenades);

  BattleRewardsConfig& rewards = Configs::RewardsConfig();
  for (const auto& [league, exp] : {std::pair(3, 30), {2, 10}}) {
    EXPECT_TRUE(rewards.SwitchLeague(GameModeType::SHORT_TEAM_DEATHMATCH, league));
    EXPECT_EQ(rewards.GetReward(RewardType::Kill)->Exp, exp);
  }
  EXPECT_FALSE(rewards.SwitchLeague(GameModeType::BOMB, 0));
  EXPECT_EQ(rewards.GetReward(RewardType::Kill), nullptr);
  EXPECT_NE(BattleRewardsConfig::GetSpriteName(RewardType::KillCabine), "");
}

TEST(BattleServerConfig, AGrenadesFlightFallsBackOnItsTypesAndThenOnTheDefault) {
  Dictionary data = WholeConfig().BattleUnitThrowTrajectoryDataConfig.Serialize();
  static constexpr auto kSmoke = static_cast<GrenadeType>(2);
  data.Set(13, Array{Dictionary{{203, kSmoke}, {14, 0.3f}}});
  data.Set(15, Array{Dictionary{{202, int16_t{7}}, {13, 0.5f}}, Dictionary{{202, int16_t{8}}}});
  const auto flights = BattleUnitThrowTrajectoryDataConfig::Read(
      data, [](int16_t id) { return id == 7 ? std::optional(kSmoke) : std::nullopt; });

  const ThrowTrajectoryConfig& item = *flights.Get(kSmoke, 7);
  EXPECT_EQ(std::tuple(item.Radius, item.Gravity, item.Velocity), std::tuple(0.5f, 0.3f, 1.8f));
  EXPECT_EQ(flights.Get(kSmoke, 8)->Gravity, 0);  // the type of grenade 8 is unknown, so the default applies
  EXPECT_EQ(flights.Get(kSmoke, 9)->Gravity, 0.3f);
  EXPECT_EQ(flights.GetForGrenadeLauncher(kSmoke, 7)->Velocity, 5);

  data.Remove(11);
  EXPECT_EQ(BattleUnitThrowTrajectoryDataConfig::Read(data, nullptr).Get(kSmoke, 7), nullptr);
}
