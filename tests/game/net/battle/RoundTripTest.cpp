// Tests that apply to all records of the battle protocol. New records are included automatically.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "tests/game/Support.h"
#include "tests/game/net/battle/RecordingListener.h"

using namespace engine;
using namespace battle;

namespace {

// Sets every field of a record to a value that differs from its default and from the other fields.
class Filler {
 public:
  // The fields are filled first and mended afterwards, since mending copies from filled fields and
  // clears some again. Nested records come back through this method, so they are already
  // consistent when the outer record is mended.
  void Fill(const ClassInfo& type, void* record) {
    for (const FieldInfo& field : type.Fields()) {
      if (!IsNoContent(field.name)) Fill(*field.type, field.In(record));
    }
    MakeConsistent(type, record);
  }

 private:
  // Whether the field identifies the record or follows from the return code. Such fields are not filled.
  static bool IsNoContent(std::string_view name) {
    return name == "UniqueOperationType" || name == "UniqueEventType" || name == "ParseRule" ||
           name == "IsSuccessful" || name == "ResponseReturnCode" || name == "DebugMessage";
  }

  void Fill(const TypeInfo& type, void* value) {
    // Counts from 1 to 120 and then starts again: 119 gives 120, and 120 gives 1. The number is
    // never 0 and fits even into a signed byte.
    const int64_t number = _next = _next % 120 + 1;
    const auto real = static_cast<float>(number);
    switch (type.kind) {
      // A bool has no third value, so it is flipped away from its default.
      case TypeKind::Bool:
        *static_cast<bool*>(value) ^= true;
        break;
      // The half gets lost if the value passes through an integer on its way.
      case TypeKind::Float:
        *static_cast<float*>(value) = real + 0.5f;
        break;
      case TypeKind::String:
        *static_cast<std::string*>(value) = ToText(number);
        break;
      case TypeKind::Text:
        *static_cast<Vec3*>(value) = {real, real + 1, real + 2};
        // The line above fills the Vec3 at the start of the value. Bounds has a second one, which
        // is set here.
        if (&type == &TypeOf<Bounds>()) static_cast<Bounds*>(value)->extents = {1, 2, 3};
        break;
      case TypeKind::Wire:
        static_cast<Dictionary*>(value)->Set(1, real);
        break;
      case TypeKind::List:
        // Two elements, so that order counts. MakeConsistent relies on this number when it uses
        // the indexes 0 and 1.
        for (size_t i = 0; i < 2; ++i) Fill(type.element(), type.append(value, i));
        break;
      case TypeKind::Map:
        // The larger key goes in first, so the entries are not inserted in sorted order.
        for (const int64_t key : {2, 1}) Fill(type.element(), type.insert(value, &key));
        break;
      case TypeKind::Optional:
        // Creates the content and fills it, so every optional is present until MakeConsistent
        // clears it.
        Fill(type.element(), type.append(value, 0));
        break;
      case TypeKind::Record:
        Fill(type.classInfo(), value);
        break;
      default:
        // Copies the lowest bytes of the number, which come first on a little-endian machine: 7 in
        // a two-byte field is 07 00. The remaining kinds must not be larger than eight bytes.
        std::memcpy(value, &number, type.size);
    }
  }

