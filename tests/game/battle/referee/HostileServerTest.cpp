// Sends invalid messages to the real client. Each message of a fight is sent once for every way in which one of its
// values can be missing, of another type, or absurd.
//
// With the sanitizers this takes many minutes, so only every thirteenth message is sent unless ALL_LIES is set.

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/net/Message.h"
#include "game/net/battle/FightRecords.h"
#include "tests/game/battle/bots/ClientBotBattleTest.h"

using namespace engine;
using namespace battle;

namespace {

// A copy of a valid value with one error.
struct Lie {
  // The path to the error, put together on the way out of the recursion, such as "5.[0].= 77" for
  // the first element of the array under key 5.
  std::string what;
  Value value;
};

// Makes wrong copies of a value by recursion. About replaces the value as a whole, then
// AboutEntries and AboutElements call it for the parts and wrap each result in a copy of the
// container. Each lie thus has a single error, however deep it lies.
class Liar {
 public:
  explicit Liar(std::vector<uint8_t> actors) : _actors(std::move(actors)) {}

  std::vector<Lie> About(const Value& truth) const {
    std::vector<Lie> lies;
    for (const Value& other : InPlaceOf(truth)) {
      // Skips a replacement that happens to equal the truth, as it would be a valid message. The
      // text is cut to 60 characters because some strings are very long.
      if (other != truth) lies.push_back({"= " + other.ToString().substr(0, 60), other});
    }
    if (truth.Is<Dictionary>()) AboutEntries(truth, lies);
    if (truth.Is<Array>()) AboutElements(truth.As<Array>(), lies);
    return lies;
  }

 private:
  template <class T>
  std::vector<Value> Numbers() const {
    // T is the type of the true number, so these pass a check of the type and only their size is
    // wrong. For a byte, -1 becomes 255, which is also the maximum.
    std::vector<Value> numbers{T{0}, static_cast<T>(-1), T{77}, std::numeric_limits<T>::max(),
                               std::numeric_limits<T>::lowest()};
    // Actors who exist are more dangerous than absurd ones: they pass a lookup, but can be the
    // wrong player for the message.
    for (const uint8_t actor : _actors) numbers.push_back(static_cast<T>(actor));
    return numbers;
  }

  std::vector<Value> InPlaceOf(const Value& truth) const {
    switch (truth.Type()) {
      case ValueType::Bool:
        return {true, false, "text"};
      case ValueType::Byte:
        return Numbers<uint8_t>();
      case ValueType::Int16:
        return Numbers<int16_t>();
      case ValueType::Int32:
        return Numbers<int32_t>();
      case ValueType::Float:
        return {0.f, -1.f, 3e38f, INFINITY, NAN, "text"};
      case ValueType::String:
        // In turn: nothing, a text with a parent path, invalid UTF-8, a placeholder and an
        // unclosed tag, a very long text, and a number instead of a text.
        return {"", "../\xff\xfe{0}<color=", std::string(3000, 'W'), 1};
      case ValueType::Custom:
        return InPlaceOfPacked(truth);
      default:
        return {Value(), "text", Array(), Table()};
    }
  }

  // The type code of a packed value is found by trying the known ones. If none fits, the only lie
  // is a text.
  static std::vector<Value> InPlaceOfPacked(const Value& truth) {
    constexpr uint8_t kVector = 255, kTarget = 254, kRounds = 249;
    std::vector<Value> others{"text"};
    for (const uint8_t code : {kVector, kTarget, kRounds}) {
      try {
        const std::string bytes(truth.CustomBytes(code));
        // Vectors are replaced as a whole, because NaN, infinity and huge coordinates matter more
        // than single changed bytes.
        if (code == kVector) return {"text", Vec3{}, Vec3{NAN, 0, 0}, Vec3{0, INFINITY, 0}, Vec3::One() * 3e38f};
        // Two lies for each byte: index / 2 selects the byte and index % 2 the new content. Index
        // 5, for example, sets byte 2 to 0xf1. The length stays right, so the bytes can still be
        // unpacked.
        for (size_t index = 0; index < 2 * bytes.size(); ++index) {
          std::string changed = bytes;
          changed[index / 2] = index % 2 ? '\xf1' : '\x7f';
          others.push_back(Value::Custom(code, changed));
        }
      } catch (const WireError&) {  // thrown if the value has another type code, and can be ignored
      }
    }
    return others;
  }

