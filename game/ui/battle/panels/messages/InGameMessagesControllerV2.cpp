/*
 * Turns scoreboard and chat events into short-lived rows: kills in `_fragPanel`, and arrivals,
 * departures and chat in `_panel`. A handler takes a row from FreeRowIn and fills it; for
 * `_panel`, HideOldestLines then enforces the limit. No separate list of messages is kept, because
 * the children of the two panels are the state. Until Init has set `_battle`, Recipient falls back
 * to a fixed team.
 */
#include "game/ui/battle/panels/messages/InGameMessagesControllerV2.h"

#include "engine/ui/Canvas.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"

using namespace engine;

ENGINE_DESCRIBE(InGameMessagesControllerV2) {
  using C = InGameMessagesControllerV2;
  is.Fields<&C::_mainCanvasGroup, &C::_table, &C::_panel, &C::_fragPanel, &C::_redTeamColor, &C::_blueTeamColor,
            &C::_deathMatchColor, &C::_selfKillCollor, &C::_defaultLocalPos, &C::_mostLines>();
}

namespace {

// Returns a free row. If all rows are in use, returns a new copy of one. Null if the panel has no row of this type.
template <class Row>
Row* FreeRowIn(SceneObject& panel) {
  // Kept as the pattern for a copy in case no row is free. The copy starts out as a row in use, so
  // the caller has to fill it.
  Row* inUse = nullptr;
  for (const SceneObject& child : panel.Children()) {
    Row* const row = child.GetComponent<Row>();
    if (row && row->IsEmpty()) return row;
    if (row) inUse = row;
  }
  return inUse ? &SceneObject::Clone(*inUse, &panel) : nullptr;
}

bool IsKillByTheBomb(const FragKill& frag) {
  // The inner type is a bare number that only stands for a BattleUnitType if the killer is a
  // battle unit, so both parts are needed.
  return frag.KillerType == battle::KillerType::BattleUnit &&
         frag.KillerDamageSourceInnerType == static_cast<uint8_t>(BattleUnitType::BombInBombGameMode);
}

}  // namespace

void InGameMessagesControllerV2::Init(IBattle& battle, BattleChatManager* chat) {
  using Self = InGameMessagesControllerV2;
  // Set before the subscriptions, because the handlers read it through Recipient.
  _battle = &battle;
  GameScore& score = battle.GameMode().GameScore();
  score.OnAddFragEvent.Add(this, &Self::OnFrag);
  score.OnDeleteFragEvent.Add(this, &Self::OnDeleteFrag);
  score.OnAddPlayerEvent.Add(this, &Self::OnAddUser);
  score.OnPlayerLeftTheBattleEvent.Add(this, &Self::OnRemoveUser);
  if (chat) chat->OnChatMessageReceivedEvent.Add(this, &Self::OnChatMessage);
}

MessageRecipient InGameMessagesControllerV2::Recipient() const {
  if (!_battle) return {.team = BattleTeam::Swat};
  return {_battle->LocalPlayer()->Team(), GameModeTypeUtils::IsAllAgainstAllMode(_battle->GameMode().Type())};
}

void InGameMessagesControllerV2::ResetView() {
  for (const SceneObject* const panel : {_fragPanel.Get(), _panel.Get()}) {
    for (SceneObject& row : panel->Children()) row.SetActive(false);
  }
}

void InGameMessagesControllerV2::SetVisibility(bool isVisible) {
  _mainCanvasGroup->SetAlpha(isVisible ? 1 : 0);
}

void InGameMessagesControllerV2::SetTableVisibility(bool isVisible) {
  _table->GetComponent<CanvasGroup>()->SetAlpha(isVisible ? 1 : 0);
}

// --- Kills

void InGameMessagesControllerV2::OnFrag(std::span<const FragKill* const> frags) {
  for (const FragKill* const frag : frags) {
    auto* const row = IsKillByTheBomb(*frag) ? nullptr : FreeRowIn<InGameFragMessageViewV2>(*_fragPanel);
    // The colours are matched by position, so their order must stay that of the Colors struct:
    // Red, Blue, Self, DM.
    if (row) row->Fill(*frag, Recipient(), {_redTeamColor, _blueTeamColor, _selfKillCollor, _deathMatchColor});
  }
}

void InGameMessagesControllerV2::OnDeleteFrag(const FragKill& frag) {
  for (const SceneObject& child : _fragPanel->Children()) {
    auto* const row = child.GetComponent<InGameFragMessageViewV2>();
    // Shows compares addresses, so this must be the same FragKill object that OnFrag received. If
    // its row has already expired, nothing matches and nothing happens.
    if (row && row->Shows(frag)) return row->Hide();
  }
}

// --- Messages

void InGameMessagesControllerV2::OnAddUser(const ScorePlayer& player) {
  if (_battle && player.UserID == _battle->LocalPlayer()->UserID()) return;
  if (auto* const row = FreeRowIn<InGameSystemMessageViewV2>(*_panel)) row->FillAsJoinMessage(player, Recipient());
  // Runs after the row is filled, so that the new row is already counted.
  HideOldestLines();
}

void InGameMessagesControllerV2::OnRemoveUser(const ScorePlayer& player) {
  if (auto* const row = FreeRowIn<InGameSystemMessageViewV2>(*_panel)) row->FillAsLeaveMessage(player, Recipient());
  HideOldestLines();
}

void InGameMessagesControllerV2::OnChatMessage(const BattleChatMessage& message) {
  if (auto* const row = FreeRowIn<InGameChatMessageViewV2>(*_panel)) row->FillAsChatMessage(message);
  HideOldestLines();
}

void InGameMessagesControllerV2::HideOldestLines() {
  // The newest row is the last child, so counting backwards keeps the newest ones. With
  // `_mostLines` at 6 and eight active rows, the two nearest the front are hidden. Inactive rows
  // do not count.
  for (int i = _panel->ChildCount() - 1, shown = 0; i >= 0; --i) {
    SceneObject& row = _panel->Child(i);
    if (row.IsActiveSelf() && ++shown > _mostLines) row.SetActive(false);
  }
}
