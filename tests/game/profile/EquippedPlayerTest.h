#pragma once

#include <gmock/gmock.h>

#include "backend/progression/Progression.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/startup/ConnectionManager.h"
#include "tests/game/backend/LocalBackendTest.h"

// A player who owns more than a beginner. Tests can change the account before they start the game.
class EquippedPlayerTest : public LocalBackendTest {
 protected:
  // Ids of the catalogue.
  enum : int { kBadger = 110, kBadger2 = 111, kHeron = 120, kBison = 130, kWasp = 140, kSparrow = 310, kFang = 410 };
  enum : int { kDot = 10, kHolo = 11, kBrake = 20, kBandana = 201, kBandana2 = 202, kGloves = 301 };
  enum : int { kFrag = 2, kFlash = 3, kFire = 5, kMedkit = 1, kStim = 3, kRadar = 110, kRadar2 = 111, kRockets = 120 };
  static constexpr int kSeason = 2;

  EquippedPlayerTest() {
    player.info.lvl = 30;
    player.info.vcur = 100'000;
    player.info.rcur = 1000;
    JSON_InventoryData& owned = player.inventory;
    owned.we.push_back({{.id = kHeron}});
    owned.wep = {{kDot}, {kHolo}, {kBrake}};
    owned.wr.push_back({.id = kBandana});
    owned.gr.push_back({kFire, 4});
    owned.bo.push_back({kStim, 2});
    owned.ks.push_back({.id = kRockets});
    owned.cd.push_back({2});
    owned.md = {{11}, {12}};
    player.seasons = {ClaimedDailyBonus()};
    // At the default time of the tests' clock, a season starts. Start later and with the season's pass, because
    // otherwise the lobby would request the pass during the tests.
    engine::Time::AdvanceReal(60);
    backend::GiveSeasonPass(player, kSeason);
    engine::Log::OnLine.Add(this, &EquippedPlayerTest::OnLine);
  }

  void Start() {
    StartGame();
    Settle();
  }
  void Restart() {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
    engine::FrameLoop::Run(0.1f);
    ASSERT_TRUE(engine::FrameLoop::RunUntil(&ConnectionManager::IsOnline));
    Settle();
  }
  // Waits until all requests are complete. Returns the changes that were requested from the web server meanwhile,
  // without the session.
  std::vector<std::string> Settle() {
    engine::FrameLoop::RunUntil([] { return Ajax::Complete(); });
    engine::FrameLoop::Run(1);
    return std::exchange(_asked, {});
  }

  static int Now() { return static_cast<int>(engine::Time::UtcMilliseconds() / 1000); }
  static UserKit& Kit() { return *LocalUser::KitsCtrl().SelectedKit(); }
  static Weapon* WeaponOf(int id) { return FindItem(ShopManager::Instance().Weapons, id); }
  static Wear* WearOf(int id) { return FindItem(ShopManager::Instance().Wears, id); }
  static WeaponPart* PartOf(int id) { return FindItem(ShopManager::Instance().WeaponParts, id); }
  static Grenade* GrenadeOf(int id) { return FindItem(ShopManager::Instance().Grenades, id); }
  static KillStreak* KillStreakOf(int id) { return FindItem(ShopManager::Instance().KillStreaks, id); }

  backend::Account& player = SignIn();

 private:
  void OnLine(const engine::LogLine& line) {
    const std::string_view text = line.text;
    const size_t path = std::min(text.find("/ukit/"), text.find("/pr/"));
    if (!text.starts_with("[AjaxRequest] url:") || path == text.npos) return;
    const size_t session = text.find("&ccid", path), rest = text.find('&', text.find("&cckey", path) + 1);
    _asked.push_back(std::string(text.substr(path + 1, session - path - 1)) +
                     std::string(text.substr(rest, text.find(' ', rest) - rest)));
  }

  std::vector<std::string> _asked;
};
