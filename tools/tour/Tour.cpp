#include "tools/tour/Tour.h"

#include <cstdio>

#include "engine/scene/FrameLoop.h"
#include "engine/ui/Widgets.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/types/WindowType.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace tour {

namespace {

// The tour ends after this many steps without a new control.
constexpr int kMaxStepsWithoutNewControl = 400;
// The player leaves a battle after this many steps.
constexpr int kMaxBattleSteps = 100;

void ListUnseen(const TourPlayer& player) {
  const auto isSeen = [&](const std::string& name) {
    return std::ranges::any_of(player.Places(),
                               [&](const std::string& place) { return place.find(name) != place.npos; });
  };
  std::string windows, popups;
  for (const auto& [name, type] : EnumInfoOf(WindowType{}).Entries()) {
    if (static_cast<WindowType>(type) != WindowType::None && !isSeen(name)) windows += " " + name;
  }
  for (const auto& [name, type] : EnumInfoOf(PopupType{}).Entries()) {
    if (PopupManagerV2::HasTemplate(static_cast<PopupType>(type)) && !isSeen(name)) popups += " " + name;
  }
  std::printf("Windows not seen:%s\nPopups not seen:%s\n", windows.c_str(), popups.c_str());
}

}  // namespace

bool ShowEverything(TourPlayer& player, bool tellsSteps) {
  std::map<std::string, std::map<std::string, int>> presses;  // number of presses by place and control
  int steps = 0, sinceNews = 0, dead = 0, inBattle = 0;
  for (; sinceNews < kMaxStepsWithoutNewControl && !FrameLoop::IsQuitting(); ++steps) {
    player.ReadScreen();
    inBattle = CustomSceneManager::IsCurrentSceneIsGame() ? inBattle + 1 : 0;
    if (inBattle == kMaxBattleSteps) {
      CustomSceneManager::ForceBattleLeaveByPlayer();
      player.Settle();
    }
    const std::string place = player.Place();
    const auto controls = player.Controls();
    std::map<std::string, int>& here = presses[place];
    // Takes the control with the fewest presses, and the input fields of a form first. Once every control here has been
    // pressed, the player goes back.
    const auto next = std::ranges::min_element(controls, {}, [&](const auto& control) {
      return std::pair(here[control.first], !dynamic_cast<InputField*>(control.second));
    });
    const bool isNew = next != controls.end() && here[next->first] == 0;
    const bool isHome = place == EnumName(WindowType::Lobby);
    if (inBattle == 0) player.CompareAccounts();
    if (next != controls.end() && !TourPlayer::IsQuitPopupOpen() && (isNew || isHome || dead > 0)) {
      const std::string name = next->first;
      ++here[name];
      sinceNews = isNew ? 0 : sinceNews + !inBattle;
      player.Press(*next->second);
      player.Settle();
      if (tellsSteps) std::printf("%s: %s\n", place.c_str(), name.c_str());
      dead = player.Place() == place ? dead : 0;
      continue;
    }
    player.PressKey("escape");
    player.Settle();
    dead = player.Place() == place ? dead + 1 : 0;
    // Some screens close by themselves after a while.
    if (dead > 0 && controls.empty()) player.Run(5);
    if (dead == 20) player.Complain("There is no way on from here");
    sinceNews += !inBattle;
  }
  player.CompareAccounts(true);
  std::printf("%d steps, %zu places\n", steps, player.Places().size());
  ListUnseen(player);
  return player.Complaints().empty();
}

}  // namespace tour
