/*
 * Checks how an account's kits turn into the gear that a fighter takes into battle, how bots are
 * made, and what the battle server's configuration contains. The account tests change a fresh
 * account and let GearOf build kit 1, once or for both teams, then compare the resulting figures.
 * The catalogue tests skip the account and build a kit around a single item, so that a bad entry
 * shows up under its own id. The last test loads one configuration object again and again for
 * different modes and leagues and compares it with league 0.
 */
#include <gmock/gmock.h>

#include "backend/accounts/Account.h"
#include "backend/battle/ServerConfig.h"
#include "backend/battle/kits/Bots.h"
#include "backend/battle/kits/GearBuilder.h"
#include "backend/rules/Catalogue.h"
#include "game/net/battle/config/BattleServerConfig.h"
#include "tests/game/Support.h"

using namespace engine;
using namespace battle;

namespace {

// Equips kit number 1, so a test has to change account.kits[1] or the inventory that this kit
// refers to.
backend::Gear GearOf(const backend::Account& account, BattleTeam team = BattleTeam::Swat) {
  return backend::GearBuilder::Equip(backend::Dossier::Of(account, nullptr).ownedGear, 1, team);
}

}  // namespace

TEST(GearBuilder, FoldsPartsAndWearsIntoTheFiguresButNeverBothWays) {
  backend::Account account = backend::Account::New(1, "Ann");
  JSON_InventoryWeapon& badger = account.inventory.we[0];
  badger.s1 = 11, badger.s2 = 21, badger.s3 = 31, badger.s4 = 40;  // holo sight, silencer, laser, long magazine
  for (const int wear : {413, 511, 701}) account.Give(CCItemType::WEAR, wear);
  // Four slots are filled but only three of these items were given to the account. The unowned one
  // must be left out, which is why Wears has three entries below.
  account.kits[1].wears = {0, 223, 0, 413, 511, 0, 701};  // the player does not own the mask (223)

  const backend::Gear swat = GearOf(account), terror = GearOf(account, BattleTeam::Terror);
  EXPECT_EQ(std::tuple(swat.health, swat.armour, terror.health, terror.armour), std::tuple(104, 77, 114, 45));
  EXPECT_FLOAT_EQ(swat.kit.SprintSpeed, 6.5f * 0.97f);
  EXPECT_EQ(swat.kit.Wears->size(), 3u);

  const WeaponDC& gun = *FindInSlot(*swat.kit.Weapons, 0);
  EXPECT_EQ(std::tuple(gun.ShotInterval, gun.ReloadTime, gun.MaxLoadedAmmo, gun.MaxReservedAmmo, gun.MediumRange),
            std::tuple(100, 2464, 39, 195, 46));
  // The sum is 33 * 0.025 = 0.825. The moving spread is twice that, 1.65, without the laser's
  // share. That share travels separately as -20 in the list of the third part, so that it is not
  // applied twice.
  EXPECT_FLOAT_EQ(gun.MinStand, (100 - 62 - 5) * 0.025f);
  EXPECT_FLOAT_EQ(gun.MinMovingStand, 2 * gun.MinStand) << "the laser is the client's to apply";
  EXPECT_EQ(std::pair(gun.WeaponParts.at(2).AVList.at(0).ValueType, gun.WeaponParts[2].AVList[0].Value),
            std::pair(ItemValueType::WeaponSpreadRun, -20.f));
  EXPECT_FLOAT_EQ(swat.weapons[0].bonus, -0.04f);

  const GrenadeDC& frag = *FindInSlot(*swat.kit.Grenades, 0);
  EXPECT_EQ(std::tuple(frag.MaxCountForSpawn, frag.TotalGrenadesCount), std::tuple(3, 20));
  EXPECT_EQ(FindInSlot(*swat.kit.Boosters, 0)->CooldownTime, 20);
  EXPECT_EQ(FindInSlot(*swat.kit.Killstreaks, 0)->DurationMSec, 20'000);
}

TEST(GearBuilder, AStockChangesThePaceByThePercentageThatItsPanelShows) {
  constexpr int kHeavyStock = 51;
  backend::Account account = backend::Account::New(1, "Ann");
  account.inventory.we[0].s5 = kHeavyStock;
  // 0.98 means two percent slower.
  EXPECT_FLOAT_EQ(GearOf(account).weapons[0].speedFactor, 0.98f);
}

TEST(GearBuilder, FoldsInTheHighestRankOfEachAbility) {
  backend::Account account = backend::Account::New(1, "Ann");
  const backend::Gear plain = GearOf(account);
  // The highest rank of ability 1 stands between two lower ones, so taking the first or the last
  // entry of an ability would not be enough.
  account.abilities = {{1, 1}, {1, 3}, {1, 2}, {2, 3}, {8, 2}, {9, 1}, {6, 1}};
  const backend::Gear able = GearOf(account);
  EXPECT_EQ(able.health, plain.health + 12);
  EXPECT_EQ(able.healthForKill, 4);
  EXPECT_FLOAT_EQ(able.protection.head, plain.protection.head + 0.04f);
  const auto &rifle = able.weapons[0], &before = plain.weapons[0];
  ASSERT_EQ(rifle.sent.Type, WeaponType::MACHINE_GUN);
  EXPECT_FLOAT_EQ(rifle.bonus, before.bonus + 0.06f);
  // The multiplication comes first because these are whole numbers: 100 * 6 / 5 is 120, whereas 6
  // / 5 alone would be 1.
  EXPECT_EQ(FindInSlot(*able.kit.Weapons, 0)->MaxReservedAmmo, before.sent.MaxReservedAmmo * 6 / 5);
}

TEST(GearBuilder, NobodyFightsWithoutAWeapon) {
  backend::Account account = backend::Account::New(1, "Ann");
  // Even an empty kit must lead to three weapons, so the builder has to fill the gap itself.
  account.kits[1] = {};
  EXPECT_EQ(GearOf(account).weapons.size(), 3u);
}

TEST(GearBuilder, EveryWeaponAndKillstreakOfTheCatalogueTravels) {
  // Writes the kit to a record and reads it back, so the checks see what arrives at the other end
  // and not the object that was built.
  const auto travelled = [](const Loadout& kit) {
    return ReadRecord<KitDC>(WriteRecord(backend::GearBuilder::Equip({.kits = {{1, kit}}}, 1, BattleTeam::Swat).kit));
  };
  for (const Json& item : backend::ItemRecords(CRCType::WEAPONS)) {
    SCOPED_TRACE(item["i"].Int());
    const auto [slot, weapon] = travelled({.weapons = {item["i"].Int()}}).Weapons->at(0);
    // Slots of a kit count from 0, but "ws" in the catalogue counts from 1.
    EXPECT_EQ(std::pair(slot + 1, weapon.WeaponID), std::pair(item["ws"].Int(), item["i"].Int()));
    // The smallest of the three is positive only if all are. The cast gives std::min a list of one
    // type.
    EXPECT_GT(std::min({weapon.ShotInterval, weapon.ShowingDurationMSec, static_cast<int>(weapon.ShortRange)}), 0);
    // A weapon has both a way of reloading and a magazine, or neither.
    EXPECT_EQ(weapon.ReloadingType == 0, weapon.MaxLoadedAmmo == 0);
  }
  for (const Json& item : backend::ItemRecords(CRCType::KILLSTREAK)) {
    SCOPED_TRACE(item["i"].Int());
    const KillstreakDC sent = travelled({.killStreaks = {item["i"].Int()}}).Killstreaks->at(0).second;
    EXPECT_NE(sent.Type, KillStreakType::HelicopterTurret);
    // A killstreak needs a duration or ammunition, or it would do nothing. The weapon data is
    // decoded only if the duration is zero.
    EXPECT_TRUE(sent.DurationMSec || LooseWeaponDC::From(sent.WeaponData).MaxReservedAmmo > 0);
  }
}

TEST(GearBuilder, AKillstreaksGunDoesWhatItsWindowSays) {
  const std::vector<Json>& lines = backend::ItemRecords(CRCType::AV_DESC_KILLSTREAK);
  // Without any lines the loop below would check nothing and still pass.
  ASSERT_FALSE(lines.empty());
  for (const Json& item : lines) {
    SCOPED_TRACE(item["i"].Int());
    const backend::Gear gear =
        backend::GearBuilder::Equip({.kits = {{1, {.killStreaks = {item["i"].Int()}}}}}, 1, BattleTeam::Swat);
    const backend::ImpactStats impact = gear.killstreaks.at(0).gun.value().impact.value();
    // The text is itself JSON: a list whose first element holds the type in "k" and the figures in
    // "v". With 30 damage per second for 5000 ms, "v" must read "30,5".
    const Json line = Json::Parse(item["v"].Text())[0];
    EXPECT_EQ(impact.type, line["k"].Int());
    EXPECT_EQ(Format("{0},{1}", impact.damagePerSecond, impact.durationMSec / 1000), line["v"].Text());
  }
}

TEST(Bots, DifferAndCarryOnlyWhatTheyCanUse) {
  std::vector<std::string> names;
  std::set<int> mainWeapons;
  for (uint8_t actor = 1; actor <= 30; ++actor) {
    const backend::Dossier bot = backend::Bots::Make({actor, 14, false, names});
    EXPECT_THAT(names, testing::Not(testing::Contains(bot.profile.UserName)));
    // Added after the check, because the new name must differ from those that Make was given.
    names.push_back(bot.profile.UserName);
    EXPECT_FALSE(backend::Bots::IsSniper(bot.ownedGear));
    for (const int number : {1, 2}) {
      const backend::Gear gear = backend::GearBuilder::Equip(bot.ownedGear, number, BattleTeam::Terror);
      mainWeapons.insert(gear.weapons.at(0).sent.WeaponID);
      EXPECT_EQ(gear.weapons.at(2).sent.Type, WeaponType::ONE_HANDED_COLD_ARMS);
      EXPECT_TRUE(gear.kit.Grenades->empty());
      EXPECT_NE(gear.kit.Killstreaks->at(0).second.Type, KillStreakType::Turret);
      EXPECT_EQ(gear.boosters.at(0).charges, 2);
    }
  }
  // Thirty bots with two kits each make sixty samples.
  EXPECT_GE(mainWeapons.size(), 4u);
}

TEST(Bots, GetStrongerWithThePlayersAndMinIsTheSmallerNumber) {
  using backend::BotSkill, backend::Bots::SkillFor;
  // 7 and 8 lie on both sides of the step from Easy to Normal. 18 is already Hard.
  EXPECT_EQ(std::tuple(SkillFor(7), SkillFor(8), SkillFor(18)),
            std::tuple(BotSkill::Easy, BotSkill::Normal, BotSkill::Hard));
  const AIDataContract easy = backend::Bots::RangesOf(BotSkill::Easy);
  EXPECT_EQ(std::tuple(easy.ShotDelayMSec.Min, easy.ShotDelayMSec.Max, easy.MinPower.Min, easy.MinPower.Max),
            std::tuple(670, 1000, 6, 14.8f));
}

TEST(ServerConfig, IsWholeForAClient) {
  LoggedLines log;
  BattleServerConfig config;
  // This lookup knows no grenade at all, and the configuration must still load without logging an
  // error.
  constexpr auto typeOfGrenade = [](int16_t) { return std::optional<GrenadeType>(); };
  config.Update(backend::ServerConfigParameters(), "server", typeOfGrenade);
  EXPECT_THAT(log.Take(LogLevel::Error), testing::IsEmpty());
  EXPECT_EQ(config.Rewards.at(GameModeType::SHORT_TEAM_DEATHMATCH).at(0).at(RewardType::Kill).Killstreak, 100);
  EXPECT_EQ(config.KillstreaksLimitForTeamConfig.Get(GameModeType::TEAM_DEATHMATCH, SystemNameHash("Dog")), 2);
  EXPECT_TRUE(config.BattleUnitThrowTrajectoryDataConfig.Get(GrenadeType::Smoke, 4)->StopOnHitWithHorizontalSurface);

  // A league raises credits and trophies, but nothing that decides a battle, and not the factors for premium players.
  for (const auto& [mode, leagues] : RewardTables(config.Rewards)) {
    for (const int league : {1, 10, 15}) {
      config.Update(backend::ServerConfigParameters(mode, league), "server", typeOfGrenade);
      for (const auto& [type, reward] : config.Rewards.at(mode).at(league)) {
        RewardData plain = leagues.at(0).at(type);
        // League 1 gives 1.1, league 10 gives 2 and league 15 gives 2.5.
        const float factor = type == RewardType::KoefPremium ? 1 : 1 + static_cast<float>(league) / 10;
        // The tolerance covers rounding to a whole number, which can be off by a half, plus a
        // little for float errors.
        EXPECT_NEAR(reward.VCur, plain.VCur * factor, 0.51f) << ToText(type) << " in league " << league;
        EXPECT_NEAR(reward.Trophie, plain.Trophie * factor, 0.51f) << ToText(type) << " in league " << league;
        // The two raised figures are checked by now. Copying them over makes the comparison of the
        // texts cover the remaining fields, which must not depend on the league.
        plain.VCur = reward.VCur;
        plain.Trophie = reward.Trophie;
        EXPECT_EQ(ToText(reward), ToText(plain));
      }
    }
  }
}
