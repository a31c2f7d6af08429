#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/profile/user/SignedChange.h"

enum class UrlType : int32_t;

// Synchronises a row of slots, such as the weapons of a kit, with the servers. The player sees each change immediately,
// and each request contains the whole row. After the last reply, the client and the servers agree: a refused change is
// reverted, and a change that was overtaken by an older request is sent again.
class ServerSlots : public engine::Object {
 public:
  using Ids = std::vector<int>;  // item ids in the order of the slots

  struct Route {
    UrlType url;
    std::vector<const char*> keys;  // the URL parameter of each slot; slots without a parameter are not sent
    SignedChange::Operation operation;
    const char* logName;
  };
  struct Owner {
    engine::Callback<const Ids&> assign;  // sets the slots to these items
    engine::Callback<bool> onResponse;    // called with the server's result, after a refused change has been reverted
  };

  // `kit` is 0 for slots that do not belong to a kit.
  ServerSlots(const Route& route, int kit, Ids accepted, Owner owner);
  ServerSlots(const ServerSlots&) = delete;

  int Kit() const { return _kit; }
  bool IsChanging() const { return _pendingRequests > 0; }  // a reply of the servers is pending
  // Whether the item is in one of the slots on the server, or will be once the pending changes are accepted.
  bool Holds(int itemID) const;
  void Send(Ids ids, bool delayedRequest);
  // Sets the slots to the server's state, unless a newer change is in transit.
  void Restore(const Ids& ids);

 private:
  enum class Verdict { None, Accepted, Refused };
  void OnReply(const Ids& sent, const SignedChange::Reply& reply);

  const Route& _route;
  const int _kit;
  const Owner _owner;
  Ids _accepted, _wanted;
  Verdict _wantedResult = Verdict::None;  // the server's decision about `_wanted`
  int _pendingRequests = 0;
};