  // Gives fields that depend on each other values that fit together.
  static void MakeConsistent(const ClassInfo& type, void* record) {
    // Runs the given function if the record is a T or derived from it, so one record can be mended
    // by several of the lines below. The plus sign before each lambda turns it into a function
    // pointer, from which T can be deduced.
    const auto as = [&]<class T>(void (*mend)(T&)) {
      if (type.IsA(ClassOf<T>())) mend(*static_cast<T*>(record));
    };
    as(+[](ShotTarget& t) { t.TargetType = ShotTargetType::PLAYER, t.HitZone = PlayerHitZone::HEAD; });
    as(+[](BattleUnitShotTarget& t) { t.TargetType = ShotTargetType::BATTLE_UNIT, t.HitZone = PlayerHitZone::NUTS; });
    as(+[](WeaponPartsDC& part) { part.PartID.reset(); });
    as(+[](SnapshotEvent& snapshot) { snapshot.TickIDDelta.reset(); });
    // Reading the optional is possible because Fill has already given it a value.
    as(+[](SpawnEvent& spawn) { spawn.ActorID = *spawn.Data->BotActorNr_OLD; });
    as(+[](DropBombResponse& response) { response.Result = BombModeActionResult::OK; });
    as(+[](PlayerScoreDC& score) { score.Team = static_cast<int16_t>(*score.Spawn->Team); });
    as(+[](PlayerBattleResultsData& score) { score.UserID = 0; });
    as(+[](PlayersScoresDataContract& players) {
      // The user id follows from the key: the scores under 2 and 1 get the ids 2 and 1, in place
      // of the numbers that Fill gave them.
      for (auto& [actor, score] : players.Scores) score.UserID = actor;
    });
    // The motor settings repeat the speeds of the current kit. The two lists of names must stay in
    // the same order, as the values are assigned by position.
    as(+[](PlayerInfoDataContract& info) {
      const KitDC& kit = info.CurrentKit;
      MotorSettingDataContract& motor = info.MotorSettingDC;
      std::tie(motor.Speed, motor.CrouchSpeed, motor.RunSpeed, motor.SprintSpeed, motor.TotalSpeedMultiplier) =
          std::tie(kit.Speed, kit.CrouchSpeed, kit.RunSpeed, kit.SprintSpeed, *kit.TotalSpeedMultiplier);
    });
    as(+[](MoneyBagStartEndRoundStateEvent& end) { end.WasLastRoundInPhase_OLD.reset(); });
    as(+[](WonRoundStateEvent& end) {
      end.RoundWinnerTeam_OLD = end.RoundWinnerTeam;
      end.WasLastRoundInPhase_OLD = end.WasLastRoundInPhase = std::nullopt;
    });
    as(+[](MapWaypointsDataContract& map) {
      const auto give = [](BattleTeam team, auto& plane, auto& artillery, auto& shop, auto& lines, auto& dogs) {
        // One team for everything that belongs to one side, including both elements of each list.
        plane->Team = artillery->Team = shop->Team = lines[0].Team = lines[1].Team = dogs[0].Team = dogs[1].Team = team;
      };
      give(BattleTeam::Swat, map.MGPlaneSwatWaypoints, map.RocketArtillerySwatWaypoints, map.SwatCSPurchasingPoint,
           map.PlaneBombingLineSwatWaypoints, map.DogBattleUnitSwatSpawnPoints);
      give(BattleTeam::Terror, map.MGPlaneTerrorWaypoints, map.RocketArtilleryTerrorWaypoints,
           map.TerrorPurchasingPoint, map.PlaneBombingLineTerrorWaypoints, map.DogBattleUnitTerrorSpawnPoints);
    });
  }

  // Each new Filler starts at 0, so a record type gets the same values every time.
  int64_t _next = 0;
};

// An instance of a described class.
auto NewRecord(const ClassInfo& type) {
  // A void pointer cannot be deleted directly, so the class does it. The deleter keeps a reference
  // to the class description, which must outlive the pointer.
  const auto release = [&type](void* record) { type.DeleteInstance(record); };
  return std::unique_ptr<void, decltype(release)>(type.NewInstance(), release);
}

std::vector<const ClassInfo*> BattleRecords() {
  std::vector<const ClassInfo*> records = ClassInfo::All();
  std::erase_if(records, [](const ClassInfo* type) {
    // GCC and Clang encode a name inside the namespace battle as N, the length 6 and the name
    // itself. Types that give no instance are left out as well. The instance made for this check
    // is destroyed at once.
    return !std::string_view(type->Type().name()).starts_with("N6battle") || !NewRecord(*type);
  });
  return records;
}

Value ThroughBytes(const Value& value) {
  ByteWriter writer;
  WireEncoding::Write(value, writer);
  // The reader works on the bytes held by the writer, so the writer must live until reading is
  // done.
  ByteReader reader(writer.Bytes());
  return WireEncoding::Read(reader);
}

// The message is what RecordingListener::Take accepts, and the text is what it should then have
// stored.
struct Sample {
  std::string name, message, text;
};

// One message for every record that the listener raises an event for.
class Samples : public std::vector<Sample> {
 public:
  Samples() {
#define BATTLE_EVENT(Name, Record) Add<Record>();
#define BATTLE_RESPONSE(Name, Record) Add<Record>();
#include "game/net/battle/FightMessages.inl"
    // These answers are not in the list included above, so they are added by hand.
    Add<GameModeUniqueOperationResponse>();
    Add<JoinRoomResponse>();
    Add<JoinRoomAsSpectatorResponse>();
    Add<ReconnectRoomResponse>();
    Add<SquadOperationResponse>();
    Add<GetUsersRoomIDResponse>();
  }

