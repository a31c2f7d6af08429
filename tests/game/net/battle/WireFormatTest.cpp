// Keys, types and bytes of the protocol, written out by hand, because a round trip does not detect a wrong key.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/net/battle/FightRecords.h"
#include "game/net/battle/modes/BombEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "tests/game/Support.h"

using namespace engine;
using namespace battle;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Checks the encoding of requests and the decoding of responses and events against tables and hex
// strings typed in by hand. Requests go through ExpectSent, which compares the operation code and
// the whole parameter table; responses go through Answer, and events go straight into Decode. The
// suffixes _b and _s make a literal an 8-bit or a 16-bit value, since a bare 9 is an int and
// several decoders refuse a number of another width. LoggedLines gathers what is logged, and Take
// empties the level it is asked for, so the order of decodes and Take calls within a test matters.
constexpr uint8_t operator""_b(unsigned long long number) {
  return static_cast<uint8_t>(number);
}
constexpr int16_t operator""_s(unsigned long long number) {
  return static_cast<int16_t>(number);
}

// The cast to uint8_t matters because plain char may be signed: 0xC4 would otherwise be formatted
// as a negative number instead of two digits.
std::string Hex(const Value& value, uint8_t code) {
  std::string text;
  for (const char byte : value.CustomBytes(code)) text += Format("{0:X2}", static_cast<uint8_t>(byte));
  return text;
}

// Compares whole tables, so a key too many fails as surely as a key that is absent. The failure
// text shows both tables.
template <class Request>
void ExpectSent(const Request& request, int code, const Dictionary& parameters) {
  EXPECT_EQ(static_cast<int>(Request::Code), code) << DescribeText(request);
  const Dictionary sent = Encode(request);
  EXPECT_TRUE(sent == parameters) << Format("{0} is sent as {1}, not {2}", request, sent, parameters);
}

// Builds the response with the record's own code, so a test supplies just the return code and the
// parameters. The fixed message "why" turns up again in the expected log lines.
template <class Record>
Record Answer(int16_t returnCode, const Dictionary& parameters) {
  return DecodeResponse<Record>({static_cast<uint8_t>(Record::Code), returnCode, "why", parameters});
}

// Takes the table by value, so the caller's copy stays as it was and can serve as a base again. An
// entry of more replaces one with the same key, which tests use to swap in a value of the wrong
// type.
Dictionary With(Dictionary table, const Dictionary& more) {
  AddEntries(table, more);
  return table;
}

const Vec3 kHere{1, 2, 3}, kThere{4, 5, 6};
// Three whole angles share one int, nine bits each: x from bit 0, y from bit 9, z from bit 18.
// Nine bits reach 511, enough for 359. Here 1 + 1024 + 786432 = 787457.
constexpr int kHereAsAngles = 1 + (2 << 9) + (3 << 18);
// The speed entries that the kits below are built on; the tests add weapons, health or team to
// them through With.
const Table kSpeeds{{95, 4.f}, {3, 2.f}, {2, 6.f}, {7, 8.f}};

// A weapon table that WeaponDC accepts with little else added. Keys 56 to 74 hold their own number
// as the value, so a field read from the wrong key shows which key it came from.
Dictionary LeastWeapon() {
  Table weapon{{80, 110}, {94, 90}, {103, false}, {92, 30}, {91, 120}, {45, 400}, {44, 300}, {42, 1_b}, {93, 2000}};
  for (int key = 56; key <= 74; ++key) weapon.Set(key, static_cast<float>(key));
  return weapon;
}

}  // namespace

TEST(BattleWireFormat, PackedTypes) {
  const ShotTarget head{300, ShotTargetType::PLAYER, PlayerHitZone::HEAD, 40000, 5};
  // Numbers go high byte first: 21 holds type and zone together, 9C40 is 40000, 0005 is 5. The
  // last byte, 2C, is just the low byte of 300 (0x012C), so a player's number above 255 loses its
  // high part.
  EXPECT_EQ(Hex(head, 254), "219C4000052C");
  // The two bytes are read back as a signed number, so 40000 returns as 40000 - 65536 = -25536.
  EXPECT_EQ(Value(head).As<ShotTarget>().HealthDamage, -25536);
  // A battle unit's target has two bytes for the number, 012C, so 300 survives whole here.
  EXPECT_EQ(Hex(BattleUnitShotTarget{300, ShotTargetType::BATTLE_UNIT, PlayerHitZone::BASE, 1, 2}, 253),
            "0600010002012C");
  EXPECT_EQ(Hex(Vector3Time{{1.5f, -2, 0}, 123456}, 252), "3FC00000C0000000000000000001E240");
  EXPECT_EQ(Hex(TrajectoryPoint{{1, 0, 0}, 2, 3}, 251), "3F80000000000000000000000000000200000003");
  EXPECT_EQ(Hex(Direction{{1, 0, 0}, {0, 0, 2}}, 250), "3F8000000000000000000000000000000000000040000000");
  EXPECT_EQ(Hex(WeaponAmmoData{1, 2, 3}, 249), "0000000100020003");
  EXPECT_EQ(Hex(BattleUnitThrowOriginData{7, {1, 0, 0}, {0, 0, 2}}, 248),
            "000000073F8000000000000000000000000000000000000040000000");
  EXPECT_EQ(Hex(MoveData{1, -1, 300, 200, 0, 7}, 247), "0001FFFF012CC80007");
  // Positions are multiplied by the last argument and rounded half to even: 2.5 becomes 2 and 7.5
  // becomes 8. Angles become 256ths of a turn: 359.9 rounds up to 256 and wraps to 0, and -90 is
  // 270 degrees, or 192. The third angle is not sent.
  EXPECT_EQ(MoveData::FromPose({0.25f, 0.75f, 0}, {359.9f, -90, 5}, 3, 10), (MoveData{2, 8, 0, 0, 192, 3}));
}

