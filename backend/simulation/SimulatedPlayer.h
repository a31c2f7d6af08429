#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/net/Peer.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/RewardType.h"
#include "game/net/battle/MoveData.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/battle/state/Scores.h"
#include "game/net/protocol/ServerRecords.h"

// This folder has players without a screen, who sign in and fill rooms as clients do: one, and a crowd of them.

namespace engine {
class HttpRequest;
class Json;
}  // namespace engine

namespace backend {

// Another player, for tests and measurements: a client without a game. It says to the servers what a real one says,
// over the same ways, and keeps what it hears. In a battle it spawns whenever it is dead and walks in a small circle,
// and so do the bots that it is given.
//
//   SimulatedPlayer ann("http://127.0.0.1:8080/", "Ann's phone");
//   ann.Search(GameModeType::TEAM_DEATHMATCH);
//   FrameLoop::RunUntil([&] { return ann.GetState() == SimulatedPlayer::State::InBattle; });
//
// It works in every frame of the frame loop. Each wish signs in and connects first where that is needed.
class SimulatedPlayer : public engine::Object, private engine::PeerListener {
 public:
  ENGINE_NESTED_ENUM(State, uint8_t, Idle, SigningIn, Connecting, Searching, InRoom, InBattle);

  // A device always leads to the same account.
  SimulatedPlayer(std::string webServer, std::string device);
  ~SimulatedPlayer() override;

  // --- Wishes. Battle servers count from 0, as the login lists them.
  void SignIn();
  void Search(GameModeType mode, int battleServer = 0, int mapID = 0);  // 0: any map
  void JoinSquad(int battleSquadID, int battleServer = 0);
  void Chat(const std::string& text, BattleTeam team = BattleTeam{0});
  void Leave();
  void LoseConnection();    // without a word
  void Return();            // to the room that it has lost
  void Return(int roomID);  // from another client
  // Anything else, while it is connected.
  void Send(battle::OperationCode code, const engine::Dictionary& parameters = {}, battle::Delivery delivery = {});
  template <class Request>
  void Send(const Request& request) {
    Send(Request::Code, battle::Encode(request));
  }

  // --- In a battle
  bool runsBots = false;                   // it tells the server when it connects
  bool isScripted = false;                 // it neither spawns nor walks by itself, but goes on telling where it stands
  std::optional<battle::MoveData> mimics;  // it looks up or down, crouches and aims as this move says
  void Spawn();
  void WalkTo(const engine::Vec3& place);  // in a straight line, at a run
  // One honest shot with the weapon in hand, at the place where it last saw him.
  void Shoot(uint8_t actor, PlayerHitZone zone = PlayerHitZone::BASE);
  void Reload();
  int ServerTime() const { return _peer ? _peer->ServerTimeInMilliseconds() : 0; }

  // --- What it knows
  State GetState() const { return _state; }
  int UserID() const { return _userID; }  // 0 until it has signed in
  const std::string& SessionKey() const { return _sessionKey; }
  battle::ReturnCode lastRefusal = battle::ReturnCode::Ok;

  struct Fighter {
    int user = 0;
    std::string name;
    BattleTeam team = BattleTeam::None;
    std::optional<uint8_t> owner;          // a bot's
    std::optional<battle::MoveData> move;  // of the last snapshot
    bool isAlive = false;
    int health = 0, armour = 0;
    engine::Vec3 position;  // of his feet
    float heading = 0;      // degrees
    battle::KitDC kit;
    uint8_t slot = 0;  // in hand
    int loaded = 0;    // in that weapon, as the echoes of its shots and the answers to its reloads tell
    battle::PlayerScoreDC score;
  };
  // The room that it is in, or was in last.
  struct Battle {
    battle::RoomProperties properties;
    uint8_t actor = 0;
    WorldStateType worldState = WorldStateType::None;
    std::map<uint8_t, Fighter> fighters;  // by actor, itself included
    std::vector<std::string> chat;        // "Ann: hello"
    int snapshots = 0;
    std::map<BattleTeam, int> teamScores;
    std::vector<RewardType> rewards;  // its own, as a results screen would list them
  };
  const Battle& Room() const { return _battle; }

 private:
  using Step = std::function<void()>;
  void Service();
  void AskWeb(const std::string& target, std::vector<std::pair<std::string, std::string>> form,
              std::function<void(const engine::Json&)> then);
  void OnceSignedIn(Step then);
  void OnceConnected(int battleServer, Step then);
  void EnterRoom(const std::optional<battle::RoomProperties>& properties, uint8_t actor, RoomState state);
  void AddFighter(uint8_t actor, const battle::PlayerDataDataContract& data);
  void Live();
  void Walk(uint8_t actor, Fighter& fighter, float seconds);
  bool Runs(uint8_t actor) const;
  void TakeSpawn(uint8_t actor, const battle::SpawnDC& spawn);
  void TakeScores(const battle::ScoreDataDataContract& scores);
  void OnFightEvent(const engine::EventData& event);

  void DebugReturn(engine::PeerDebugLevel, const std::string& message) override;
  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
  void OnStatusChanged(engine::StatusCode status) override;

  const std::string _webServer, _device;
  int _userID = 0;
  std::string _sessionKey;
  std::vector<JSON_SrvItem> _battleServers;
  int _battleServer = 0;

  State _state = State::Idle;
  std::unique_ptr<engine::HttpRequest> _request;
  std::function<void(const engine::Json&)> _onReply;
  std::unique_ptr<engine::Peer> _peer;
  Step _onConnected;

  Battle _battle;
  double _nextMove = 0;  // seconds on the real clock
  uint8_t _sequence = 0;
  std::optional<engine::Vec3> _goal;
  std::map<uint8_t, double> _nextSpawns;  // when it may ask for each, on the real clock
};

}  // namespace backend
