/*
 * Splits the list of names, then works through it on the input event: a console command gives one
 * item, a fixed timetable of key presses uses it, and after 13 seconds the next one follows.
 * `_next` and `_givenAt` hold the progress, and a `_givenAt` of 0 means that the current item has
 * not been given yet.
 */
#include "tools/bots/Gifts.h"

#include <cstdio>

#include "backend/rules/Catalogue.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "tools/bots/HeadlessGame.h"

using namespace engine;

namespace {

// The player presses `key` at the time `from` and releases it at the time `to`. Both are in seconds after he got the
// killstreak or grenade.
struct Press {
  const char* key;
  float from, to;
};
// Longer than the last release in both tables, at 12.6 s, so that the keys are up before the next
// item comes.
constexpr float kSecondsPerGift = 13;
constexpr Press kPresses[] = {
    {"t", 2, 2.2f}, {"t", 3.5f, 3.7f}, {"k", 12, 12.6f}, {"8", 12.1f, 12.3f}, {"9", 12.3f, 12.5f}};
constexpr Press kThrows[] = {{"g", 1, 1.8f}, {"h", 2.6f, 3.4f}, {"g", 6, 6.2f}, {"h", 6.2f, 6.4f}};

bool IsGrenade(const std::string& name) {
  return std::ranges::any_of(backend::ItemRecords(CRCType::GRENADES),
                             [&](const Json& item) { return item["sn"].Text() == name; });
}

}  // namespace

Gifts::Gifts(HeadlessGame& game, std::string_view names) : _game(game) {
  for (size_t begin = 0; begin < names.size();) {
    // After the last comma `find` returns npos, which the minimum turns into the end of the text.
    // In "Turret,Dog" the names end at 6 and 10, and `begin` = 11 then ends the loop.
    const size_t end = std::min(names.find(',', begin), names.size());
    _names.emplace_back(names.substr(begin, end - begin));
    begin = end + 1;
  }
  FrameLoop::OnInput.Add(this, &Gifts::OnInput);
}

void Gifts::OnInput() {
  if (_next == _names.size() || !HeadlessGame::IsInBattle() || !HeadlessGame::Battle().IsPlayed() ||
      !HeadlessGame::Battle().LocalPlayer())
    return;
  const IFirstLookBattlePlayer& me = *HeadlessGame::Battle().LocalPlayer();
  backend::Fighter* const fighter = _game.ServersFight().Find(me.ActorID());
  if (me.IsDead() || !fighter || !fighter->life) return;
  fighter->life->vitals = fighter->FullVitals();
  fighter->life->hasHealthChanged = true;

  const float now = Time::Now();
  const bool isGrenade = IsGrenade(_names[_next]);
  if (_givenAt == 0) {
    std::printf("%.0f s: %s\n", now, _names[_next].c_str());
    Console::Run(Format("{0} = {1}", isGrenade ? "Grenade" : "Killstreak", _names[_next]));
    _givenAt = now;
  }
  for (const Press& press : isGrenade ? std::span<const Press>(kThrows) : kPresses) {
    const float at = now - _givenAt;
    // Holds only in the frame that passes the time. With frames of 0.1 s and `from` = 2, it holds
    // at 2.05, because 1.95 < 2, but not at 2.15.
    if (at >= press.from && at - Time::Delta() < press.from) Devices::SimulateKey(press.key, true);
    if (at >= press.to && at - Time::Delta() < press.to) Devices::SimulateKey(press.key, false);
  }
  if (now - _givenAt < kSecondsPerGift) return;
  _givenAt = 0;
  ++_next;
}