  void AboutEntries(const Value& truth, std::vector<Lie>& lies) const {
    const auto table = truth.As<Dictionary>();
    for (const Dictionary::Entry& entry : table) {
      // Copies the table with this entry replaced, or left out if `value` is null. Entries are
      // told apart by address, so both loops must run over the same `table`.
      const auto with = [&](const Value* value) {
        // The copy accepts any type of value, since a lie often has another type than the entry it
        // replaces.
        Dictionary changed = truth.Is<Table>() ? Table() : Dictionary(table.KeyType(), ValueType::Any);
        for (const Dictionary::Entry& other : table) {
          if (&other != &entry || value) changed.Set(other.key, &other == &entry ? *value : other.value);
        }
        return changed;
      };
      lies.push_back({Format("without {0}", entry.key), with(nullptr)});
      for (const Lie& lie : About(entry.value))
        lies.push_back({Format("{0}.{1}", entry.key, lie.what), with(&lie.value)});
    }
  }

  void AboutElements(const Array& array, std::vector<Lie>& lies) const {
    // An empty array has no element to falsify; About has already replaced it as a whole.
    if (array.Size() == 0) return;
    for (const Lie& lie : About(array[0])) {
      // A typed array can't hold an element of another type, so such a lie goes into an untyped
      // array. Only the first element is falsified, which keeps the number of lies small.
      Array changed = lie.value.Type() == array[0].Type() ? Array(array.ElementType()) : Array();
      for (size_t index = 0; index < array.Size(); ++index) changed.Add(index == 0 ? lie.value : array[index]);
      lies.push_back({"[0]." + lie.what, changed});
    }
  }

  std::vector<uint8_t> _actors;
};

class HostileServer : public ClientBotBattleTest {
 protected:
  void SetUp() override {
    Log::SetConsole(false);
    // More than eight hours, so that the round doesn't end while thousands of lies are sent.
    Settings().battleSeconds = 30'000;
    Begin();
    // With the bots at rest, what happens to the client comes from the messages sent here.
    BattleWithBots().BotUpdateEnabled = false;
    SpawnMe();
    Spawn(Enemy());
    me = Me().ActorID(), him = Enemy().Room().actor;
    bot = std::ranges::find_if(ServersFight().Fighters(), &backend::Fighter::IsBot)->actor;
    // The bot needs a life too, because some lies make him the shooter or the victim.
    ServersFight().Serve(me, {static_cast<uint8_t>(OperationCode::Spawn), Encode(SpawnRequest{.BotActorID = bot})});
    Run(0.2f);
  }

  // Goes straight to the client and past the server's fight. The two may therefore disagree until
  // ExpectTheBattleToGoOn brings them together again.
  void Send(const EventData& message) const { MyClient().Send(message); }
  void Send(const OperationResponse& message) const { MyClient().Send(message); }
  // Runs some frames. Clears the player's record of fouls, because wrong data make the client send invalid requests.
  void Step(int frames) {
    while (frames-- > 0) FrameLoop::Step(1.f / 30);
    if (IsInBattle()) ServersFight().Find(me)->conduct = {};
  }

  // Sends each invalid version of `message`. `before` are messages that first bring the client into the state in which
  // `message` has a meaning. An invalid message may cause one log line, and two more for its consequences, but no later
  // errors.
  template <class Message>
  void LieAbout(Message message, const std::vector<EventData>& before = {}) {
    const std::vector<Lie> lies = Liar({me, him, bot}).About(message.parameters);
    for (size_t index = 0; index < lies.size() && !HasFatalFailure(); ++index) {
      // The count runs on from one message to the next, so that different positions are picked.
      // After a message with 30 lies, of which indices 12 and 25 were sent, the next one starts
      // with index 8.
      if (++_lies % 13 != 0 && !std::getenv("ALL_LIES")) continue;
      // Replacing all the parameters can yield a text or an array, which doesn't fit into a
      // message.
      if (lies[index].value.Type() != ValueType::Dictionary) continue;
      const std::string what = Format("{0}: {1}", message.code, lies[index].what);
      for (const EventData& event : before) Send(event);
      Step(1);
      // Drops what the preparing messages have logged, so that only the lie is judged.
      Errors();
      message.parameters = lies[index].value.As<Dictionary>();
      Send(message);
      Step(3);
      ASSERT_TRUE(IsInBattle() && Battle().IsPlayed()) << what;
      EXPECT_THAT(Errors(), testing::SizeIs(testing::Le(3))) << what;
      // One more frame must pass without errors. This finds damage that lasts and would be logged
      // again in every frame.
      Step(1);
      EXPECT_THAT(Errors(), testing::IsEmpty()) << what;
      // If the health or the camera's position is NaN or infinite, so is the sum; one check covers
      // both.
      EXPECT_TRUE(std::isfinite(Me().Health() + Me().Camera()->Owner().Position().Length())) << what;
    }
  }

