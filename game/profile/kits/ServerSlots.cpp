/*
 * Sends a row of item ids to the servers and settles what the slots hold once the replies are in.
 * Send records the row as wanted and counts the request; OnReply updates the last accepted row
 * and, when no request is left, reverts or resends. Replies may arrive in another order than their
 * requests, so both rows are kept.
 */
#include "game/profile/kits/ServerSlots.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/protocol/WebUrls.h"

using namespace engine;

ServerSlots::ServerSlots(const Route& route, int kit, Ids accepted, Owner owner)
    : _route(route), _kit(kit), _owner(std::move(owner)), _accepted(std::move(accepted)) {}

bool ServerSlots::Holds(int itemID) const {
  return std::ranges::count(IsChanging() ? _wanted : _accepted, itemID) > 0;
}

void ServerSlots::Send(Ids ids, bool delayedRequest) {
  // The row gets one id per key: with three keys, {7} becomes {7, 0, 0}, and ids beyond the last
  // key are dropped.
  ids.resize(_route.keys.size());
  std::string query = _kit != 0 ? Format("&sid={0}", _kit) : "";
  for (size_t i = 0; i < ids.size(); ++i) query += Format("&{0}={1}", _route.keys[i], ids[i]);

  _wanted = ids;
  _wantedResult = Verdict::None;
  const SignedChange change{WebUrls::GetUrl(_route.url, query), _route.operation, delayedRequest};
  if (change.Send({this, [this, ids, delayedRequest](const SignedChange::Reply& reply) {
                     OnReply(ids, reply);
                     reply.TakeBack(delayedRequest);
                   }})) {
    ++_pendingRequests;
  }
}

void ServerSlots::Restore(const Ids& ids) {
  if (_pendingRequests > 0) return;
  _accepted = ids;
  _owner.assign(ids);
}

void ServerSlots::OnReply(const Ids& sent, const SignedChange::Reply& reply) {
  --_pendingRequests;
  if (reply.record) {  // without a record, the result is unknown, and the profile will be reloaded
    if (reply.IsAccepted()) {
      Log::Info("[{0}] result={1}", _route.logName, reply.text);
      _accepted = sent;
    } else {
      Log::Error("[{0}] ERROR! result={1}", _route.logName, reply.text);
    }
    // A reply to an older, different row says nothing about the wanted one.
    if (sent == _wanted) _wantedResult = reply.IsAccepted() ? Verdict::Accepted : Verdict::Refused;
  }
  if (_pendingRequests == 0) {
    if (_wantedResult == Verdict::Refused) _owner.assign(_accepted);
    // If row A is sent, then B, and B's acceptance arrives before A's, the accepted row ends as A
    // while B is wanted, so B is sent again.
    if (_wantedResult == Verdict::Accepted && _accepted != _wanted) Send(_wanted, false);
  }
  if (reply.record) _owner.onResponse(reply.record->result);
}
