/*
 * Keeps a fighter's killstreaks, their slots and the points that pay for them. The cache owns the
 * objects; the kit, the active map, the launching list and the last launched killstreak only refer
 * to them. Launch takes the cost and records the killstreak as launching, Activate moves it to the
 * active map, and Finish takes it out again. Spawns hand out the device models, and deaths reset
 * what depends on the owner and return the models to the pool.
 */
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/killstreaks/BattleKillstreaksFactory.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/core/types/KillstreakUsage.h"
#include "game/net/battle/config/RewardData.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

BattleKillstreaksController::BattleKillstreaksController(IBattlePlayer& owner, IBattle& battle)
    : _owner(&owner), _battle(&battle) {}

BattleKillstreaksController::~BattleKillstreaksController() = default;

// --- Available killstreaks

void BattleKillstreaksController::InitUserKillstreaksData(const KitKillstreaks* kssData) {
  // A gift (a killstreak for a single use) is not part of the kit, and stays until it is launched.
  std::erase_if(_curKitKillstreaks, [](const auto& carried) { return carried.first != TEMP_KILLSTREAK_SLOT_INDEX; });
  // With null, only the removal above takes effect. The removed killstreaks remain in the cache,
  // so a later kit finds them again with their state and cooldown.
  if (!kssData) return;
  for (const auto& [slot, record] : *kssData) {
    BattleKillstreakBase* killstreak = FindInCache(record.ID);
    if (!killstreak) killstreak = Make(record);
    if (!killstreak) continue;
    // A reused object was built from an earlier record, and the cost is the only value refreshed
    // from the new one.
    killstreak->Cost = record.Cost;
    _curKitKillstreaks[slot] = killstreak;
  }
}

void BattleKillstreaksController::SetTempKillstreak(const battle::KillstreakDC& tempKillstreakData) {
  std::erase_if(_cache, [this](const auto& used) {
    // Pointers are compared, not just ids, because a kit killstreak with the same id may be the
    // active one. A gift that is itself still active must stay in the cache, which owns it.
    const bool isOver = used->IsTempKillstreak && FindActive(used->ID) != used.get();
    if (!isOver) return false;
    // Resetting and giving back the model must happen before the object is destroyed, so that an
    // unfinished launch is cancelled and its model returns to the pool.
    used->ResetForReusing();
    TakeView(*used);
    return true;
  });
  // Emptied before the new gift is made, so the slot does not keep the old gift if the creation
  // fails.
  _curKitKillstreaks.erase(TEMP_KILLSTREAK_SLOT_INDEX);
  BattleKillstreakBase* const killstreak = Make(tempKillstreakData);
  Log::Info("[BattleKillstreakController.SetTempKillstreak] UserID={0}, ActorID={1}, tempKS={2}", _owner->UserID(),
            _owner->ActorID(), killstreak);
  if (!killstreak) return;
  _curKitKillstreaks[TEMP_KILLSTREAK_SLOT_INDEX] = killstreak;
  // A dead owner gets the model at the next spawn, through InitKillstreakViews.
  if (!_owner->IsDead()) GiveView(*killstreak);
}

BattleKillstreakBase* BattleKillstreaksController::Make(const battle::KillstreakDC& ksData) {
  std::unique_ptr<BattleKillstreakBase> made = BattleKillstreaksFactory::CreateKillStreak(ksData, *_owner, *_battle);
  if (!made) return nullptr;
  const auto cooldown = _savedCooldownEnds.find(made->ID);
  // A gift ignores the saved cooldown, which belongs to the kit killstreak with the same id.
  if (cooldown != _savedCooldownEnds.end() && !made->IsTempKillstreak) made->SetCooldownEnd(cooldown->second);
  // The cache holds pointers, so the returned address stays valid when the vector grows.
  return _cache.emplace_back(std::move(made)).get();
}

void BattleKillstreaksController::SetCooldowns(std::map<int, int> endsMSec) {
  // The whole map is kept, not just applied, because killstreaks that do not exist yet take their
  // cooldown from it in Make.
  _savedCooldownEnds = std::move(endsMSec);
  for (const auto& [id, end] : _savedCooldownEnds) {
    if (BattleKillstreakBase* const killstreak = FindInCache(id)) killstreak->SetCooldownEnd(end);
  }
}

