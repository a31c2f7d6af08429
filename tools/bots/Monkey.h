#pragma once

#include <map>
#include <set>

#include "tools/bots/HeadlessGame.h"

// Presses all of the player's keys and buttons by chance, on a bad line. Every few seconds he holds still: then he has
// his weapon, his display and his controls, and what his client knows of each fighter is what the server has.
class Monkey : public engine::Object {
 public:
  explicit Monkey(HeadlessGame& game);
  // In the battle that the game has just entered, until it is over or so many seconds are. Returns how many were.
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
  void CheckHim();
  void Hold(std::string_view key, float seconds);

  HeadlessGame& _game;
  std::map<std::string, float> _differences;  // since when, on the battle's clock
  float _deadSince = 0, _nextLook = 0;
  std::string _pressed;  // in this stretch
  int _stretches = 0, _checks = 0, _words = 0;
  float _seconds = 0;
};
