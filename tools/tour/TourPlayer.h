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

// This folder goes through the whole game by itself: a Tour presses everything that can be pressed, once, and a Monkey
// whatever comes into its head.

namespace tour {

// Somebody at the real game, whose servers are in this process. The clock is his own, so that an hour takes minutes. He
// has a mouse and a keyboard, and keeps what is wrong.
class TourPlayer : public engine::Object {
 public:
  static constexpr int kTopLevel = 30;

  // Level 0 is a new player. At kTopLevel the player owns everything, at a level between them half of the items that it
  // unlocks. With `server` ("host:port") the player joins other people there: the clock follows the real one, and the
  // account is kept for the next start.
  // Without `hasStore`, its own servers sell nothing for real money, like those that players start for their friends.
  explicit TourPlayer(int level, const std::string& server = {}, bool hasStore = true);
  ~TourPlayer() override;

  void Start();    // the first questions are his to answer
  bool Enter();    // until the lobby is there
  bool Restart();  // of the whole game in this process, after a change of the account
  void Run(float seconds);
  // Until nothing fades or waits.
  void Settle();

  bool IsAmongOthers() const { return !_servers; }
  backend::Backend& OwnServers() { return *_servers; }  // unless IsAmongOthers
  // Where he is: the window or the scene, and the popup over it.
  std::string Place() const;
  // What a pointer could press there, after scrolling if need be; a row of a list counts by its name.
  std::map<std::string, engine::Selectable*> Controls() const;
  void Press(engine::Selectable& control);
  void PressKey(std::string_view key, float seconds = 0);
  // The control would end the game.
  static bool IsTheWayOut();

  void CutLines();                // all connections break off
  void SlowLines(float seconds);  // there and back again, from now on
  // From now on his own web server takes its time, refuses some requests and loses some replies, and he presses
  // everything twice.
  void LoseTrust();
  // What the client believes must be what the servers have. Does nothing while something is on its way; at the end it
  // waits for that.
  void CompareAccounts(bool isEnd = false);

  // Looks for texts that nobody has written.
  void ReadScreen();
  void Complain(const std::string& about);
  const std::set<std::string>& Complaints() const { return _complaints; }
  const std::set<std::string>& Places() const { return _places; }

 private:
  void OpenOwnServers(bool hasStore);
  std::string FindDifference();
  void OnLine(const engine::LogLine& line);
  void OnFrame();

  std::optional<backend::Backend> _servers;  // his own
  const int _level;
  bool _hasCutLines = false, _isImpatient = false;
  std::set<std::string> _complaints, _places;
  std::string _last;  // what he pressed
  int _words = 0;     // that he typed
};

}  // namespace tour
