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

// This folder has simulated players without a game, who sign in and fill rooms like real clients.

namespace engine {
class HttpRequest;
class Json;
}  // namespace engine

namespace backend {

// A simulated player for tests and measurements: a client without a game. It sends the same messages as a real client,
// over the same connections, and records what it receives. In a battle, it respawns whenever it is dead, and walks in a
// small circle. The bots that it controls do the same.
//
//   SimulatedPlayer ann("http://127.0.0.1:8080/", "Ann's phone");
//   ann.Search(GameModeType::TEAM_DEATHMATCH);
//   FrameLoop::RunUntil([&] { return ann.GetState() == SimulatedPlayer::State::InBattle; });
//
// It is updated in every frame of the frame loop. Each request signs in and connects first if necessary.
class SimulatedPlayer : public engine::Object, private engine::PeerListener {
 public:
  ENGINE_NESTED_ENUM(State, uint8_t, Idle, SigningIn, Connecting, Searching, InRoom, InBattle);

  // `device` stands for the player's device and identifies his account, so it must be different for each simulated
  // player.
  SimulatedPlayer(std::string webServer, std::string device);
  ~SimulatedPlayer() override;

  // --- Requests. `battleServer` is an index into the list of battle servers that the login returns.
  void SignIn();
  void Search(GameModeType mode, int battleServer = 0, int mapID = 0);  // map 0: any map
  void JoinSquad(int battleSquadID, int battleServer = 0);
  void Chat(const std::string& text, BattleTeam team = BattleTeam{0});
  void Leave();
  void LoseConnection();    // closes the connection without notifying the server
  void Return();            // returns to the room of the lost connection
  void Return(int roomID);  // returns to a room that the same account has joined from another client
  // Sends any other operation. Requires a connection.
  void Send(battle::OperationCode code, const engine::Dictionary& parameters = {}, battle::Delivery delivery = {});
  template <class Request>
  void Send(const Request& request) {
    Send(Request::Code, battle::Encode(request));
  }

  // --- In a battle
  bool runsBots = false;  // whether the client runs bots; sent to the server on connecting
  // Whether a test controls this player; he then does not spawn or walk by himself, but still sends his position.
  bool isScripted = false;
  std::optional<battle::MoveData> mimics;  // if set, the player has the pitch, crouching and aiming of this move
  void Spawn();
  void WalkTo(const engine::Vec3& place);  // runs there in a straight line
  // Fires one valid shot with the current weapon at the last known position of `actor`.
  void Shoot(uint8_t actor, PlayerHitZone zone = PlayerHitZone::BASE);
  void Reload();
  int ServerTime() const { return _peer ? _peer->ServerTimeInMilliseconds() : 0; }

  // --- State
  State GetState() const { return _state; }
  bool IsOffline() const;                 // whether he is idle and has no connection, so that he needs no frames
  int UserID() const { return _userID; }  // 0 before the first login
  const std::string& SessionKey() const { return _sessionKey; }
  battle::ReturnCode lastRefusal = battle::ReturnCode::Ok;

  struct Fighter {
    int user = 0;
    std::string name;
    BattleTeam team = BattleTeam::None;
    std::optional<uint8_t> owner;          // actor number of the client that controls this bot; nothing for a player
    std::optional<battle::MoveData> move;  // the latest move, from the last snapshot
    bool isAlive = false;
    int health = 0, armour = 0;
    engine::Vec3 position;  // position of the feet
    float heading = 0;      // degrees
    battle::KitDC kit;
    uint8_t slot = 0;  // slot of the current weapon
    int loaded = 0;    // rounds in the current weapon, according to the server's replies to shots and reloads
    battle::PlayerScoreDC score;
  };
  // The current room. After leaving it, the data stays until the next one.
  struct BattleRoom {
    battle::RoomProperties properties;
    uint8_t actor = 0;
    WorldStateType worldState = WorldStateType::None;
    std::map<uint8_t, Fighter> fighters;  // by actor number, including its own
    std::vector<std::string> chat;        // all chat lines, such as "Ann: hello"
    int snapshots = 0;
    std::map<BattleTeam, int> teamScores;
    std::vector<RewardType> rewards;  // the rewards of this player, as on the results screen
  };
  const BattleRoom& Room() const { return _battle; }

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

  BattleRoom _battle;
  double _nextMove = 0;  // seconds on the real clock
  uint8_t _sequence = 0;
  std::optional<engine::Vec3> _goal;
  std::map<uint8_t, double> _nextSpawns;  // earliest time of the next spawn request by actor, on the real clock
};

}  // namespace backend
