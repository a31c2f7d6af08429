#include "tools/bots/Monkey.h"

#include <cstdio>

#include "backend/rules/Catalogue.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/rounds/RoundsGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/OptionsManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "tools/Controls.h"

using namespace engine;

namespace {

// Keys for walking and fighting are listed more than once, so that they are pressed more often.
constexpr std::string_view kKeys[] = {
    "w", "w", "a", "s", "d", "space", "left shift", "left ctrl", "r",      "r", "q", "1", "1", "2", "2",
    "3", "4", "5", "6", "b", "g",     "g",          "h",         "h",      "e", "e", "y", "v", "v", "p",
    "t", "t", "8", "9", "k", "o",     "return",     "tab",       "escape", "n", "n", "0", "7", "x", "f"};

float UpTo(float most) {
  return Random::Range(0.0f, most);
}

bool OneIn(int times) {
  return Random::Range(0, times) == 0;
}

IFirstLookBattlePlayer& Me() {
  return *Ref(HeadlessGame::Battle().LocalPlayer());
}

bool IsPlayed() {
  return HeadlessGame::IsInBattle() && HeadlessGame::Battle().IsPlayed() && HeadlessGame::Battle().LocalPlayer();
}

bool IsAlive() {
  return IsPlayed() && !Me().IsDead();
}

const RoundsGameMode* Rounds() {
  return dynamic_cast<const RoundsGameMode*>(&HeadlessGame::Battle().GameMode());
}

// Returns what keeps the player's hands busy. Empty if they are free.
std::string_view BusyReason(const IShotController& hands) {
  if (hands.IsBoosterOrGrenadeBusy()) return "a booster or a grenade";
  if (hands.IsBusyByColdWpnCtrl()) return "a blade";
  return hands.IsBusy() ? "a killstreak or a switch" : "";
}

}  // namespace

Monkey::Monkey(HeadlessGame& game) : _game(game) {
  FrameLoop::OnInput.Add(this, &Monkey::Watch);
}

float Monkey::Play(float seconds) {
  const float began = Time::Now();
  _deadSince = began;
  _differences.clear();
  while (IsPlayed() && Time::Now() - began < seconds) {
    constexpr int kMoves = 25;
    const size_t complaints = _game.errors.size() + _game.fouls.size();
    _pressed.clear();
    for (int move = 0; move < kMoves && IsPlayed(); ++move) PressSomething();
    Rest();
    ++_stretches;
    if (_game.errors.size() + _game.fouls.size() > complaints) {
      std::printf("%.0f s: something was wrong after%s\n", Time::Now() - began, _pressed.c_str());
      std::fflush(stdout);
    }
  }
  _seconds += Time::Now() - began;
  return Time::Now() - began;
}

void Monkey::Print() const {
  PrintFigure("random keys", Format("{0:F0} s, {1} stretches", _seconds, _stretches), "", true);
  PrintFigure("  after which he was free", ToText(_checks), "some", _checks > 0);
}

void Monkey::Complain(const std::string& what) {
  const std::string complaint =
      Format("{0:F1} s, {1}: {2}", Time::Now(), HeadlessGame::Battle().GameMode().CurrentState(), what);
  Log::Info("[Monkey] {0}", complaint);  // also logged, so that the log shows what happened before the complaint
  _game.errors.push_back(complaint);
}

// --- Comparing client and server

