#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "backend/Backend.h"
#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/ui/Selectable.h"

// This folder plays the real game automatically, to find faults: see README.md.

namespace tour {

// A simulated player at the real game, with its servers in this process and a manual clock, so that an hour takes
// minutes. It uses the mouse and the keyboard, and collects complaints about the game.
class TourPlayer : public engine::Object {
 public:
  static constexpr int kTopLevel = 30;

  // Level 0 is a new player. At higher levels he owns half of the items that the level unlocks, and everything at
  // kTopLevel. `server` ("host:port") is a server with other people on it. Time then runs at its real speed, and the
  // account is kept for the next start. Without `server`, the player has his own servers. If `hasStore` is false, they
  // sell nothing for real money, like the servers that players start for their friends.
  explicit TourPlayer(int level, const std::string& server = {}, bool hasStore = true);
  ~TourPlayer() override;

  void Start();    // loads the first scene; the caller must answer the questions that it asks
  bool Enter();    // starts with the default answers; returns false if the lobby does not open
  bool Restart();  // restarts the whole game in this process, after a change of the account
  void Run(float seconds);
  // Runs until the screen has faded in and no web request is pending.
  void Settle();

  bool IsAmongOthers() const { return !_servers; }
  backend::Backend& OwnServers() { return *_servers; }  // only if IsAmongOthers is false
  // The open window, or else the scene, and the popup over it: "Lobby > PromptPopup".
  std::string Place() const;
  // See ControlsOnScreen.
  std::map<std::string, engine::Selectable*> Controls() const;
  void Press(engine::Selectable& control);
  void PressKey(std::string_view key, float seconds = 0);
  // Whether the popup that asks about leaving the game is open.
  static bool IsQuitPopupOpen();

  void BreakConnections();           // breaks all connections
  void SetRoundTrip(float seconds);  // sets the round-trip time
  // From now on, the tour's own web server is slow, and loses some requests and some replies. Each press becomes a
  // double click, like that of an impatient player.
  void StartFaults();
  // Complains if the account or the clan differs between client and servers. While a change is in transit, it does
  // nothing or, with `isEnd`, waits until the change has arrived.
  void CompareAccounts(bool isEnd = false);

  // Complains about texts on the screen without a translation or with an unfilled placeholder.
  void ReadScreen();
  void Complain(const std::string& about);  // prints each kind once
  const std::set<std::string>& Complaints() const { return _complaints; }
  const std::set<std::string>& Places() const { return _places; }

 private:
  void OpenOwnServers(bool hasStore);
  std::string FindDifference();
  void OnLine(const engine::LogLine& line);
  void OnFrame();

  std::optional<backend::Backend> _servers;  // empty on a shared server
  const int _level;
  bool _hasBrokenConnections = false, _isImpatient = false;
  std::set<std::string> _complaints, _places;
  std::string _last;  // the control or key that was pressed last
  int _words = 0;     // number of typed texts; each text contains its number, so that all differ
};

}  // namespace tour