TEST(BattleWireFormat, APackedValueMayBeLongerButNotShorter) {
  // MoveData takes nine bytes, so the ninth, '8', is the animation state and the tenth is ignored.
  // Eight bytes are too few.
  EXPECT_EQ(Value::Custom(247, "0123456789").As<MoveData>().AnimState, '8');
  EXPECT_THROW(Value::Custom(247, "01234567").As<MoveData>(), WireError);
  // Six bytes are enough for a ShotTarget, so the length is not the reason here. The first byte is
  // 6, which is what a battle unit's target starts with above.
  EXPECT_THROW(Value::Custom(254, "\6hhee1").As<ShotTarget>(), WireError);
  EXPECT_THROW(Value::Custom(249, "1234567").As<WeaponAmmoData>(), WireError);
}

TEST(BattleWireFormat, AnglesAreWrappedWhereTheyArePacked) {
  // Fractions are cut off, not rounded: 10 + 359 * 512 = 183818.
  EXPECT_EQ(PackedAngles({10.7f, 359.9f, 0}).Bits(), 183818);
  EXPECT_EQ(PackedAngles({-1, 725, 360}).Degrees(), (Vec3{359, 5, 0}));
  // A tiny negative angle must not become 360, although adding 360 to it as a float gives exactly
  // that. What is not a finite number becomes 0.
  EXPECT_EQ(PackedAngles({-1e-9f, NAN, INFINITY}).Degrees(), (Vec3{359, 0, 0}));
  // The vector is first brought to length 1, then each part from -1 to 1 becomes a byte from 0 to
  // 254, with 127 (0x7f) for zero. Here z is 1, so the highest byte is 0xfe.
  EXPECT_EQ(PackedDirection({0, 0, 5}).Bits(), 0xfe7f7f);
  // A vector this short counts as having no direction. Brought to length 1, it would have given
  // 0xfe for y.
  EXPECT_EQ(PackedDirection({0, 1e-6f, 0}).Bits(), 0x7f7f7f);
  EXPECT_EQ(PackedDirection({-2, 0, 0}).Vector(), (Vec3{-1, 0, 0}));
}

TEST(BattleWireFormat, AFightersOperations) {
  const Direction toss{kHere, kThere};
  // The first field, 300, is sent as one byte: 300 - 256 = 44.
  ExpectSent(SpawnRequest{300, 1, 9}, 150, {{98, 44_b}, {97, 1_b}, {254, 9_b}});
  ExpectSent(MoveRequest{kThere, kHere, 50, 3, 40, 1.5f, 9}, 149,
             {{11, kThere}, {12, kHereAsAngles}, {27, 50}, {53, 3_b}, {81, 40_s}, {16, 1.5f}, {24, 9_b}});
  // The packed move is one byte for 5 and then the nine bytes of MoveData, with 0x102 written as
  // 1, 2. Octal escapes keep each byte apart from the next.
  ExpectSent(MoveNewRequest{5, {0x101, 0x102, 0x103, 4, 5, 6}, 9}, 160,
             {{0, Array::Bytes("\5\1\1\1\2\1\3\4\5\6")}, {1, 9_b}});
  ExpectSent(AnimateStateRequest{4, 50, 9}, 151, {{1, 4_b}, {2, 50}, {3, 9_b}});
  // A request left at its defaults sends an empty table, so neither the bot's number nor the flag
  // goes out.
  ExpectSent(LaunchColdWeaponRequest{}, 136, {});
  ExpectSent(LaunchColdWeaponRequest{9, true}, 136, {{0, 9_b}, {1, true}});
  ExpectSent(SwitchWeaponRequest{2, 50, {}, 9}, 152, {{2, 2_b}, {3, 50}, {1, 9_b}});
  ExpectSent(ReloadWeaponRequest{5, 1000}, 155, {{1, 5}, {2, 1000}});
  // Zero is a bot's number like any other here: an optional that holds 0 is sent, while an empty
  // one leaves its key out.
  ExpectSent(ReloadWeaponRequest{5, 1000, 0}, 155, {{1, 5}, {2, 1000}, {0, 0_b}});
  ExpectSent(DropWeaponRequest{9, toss, 1, 50}, 157, {{0, 9_b}, {1, toss}, {2, 1_b}, {3, 50}});
  // Two kinds of absence meet here. The empty toss still goes out as null under key 1, whereas the
  // empty bot number leaves key 0 out altogether.
  ExpectSent(DropWeaponRequest{}, 157, {{1, Value()}, {2, 0_b}, {3, 0}});
  ExpectSent(PickDroppedWeaponRequest{9, 4}, 156, {{0, 9_b}, {1, 4_b}});
  ExpectSent(AttachWeaponPartRequest{{9, 110, WeaponPartType::MUZZLE}}, 134, {{0, 9_b}, {1, 110}, {2, 2_b}});
  ExpectSent(DetachWeaponPartRequest{{{}, 110, WeaponPartType::OPTIC}}, 133, {{1, 110}, {2, 1_b}});
  ExpectSent(ActivateBoosterRequest{1, 9}, 145, {{6, 1_s}, {11, 9_b}});

  const std::vector<Vector3Time> path{{kHere, 60}};
  ExpectSent(SpecialShotRequest{kThere, kHere, path, kHere, 50, 2, {}, 110, 9}, 153,
             {{2, kThere}, {3, kHereAsAngles}, {4, path}, {5, kHere}, {6, 50}, {7, 2_b}, {8, 110}, {0, 9_b}});
  const BattleUnitThrowOriginData origin{50, kHere, kThere};
  // Keys 6 and 7 go out even when they are zero, while the positions, the path and the bot's
  // number disappear when they are not set.
  ExpectSent(SpecialShotRequest{.ThrowOriginData = origin, .KillstreakID = 110}, 153,
             {{6, 0}, {7, 0_b}, {11, origin}, {8, 110}});
}