std::set<std::string> Monkey::Differences() const {
  std::set<std::string> differences;
  const GameScore& scores = HeadlessGame::Battle().GameMode().GameScore();
  backend::Fight& fight = _game.ServersFight();
  for (const backend::Fighter& fighter : fight.Fighters()) {
    const std::string& name = fighter.dossier.profile.UserName;
    const auto compare = [&](std::string_view what, auto here, auto there) {
      if (here != there) differences.insert(Format("{0}'s {1} is {2}, and {3} on the server", name, what, here, there));
    };
    const IBattlePlayer* const player = HeadlessGame::Battle().GetPlayer(fighter.actor);
    compare("body", player != nullptr, true);
    if (!player) continue;
    compare("life", !player->IsDead(), fighter.life.has_value());
    if (!player->IsDead() && fighter.life) {
      const BattleWeapon* const weapon = player->WeaponController()->CurrentWeapon();
      const backend::Arsenal::Weapon& held = fighter.life->arsenal.InHand();
      compare("weapon", weapon ? weapon->WeaponID : 0, held.stats.sent.WeaponID);
      if (player->IsLocalPlayer() && weapon && !weapon->IsReloading() && !weapon->IsColdWeapon()) {
        compare("magazine", weapon->LoadedAmmo, held.loaded);
        compare("reserve", weapon->AmmoReserve, held.reserve);
      }
      // Does not compare the health of the local player, because Rest() raises it on the server only.
      if (!player->IsLocalPlayer()) compare("health", RoundToInt(player->Health()), fighter.life->vitals.health);
      compare("armour", RoundToInt(player->Armor()), fighter.life->vitals.armour);
    }
    compare("money", player->GameModeMoney(), fighter.money);
    if (player->IsLocalPlayer() && player->BattleKillstreakCtrl()) {
      compare("killstreak points", int{player->BattleKillstreakCtrl()->KillstreakScores()},
              fighter.ledger.KillstreakPoints());
    }
    const ScorePlayer* const score = scores.GetPlayer(player->UserID());
    compare("score", score != nullptr, true);
    if (!score) continue;
    const battle::PlayerScoreDC row = fighter.ScoreRow();
    compare("kills", score->Kills, row.Kills);
    compare("deaths", score->Deaths, row.Deaths);
    compare("assists", score->Assists, row.Assists);
    compare("points", score->Points, row.Points);
  }
  for (const auto& [team, points] : fight.teamScores) {
    if (scores.GetTeamPoints(team) == points) continue;
    differences.insert(Format("{0} has {1} points, and {2} on the server", team, scores.GetTeamPoints(team), points));
  }
  return differences;
}

// Reports differences between client and server that last for some seconds. Shorter ones are normal, because messages
// are in transit or were lost.
void Monkey::Watch() {
  constexpr float kIntervalSeconds = 0.25f, kMaxDelaySeconds = 4, kMaxDeadSeconds = 25;
  if (!IsPlayed() || Time::Now() < _nextLook) return;
  const float now = _nextLook = Time::Now();
  _nextLook += kIntervalSeconds;
  std::map<std::string, float> before = std::exchange(_differences, {});
  for (const std::string& difference : Differences()) {
    const auto known = before.find(difference);
    const float since = _differences[difference] = known != before.end() ? known->second : now;
    if (now - since >= kMaxDelaySeconds && now - since < kMaxDelaySeconds + kIntervalSeconds) Complain(difference);
  }
  if (IsAlive() || Rounds()) _deadSince = now;
  if (now - _deadSince < kMaxDeadSeconds) return;
  Complain("He does not come back to life");
  _deadSince = now;
}

// --- Random input

void Monkey::Hold(std::string_view key, float seconds) {
  Devices::SimulateKey(key, true);
  _game.Run(seconds);
  Devices::SimulateKey(key, false);
  _game.Step();
}

void Monkey::PressSomething() {
  const PopupInfoV2* const popup = PopupManagerV2::Instance().TopPopup();
  // Close this popup, because the player must not leave the battle.
  if (popup && popup->CurrentType() == PopupType::LeaveBattlePopup) return Hold("escape", 0.1f);
  if (OneIn(10)) TakeGift();
  if (popup && OneIn(2)) return Click();  // without a popup, the mouse only turns the view
  for (const MouseButton button : {MouseButton::Left, MouseButton::Right}) {
    if (OneIn(2)) Devices::SimulateMouseButton(button, OneIn(3));
  }
  if (OneIn(3)) Devices::SimulateMouse(Devices::MousePosition() + Vec2(UpTo(800) - 400, UpTo(100) - 50));
  if (OneIn(12)) Devices::SimulateWheel({0, OneIn(2) ? 1.0f : -1.0f});
  const std::string_view key = kKeys[Random::Range(0, static_cast<int>(std::size(kKeys)))];
  const float seconds = OneIn(3) ? 0.04f : UpTo(0.7f);
  _pressed += Format(" {0}:{1}", key, RoundToInt(seconds * 100));
  Hold(key, seconds);
  _game.Run(UpTo(0.3f));
}