  // Team and kit come from the server's fighter, so the message is valid until LieAbout changes
  // it.
  EventData SpawnOf(uint8_t actor) const {
    const backend::Fighter& fighter = *ServersFight().Find(actor);
    const Vec3 at = actor == me ? kHome : kAhead;
    SpawnDC spawn = SpawnDC::CreateOffline(fighter.team, 100, 35, {at.x, at.y, at.z});
    spawn.UserKits = fighter.gear.kit;
    spawn.CurrentWeaponSlotIndex = 0;
    spawn.SpawnTime = ServersFight().OnServersClock(ServersFight().Now());
    return MessageOf(SpawnEvent{actor, spawn});
  }
  static EventData DeathOf(uint8_t victim, uint8_t killer) {
    KillPlayerEvent death = KillPlayerEvent::CreateForTutorial(killer, 50, 5, victim, KillerType::Weapon, 4, 110);
    death.CharacterThrowingDir = Vec3{1200, 0, 0};
    death.HitZone = PlayerHitZone::HEAD;
    // Both arrays get an element, because AboutElements has nothing to falsify in an empty one.
    death.KillType = death.AssistType = {static_cast<uint8_t>(RewardType::Kill)};
    death.AssistActorID = killer;
    return MessageOf(death);
  }

  // After both players have respawned, they can fight as usual.
  void ExpectTheBattleToGoOn() {
    // A fatal failure in LieAbout only leaves that function, so the test arrives here nevertheless
    // and has to be stopped.
    ASSERT_FALSE(HasFatalFailure());
    // The server retires both fighters and the client is told of their deaths. Both sides then
    // agree that nobody lives, whatever the lies have done, and the spawns below start afresh.
    for (const uint8_t actor : {me, him}) ServersFight().Retire(*ServersFight().Find(actor));
    for (const uint8_t actor : {me, him}) Send(DeathOf(actor, actor));
    StartRoundStateEvent round;
    // A lie may have changed the client's state or end of the round, so it gets the server's true
    // end again.
    round.WhenStateWillFinish = ServersFight().OnServersClock(ServersFight().Rules().EndsAt());
    SendToClient(round);
    Errors();
    SpawnMe();
    Spawn(*others[0]);
    ShootDown(BodyOf(*others[0]));
    // Exactly one kill: the deaths that were sent only to the client have not reached the server's
    // ledger.
    EXPECT_EQ(ServersFight().Find(me)->ledger.stats.Kills, 1);
    EXPECT_THAT(Errors(), testing::IsEmpty());
  }

  uint8_t me = 0, him = 0, bot = 0;

 private:
  int _lies = 0;
};

}  // namespace

TEST_F(HostileServer, LiesAboutShotsAndHealth) {
  // Covers the local player as shooter and as victim, and a bot in both roles against the other
  // player.
  for (const auto& [shooter, victim] : {std::pair{me, him}, {him, me}, {bot, him}, {him, bot}}) {
    const ShotTarget hit{victim, ShotTargetType::PLAYER, PlayerHitZone::HEAD, 10, 5};
    // Sent before each lie, so that the damage of many hits doesn't add up and kill the victim.
    const std::vector whole{MessageOf(UpdatePlayerHealthEvent{victim, 100, 100, 35, 35})};
    LieAbout(MessageOf(ShotEvent{.ActorNr = shooter, .Position = kAhead, .WpnSlotIndex = 0, .Targets = {hit}}), whole);
    LieAbout(MessageOf(ImpactEvent{victim, 1, 5, 5, 50}), whole);
    LieAbout(whole[0]);
  }
  ExpectTheBattleToGoOn();
}

TEST_F(HostileServer, LiesAboutDeaths) {
  for (const auto& [killer, victim] : {std::pair{me, him}, {him, me}, {him, bot}}) {
    // The victim spawns before each lie, since a death means something only for a living player.
    LieAbout(DeathOf(victim, killer), {SpawnOf(victim)});
  }
  ExpectTheBattleToGoOn();
}