TEST(BattleWireFormat, AShotLeavesOutWallsAndWhatIsIncomplete) {
  const ShotTarget enemy{3, ShotTargetType::PLAYER}, wall{0, ShotTargetType::WALLS};
  // The wall comes first in the list, so the test also shows that dropping it does not cost the
  // enemy behind it.
  ShotRequest shot{kThere, 50, Vec3::Forward(), 1, kHere, kThere, 7, 2, {wall, enemy}, 9};
  const Dictionary always{{11, kThere}, {27, 50}, {12, 0xfe7f7f}, {106, 1_b}};
  ExpectSent(shot, 148,
             With(always, {{28, kHere}, {29, kThere}, {30, 7_s}, {31, 2_b}, {86, std::vector{enemy}}, {24, 9_b}}));
  // Keys 28 to 31 travel as a group: without the shot number none of the four is sent, although
  // the other values are still set. With just a wall left among the targets, key 86 is omitted as
  // well.
  shot.ShotNumber.reset();
  shot.Targets = {wall};
  ExpectSent(shot, 148, With(always, {{24, 9_b}}));
}

TEST(BattleWireFormat, OperationsOfUnitsAndKillstreaks) {
  const BattleUnitThrowOriginData origin{50, kHere, kThere};
  const BattleUnitShotTarget target{3, ShotTargetType::PLAYER};
  // Key 2 goes out as true although the test gives the request just two values.
  ExpectSent(LaunchGrenadeBattleUnitRequest{1, 9}, 138, {{1, 1_b}, {0, 9_b}, {2, true}});
  ExpectSent(ThrowGrenadeBattleUnitThrowTrajectoryRequest{2, 1, origin, 9}, 130,
             {{1, 2_s}, {2, 1_b}, {4, origin}, {0, 9_b}});
  ExpectSent(LaunchRemoteExplosiveGrenadeBlowRequest{9, 1}, 132, {{0, 9_b}, {1, 1_b}});
  ExpectSent(BattleUnitMoveRequest{50, 7, kThere, kHere, 9}, 147,
             {{14, 50}, {1, 7_s}, {3, kThere}, {4, kHereAsAngles}, {13, 9_b}});
  ExpectSent(BattleUnitShotRequest{kHere, kThere, target, 50, 7, WeaponType::FLAMER, kHere, 9}, 141,
             {{9, kHere}, {5, kThere}, {8, target}, {6, 50}, {1, 7_s}, {7, 5_b}, {15, kHere}, {13, 9_b}});
  // The empty fourth value goes out as null under key 20, unlike an empty bot number, which has no
  // key at all.
  ExpectSent(BattleUnitSpecialShotRequest{kHere, kThere, 50, {}, kHere, 7, 9}, 144,
             {{9, kHere}, {5, kThere}, {6, 50}, {20, Value()}, {4, kHereAsAngles}, {1, 7_s}, {13, 9_b}});
  // Without targets, throw origin and bot number the table shrinks to two keys; an empty list of
  // targets is not sent as an empty array.
  ExpectSent(BattleUnitBlowRequest{kHere, 7}, 154, {{5, kHere}, {1, 7_s}});
  ExpectSent(BattleUnitBlowRequest{kHere, 7, {target}, origin, 9}, 154,
             {{5, kHere}, {1, 7_s}, {8, std::vector{target}}, {41, origin}, {13, 9_b}});
  ExpectSent(BattleUnitActivateRequest{7, 9}, 131, {{1, 7_s}, {0, 9_b}});
  ExpectSent(BattleUnitUtilizeRequest{7, 9}, 146, {{1, 7_s}, {0, 9_b}});
  // This request and the next two send identical tables, so the operation code alone tells them
  // apart.
  ExpectSent(TakeSupplyCaseBattleUnitDropRequest{{9, 7}}, 143, {{0, 9_b}, {1, 7_s}});
  ExpectSent(PickProvisionBattleUnitRequest{{9, 7}}, 135, {{0, 9_b}, {1, 7_s}});
  ExpectSent(EnterDeathAreaRequest{{9, 7}}, 137, {{0, 9_b}, {1, 7_s}});
  ExpectSent(LaunchKillstreakRequest{2, 9}, 227, {{7, 2_b}, {14, 9_b}});
  ExpectSent(ActivateKillstreakRequest{2, kThere, kHere, 5, 9}, 226,
             {{7, 2_b}, {16, kThere}, {17, kHereAsAngles}, {25, 5_b}, {14, 9_b}});
  ExpectSent(FinishKillstreakRequest{110, 9}, 224, {{1, 110}, {14, 9_b}});
}

