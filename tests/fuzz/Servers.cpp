// Sends random requests of two players to the web server and to the realtime servers. The servers must continue, no
// balance may become negative, and each account must be the same after storing and reading it. An input is a sequence
// of Steps.
#include <array>
#include <cstdlib>

#include "backend/Backend.h"
#include "backend/rules/Catalogue.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/net/Link.h"
#include "engine/net/Message.h"
#include "engine/scene/FrameLoop.h"
#include "game/net/realtime/Authentication.h"
#include "tests/game/net/battle/RecordingListener.h"

using namespace engine;
using namespace backend;

// The linker needs this function of the game. It is not used here, because the players below build this table
// themselves.
Dictionary AuthenticationTable() {
  return {};
}

namespace {

enum class Step : uint8_t {
  Ask,  // a request to the web server: player, address without the session, form
  // An operation at a realtime server: player, index in kDoors, code, parameters. "$" stands for the last text that the
  // web server has signed for the player.
  Say,
  Send,  // any message to a realtime server: player, index in kDoors, bytes without the checksum
  Wait,  // tenths of a second
  Leave  // closes a connection: player, index in kDoors
};

constexpr std::pair<ServerNetworkType, const char*> kDoors[] = {
    {ServerNetworkType::GameLogic, "GM"},   {ServerNetworkType::Clan, "Clan"},    {ServerNetworkType::Social, "Social"},
    {ServerNetworkType::Battle, "BATTTLE"}, {ServerNetworkType::Battle, "ROOMS"}, {ServerNetworkType::Battle, "PING"}};

std::string ReadText(ByteReader& input) {
  return WireEncoding::Read(input).As<std::string>();
}

struct Player {
  Account* account = nullptr;
  std::string session, signedText;
  std::array<std::unique_ptr<Link>, std::size(kDoors)> lines;
};

class Company {
 public:
  Company() {
    _servers.hasTestStore = true;
    _servers.accounts.beginning = Account::kTrained;
    _servers.ServeInProcess();
    for (Player& player : _players) {
      player.account = &_servers.accounts.Create("");
      player.account->info.lvl = 30;
      player.account->info.vcur = player.account->info.rcur = 100'000;
      player.account->rights.cm = 1;
      player.session = _servers.accounts.OpenSession(*player.account);
    }
  }
  ~Company() {
    for (const Account* account : _servers.accounts.All()) {
      const std::string stored = ToJson(*account);
      if (ToJson(FromJson<Account>(stored)) != stored) std::abort();
      if (account->info.vcur < 0 || account->info.rcur < 0) std::abort();
    }
    for (const auto& [id, clan] : _servers.accounts.Clans()) {
      const std::string stored = ToJson(clan);
      if (ToJson(FromJson<Clan>(stored)) != stored) std::abort();
    }
  }

  void Do(ByteReader& input) {
    const Step step{static_cast<uint8_t>(input.Read<uint8_t>() % 5)};
    if (step == Step::Wait) return FrameLoop::Run(input.Read<uint8_t>() / 10.f, 0.1f);
    Player& player = _players[input.Read<uint8_t>() % _players.size()];
    if (step == Step::Ask) {
      const std::string address = ReadText(input);
      return Ask(player, address, ReadText(input));
    }
    const size_t door = input.Read<uint8_t>() % std::size(kDoors);
    if (step == Step::Leave) return player.lines[door].reset();
    Link& line = LineOf(player, door);
    if (step == Step::Say) {
      const auto code = input.Read<uint8_t>();
      auto parameters = WireEncoding::Read(input).As<Dictionary>();
      for (const auto& [key, value] : Dictionary(parameters)) {
        if (value == Value("$")) parameters.Set(key, player.signedText);
      }
      line.Send(MakeMessage(MessageKind::Operation, code, Value(parameters)), true, 0);
    } else {
      const std::string message = ReadText(input);
      line.Send(message + std::string(ByteWriter().Write(ChecksumOf(message)).Bytes()), true, 0);
    }
    Hear(line, door);
  }

 private:
  void Ask(Player& player, const std::string& address, const std::string& form) {
    const HttpReply reply =
        _servers.web.Answer(Format("{0}&ccid={1}&cckey={2}", address, player.account->Id(), player.session), form);
    if (reply.status != 200 || reply.body.empty()) return;
    for (const Json::Member& member : Json::Parse(reply.body).Members()) {
      constexpr size_t kMinSignedLength = 40;
      if (member.value.Text().size() >= kMinSignedLength) player.signedText = member.value.Text();
    }
  }
  Link& LineOf(Player& player, size_t door) {
    std::unique_ptr<Link>& line = player.lines[door];
    if (line && line->GetState() == Link::State::Open) return *line;
    const auto [type, application] = kDoors[door];
    const JSON_SrvItem& server = _servers.Servers(type).front()->Item();
    line = OpenLocalLink(Format("{0}:{1}", server.h, server.udp));
    const Dictionary login{{241, player.account->Id()}, {240, player.session}, {235, 100}};
    line->Send(MakeMessage(MessageKind::Hello, kMessageVersion, Value(application), Value(login)), true, 0);
    FrameLoop::Step(0.1f);
    FrameLoop::Step(0.1f);
    return *line;
  }
  void Hear(Link& line, size_t door) {
    FrameLoop::Step(0.1f);
    line.Poll();
    for (std::string message; line.Receive(message);) {
      if (!RemoveChecksum(message)) std::abort();
      const bool isOfBattle = std::string_view(kDoors[door].second) == "BATTTLE";
      const MessageKind kind{static_cast<uint8_t>(message[0])};
      if (isOfBattle && (kind == MessageKind::Event || kind == MessageKind::Response)) Read(message);
    }
  }
  // noexcept, because a WireError in a message of the server is a fault.
  void Read(const std::string& message) noexcept {
    _client.Take(message);
    _client.heard.clear();
  }

  Backend _servers;
  RecordingListener _client;
  std::array<Player, 2> _players;
};

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  Log::SetEnabled(false);
  Time::UseManualClock();
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  Random::Seed(1);
  ByteReader input({data, size});
  Company company;
  try {
    while (input.Left() > 0) company.Do(input);
  } catch (const WireError&) {
  }
  return 0;
}
