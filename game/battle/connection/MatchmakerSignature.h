#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/GameModeType.h"

class AjaxRequest;

// The web server's word that a player may look for a battle. Battle servers admit nobody without it; it holds for a
// game mode and a map, and for some time.
class MatchmakerSignature : public Singleton<MatchmakerSignature> {
 public:
  // When the signature expires, in seconds since 1970, and the signature; empty after a failure. It is the answer
  // to the last request; one that needs no web request is answered at once.
  engine::Event<int, const std::string&> OnReadySignature;

  void GetSignature(GameModeType gameMode, int mapId);
  void GetSignatureDevCreateRoom(GameModeType gameMode, int mapId);
  void GetSignatureDevJoinRoom(int roomId, GameModeType gameMode, int mapId);
  void Clear();

 private:
  // What the signature admits to.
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
  Purpose _purpose, _wanted;  // of the signature, and of the last request
  bool _isDevMode = false;    // a developer's request was made: none is reused from then on
};
