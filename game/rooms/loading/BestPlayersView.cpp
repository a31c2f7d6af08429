/*
 * Asks a handler for up to four best players and fills one row for each, hiding the view if there
 * are none.
 */
#include "game/rooms/loading/BestPlayersView.h"

#include "game/core/utils/UtilsText.h"
#include "game/uikit/views/PlayerRowView.h"

ENGINE_DESCRIBE(BestPlayersView) {
  is.Fields<&BestPlayersView::_rows>();
}

void BestPlayersView::Refresh() {
  Players players;
  OnPlayersWanted(players);
  Owner().SetActive(std::ranges::any_of(players, &std::optional<Player>::has_value));
  for (size_t i = 0; i < std::min(players.size(), _rows.size()); ++i) {
    PlayerRowView& row = *_rows[i];
    row.Owner().SetActive(players[i].has_value());
    // A missing player hides only their own row, so the other players stay in the rows of their
    // categories.
    if (!players[i]) continue;
    row.Fill(players[i]->name, players[i]->clanTag, Utils::GetMoneyFormattedStr(players[i]->count));
    row.SetPicture(players[i]->card);
  }
}
