#pragma once

#include "game/profile/kits/PlayerView.h"
#include "game/profile/kits/ServerSlots.h"

// The clothes in one of the player's kits. Each change is sent to the servers, and reverted if they refuse it.
class LocalPlayerView : public PlayerView {
 public:
  // `ids` are wear ids in the order of CCWearType: hats first, heads last. The server uses the same order.
  LocalPlayerView(int userKitSlot, const std::vector<int>& ids);

  int UserKitSlot() const { return _server.Kit(); }
  bool IsChanging() const { return _server.IsChanging(); }
  void SendChangesToAjax(bool delayedRequest);
  // Sets the slots to the server's state.
  void Restore(const std::vector<int>& ids) { _server.Restore(ids); }

  engine::Event<bool> OnWearChangedResponse;  // the web server's result

 private:
  void OnWearsChanged(bool delayedRequest) override { SendChangesToAjax(delayedRequest); }
  void Assign(const std::vector<int>& ids);
  void BindOwnedWears();

  ServerSlots _server;
};
