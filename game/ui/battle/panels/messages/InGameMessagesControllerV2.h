#pragma once

#include <span>

#include "engine/ui/UiRect.h"
#include "game/ui/battle/panels/messages/InGameMessageViews.h"

class BattleChatManager;
class IBattle;

// The kill feed on the right, and on the left the joining and leaving players and the chat. The template has one
// inactive row of each type. Expired rows are reused.
class InGameMessagesControllerV2 : public engine::Component {
 public:
  // Subscribes to the scoreboard and to the chat. `chat` is null for a spectator.
  void Init(IBattle& battle, BattleChatManager* chat);
  void ResetView();

  void OnFrag(std::span<const FragKill* const> frags);
  void OnDeleteFrag(const FragKill& frag);
  void OnAddUser(const ScorePlayer& player);
  void OnRemoveUser(const ScorePlayer& player);
  void OnChatMessage(const BattleChatMessage& message);

  void SetPosition(const engine::Vec3& localPosition) { _table->Owner().SetLocalPosition(localPosition); }
  void ResetPositionToDefault() { SetPosition(_defaultLocalPos); }
  // The time of the rows also passes while they are hidden. The table has all rows but the kill feed.
  void SetVisibility(bool isVisible);
  void SetTableVisibility(bool isVisible);

  static void Describe(engine::ClassBuilder<InGameMessagesControllerV2>& is);

 private:
  MessageRecipient Recipient() const;
  void HideOldestLines();

  engine::Ref<engine::CanvasGroup> _mainCanvasGroup;
  engine::Ref<engine::UiRect> _table;
  engine::Ref<engine::SceneObject> _panel, _fragPanel;
  engine::Color _redTeamColor{1, 0, 0, 1}, _blueTeamColor{0, 0, 1, 1}, _deathMatchColor{0.5f, 0.5f, 0.5f, 1};
  engine::Color _selfKillCollor = engine::Color::FromBytes(255, 235, 4);
  engine::Vec3 _defaultLocalPos;
  int _mostLines = 6;  // maximum number of rows on the left, so that they do not cover the fight
  engine::Ref<IBattle> _battle;
};