void Monkey::Click() {
  const auto controls = ControlsOnScreen();
  if (controls.empty()) return;
  const auto& [path, control] = *std::next(controls.begin(), Random::Range(0, static_cast<int>(controls.size())));
  _pressed += Format(" [{0}]", path.substr(path.rfind('/') + 1));
  PressControl(*control, Format("Word {0}", ++_words));
  _game.Run(UpTo(0.3f));
}

// Gives the player a random killstreak or grenade, because he seldom earns one. In modes with a shop, he gets no
// grenade. It could take the slot for which he is just buying another one.
void Monkey::TakeGift() {
  if (!IsAlive()) return;
  backend::Fight& fight = _game.ServersFight();
  backend::Fighter& fighter = *fight.Find(Me().ActorID());
  const BattleKillstreaksController* const killstreaks = Me().BattleKillstreakCtrl();
  const bool isFree =
      killstreaks && !killstreaks->LastLaunchedKillstreak() && killstreaks->GetActiveKillstreaks().empty();
  const bool isGrenade = OneIn(3);
  if (isGrenade && dynamic_cast<IInGameShopOwner*>(&HeadlessGame::Battle().GameMode())) return;
  if (!isGrenade && (!fight.Rules().AllowsKillstreaks() || !isFree)) return;
  const auto& items = backend::ItemRecords(isGrenade ? CRCType::GRENADES : CRCType::KILLSTREAK);
  const Json& item = items[Random::Range(0, static_cast<int>(items.size()))];
  _pressed += Format(" <{0}>", item["sn"].Text());
  isGrenade ? fight.GetProjectiles().GiveGrenade(fighter, item["i"].Int())
            : fight.GetKillstreaks().Give(fighter, item["i"].Int());
}

// --- Checks during a pause

void Monkey::Rest() {
  constexpr float kPauseSeconds = 0.5f;
  for (const MouseButton button : {MouseButton::Left, MouseButton::Right}) Devices::SimulateMouseButton(button, false);
  _game.Run(kPauseSeconds);
  for (int tries = 0; tries < 10 && IsAlive() && PopupManagerV2::Instance().HaveAnyOpenedPopup(); ++tries) {
    Hold("escape", 0.1f);
    _game.Run(kPauseSeconds);
  }
  int calmChecks = 0;
  for (int tries = 0; tries < 25 && calmChecks < 6; ++tries) {
    if (!IsAlive()) return _game.Run(kPauseSeconds);
    backend::Fighter& fighter = *_game.ServersFight().Find(Me().ActorID());
    // Gives the player much health, because he stands still during the checks.
    if (fighter.life) fighter.life->vitals.health = 30'000;
    _game.Run(kPauseSeconds);
    if (!IsAlive()) return;
    const BattleKillstreaksController& killstreaks = *Me().BattleKillstreakCtrl();
    const bool isLaunching = killstreaks.LastLaunchedKillstreak();
    const auto& active = killstreaks.GetActiveKillstreaks();
    calmChecks = isLaunching || !active.empty() ? 0 : calmChecks + 1;
    if (fighter.life && !active.empty()) {
      _game.ServersFight().GetKillstreaks().Finish(fighter, {.ID = active.begin()->first});
    } else if (isLaunching) {  // the unit may not fit here, so launch it somewhere else
      Devices::SimulateMouse(Devices::MousePosition() + Vec2{400, 0});
      Hold("w", kPauseSeconds);
      if (!IsAlive()) return;
      Hold("t", 0.1f);
    }
  }
  if (IsAlive() && calmChecks > 0) CheckPlayer();
  if (!IsAlive()) return;
  backend::Fighter& fighter = *_game.ServersFight().Find(Me().ActorID());
  if (!fighter.life) return;
  fighter.life->vitals = fighter.FullVitals();
  fighter.life->hasHealthChanged = true;
}