TEST(BattleWireFormat, OperationsOfTheModes) {
  // The mode operations here share code 248, and the byte under key 0 says which action is meant.
  ExpectSent(PickBombRequest{.BotActorID = 9}, 248, {{0, 2_b}, {1, 9_b}});
  // The angles are packed the same way as in a move, with fractions cut off, which gives 183818
  // again.
  ExpectSent(FinishBombPlantingRequest{{}, 1, kThere, Vec3{10.7f, 359.9f, 0}, 9}, 248,
             {{0, 5_b}, {1, 1_b}, {2, kThere}, {3, 183818}, {4, 9_b}});
  ExpectSent(CS_BuyGameModeShopItemRequest{{}, CS_ModeShopItemType::RIFLES, 2, 50}, 248,
             {{0, 9_b}, {1, 4_b}, {2, 2_b}, {3, 50}});
  ExpectSent(CS_PickDroppedDefuseKitRequest{{}, 9, 7}, 248, {{0, 11_b}, {1, 9_b}, {2, 7_s}});
  ExpectSent(CoinsDropPositionsRequest{{}, 3, {kHere}}, 248, {{0, 13_b}, {1, 3_b}, {2, std::vector{kHere}}});
}

TEST(BattleWireFormat, ARefusalIsReadAsFarAsItsRecordSays) {
  LoggedLines log;
  // After this refusal the parameters are not read at all: key 1 holds 5, yet WeaponID stays 0.
  const auto reload = Answer<ReloadWeaponResponse>(-62, {{1, 5}});
  EXPECT_FALSE(reload.IsSuccessful);
  EXPECT_EQ(reload.WeaponID, 0);
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre("ReloadWeaponResponse invalid response returnCode:-62 msg:why"));

  // This record reads the weapon and the part even from a refusal, but not the finish time under
  // key 3. Key 1 therefore remains required, and its absence throws.
  const auto part = Answer<AttachWeaponPartResponse>(-1, {{1, 110}, {2, 1_b}, {3, 50}});
  EXPECT_EQ(part.WeaponID, 110);
  EXPECT_FALSE(part.WhenAttachingWillFinish);
  EXPECT_THROW(Answer<AttachWeaponPartResponse>(-1, {{2, 1_b}}), WireError);
  // The booster's key may be absent from a refusal, but not from a success.
  EXPECT_EQ(Answer<ActivateBoosterResponse>(-72, {}).BoosterId, 0);
  EXPECT_THROW(Answer<ActivateBoosterResponse>(0, {}), WireError);
  // An interrupted reload is reported along with the refusal and needs keys 6, 7 and 8 together.
  // In the success below key 8 is absent, so the reload data stays empty without an error.
  EXPECT_EQ(Answer<SwitchWeaponResponse>(-65, {{2, 1_b}, {6, 110}, {7, 3_s}, {8, 4_s}})
                .InterruptedReloadingWpnData->ReservedAmmo,
            4);
  EXPECT_FALSE(Answer<SwitchWeaponResponse>(0, {{6, 110}, {7, 3_s}}).InterruptedReloadingWpnData);
  // Three lines for three refusals that were read; the calls that threw and the successful one add
  // none.
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre(HasSubstr("AttachWeaponPartResponse"), HasSubstr("returnCode=-72"),
                                                     HasSubstr("CantShowWpn(-65)")));

  // These two records are refused without a line in the log, which the empty list below confirms.
  EXPECT_EQ(Answer<PickProvisionBattleUnitResponse>(-1, {{1, 7_s}}).ProvisionBattleUnitID, 7);
  EXPECT_EQ(Answer<LaunchKillstreakResponse>(-68, {{7, 2_b}}).ResponseReturnCode, ReturnCode::PlayerIsDead);
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
}