 private:
  template <class Record>
  void Add() {
    if constexpr (std::is_polymorphic_v<Record>) {
      // A polymorphic record stands for a family of classes that share one code. Each concrete
      // class gets its own sample, with the exception of WonRoundStateEvent itself, whose derived
      // classes are still included.
      for (const ClassInfo* type : BattleRecords()) {
        if (!type->IsA(ClassOf<Record>()) || type == &ClassOf<WonRoundStateEvent>()) continue;
        const auto record = NewRecord(*type);
        Filler().Fill(*type, record.get());
        Add(Record::Code, WriteRecord(*type, record.get()), *type, record.get());
      }
    } else {
      Record record;
      Filler().Fill(ClassOf<Record>(), &record);
      Add(Record::Code, Encode(record), ClassOf<Record>(), &record);
    }
  }
  template <class Code>
  void Add(Code code, const Dictionary& parameters, const ClassInfo& type, const void* record) {
    // Only an answer has a return code and a text between its code and its parameters.
    std::string message(std::same_as<Code, EventCode>
                            ? MakeMessage(MessageKind::Event, code, parameters)
                            : MakeMessage(MessageKind::Response, code, ReturnCode::Ok, Value(""), parameters));
    // RecordingListener::Take expects the message without its checksum.
    RemoveChecksum(message);
    push_back({type.Name(), message, DescribeText(type, record)});
  }
};

// Removes a random key, or changes a random value.
Value Mutated(const Value& value, std::mt19937& random) {
  // Covers different types as well as awkward values, such as NAN, a number too large for 32 bits
  // and an array of mixed types.
  static const Value kOthers[] = {
      {},   true,   uint8_t{255}, int16_t{-1},  300,     int64_t{1} << 40,  NAN,
      1e30, "text", Vec3{},       Dictionary(), Table(), Array{1, "mixed"}, Value::Custom(254, "\6ab")};
  // Goes down into a filled dictionary in 15 of 16 cases. Otherwise the whole dictionary is
  // replaced at the end.
  if (value.Is<Dictionary>() && !value.As<Dictionary>().Empty() && random() % 16 != 0) {
    const auto table = value.As<Dictionary>();
    // A dictionary keeps its key type but accepts any value, because the changed value may have
    // another type than its neighbours.
    Dictionary changed = value.Is<Table>() ? Table() : Dictionary(table.KeyType(), ValueType::Any);
    const Dictionary::Entry* const chosen = table.begin() + random() % table.Size();
    for (const Dictionary::Entry& entry : table) {
      // Entries are compared by address, so both the choice and the loop must use the same table.
      // The chosen entry is dropped in one of five cases and changed in the others.
      if (&entry != chosen) {
        changed.Set(entry.key, entry.value);
      } else if (random() % 5 != 0) {
        changed.Set(entry.key, Mutated(entry.value, random));
      }
    }
    return changed;
  }
  if (value.Is<Array>() && random() % 2 == 0) {
    Array changed;
    // Each element has an even chance to stay, so several may change at once, or none.
    for (const Value& element : value.As<Array>()) changed.Add(random() % 2 ? element : Mutated(element, random));
    return changed;
  }
  return kOthers[random() % std::size(kOthers)];
}

}  // namespace

TEST(BattleRecords, EachSurvivesARoundTrip) {
  const std::vector<const ClassInfo*> records = BattleRecords();
  // Guards against a filter that finds nothing, with which the loop would pass without testing
  // anything.
  ASSERT_THAT(records, testing::IsSupersetOf({&ClassOf<WeaponDC>(), &ClassOf<PickCoinRequest>()}));
  for (const ClassInfo* type : records) {
    // Packed types are only sent inside other records.
    if (type->GetWireFormat().customCode != 0) continue;
    const auto sent = NewRecord(*type), read = NewRecord(*type);
    Filler().Fill(*type, sent.get());
    // This field is set from the message, not from the record.
    if (type == &ClassOf<PlayerDataReadyEvent>()) static_cast<PlayerDataReadyEvent*>(sent.get())->ActorID = 0;
    const Dictionary written = WriteRecord(*type, sent.get());
    ReadRecord(ThroughBytes(written).As<Dictionary>(), *type, read.get());
    // The text compares the contents of the records. The second check writes the copy again and
    // shows that the same keys and values come out.
    EXPECT_EQ(DescribeText(*type, read.get()), DescribeText(*type, sent.get()));
    EXPECT_EQ(WriteRecord(*type, read.get()).ToString(), written.ToString()) << type->Name();
  }
}

