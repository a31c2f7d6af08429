// Gallery pages for the menu's quests and events.

#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/data/DataManager.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/records/CRCType.h"
#include "game/records/JsonLocalUser.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/quests/DailyQuestPanel.h"
#include "game/ui/menu/quests/GameEventsWindow.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// Shows the first quests of the day as claimed, and the next one with some progress.
void ShowQuests(int paid, int value, int delaySec = -10, WindowType window = WindowType::GameEventsWindow) {
  const auto give = [=](WindowBaseV2&) {
    const auto now = static_cast<uint32_t>(UnixTime::CurrentPHPTime());
    const uint32_t end = now + 11 * 3600;
    Preferences::SetString("TimeWhenAllQuestsWillBeUpdated_7", ToText(end));
    constexpr int kQuests[] = {1, 5, 11};
    const auto state = [paid](int index) { return index < paid ? 1 : 0; };
    if (paid < 3) Preferences::SetInt(Format("QuestValue__{0}_{1}", 7, kQuests[paid]), value);
    DailyQuestsManager::Instance().InitTodayQuests({.c1 = kQuests[0],
                                                    .c2 = kQuests[1],
                                                    .c3 = kQuests[2],
                                                    .cs1 = state(0),
                                                    .cs2 = state(1),
                                                    .cs3 = state(2),
                                                    .nT = now + delaySec,
                                                    .eT = end});
  };
  MenuGallery::ShowWindow(window, SamplePlayer::kNewcomer, give);
}

// Sets the player's progress in an event group.
void ShowEvent(int groupId, int points, int step) {
  MenuGallery::ShowWindow(WindowType::GameEventsWindow, SamplePlayer::kVeteran, [=](WindowBaseV2& window) {
    GameEventsManager& events = GameEventsManager::Instance();
    // Uses dates around today, because the events in the files may be over.
    auto groups = FromJson<JSON_GAME_EVENTS_GROUP>(DataManager::Instance().GetData(CRCType::GAME_EVENT_GROUP));
    const auto inDays = [](int days) {
      return TimeUtils::CustomDateTimeToString(
          DateTime::FromUnixMilliseconds((UnixTime::CurrentPHPTime() + days * 86'400) * 1000));
    };
    for (JSON_GameEventGroupItem& group : groups.d) {
      group.sD = inDays(-2);
      group.eD = inDays(group.i + 1);
    }
    events.InitEventGroupsList(groups);
    UserGameEventGroup user{
        .GroupID = groupId, .Step = step, .Value = points, .ActivatedTime = UnixTime::CurrentPHPTime()};
    const std::vector<int>& tasks = events.GetGameEventGroup(groupId)->EventIDs;
    for (size_t i = 0; i < tasks.size(); ++i) user.EventValues[tasks[i]] = i % 2 == 0 ? 1'000 : 2;
    events.TakeUserGroups({user});
    static_cast<GameEventsWindow&>(window).ShowGroupId(groupId);
  });
}

// Shows the lobby with a completed quest, and a circular event with some progress.
void ShowLobbyRound(int count, int step) {
  MenuGallery::ShowWindow(WindowType::Lobby, SamplePlayer::kNewcomer, [=](WindowBaseV2&) {
    GameEventsCircularManager::Instance().TakeUserGroups({{.GroupID = 1,
                                                           .Step = step,
                                                           .Value = count,
                                                           .EventValues = {{1, count}},
                                                           .EndTime = UnixTime::CurrentPHPTime() + 5 * 3600}});
  });
}

const Gallery::Pages questPages = {
    {"QuestsLobbyBegun", [] { ShowQuests(1, 3, -10, WindowType::Lobby); }},
    {"QuestsLobbyDone", [] { ShowQuests(2, 2, -10, WindowType::Lobby); }},
    {"QuestsLobbyPaid", [] { ShowQuests(3, 0, -10, WindowType::Lobby); }},
    {"QuestsLobbyRound", [] { ShowLobbyRound(9, 1); }},
    {"QuestsLobbyRoundReady", [] { ShowLobbyRound(15, 1); }},
    {"QuestsLobbyRoundTaken", [] { ShowLobbyRound(0, 2); }},
    {"QuestsEvent", [] { ShowEvent(1, 55, 2); }},
    {"QuestsEventOfChests", [] { ShowEvent(5, 40, 1); }},
    {"QuestsBegun", [] { ShowQuests(0, 3); }},
    {"QuestsDone", [] { ShowQuests(1, 14); }},
    {"QuestsWaiting", [] { ShowQuests(2, 0, 5); }},
    {"QuestsPaid", [] { ShowQuests(3, 0); }},
    {"QuestsChange", [] { PopupManagerV2::Instance().Show<ChangeQuestPopupV2>(); }},
};

}  // namespace
