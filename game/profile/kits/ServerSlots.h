#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/profile/user/SignedChange.h"

enum class UrlType : int32_t;

// The servers' copy of one row of slots, such as the weapons of a kit. The player sees a change at once, and the whole
// row is sent with each one. When the last reply is in, both sides hold the same: what the server has refused is
// undone, and what an older change has overtaken on the way is sent again.
class ServerSlots : public engine::Object {
 public:
  using Ids = std::vector<int>;  // item ids in the order of the slots

  struct Route {
    UrlType url;
    std::vector<const char*> keys;  // the parameter of each slot; the server never hears of further slots
    SignedChange::Operation operation;
    const char* logName;
  };
  struct Owner {
    engine::Callback<const Ids&> assign;  // the slots are to hold these
    engine::Callback<bool> onResponse;    // the server's verdict, after whatever had to be undone
  };

  // `kit` is 0 for slots that belong to no kit.
  ServerSlots(const Route& route, int kit, Ids accepted, Owner owner);
  ServerSlots(const ServerSlots&) = delete;

  int Kit() const { return _kit; }
  bool IsChanging() const { return _unanswered > 0; }  // the servers have not answered yet
  bool Holds(int itemID) const;                        // by then, if they agree
  void Send(Ids ids, bool delayedRequest);
  // The server says that it holds these. A change that is still on its way is the newer word.
  void Restore(const Ids& ids);

 private:
  enum class Verdict { None, Accepted, Refused };
  void OnReply(const Ids& sent, const SignedChange::Reply& reply);

  const Route& _route;
  const int _kit;
  const Owner _owner;
  Ids _accepted, _wanted;
  Verdict _verdict = Verdict::None;  // on what is wanted
  int _unanswered = 0;
};
