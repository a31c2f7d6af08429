#pragma once

#include <array>
#include <cstdint>

#include "game/records/JsonLocalUser.h"
#include "game/records/ProgressionRecords.h"

namespace backend {

struct Account;

// A player's three daily quests, which are done in order. Only the client knows how much of a quest is done. The server
// ensures that it pays each quest only once, and only after a new battle.
struct QuestBook {
  static constexpr int kSlots = 3;

  std::array<int, kSlots> ids{};
  bool hasTraining = false;  // whether the first quest is the training; it stays until the player has done it
  int claimed = 0;           // number of quests whose reward the player has received
  int64_t nextTime = 0;      // when the player can begin the next quest
  int64_t endTime = 0;       // when the quests are replaced by those of the next day
  // Id of the last reported battle before the current quest. The quest can only be claimed after a newer battle.
  int64_t battle = 0;

  JSON_Quests Shown() const;
  static void Describe(engine::ClassBuilder<QuestBook>& is);
};

// Draws the quests of a new day. Returns false if the player already has today's.
bool DrawQuests(Account& account);
// Called by the web server. Both functions refuse a `slot` that is not the index of the current quest.
JSON_CompleteQuestResponse ClaimQuest(Account& draft, int slot);
JSON_ChangeQuestResponse ChangeQuest(Account& draft, int slot);  // the caller counts the advert for it

}  // namespace backend
