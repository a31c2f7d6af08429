#pragma once

#include "game/profile/kits/PlayerView.h"
#include "game/profile/kits/ServerSlots.h"

// The wears of one of the player's kits: each change is sent to the servers, and undone if they refuse it.
class LocalPlayerView : public PlayerView {
 public:
  // Ids stand in the order of CCWearType, as the server lists them: hats first, heads last.
  LocalPlayerView(int userKitSlot, const std::vector<int>& ids);

  int UserKitSlot() const { return _server.Kit(); }
  bool IsChanging() const { return _server.IsChanging(); }
  void SendChangesToAjax(bool delayedRequest);
  // The server says that it holds these.
  void Restore(const std::vector<int>& ids) { _server.Restore(ids); }

  engine::Event<bool> OnWearChangedResponse;  // the web server's verdict

 private:
  void OnWearsChanged(bool delayedRequest) override { SendChangesToAjax(delayedRequest); }
  void Assign(const std::vector<int>& ids);
  void BindOwnedWears();

  ServerSlots _server;
};
