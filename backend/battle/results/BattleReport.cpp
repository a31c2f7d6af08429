#include "backend/battle/results/BattleReport.h"

#include <random>

#include "backend/accounts/Accounts.h"
#include "backend/battle/kits/Tuning.h"
#include "backend/progression/Progression.h"
#include "backend/realtime/GameLogic.h"
#include "engine/base/Log.h"
#include "engine/text/Hex.h"
#include "engine/wire/Encoding.h"

using namespace engine;
using gamelogic::MainStat;

namespace backend {

ENGINE_DESCRIBE(BattleReport) {
  is.Key<&BattleReport::id>(0);
  is.Key<&BattleReport::user>(1);
  is.Key<&BattleReport::changes>(2);
  is.OptionalKey<&BattleReport::actions>(3);
}

namespace {

// Multiplies each amount by its factor for premium players, and rounds down as the results screen does. Amounts without
// a factor do not change.
void AddPremium(MainStat& gain) {
  constexpr std::pair<int MainStat::*, float RewardData::*> kAmounts[] = {
      {&MainStat::Exp, &RewardData::Exp},   {&MainStat::Trop, &RewardData::Trophie},
      {&MainStat::VCur, &RewardData::VCur}, {&MainStat::RCur, &RewardData::RCur},
      {&MainStat::PCur, &RewardData::PCur}, {&MainStat::SCur, &RewardData::SCur},
      {&MainStat::ACur, &RewardData::ACur}};
  const RewardData& factors = Tuning::Get().rewards.at(RewardType::KoefPremium);
  for (const auto& [amount, factor] : kAmounts) {
    if (factors.*factor > 0) gain.*amount = static_cast<int>(gain.*amount * factors.*factor);
  }
}

std::optional<BattleReport> InterimReportOf(const Account& account) {
  if (account.openBattle.empty()) return std::nullopt;
  const std::string bytes = FromHex(account.openBattle);
  ByteReader reader(bytes);
  return ReadRecord<BattleReport>(WireEncoding::Read(reader).As<Dictionary>());
}

}  // namespace

int64_t BattleReport::NewId() {
  // Not the game's random generator, because a test may seed it, and ids must be unique.
  std::random_device chance;
  return std::uniform_int_distribution<int64_t>()(chance);
}

BattleReport BattleReport::New(int user, gamelogic::UserSaveData changes) {
  return {NewId(), user, std::move(changes)};
}

bool ApplyReport(const BattleReport& report, Accounts& accounts, GameLogic& gameLogic) {
  constexpr size_t kMaxStoredBattles = 32;
  Account* const account = accounts.Find(report.user);
  if (!account || std::ranges::count(account->paidBattles, report.id) > 0) return true;

  gamelogic::UserSaveData changes = report.changes;
  MainStat& gain = changes.MainStat ? *changes.MainStat : changes.MainStat.emplace();
  if (account->HasPremium()) AddPremium(gain);
  UpdateSeasons(*account);
  if (!HasAnySeasonPass(*account)) gain.SCur = 0;
  CountDay(*account, changes);
  // The battle's id is stored together with its rewards: either both are stored, or neither. So nothing is paid twice.
  if (account->paidBattles.size() >= kMaxStoredBattles) account->paidBattles.erase(account->paidBattles.begin());
  account->paidBattles.push_back(report.id);
  if (const auto kept = InterimReportOf(*account); kept && kept->id == report.id) account->openBattle.clear();
  account->reward = gain;
  account->reward->Trop = 0;  // adverts do not multiply trophies
  CountActions(*account, report.actions, changes);
  const bool isSaved = gameLogic.Save(*account, changes);
  if (isSaved) Log::Info("[BattleReport] {0} has paid user {1}", report.id, report.user);
  return isSaved;
}

void SaveInterimReport(const BattleReport& soFar, Accounts& accounts, GameLogic& gameLogic) {
  Account* const account = accounts.Find(soFar.user);
  if (!account || std::ranges::count(account->paidBattles, soFar.id) > 0) return;
  // The player is already in another battle. The previous one has ended without a final report, so use the interim one.
  if (const auto earlier = InterimReportOf(*account); earlier && earlier->id != soFar.id)
    ApplyReport(*earlier, accounts, gameLogic);
  ByteWriter writer;
  WireEncoding::Write(WriteRecord(soFar), writer);
  account->openBattle = ToHex(writer.Bytes());
  try {
    accounts.Store(*account);
  } catch (const StorageError& error) {
    Log::Warning("[BattleReport] {0}", error.what());  // not fatal, because the next interim report will follow
  }
}

void ApplyInterimReports(Accounts& accounts, GameLogic& gameLogic) {
  for (const Account* account : accounts.InBattle()) {
    Log::Guard("BattleReport", [&] { ApplyReport(InterimReportOf(*account).value(), accounts, gameLogic); });
  }
}

}  // namespace backend
