#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/GameModeType.h"

class AjaxRequest;

// The web server's signature that allows a player to search for a battle. Battle servers reject players without it. It
// is valid for one game mode and map, and for a limited time.
class MatchmakerSignature : public Singleton<MatchmakerSignature> {
 public:
  // The time at which the signature expires (Unix seconds), and the signature, which is empty after a failure. Raised
  // for the latest request only; immediately if the current signature can be reused.
  engine::Event<int, const std::string&> OnReadySignature;

  void GetSignature(GameModeType gameMode, int mapId);
  void GetSignatureDevCreateRoom(GameModeType gameMode, int mapId);
  void GetSignatureDevJoinRoom(int roomId, GameModeType gameMode, int mapId);
  void Clear();

 private:
  // What a signature is valid for.
  struct Purpose {
    GameModeType gameMode = GameModeType::NONE;
    int mapId = 0;
    bool operator==(const Purpose&) const = default;
  };
  void Request(const std::string& parameters, const Purpose& purpose);
  void Req_OnComplete(const std::string& result, AjaxRequest& request);
  void Req_OnFail(const std::string& result, AjaxRequest& request);

  std::string _signature;
  int _tms = 0;
  Purpose _purpose, _requestedPurpose;  // what the current signature, and the one requested last, are valid for
  bool _isDevMode = false;  // true after a developer's signature was requested; from then on no signature is reused
};