TEST(BattleWireFormat, Moves) {
  LoggedLines log;
  // Each entry is an actor's byte followed by nine bytes of MoveData. The last five characters do
  // not fill an entry and are dropped in silence. MoveDatas goes by position, so at(1) is the move
  // of actor 2. The tick is read as unsigned, so -1 becomes 65535.
  const auto snapshot = Decode<SnapshotEvent>({{0, Array::Bytes("\1aabbccxyz\2ddeeffXYZ12345")}, {2, int16_t{-1}}});
  EXPECT_THAT(snapshot.ActorIDs, ElementsAre(1, 2));
  EXPECT_EQ(snapshot.MoveDatas.at(1), (MoveData{0x6464, 0x6565, 0x6666, 'X', 'Y', 'Z'}));
  EXPECT_EQ(snapshot.TickID, 65535);
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
  // The tick comes under either key 1 or key 2. Having neither, or both, is logged but still
  // decodes, whereas null in place of the moves throws.
  Decode<SnapshotEvent>({});
  Decode<SnapshotEvent>({{1, 1_b}, {2, 2_s}});
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre(HasSubstr("has not sent"), HasSubstr("has sent both")));
  EXPECT_THROW(Decode<SnapshotEvent>({{0, Value()}, {1, 1_b}}), WireError);

  const Dictionary move{{254, 3_b}, {11, kHere}, {27, 50}};
  // A rotation comes either packed under key 12 or as two floats under keys 4 and 5, with z then
  // 0. A move with neither is refused.
  EXPECT_EQ(Decode<MoveEvent>(With(move, {{12, 45 + (90 << 9) + (180 << 18)}})).Rotation, (Vec3{45, 90, 180}));
  EXPECT_EQ(Decode<MoveEvent>(With(move, {{4, 1.5f}, {5, -2.f}})).Rotation, (Vec3{1.5f, -2, 0}));
  EXPECT_THROW(Decode<MoveEvent>(move), WireError);
  // Key 12 is present here, so it is the actor's type that fails: an int 3 where a byte is
  // expected.
  EXPECT_THROW(Decode<MoveEvent>(With(move, {{12, 0}, {254, 3}})), WireError);
}

TEST(BattleWireFormat, EventsInATableFindWhoActs) {
  EXPECT_EQ(ToText(Decode<AnimationStateEvent>({{254, 3}, {245, Table{{58, int64_t{50}}, {60, 2_b}}}})),
            "[AnimationStateEvent] ActorNr=3, State=2, TimeStamp=50");
  // An actor named inside the table, 4, wins over the outer 3. The animation event above has none
  // inside and so takes the outer one.
  EXPECT_EQ(
      ToText(Decode<UpdatePlayerHealthEvent>({{254, 3}, {245, Table{{100, 70_s}, {142, 100}, {99, 5_b}, {254, 4}}}})),
      "[UpdatePlayerHealthEvent] ActorNr=4, Health=70, MaxHealth=, Energy=5, MaxEnergy=");
  EXPECT_EQ(Decode<ActivateBoosterEvent>({{254, 3}, {245, Table{{11, 9}}}}).ActorID, 9);
  // The table does name an actor under key 11, yet the outer key 254 is still required.
  EXPECT_THROW(Decode<ActivateBoosterEvent>({{245, Table{{11, 9}}}}), WireError);

  const Table kill{{94, 5}, {103, 1}, {105, 4_b}, {104, 110}};
  const auto read = Decode<KillPlayerEvent>({{254, 3}, {245, kill}});
  EXPECT_EQ(std::tuple(read.ActorNr, read.TargetID, read.KillerType), std::tuple(3, 5, KillerType::Weapon));
  // The killer under key 97 replaces the outer actor even when it is 0, so zero must not be taken
  // for absent.
  EXPECT_EQ(Decode<KillPlayerEvent>({{254, 3}, {245, With(kill, {{97, 0}})}}).ActorNr, 0);
  EXPECT_THROW(Decode<KillPlayerEvent>({{245, kill}}), WireError);
  // A kill without a table still decodes, with KillerType::None, while a world state without one
  // throws.
  EXPECT_EQ(Decode<KillPlayerEvent>({}).KillerType, KillerType::None);
  EXPECT_THROW(Decode<WorldStateEvent>({}), WireError);

  EXPECT_EQ(Decode<SpawnEvent>({{0, 6_s}}).ActorID, 6);
  // The actor may arrive as a wider integer, but its value must fit a byte, and 256 does not.
  EXPECT_THROW(Decode<SpawnEvent>({{254, 256}}), WireError);
  const auto spawn =
      Decode<SpawnEvent>({{254, 7}, {245, Table{{254, 9}, {239, 2_s}, {237, Table{{1, 1.f}, {2, 2.f}, {3, 3.f}}}}}});
  EXPECT_EQ(spawn.ActorID, 9);
  EXPECT_EQ(spawn.Data->Team, BattleTeam::Terror);
  EXPECT_EQ(spawn.Data->Transform->Position(), kHere);
  // The table says nothing of invulnerability, so true is what the record assumes by itself.
  EXPECT_TRUE(spawn.Data->IsInvulnerable);
  EXPECT_THROW(ReadRecord<SpawnTransform>(Table{{1, NAN}, {2, 2.f}, {3, 3.f}}), WireError);
}