// Moves the mouse to the right, and returns by how many degrees the view turns. The result is 30 at any mouse
// sensitivity, and a fifth of that through a scope. Aim assistance may turn the view back at once, so this returns the
// largest angle of several frames.
float Monkey::TurnByMouse() {
  const auto heading = [] { return Me().Camera()->Owner().EulerAngles().y; };
  const float before = heading();
  float furthest = 0;
  Devices::SimulateMouse(Devices::MousePosition() + Vec2{30 / OptionsManager::MouseSens(), 0});
  for (int frame = 0; frame < 6 && IsAlive(); ++frame) {
    _game.Step();
    furthest = std::max(furthest, std::abs(DeltaAngle(before, heading())));
  }
  return furthest;
}

// Returns the server time from which the player's blade may strike again. It changes with each stroke. The blade also
// strikes automatically while an enemy is near.
int Monkey::NextStroke() const {
  const backend::Fighter& fighter = *_game.ServersFight().Find(Me().ActorID());
  if (!fighter.life) return 0;
  const auto& weapons = fighter.life->arsenal.Weapons();
  const auto blade =
      std::ranges::find(weapons, backend::Aim::Blade, [](const auto& held) { return held.stats.kind.aim; });
  return blade != weapons.end() ? blade->nextShot : 0;
}

// Checks that the player can walk and look around, and has a weapon, free hands and the HUD. Between rounds this is not
// required.
void Monkey::CheckPlayer() {
  if (HeadlessGame::Battle().GameMode().CurrentState() != GameModeState::Round) return;
  const IFirstLookBattlePlayer& me = Me();
  if (me.ShotController()->Zoom()) {  // ends the zoom if the button toggles it, because a scope hides the weapon
    Devices::SimulateMouseButton(MouseButton::Right, true);
    _game.Run(0.1f);
    Devices::SimulateMouseButton(MouseButton::Right, false);
    _game.Run(1);
    if (!IsAlive()) return;
  }
  const BattleWeapon* const weapon = me.WeaponController()->CurrentWeapon();
  const bool isSeen = weapon && weapon->WeaponView() && weapon->WeaponView()->VisualState();
  std::string_view work = BusyReason(*me.ShotController());
  const bool hasDisplay = IBattleUI::Current()->HUD()->HUDViewComp().Owner().IsActive();
  const PopupInfoV2* const popup = PopupManagerV2::Instance().TopPopup();
  const Vec3 start = me.WorldPosition();
  const int stroke = NextStroke();
  float furthest = 0;
  for (const char* way : {"w", "d", "s", "a"}) {
    Hold(way, 0.3f);
    if (!IsAlive()) return;
    if (!work.empty()) work = BusyReason(*me.ShotController());
    furthest = std::max(furthest, Distance(me.WorldPosition(), start));
  }
  // Waits for busy hands, because the server's response to a knife attack may be late.
  for (int waits = 0; !work.empty() && waits < 10; ++waits) {
    _game.Run(0.3f);
    if (!IsAlive()) return;
    work = NextStroke() == stroke ? BusyReason(*me.ShotController()) : std::string_view();
  }
  const float turn = TurnByMouse();
  if (!IsAlive() || HeadlessGame::Battle().GameMode().CurrentState() != GameModeState::Round) return;
  ++_checks;
  if (!isSeen) Complain("He has no weapon in his hands");
  if (!work.empty()) Complain(Format("His hands are not free of {0}", work));
  if (!hasDisplay) Complain("He has no display");
  if (popup) Complain(Format("{0} does not close", popup->CurrentType()));
  if (furthest < 0.4f) Complain("He cannot walk");
  if (turn < 2) Complain("He cannot look around");
}
