#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/records/Response.h"

class GMNetworkManager;

// Sends a change of the profile: requests it from the web server, then forwards the text that the web server signs to
// the game-logic server.
//
//   SignedChange{WebUrls::GetUrl(...), &GMNetworkManager::SetCardRequest}.Send({this, &Lobby::OnCardReply});
struct SignedChange {
  using Operation = bool (GMNetworkManager::*)(const std::string&);

  struct Reply {
    std::string text;                             // body of the reply; empty if all attempts have failed
    std::optional<JSON_GameEventRequest> record;  // the parsed text; empty if it cannot be parsed
    bool isCancelled = false;                     // whether a restart has cancelled the request

    bool IsAnswered() const { return !text.empty(); }
    bool IsAccepted() const { return record && record->result; }
    // The reason of the refusal. Also NONE if the server gives no reason.
    ErrorInfo::CODE Refusal() const;
    // Call this for changes that the player saw before the server accepted them. If the change failed, reloads the
    // profile and, unless `isQuiet`, shows the reason. Set `isQuiet` for changes that the player did not request.
    void TakeBack(bool isQuiet) const;
    // Parses the reply as the record type of this URL. If that fails, logs an error and returns an empty record.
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
  Operation operation = nullptr;  // null: the web server makes the change itself
  bool isDelayed = false;         // sends the request after a short delay, so that an earlier change arrives first

  // Calls `done` once. The signed text is forwarded even if the owner of `done` has been destroyed by then. Returns
  // false without calling `done` if the same change is already in transit. In this case, and after missing, unreadable
  // or out-of-order replies, the profile is reloaded.
  [[nodiscard]] bool Send(engine::Callback<const Reply&> done) const;
};
