#pragma once

#include "engine/base/Callback.h"
#include "engine/ui/List.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

class GameScore;
struct ScorePlayer;
namespace engine {
class Image;
class Text;
}  // namespace engine

// One player in the chat's list. A click calls the handler with his name.
class ChatPlayerItemView : public engine::Component {
 public:
  using NameHandler = engine::Callback<const std::string&>;

  void Fill(const ScorePlayer& player, BattleTeam localPlayerTeam, NameHandler onPlayerClicked);
  void OnPlayerClicked();
  static void Describe(engine::ClassBuilder<ChatPlayerItemView>& is);

 private:
  engine::Ref<engine::Text> _nameLabel;
  engine::Ref<engine::Image> _rankIcon;
  engine::Color _redTeamColor = engine::Color::FromBytes(0xFE, 0xB7, 0xB7);
  engine::Color _blueTeamColor = engine::Color::FromBytes(0xA2, 0xE3, 0xFE);
  NameHandler _onPlayerClicked;
};

// The list of the local player's teammates, or of all other players. It is updated when players join or leave.
class ChatPlayerItemViewController : public engine::Component {
 public:
  void Init(GameScore& gameScore, UserId localUserID, ChatPlayerItemView::NameHandler onPlayerClicked);
  void Fill(bool isTeamPlayers);

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<ChatPlayerItemViewController>& is);

 private:
  engine::ListOf<ChatPlayerItemView> _playerListGrid;
  bool _isTeamPlayers = true, _isStale = false;
  engine::Ref<GameScore> _gameScore;
  UserId _localUserID;
  ChatPlayerItemView::NameHandler _onPlayerClicked;
};
