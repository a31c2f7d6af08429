#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/records/Response.h"

class GMNetworkManager;

// How every change of the profile travels: the web server is asked, and the text that it signs is passed on to the
// game-logic server.
//
//   SignedChange{WebUrls::GetUrl(...), &GMNetworkManager::SetCardRequest}.Send({this, &Lobby::OnCardReply});
struct SignedChange {
  using Operation = bool (GMNetworkManager::*)(const std::string&);

  struct Reply {
    std::string text;                             // empty when every attempt has failed
    std::optional<JSON_GameEventRequest> record;  // absent when the text is none
    bool isGivenUp = false;                       // a restart has dropped the request

    bool IsAnswered() const { return !text.empty(); }
    bool IsAccepted() const { return record && record->result; }
    // Why not; NONE also where the server gives no reason.
    ErrorInfo::CODE Refusal() const;
    // For what the player has seen done already: why it does not stay is explained to him, unless the game has asked by
    // itself, and what he really has is fetched.
    void TakeBack(bool isQuiet) const;
    // All that it says, as the record of this endpoint. Without what cannot be read.
    template <class Record>
    Record As() const {
      try {
        return engine::FromJson<Record>(text);
      } catch (const engine::JsonError& error) {
        engine::Log::Error("[SignedChange] The reply lacks what it should bring: {0}", error.what());
        return {};
      }
    }
  };

  std::string url;
  Operation operation = nullptr;  // without one, the web server has made the change itself
  bool isDelayed = false;         // for a change that follows from another one, which must reach the servers first

  // `done` hears once. The signed text is passed on even if its owner is gone by then. False, and nobody hears, when
  // the very same change is on its way. After that, after a reply that does not come or cannot be read, and after
  // replies in the wrong order, the profile is fetched anew.
  [[nodiscard]] bool Send(engine::Callback<const Reply&> done) const;
};
