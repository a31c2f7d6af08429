#pragma once

#include <map>
#include <set>

#include "tools/bots/HeadlessGame.h"

// Presses random keys and buttons on a bad connection. Every few seconds it pauses and checks that the player has his
// weapon, HUD and controls, and that client and server agree about each fighter.
class Monkey : public engine::Object {
 public:
  explicit Monkey(HeadlessGame& game);
  // Plays the battle that the game has just entered, for `seconds` at most. Returns the seconds played.
  float Play(float seconds);
  void Print() const;

 private:
  void Watch();
  std::set<std::string> Differences() const;
  void Complain(const std::string& what);

  void PressSomething();
  void TakeGift();
  void Click();
  void Rest();
  float TurnByMouse();
  int NextStroke() const;
  void CheckPlayer();
  void Hold(std::string_view key, float seconds);

  HeadlessGame& _game;
  std::map<std::string, float> _differences;  // the time at which each difference was first seen
  float _deadSince = 0, _nextLook = 0;
  std::string _pressed;  // the keys since the last pause
  int _stretches = 0, _checks = 0, _words = 0;
  float _seconds = 0;
};
