#pragma once

#include <array>
#include <cstdint>

#include "game/records/JsonLocalUser.h"
#include "game/records/ProgressionRecords.h"

namespace backend {

struct Account;

// A player's three quests of the day, which are done in their order. How far he has come only his client knows: the
// server sees to it that each is paid once, and not without a battle.
struct QuestBook {
  static constexpr int kSlots = 3;

  std::array<int, kSlots> ids{};
  bool hasTraining = false;  // he has not done it yet: it stays his first quest, however many days that takes
  int claimed = 0;           // the first so many have been paid
  int64_t nextTime = 0;      // when the next one begins to count
  int64_t endTime = 0;       // when there are new ones
  int64_t battle = 0;        // the last battle that he had reported when the current quest began

  JSON_Quests Shown() const;
  static void Describe(engine::ClassBuilder<QuestBook>& is);
};

// Hands out the quests of a new day. False when he has today's.
bool DrawQuests(Account& account);
// What the web server changes. The slot is that of the current quest, from 0.
JSON_CompleteQuestResponse ClaimQuest(Account& draft, int slot);
JSON_ChangeQuestResponse ChangeQuest(Account& draft, int slot);  // the caller has counted the advert

}  // namespace backend
