// What the menu shows of quests and events, in the gallery.

#include "engine/storage/Preferences.h"
#include "game/core/config/UnixTime.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/records/JsonLocalUser.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/quests/DailyQuestPanel.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// So many are paid, and this is how far the next one has come.
void ShowQuests(int paid, int value, int delaySec = -10) {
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
  MenuGallery::ShowWindow(WindowType::GameEventsWindow, SamplePlayer::kNewcomer, give);
}

const Gallery::Pages questPages = {
    {"QuestsBegun", [] { ShowQuests(0, 3); }},
    {"QuestsDone", [] { ShowQuests(1, 14); }},
    {"QuestsWaiting", [] { ShowQuests(2, 0, 5); }},
    {"QuestsPaid", [] { ShowQuests(3, 0); }},
    {"QuestsChange", [] { PopupManagerV2::Instance().Show<ChangeQuestPopupV2>(); }},
};

}  // namespace