TEST(BattleRecords, EachReachesItsEventAsItWasSent) {
  RecordingListener listener;
  for (const Sample& sample : Samples()) {
    listener.Take(sample.message);
    // Exactly one entry is allowed, so a message that raises two events fails here. Taking the
    // list leaves it empty for the next sample.
    EXPECT_THAT(std::exchange(listener.heard, {}), testing::ElementsAre(sample.text));
  }
}

TEST(BattleRecords, EveryEventOfAFightIsKnown) {
  BattleListener listener(PeerProtocol::Udp);
  LoggedLines log;
  std::vector<std::string> unknown;
  for (const EnumInfo::Entry& code : EnumInfoOf(EventCode{}).Entries()) {
    // The message has no parameters, so a known event may fail while it is read. The guard keeps
    // that from ending the loop, and only the exact line about an unknown event counts.
    Log::Guard("", [&] { listener.OnEvent({.code = static_cast<uint8_t>(code.value)}); });
    for (const std::string& line : log.Take(LogLevel::Error)) {
      if (line == Format("[BattleListener.OnEvent] Unknown event from server {0}", code.value))
        unknown.push_back(code.name);
    }
  }
  // A new event code that the listener does not handle makes this list longer and the test fail.
  EXPECT_THAT(unknown, testing::ElementsAre("RoomListUpdate", "RoomList", "Join"));
}

TEST(BattleRecords, ADamagedMessageIsRefusedWholeOrReadAndLeavesNoTrace) {
  Log::SetConsole(false);
  RecordingListener listener;
  // The fixed seed gives the same damage in every run, so a failure can be repeated.
  std::mt19937 random(1);
  int refused = 0, read = 0;
  for (const Sample& sample : Samples()) {
    // An event starts with its kind and code. An answer adds two bytes of return code and one byte
    // for the empty text, and its parameters start at 5.
    const size_t head = MessageKind(sample.message[0]) == MessageKind::Event ? 2 : 5;
    ByteReader reader(std::string_view(sample.message).substr(head));
    const Value parameters = WireEncoding::Read(reader);
    // Longer messages get more attempts: one of 400 bytes is tried 150 times.
    for (size_t i = 0; i < 100 + sample.message.size() / 8; ++i) {
      ByteWriter writer;
      writer.Write(std::string_view(sample.message).substr(0, head));
      // Even rounds change the parameters before encoding, which gives well-formed messages with
      // wrong content. Odd rounds encode them unchanged and then overwrite one byte anywhere, the
      // head included.
      WireEncoding::Write(i % 2 ? parameters : Mutated(parameters, random), writer);
      std::string damaged(writer.Bytes());
      if (i % 2) damaged[random() % damaged.size()] = static_cast<char>(random());
      listener.heard.clear();
      try {
        listener.Take(damaged);
        ++read;
      } catch (const WireError&) {
        ++refused;
        ASSERT_THAT(listener.heard, testing::IsEmpty()) << sample.name;
      }
    }
    listener.heard.clear();
    // After all the damage, the listener must still read the intact message as before.
    listener.Take(sample.message);
    ASSERT_THAT(listener.heard, testing::ElementsAre(sample.text));
  }
  // Makes sure that enough messages were damaged.
  EXPECT_GT(refused, read / 4);
  // Enough messages must also get through, or the code behind the decoder would hardly be tested.
  EXPECT_GT(read, refused / 10);
  Log::SetConsole(true);
}

// Run this after a change of the protocol: --gtest_also_run_disabled_tests --gtest_filter=*WriteTheFuzzersSeeds
TEST(BattleRecords, DISABLED_WriteTheFuzzersSeeds) {
  for (const Sample& sample : Samples()) {
    // The path is relative, so the program has to start in the directory that contains tests, and
    // the target directory must exist. Binary mode keeps the bytes as they are.
    std::ofstream("tests/fuzz/seeds/BattleListener/" + sample.name, std::ios::binary) << sample.message;
  }
}