TEST_F(HostileServer, LiesAboutHisSpawn) {
  // The key is held so that the player tries to move from wherever the false spawn has put him.
  Devices::SimulateKey("w", true);
  LieAbout(SpawnOf(me), {DeathOf(me, him)});
  Devices::SimulateKey("w", false);
  ExpectTheBattleToGoOn();
}

TEST_F(HostileServer, LiesAboutAnothersSpawn) {
  LieAbout(SpawnOf(him), {DeathOf(him, me)});
  ExpectTheBattleToGoOn();
}

TEST_F(HostileServer, LiesAboutWhoComes) {
  constexpr uint8_t kNewcomer = 60;
  // The newcomer has the other player's record, but his own actor number and AuthID, so he is not
  // taken for that player.
  PlayerDataReadyEvent arrival{ServersFight().Find(him)->Record(), kNewcomer};
  arrival.AuthID = 600;
  // The newcomer leaves before each lie, otherwise only the first one would be an arrival.
  LieAbout(MessageOf(arrival), {MessageOf(ActorLeaveEvent{kNewcomer})});
  LieAbout(MessageOf(ChatEvent{him, "Hello", 1, 0}));
  LieAbout(MessageOf(UpdateScoreEvent{{{{him, ServersFight().Find(him)->ScoreRow()}}, {{ServersFight().teamScores}}}}));
  ExpectTheBattleToGoOn();
}

TEST_F(HostileServer, LiesAboutWeapons) {
  const int now = ServersFight().OnServersClock(ServersFight().Now());
  const WeaponAmmoData rounds{110, 5, 50};
  LieAbout(MessageOf(SwitchWeaponEvent{him, 1, now, rounds}));
  LieAbout(MessageOf(ReloadWeaponEvent{him, 110}));
  ReloadWeaponResponse reload;
  reload.WeaponID = 110, reload.TimeWhenReloadingWillBeFinished = now, reload.LoadedAmmo = 30, reload.ReservedAmmo = 9;
  LieAbout(ResponseOf(reload));
  SwitchWeaponResponse change;
  change.WpnSlotIndexToSelect = 1, change.WhenSwitchingWillFinish = now, change.InterruptedReloadingWpnData = rounds;
  // The client treats a granted and a refused change differently, so both answers are falsified.
  for (const ReturnCode code : {ReturnCode::Ok, ReturnCode::CantShowWpn}) LieAbout(ResponseOf(change, code));
  ExpectTheBattleToGoOn();
}

// Uses the fuzzer's seeds, which contain one message of each type. Skips the types in `spared`.
TEST_F(HostileServer, LiesAboutEverythingElse) {
  // The set sorts the paths. A directory is listed in no fixed order, and with only every
  // thirteenth lie sent, the order decides which ones are.
  for (const auto& file :
       std::set<std::filesystem::path>(std::filesystem::directory_iterator("tests/fuzz/seeds/BattleListener"), {})) {
    const std::string name = file.filename();
    SCOPED_TRACE(name);
    const std::array spared{"WorldState", "GameState", "MapWaypoints", "Room",
                            "Squad",      "Spawn",     "PlayerData",   "KillPlayer"};
    // Compares parts of names, so "Spawn" spares every file with that word in its name.
    if (std::ranges::any_of(spared, [&](const char* part) { return name.find(part) != std::string::npos; })) continue;
    std::ifstream stream(file, std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(stream), {});
    MessageReader reader(bytes);
    const auto kind = reader.Number<MessageKind>();
    const auto code = reader.Number<uint8_t>();
    if (kind == MessageKind::Event) {
      LieAbout(EventData{code, reader.Parameters()});
    } else {
      // The braces matter: they guarantee that the reads happen from left to right, as the message
      // is laid out. Function arguments in parentheses have no such order.
      LieAbout(OperationResponse{code, reader.Number<int16_t>(), reader.Any().As<std::string>(), reader.Parameters()});
    }
  }
  // Puts both players back into the server's teams on the client, because the final fight needs
  // them to be enemies there too.
  Send(MessageOf(ChangePlayerTeamEvent{me, ServersFight().Find(me)->team}));
  Send(MessageOf(ChangePlayerTeamEvent{him, ServersFight().Find(him)->team}));
  ExpectTheBattleToGoOn();
}