// Gifts are skipped, so a kit killstreak with the same id never shares an object, and thus a state
// or cooldown, with a gift.
BattleKillstreakBase* BattleKillstreaksController::FindInCache(int ksID) const {
  const auto found = std::ranges::find_if(
      _cache, [ksID](const auto& killstreak) { return killstreak->ID == ksID && !killstreak->IsTempKillstreak; });
  return found != _cache.end() ? found->get() : nullptr;
}

BattleKillstreakBase* BattleKillstreaksController::GetKillstreak(uint8_t slot) const {
  const auto found = _curKitKillstreaks.find(slot);
  return found != _curKitKillstreaks.end() ? found->second.Get() : nullptr;
}

// --- Killstreaks in use

BattleKillstreakBase* BattleKillstreaksController::FindActive(int ksID) const {
  const auto found = _activeKillstreaks.find(ksID);
  return found != _activeKillstreaks.end() ? found->second.Get() : nullptr;
}

BattleKillstreakBase* BattleKillstreaksController::FindActive(KillStreakType type) const {
  for (const auto& [id, killstreak] : _activeKillstreaks) {
    if (killstreak->Type == type) return killstreak.Get();
  }
  return nullptr;
}

// The fighter's hands are busy during a launch, and while the weapon of an ended killstreak is put away.
bool BattleKillstreaksController::IsBusyByKillstreak() const {
  using enum KillstreakState;
  if (!_lastLaunchedKillstreak) return false;
  const KillstreakState state = _lastLaunchedKillstreak->CurrentState();
  // Activated is not in the list: the hands are free again while the killstreak works. Finishing
  // counts only for a weapon, which is still being put away.
  return state == Launching || state == Launched || state == Activating ||
         (state == Finishing && _lastLaunchedKillstreak->IsWeapon());
}

bool BattleKillstreaksController::IsSpyKillstreakActive() const {
  const BattleKillstreakBase* const spy = FindActive(KillStreakType::Spy);
  // Being in the active map is not enough: the owner's death resets the killstreak to None but
  // leaves its entry there until the server finishes it.
  return spy && spy->CurrentState() != KillstreakState::None;
}

// Adds the launching and the active killstreaks with this name: one in Launched and one in
// Activated give 2. Activate removes a killstreak from the first list as it enters the second.
int BattleKillstreaksController::CountOf(int systemNameHash) const {
  const auto hasName = [=](const BattleKillstreakBase* killstreak) {
    return killstreak && killstreak->SystemNameHash == systemNameHash;
  };
  // Ignore launches that have failed.
  const auto isLaunching = [&](const Ref<BattleKillstreakBase>& launched) {
    return hasName(launched.Get()) && launched->CurrentState() != KillstreakState::None;
  };
  return static_cast<int>(
      std::ranges::count_if(_killstreaksInLaunching, isLaunching) +
      std::ranges::count_if(_activeKillstreaks, hasName, [](const auto& active) { return active.second.Get(); }));
}

// --- Points

void BattleKillstreaksController::SetKillstreakScores(int16_t scores) {
  // The new value is stored before the event fires, so listeners that read KillstreakScores
  // already get it. The event also fires when the number has not changed.
  const int16_t old = std::exchange(_killstreakScores, scores);
  OnKillstreakScoreHasBeenChangedEvent(scores, old);
}

void BattleKillstreaksController::IncreaseKillstreakScore(int16_t scoresToAdd) {
  SetKillstreakScores(static_cast<int16_t>(_killstreakScores + scoresToAdd));
}

void BattleKillstreaksController::AddRewardKillstreakScore(const RewardData& r) {
  IncreaseKillstreakScore(static_cast<int16_t>(r.Killstreak));
}

// --- Life cycle of a killstreak

bool BattleKillstreaksController::IsBlockedByActive(KillStreakType wanted) const {
  return std::ranges::any_of(_activeKillstreaks,
                             [wanted](const auto& active) { return !CanUseTogether(active.second->Type, wanted); });
}

// Every condition must hold: a filled slot, a living owner, no conflicting active killstreak,
// enough points, free hands, and the killstreak's own check of its state, cooldown and place.
// Points equal to the cost are enough.
bool BattleKillstreaksController::CanLaunch(uint8_t slot) const {
  const BattleKillstreakBase* const wanted = GetKillstreak(slot);
  if (!wanted || _owner->IsDead()) return false;
  return !IsBlockedByActive(wanted->Type) && _killstreakScores >= wanted->Cost && !IsBusyByKillstreak() &&
         wanted->CanLaunch();
}

