#include "game/ui/battle/RoomPanel.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/battle/BattleServerConnectionController.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/kit/views/PlayerRowView.h"

using namespace engine;

ENGINE_DESCRIBE(RoomPanel) {
  is.Fields<&RoomPanel::_mode, &RoomPanel::_map, &RoomPanel::_notice, &RoomPanel::_count, &RoomPanel::_teams,
            &RoomPanel::_swat, &RoomPanel::_terror, &RoomPanel::_all>();
  is.Methods<&RoomPanel::OnLeaveBtnClicked>();
}

void RoomPanel::OnStart() {
  _battle = ConnectionManager::BattleServerConnectionController().Battle();
  if (!_battle) return Owner().SetActive(false);
  const RoomSettingsResponse& room = *_battle->RoomSettings;
  _mode->SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(room.GameMode));
  _map->SetTerm(room.Map->NameLocTerm());
  _notice->SetTerm(room.IsSpectator ? "Rooms/txtWatching" : "Rooms/txtNoFights");
  const bool hasTeams = GameModeTypeUtils::IsTeamMode(room.GameMode);
  _teams->SetActive(hasTeams);
  _all->Owner().SetActive(!hasTeams);
  _battle->OnParticipantsChangedEvent.Add(this, &RoomPanel::ShowParticipants);
  ShowParticipants();
}

void RoomPanel::OnFrame() {
  if (!_battle || _battle->WorldState != WorldStateType::Finish) return;
  _battle = nullptr;
  ConnectionManager::BattleServerConnectionController().LeaveRoomByTimeout();
}

void RoomPanel::ShowParticipants() {
  _count->SetParameter("COUNT", ToText(_battle->Participants().size()));
  _count->SetParameter("MAX", ToText(_battle->RoomSettings->MaxPlayers));
  FillTeam(_swat, BattleTeam::Swat);
  FillTeam(_terror, BattleTeam::Terror);
  FillTeam(_all, BattleTeam::None);
}

void RoomPanel::FillTeam(const ListOf<PlayerRowView>& list, BattleTeam team) const {
  std::vector<uint8_t> actors;
  for (const auto& [actor, participant] : _battle->Participants()) {
    if (participant.Team == team) actors.push_back(actor);
  }
  FillList(list, static_cast<int>(actors.size()), [&](int index, PlayerRowView& row) {
    const BattleManager::Participant& participant = _battle->Participants().at(actors[index]);
    row.Fill(participant.Name, participant.ClanTag,
             participant.IsBot ? Localisation::Translate("Rooms/txtBot") : ToText(participant.Level));
    row.SetHighlighted(actors[index] == _battle->LocalActorID);
  });
}

void RoomPanel::OnLeaveBtnClicked() {
  if (std::exchange(_battle, nullptr)) ConnectionManager::BattleServerConnectionController().LeaveRoomByUser();
}