TEST(BattleWireFormat, BattleUnits) {
  EXPECT_EQ(Decode<BattleUnitBrokenEvent>({{0, 200_b}}).UnitID, 200);
  EXPECT_THROW(Decode<BattleUnitRemovedEvent>({{1, 200}}), WireError);
  EXPECT_THROW(Decode<BattleUnitActivateEvent>({{1, 200_b}}), WireError);
  EXPECT_EQ(Decode<BattleUnitSpecialShotEvent>({{0, 3_b}, {1, Value()}}).UnitWhoMadeShot, 0);

  LoggedLines log;
  const Dictionary area{{1, 7_s}, {2, 100_b}, {49, Vec3{2, 4, 6}}};
  // Bounds arrive as two corners and are kept as centre and half size: (0, 0, 0) and (2, 4, 6)
  // give (1, 2, 3) for both. The velocity of 1500 comes out as 15 units.
  const auto unit = Decode<BattleUnitAddedEvent>(With(area, {{42, 1500.f}, {48, Vec3{}}, {4, kHereAsAngles}}));
  EXPECT_FLOAT_EQ(unit.Velocity->Units(), 15);
  EXPECT_EQ(unit.Bounds, (Bounds{kHere, kHere}));
  EXPECT_EQ(unit.Rotation->Degrees(), kHere);
  // One corner is not enough: the unit is kept without bounds, and an error is logged.
  EXPECT_FALSE(Decode<BattleUnitAddedEvent>(area).Bounds);
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre(HasSubstr("does not have BoundsMin! UnitID=7, Type=DeathArea")));
}

TEST(BattleWireFormat, AKitsSlotsAreTheLowBytesOfItsKeys) {
  Dictionary weapons(ValueType::Int32, ValueType::Table);
  // 258 is 0x102, whose low byte is 2, so the weapon is found in slot 2.
  weapons.Set(258, With(LeastWeapon(), {{98, 9}}));
  const auto kit = ReadRecord<KitDC>(With(kSpeeds, {{94, weapons}}));
  const WeaponDC* weapon = FindInSlot(*kit.Weapons, 2);
  ASSERT_TRUE(weapon);
  EXPECT_EQ(weapon->Type, WeaponType::GRENADE_LAUNCHER);
  // No entry of the table holds 135 or 190, so WeaponDC supplies these durations itself.
  EXPECT_EQ(std::tuple(weapon->ZoomInDurationMSec, weapon->ZoomOutDurationMSec), std::tuple(135, 190));
  EXPECT_EQ(std::tuple(weapon->ShortRange, weapon->MinStandOptics, weapon->IncreaseCrouch), std::tuple(74, 67, 60));
  EXPECT_FALSE(kit.Grenades);
  // Writing the kit back must keep int keys for the weapons, although a slot fits a byte.
  EXPECT_EQ(WriteRecord(kit).Get<Dictionary>(94).KeyType(), ValueType::Int32);

  // Keys 258 and 2 have the same low byte, so two weapons claim slot 2 and the whole kit is
  // refused.
  weapons.Set(2, LeastWeapon());
  EXPECT_THROW(ReadRecord<KitDC>(With(kSpeeds, {{94, weapons}})), WireError);
  EXPECT_THROW(ReadRecord<KitDC>(With(kSpeeds, {{94, Value()}})), WireError);
  EXPECT_FALSE(ReadRecord<WeaponPartsDC>(Table{{4, 5_s}, {1, 1_b}}).PartType);
  EXPECT_THROW(ReadRecord<WeaponPartsDC>(Table{{2, "Optic_Dot"}}), WireError);
}

TEST(BattleWireFormat, AGameState) {
  LoggedLines log;
  const Table player{{96, With(kSpeeds, {{100, 100}, {239, 1_s}})}, {241, 7}, {242, "Ann"}};
  const Table score{{239, 2_s}, {69, 3}, {67, 30.f}, {101, true}, {100, 80}};
  // Team 2 has an empty table on purpose: its score has no points, so the team is left out and one
  // error is logged.
  const Table teams{{1, Table{{67, 12}}}, {2, Table()}};
  const Dictionary whole{{42, 1}, {43, 2}}, real{{42, 1.f}, {43, 2.f}};
  Table assist;
  // Each value equals its key, so the expected MinPower of 3 and MaxAngle of 1 name the keys they
  // are read from.
  for (int key = 1; key <= 7; ++key) assist.Set(key, static_cast<float>(key));
  const Table table{{98, player},
                    {97, 300},
                    {99, Table{{Value(5), player}}},
                    {88, Table{{88, Table{{Value(5), score}}}, {87, teams}}},
                    {22, Table{{76, 3_b}, {95, int64_t{50}}, {26, 77}}},
                    {25, assist},
                    {12, Dictionary{{30, whole}, {31, real}, {32, real}, {33, real}}}};

  const auto state = Decode<GameStateRequestEvent>({{245, table}});
  // The actor was sent as the int 300, and its low byte is 44.
  EXPECT_EQ(state.ActorID, 44);
  EXPECT_EQ(state.JoinRoomActors.at(5).UserName, "Ann");
  const PlayerInfoDataContract& info = state.ActorData.ActorInfo.value();
  EXPECT_EQ(info.Team, BattleTeam::Swat);
  // The kit's own multiplier stays empty when it is not sent, while the motor settings print 1 for
  // it.
  EXPECT_FALSE(info.CurrentKit.TotalSpeedMultiplier);
  EXPECT_THAT(ToText(info.MotorSettingDC),
              testing::EndsWith("TotalSpeedMultiplier=1, Jump=1.1, JumpSpread=0, Stunning=50, "
                                "Acceleration=200, Decceration=100, AirAccelerationCoefficient=0.1"));
  const PlayerScoreDC& line = state.Scores.PlayerScores.at(5);
  // No deaths were sent, so they count as 0, and the points, sent as the float 30, become a whole
  // number.
  EXPECT_EQ(std::tuple(line.Team, line.Kills, line.Deaths, line.Points, line.Spawn->Health),
            std::tuple(2, 3, 0, 30, 80));
  EXPECT_THAT(state.Scores.TeamScores->Scores, ElementsAre(testing::Pair(BattleTeam::Swat, 12)));
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre(HasSubstr("Can't find key ScorePoint(67) for team")));
  EXPECT_EQ(state.GameModeData.StartTime, 50);
  EXPECT_EQ(std::tuple(state.ShotAssistConfig.MinPower, state.ShotAssistConfig.MaxAngle), std::tuple(3, 1));
  EXPECT_EQ(state.AIData->LastTargetMemoryDurMSec.Max, 5000);
  EXPECT_EQ(log.Take(LogLevel::Warning).size(), 4u);
  EXPECT_TRUE(Encode(state).Get<Table>(245).At(99).Is<Table>());

  // The same short under key 97 stops a player's state but not a spectator's.
  EXPECT_THROW(Decode<GameStateRequestEvent>({{245, With(table, {{97, 3_s}})}}), WireError);
  EXPECT_NO_THROW(Decode<GameStateRequestForSpectatorEvent>({{245, With(table, {{97, 3_s}})}}));
}