BattleKillstreakBase* BattleKillstreaksController::Launch(uint8_t slot) {
  BattleKillstreakBase* const killstreak = GetKillstreak(slot);
  if (!killstreak) {
    Log::Error("[BattleKillstreaksController.Launch] Have no killstreak in slot! OwnerUserID={0}, ksSlotIndex={1}!",
               _owner->UserID(), slot);
    return nullptr;
  }
  // A negative amount subtracts: 500 points and a cost of 300 leave 200. This comes before the
  // check for death, so the points are spent even if the owner has died.
  IncreaseKillstreakScore(static_cast<int16_t>(-killstreak->Cost));
  // The owner died before the server's confirmation arrived. The killstreak is used up, and must not block the hands
  // after the next spawn.
  if (_owner->IsDead()) {
    if (slot == TEMP_KILLSTREAK_SLOT_INDEX) _curKitKillstreaks.erase(slot);
    return nullptr;
  }
  // The server allows only one launch at a time, so it has already discarded any earlier one. That launch has failed,
  // or its request was repeated because the server's reply was late.
  AbandonLaunch();
  // Replaces the whole list, which also drops entries of failed launches. AbandonLaunch had to run
  // first, because it finds the earlier launch through _lastLaunchedKillstreak, overwritten next.
  _killstreaksInLaunching = {killstreak};
  _lastLaunchedKillstreak = killstreak;
  return killstreak;
}

BattleKillstreakBase* BattleKillstreaksController::Activate(uint8_t slot, std::optional<int> timeOfFinishingMSec) {
  BattleKillstreakBase* const killstreak = GetKillstreak(slot);
  if (!killstreak) {
    Log::Error("[BattleKillstreaksController.Activate] Have no killstreak in slot! OwnerUserID={0}, ksSlotIndex={1}!",
               _owner->UserID(), slot);
    return nullptr;
  }
  std::erase(_killstreaksInLaunching, killstreak);
  // Registered before Activate runs, so code called from OnActivated already finds the killstreak
  // among the active ones.
  _activeKillstreaks[killstreak->ID] = _lastLaunchedKillstreak = killstreak;
  killstreak->Activate(timeOfFinishingMSec);
  return killstreak;
}

// Puts a killstreak straight into the active state, without a slot, a launch or a cost.
// _lastLaunchedKillstreak is left alone, so this does not make the hands busy.
BattleKillstreakBase* BattleKillstreaksController::SetupActivatedKillstreak(const battle::KillstreakDC& ksData,
                                                                            std::optional<int> finishTime) {
  BattleKillstreakBase* killstreak = FindInCache(ksData.ID);
  if (!killstreak) killstreak = Make(ksData);
  if (!killstreak) return nullptr;
  _activeKillstreaks[killstreak->ID] = killstreak;
  killstreak->Activate(finishTime);
  return killstreak;
}

BattleKillstreakBase* BattleKillstreaksController::Finish(int ksID) {
  BattleKillstreakBase* const killstreak = FindActive(ksID);
  if (!killstreak) {
    Log::Error("[BattleKillstreaksController.Finish] Have no killstreak to finish! OwnerUserID={0}, ksID={1}!",
               _owner->UserID(), ksID);
    return nullptr;
  }
  // All references to the use are dropped before Finish, so OnFinished no longer sees the
  // killstreak as active. The object stays in the cache, which keeps the returned pointer valid.
  _activeKillstreaks.erase(ksID);
  if (killstreak == _lastLaunchedKillstreak) _lastLaunchedKillstreak = nullptr;
  if (killstreak == GetKillstreak(TEMP_KILLSTREAK_SLOT_INDEX)) _curKitKillstreaks.erase(TEMP_KILLSTREAK_SLOT_INDEX);
  killstreak->Finish();
  return killstreak;
}

void BattleKillstreaksController::Update() {
  // A killstreak that has run out only changes its state here; its entry remains until Finish or
  // Clean removes it.
  for (const auto& [id, killstreak] : _activeKillstreaks) killstreak->Update();
}

// --- Spawns and deaths

