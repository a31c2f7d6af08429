#include <algorithm>
#include <vector>

#include "backend/accounts/Account.h"
#include "backend/progression/QuestBook.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "engine/base/Time.h"
#include "game/core/diagnostics/ErrorInfo.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

ENGINE_DESCRIBE(QuestBook) {
  is.Fields<&QuestBook::ids, &QuestBook::hasTraining, &QuestBook::claimed, &QuestBook::nextTime, &QuestBook::endTime,
            &QuestBook::battle>();
}

namespace {

// The quests for each slot are marked with one of these chest types.
constexpr ChestType kPools[QuestBook::kSlots] = {ChestType::CONTRACT_1, ChestType::CONTRACT_2, ChestType::CONTRACT_3};

int64_t QuestTime() {
  return Time::UtcMilliseconds() / 1000;
}

std::vector<int> PoolOf(ChestType chest) {
  std::vector<int> ids;
  for (const Json& quest : ItemRecords(CRCType::CONTRACT)) {
    if (quest["rV"].Int() == static_cast<int>(chest)) ids.push_back(quest["i"].Int());
  }
  return ids;
}

int64_t LastBattle(const Account& account) {
  return account.paidBattles.empty() ? 0 : account.paidBattles.back();
}

bool IsCurrent(const QuestBook& quests, int slot) {
  return slot == quests.claimed && slot < QuestBook::kSlots && quests.ids[slot] != 0;
}

}  // namespace

JSON_Quests QuestBook::Shown() const {
  const auto state = [this](int slot) { return slot < claimed ? 1 : 0; };
  return {.c1 = ids[0],
          .c2 = ids[1],
          .c3 = ids[2],
          .cs1 = state(0),
          .cs2 = state(1),
          .cs3 = state(2),
          .nT = static_cast<uint32_t>(nextTime),
          .eT = static_cast<uint32_t>(endTime)};
}

bool DrawQuests(Account& account) {
  constexpr int64_t kSecondsPerDay = 24 * 3600;
  const int today = Today();
  QuestBook quests{.hasTraining = account.quests.hasTraining,
                   .endTime = (today + 1) * kSecondsPerDay,
                   .battle = LastBattle(account)};
  if (account.quests.endTime == quests.endTime) return false;
  // While the player has the training quest, it is in the first slot. The other two slots get easy quests, which he can
  // complete in a single battle.
  const ChestType newcomers[] = {ChestType::TUTORIAL, kPools[0], kPools[1]};
  for (int slot = 0; slot < QuestBook::kSlots; ++slot) {
    const std::vector<int> pool = PoolOf(quests.hasTraining ? newcomers[slot] : kPools[slot]);
    if (!pool.empty()) quests.ids[slot] = pool[(today + account.Id()) % pool.size()];
  }
  account.quests = quests;
  return true;
}

JSON_CompleteQuestResponse ClaimQuest(Account& draft, int slot) {
  constexpr int kPauseSeconds = 5;  // pause before the player can begin the next quest
  QuestBook& quests = draft.quests;
  const bool isTraining = slot == 0 && quests.hasTraining;
  // A battle counts at once. It is paid only when it ends, or when a disconnected player's time to return is over.
  const bool hasFought = isTraining || LastBattle(draft) != quests.battle || !draft.openBattle.empty();
  JSON_CompleteQuestResponse reply;
  reply.code = static_cast<int>(Code::SYSTEM_ERROR);
  if (!IsCurrent(quests, slot) || QuestTime() <= quests.nextTime || !hasFought) return reply;
  const auto quest = FindItem<JSON_QuestBase>(CRCType::CONTRACT, quests.ids[slot]);
  const auto reward = quest ? Reward::Read(RewardSource::Quest, quest->rT, quest->rV, 1) : std::nullopt;
  if (!reward) return reply;
  draft.Give(*reward);
  ++quests.claimed;
  if (isTraining) quests.hasTraining = false;
  quests.nextTime = QuestTime() + kPauseSeconds;
  quests.battle = LastBattle(draft);
  reply.result = true;
  reply.code = 0;
  reply.nT = static_cast<uint32_t>(quests.nextTime);
  reply.rT = quest->rT;
  reply.rV = quest->rV;
  return reply;
}

JSON_ChangeQuestResponse ChangeQuest(Account& draft, int slot) {
  QuestBook& quests = draft.quests;
  JSON_ChangeQuestResponse reply;
  reply.code = static_cast<int>(Code::SYSTEM_ERROR);
  if (!IsCurrent(quests, slot)) return reply;
  const auto quest = FindItem<JSON_QuestBase>(CRCType::CONTRACT, quests.ids[slot]);
  const std::vector<int> pool = quest ? PoolOf(ChestType{quest->rV}) : std::vector<int>();
  const auto now = std::ranges::find(pool, quests.ids[slot]);
  // Refuse if there is no other quest to choose, for example if the current one is the training.
  if (now == pool.end() || pool.size() < 2) return reply;
  quests.ids[slot] = pool[(now - pool.begin() + 1) % pool.size()];
  quests.battle = LastBattle(draft);
  reply.result = true;
  reply.code = 0;
  reply.id = quests.ids[slot];
  return reply;
}

}  // namespace backend