TEST(BattleWireFormat, ADamagedLineOfTheResultsIsLeftOut) {
  LoggedLines log;
  Table result{{69, 3_s}, {68, 1_s}, {67, 30.9f}, {33, 0_s}, {102, 5.f}, {115, 0.f}, {32, 0}};
  // Captures result by reference, so the second call decodes the table after key 32 has been
  // removed.
  const auto finish = [&] {
    return Decode<WorldStateEvent>({{245, Table{{76, 2_b}, {88, Table{{Value(5), result}}}}}});
  };
  const PlayerBattleResultsData read = finish().PlayerScores->Scores.at(5);
  // The line holds no user number of its own; 5 is its key in the table. Points of 30.9 are cut to
  // 30.
  EXPECT_EQ(std::tuple(read.UserID, read.Kills, read.Deaths, read.Points, read.Exp), std::tuple(5, 3, 1, 30, 5));
  result.Remove(32);
  EXPECT_THAT(finish().PlayerScores->Scores, ElementsAre());
  EXPECT_EQ(log.Take(LogLevel::Error).size(), 1u);
}

TEST(BattleWireFormat, ADamagedPlaceOrUnitDoesNotCostTheGameState) {
  LoggedLines log;
  GameStateRequestForSpectatorEvent sent;
  // NaN makes the place unreadable. The place alone is dropped, and the score line with its spawn
  // record stays.
  sent.Scores.PlayerScores[5].Spawn = SpawnDC{.Health = 80, .Transform = SpawnTransform{.X = NAN}};
  Table table = Encode(sent).Get<Table>(245);
  // The first unit's number is an int where the second has a short, so the first is dropped and
  // the second kept. Together with the place this makes two errors.
  table.Set(13, Array{Dictionary{{1, 7}, {2, 1_b}}, Dictionary{{1, 8_s}, {2, 1_b}}});
  const auto state = Decode<GameStateRequestForSpectatorEvent>({{245, table}});
  EXPECT_FALSE(state.Scores.PlayerScores.at(5).Spawn->Transform);
  ASSERT_EQ(state.BattleUnits.size(), 1u);
  EXPECT_EQ(state.BattleUnits[0].UnitID, 8);
  EXPECT_EQ(log.Take(LogLevel::Error).size(), 2u);
}

TEST(BattleWireFormat, ALooseWeaponNeedsItsNameButNoRangesAndNoSpread) {
  // None of the spread keys 56 to 74 is given, so HasSpread is false, but the weapon is still
  // accepted.
  Dictionary data{{80, 110}, {98, 4}, {99, "MG_Badger"}, {97, 0}, {92, 30}, {91, 90}, {94, 100}, {103, false}, {93, 9}};
  const auto bare = LooseWeaponDC::From(data);
  EXPECT_EQ(std::tuple(bare.Type, bare.MediumRange, bare.HasSpread), std::tuple(WeaponType::MACHINE_GUN, 100, false));
  data.Remove(99);
  EXPECT_THROW(LooseWeaponDC::From(data), WireError);

  const auto back = LooseWeaponDC::From(LooseWeaponDC{{.LongRange = 60, .MaxStand = 2}, 3, "Gun"}.ToDictionary());
  EXPECT_EQ(std::tuple(back.WeaponSlot, back.SystemName, back.LongRange, back.MaxStand), std::tuple(3, "Gun", 60, 2));
}