void BattleKillstreaksController::InitKillstreakViews() {
  // Old models go back first, since GiveView overwrites KillstreakView and the previous model
  // would no longer be reachable for pooling. Looks are restored for the whole cache, because a
  // killstreak outside the current kit may have changed them.
  AddToPool();
  for (const auto& killstreak : _cache) killstreak->RestoreLooks();
  for (const auto& [slot, killstreak] : _curKitKillstreaks) GiveView(*killstreak);
}

void BattleKillstreaksController::GiveView(BattleKillstreakBase& killstreak) {
  if (!killstreak.HasLaunchAnimation()) return;
  BaseItemViewController* const view = LoadView(killstreak);
  killstreak.KillstreakView = view;
  if (view) view->SetAudioSource(_owner->Audio());
}

std::vector<BaseItemViewController*> BattleKillstreaksController::Views() const {
  std::vector<BaseItemViewController*> views;
  // Goes through the cache instead of the kit, so models of killstreaks that have left the kit are
  // included.
  for (const auto& killstreak : _cache) {
    if (killstreak->KillstreakView) views.push_back(killstreak->KillstreakView.Get());
  }
  return views;
}

void BattleKillstreaksController::AddToPool() {
  for (const auto& killstreak : _cache) TakeView(*killstreak);
}

void BattleKillstreaksController::TakeView(BattleKillstreakBase& killstreak) {
  // The field is emptied at once, so a second call finds no model and cannot pool the same one
  // twice.
  BaseItemViewController* const view = std::exchange(killstreak.KillstreakView, nullptr).Get();
  if (!view) return;
  view->Hide();
  PoolView(*view, killstreak.SystemName);
}

// Resets the owner's killstreaks. Active ones that do not depend on their owner continue until the server ends them.
void BattleKillstreaksController::ProcessOwnerDeath() {
  // A gift is for a single use, which is over now.
  const BattleKillstreakBase* const gift = GetKillstreak(TEMP_KILLSTREAK_SLOT_INDEX);
  // Must run before the loop, which sets states to None. A gift still in None has not been used
  // and stays in its slot for the next life.
  if (gift && gift->CurrentState() != KillstreakState::None) _curKitKillstreaks.erase(TEMP_KILLSTREAK_SLOT_INDEX);
  for (const auto& killstreak : _cache) {
    // Only Activated qualifies. A killstreak in Finishing is reset even if it does not depend on
    // its owner.
    const bool staysActive =
        killstreak->CurrentState() == KillstreakState::Activated && !killstreak->InterruptOnOwnerDeath;
    if (!staysActive) killstreak->ResetForReusing();
  }
  _killstreaksInLaunching.clear();
  _lastLaunchedKillstreak = nullptr;
  // Done after the resets, so the hooks that they call can still reach the model.
  AddToPool();
}

void BattleKillstreaksController::AbandonLaunch() {
  using enum KillstreakState;
  if (!_lastLaunchedKillstreak) return;
  const KillstreakState state = _lastLaunchedKillstreak->CurrentState();
  // An activated killstreak is left running. The entry in _killstreaksInLaunching may remain,
  // since CountOf ignores the state None.
  if (state == Launching || state == Launched) _lastLaunchedKillstreak->ResetForReusing();
}

void BattleKillstreaksController::ProcessOwnerHiding() {
  AddToPool();
}

void BattleKillstreaksController::Clean() {
  // Cancels launches and returns the models while the objects still exist. Looks are restored
  // before the cache is cleared for the same reason, and the maps that refer to the objects are
  // emptied before their owner, the cache.
  ProcessOwnerDeath();
  for (const auto& killstreak : _cache) killstreak->RestoreLooks();
  _activeKillstreaks.clear();
  _curKitKillstreaks.clear();
  _cache.clear();
  _savedCooldownEnds.clear();
  ResetKillstreakScores();
}

std::string BattleKillstreaksController::ToString() const {
  std::string types;
  // The map is ordered by slot, so a gift, in slot 255, is listed last.
  for (const auto& [slot, killstreak] : _curKitKillstreaks)
    types += Format("{0}{1}", types.empty() ? "" : ",", killstreak->Type);
  return Format(
      "[BattleKillstreaksController] U_ID={0}, A_ID={1}, KillstreakScores={2}, CurKillstreaks={3}, "
      "LastLaunchedKillstreak={4}, IsInvisibleKillstreakActive={5}",
      _owner->UserID(), _owner->ActorID(), _killstreakScores, types, _lastLaunchedKillstreak.Get(),
      IsSpyKillstreakActive());
}
