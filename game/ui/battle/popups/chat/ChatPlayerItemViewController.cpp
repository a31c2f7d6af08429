#include "game/ui/battle/popups/chat/ChatPlayerItemViewController.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

ENGINE_DESCRIBE(ChatPlayerItemView) {
  using V = ChatPlayerItemView;
  is.Fields<&V::_nameLabel, &V::_rankIcon, &V::_redTeamColor, &V::_blueTeamColor>();
  is.Methods<&V::OnPlayerClicked>();
}
ENGINE_DESCRIBE(ChatPlayerItemViewController) {
  is.Fields<&ChatPlayerItemViewController::_playerListGrid>();
}

void ChatPlayerItemView::Fill(const ScorePlayer& player, BattleTeam localPlayerTeam, NameHandler onPlayerClicked) {
  _nameLabel->SetText(PlayerText::Name(player.UserName));
  const bool isTeammate = player.Team == localPlayerTeam && player.Team != BattleTeam::None;
  _nameLabel->SetColor(isTeammate ? _blueTeamColor : _redTeamColor);
  _rankIcon->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(player.Level)));
  _onPlayerClicked = std::move(onPlayerClicked);
}

void ChatPlayerItemView::OnPlayerClicked() {
  _onPlayerClicked(_nameLabel->GetText());
}

void ChatPlayerItemViewController::Init(GameScore& gameScore, UserId localUserID,
                                        ChatPlayerItemView::NameHandler onPlayerClicked) {
  _localUserID = localUserID;
  _onPlayerClicked = std::move(onPlayerClicked);
  if (std::exchange(_gameScore, &gameScore) == &gameScore) return;
  for (auto* const event :
       {&gameScore.OnAddPlayerEvent, &gameScore.OnRemovePlayerEvent, &gameScore.OnPlayerLeftTheBattleEvent}) {
    event->Add(this, [this](const ScorePlayer&) { _isStale = true; });
  }
}

// Updates the list at the end of the frame, because a player who changes teams has no team for a moment.
void ChatPlayerItemViewController::OnLateFrame() {
  if (_isStale) Fill(_isTeamPlayers);
}

void ChatPlayerItemViewController::Fill(bool isTeamPlayers) {
  _isTeamPlayers = isTeamPlayers;
  _isStale = false;
  if (!_gameScore) return;
  const ScorePlayer* const me = _gameScore->GetPlayer(_localUserID);
  const BattleTeam myTeam = me ? me->Team : BattleTeam::Swat;

  std::vector<const ScorePlayer*> listed;
  const auto list = [&](const ScoreTeam* team) {
    if (!team) return;
    for (const auto& player : team->Players()) {
      if (player.get() != me) listed.push_back(player.get());
    }
  };
  list(_gameScore->GetTeam(myTeam));
  if (!isTeamPlayers && _gameScore->Teams().size() > 1)
    list(_gameScore->GetTeam(ScoreTeam::GetOpositeTeamColor(myTeam)));
  FillList(_playerListGrid, static_cast<int>(listed.size()),
           [&](int index, ChatPlayerItemView& row) { row.Fill(*listed[index], myTeam, _onPlayerClicked); });
}