TEST(BattleWireFormat, WaypointsGoToTheirTeams) {
  LoggedLines log;
  const auto plane = [](uint8_t count) {
    return Dictionary{{0, kHere}, {1, kHere}, {2, kThere}, {3, 1_b}, {4, true}, {5, count}};
  };
  const auto shop = [](uint8_t team) { return Dictionary{{0, kHere}, {1, team}, {2, 5.f}}; };
  // The later plane replaces the earlier one, so the count is 2, not 1. The entry in the old
  // format ends the reading, so the third plane is not used. A shop of an unknown team is merely
  // skipped, and the one after it still counts.
  const auto map = Decode<MapWaypointsEvent>(
      {{0, Array{plane(1), plane(2), Dictionary{{0, 1}}, plane(3)}}, {5, Array{shop(255), shop(2)}}});
  EXPECT_EQ(map.MGPlaneSwatWaypoints->PathDivisionCount, 2);
  EXPECT_FALSE(map.MGPlaneTerrorWaypoints || map.SwatCSPurchasingPoint);
  EXPECT_EQ(map.TerrorPurchasingPoint->Radius, 5);
  EXPECT_THAT(log.Take(LogLevel::Error),
              ElementsAre("[OLD MGPlane WAYPOINTS FORMAT! WILL BE IGNORED!]",
                          "[MapWaypointsDataContract.ParseCSPurchasingPoints] Unknown team 'None'!"));
}

TEST(BattleWireFormat, TheParseRuleChoosesAStatesRecord) {
  // Compares exact dynamic types, so a derived record does not pass for its base. The first
  // argument serves just to name the type.
  const auto is = []<class Record>(Record, const auto& read) { return typeid(*read.get()) == typeid(Record); };
  LoggedLines log;
  EXPECT_TRUE(is(BombStartEndRoundStateEvent(), Decode<StartEndRoundStateEvent>({{255, 1_b}, {2, 1_b}})));
  // The parse rule is the same as above; the added key 3 turns the bomb record into the plain one.
  EXPECT_TRUE(is(StartEndRoundStateEvent(), Decode<StartEndRoundStateEvent>({{255, 1_b}, {2, 1_b}, {3, true}})));
  EXPECT_THROW(Decode<StartEndRoundStateEvent>({{255, 1_b}}), WireError);
  EXPECT_TRUE(is(StartRoundStateEvent(), Decode<StartRoundStateEvent>({{255, 5_b}})));
  EXPECT_TRUE(is(BombStartRoundStateEvent(), Decode<StartRoundStateEvent>({{255, 1_b}})));
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre("[BombStartRoundStateEvent.ctor] Has no bomb bearer!",
                                                     "[BombStartRoundStateEvent.ctor] Has no bomb!"));
}

TEST(BattleWireFormat, WhatOnlyOneModeKnows) {
  const auto dropped = Decode<BaseGameModeUniqueEvent>({{0, 1_b}, {1, 2_b}, {2, Value()}, {4, true}});
  // The cast is to a reference, so an event of another type throws and fails the test.
  EXPECT_TRUE(dynamic_cast<const DropBombEvent&>(*dropped).DroppedByPlayerRequest);
  const std::pair<Dictionary, const char*> unknown[] = {
      {{{1, 1_b}}, "Has no key '0'"},
      {{{0, 5_b}, {1, 1_b}}, "Unknown parse rule type=CS_Bomb!"},
      {{{0, 3_b}}, "Has no key '1' to parse ControlPointsGameModeUniqueEventType!"},
      {{{0, 1_b}, {1, 9_b}}, "[BombBaseUniqueEvent.DeserializeUniqueEvent] Unknown unique event type '9'!"}};
  for (const auto& row : unknown) {
    EXPECT_THAT([&] { Decode<BaseGameModeUniqueEvent>(row.first); },
                testing::ThrowsMessage<WireError>(HasSubstr(row.second)));
  }

  LoggedLines log;
  const auto answer = [](int16_t returnCode, const Dictionary& parameters) {
    return GameModeUniqueOperationResponse::Deserialize({248, returnCode, "", parameters});
  };
  EXPECT_TRUE(answer(0, {{0, 2_b}})->IsSuccessful());
  // A return code of 0 is not enough: the mode's own result under key 2 is 4, so the answer counts
  // as unsuccessful.
  EXPECT_FALSE(answer(0, {{0, 12_b}, {1, 1_b}, {2, 4_b}})->IsSuccessful());
  // After a failed result the previous bearer stays empty, although key 3 holds 4.
  EXPECT_FALSE(dynamic_cast<const DropBombResponse&>(*answer(0, {{0, 1_b}, {1, 7_b}, {3, 4_b}})).PreviousBearer);
  // An operation that cannot be read gives a null pointer and an error, as does the system error
  // below. Overtaken still gives an answer, though an unsuccessful one.
  EXPECT_FALSE(answer(0, {{0, 13_b}}));
  EXPECT_FALSE(answer(-20, {{0, 2_b}}));
  EXPECT_FALSE(answer(static_cast<int16_t>(ReturnCode::Overtaken), {{0, 2_b}, {1, 3_b}})->IsSuccessful());
  EXPECT_THAT(
      log.Take(LogLevel::Error),
      ElementsAre(HasSubstr("DropBombResponse invalid response! Bomb mode action result=PlayerIsntBombBearer(7)!"),
                  HasSubstr("operation type=MoneyBag_CoinsDropPositions!"), HasSubstr("ReturnCode=SystemError")));
}
