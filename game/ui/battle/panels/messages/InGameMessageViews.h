#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/BattleTeam.h"

class BaseBattleChatMessageV2;
struct BattleChatMessage;
struct FragKill;
struct ScorePlayer;
namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// The local player's team, which decides whether messages show other players as teammates or enemies.
struct MessageRecipient {
  BattleTeam team = BattleTeam::None;
  bool isAllAgainstAll = false;
};

// Base of the rows. Filling a row shows it as the last one of its panel, for `_duration`. The time also passes while
// the panel is inactive.
class BaseInGameMessageViewV2 : public engine::Component {
 public:
  bool IsEmpty() const;  // can be used for a new message
  void Hide() { Owner().SetActive(false); }

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<BaseInGameMessageViewV2>& is);

 protected:
  void Show();

 private:
  float _duration = 3;  // seconds
  engine::Ref<engine::CanvasGroup> _fade;
  float _shownAt = 0;
};

// Says that a player has joined or left.
class InGameSystemMessageViewV2 : public BaseInGameMessageViewV2 {
 public:
  void FillAsJoinMessage(const ScorePlayer& player, const MessageRecipient& recipient) {
    Fill("Battlescreens/uJoin", player, recipient);
  }
  void FillAsLeaveMessage(const ScorePlayer& player, const MessageRecipient& recipient) {
    Fill("Battlescreens/uLeave", player, recipient);
  }
  static void Describe(engine::ClassBuilder<InGameSystemMessageViewV2>& is);

 private:
  void Fill(std::string_view terms, const ScorePlayer& player, const MessageRecipient& recipient);

  engine::Ref<engine::Text> _message;
  engine::Color _teammateColor = engine::Color::FromBytes(0x4C, 0xC3, 0xFF);
  engine::Color _enemyColor = engine::Color::FromBytes(0xFF, 0x6A, 0x59);
};

class InGameChatMessageViewV2 : public BaseInGameMessageViewV2 {
 public:
  void FillAsChatMessage(const BattleChatMessage& message);
  static void Describe(engine::ClassBuilder<InGameChatMessageViewV2>& is);

 private:
  engine::Ref<BaseBattleChatMessageV2> _baseChatMsg;
};

// A name in the colour of the player's team.
class InGameFragMessageViewNameLabelV2 : public engine::Component {
 public:
  struct Colors {
    engine::Color Red, Blue, Self, DM;
  };
  void Fill(const std::string& name, bool isLocalPlayer, BattleTeam team, const MessageRecipient& recipient,
            const Colors& colors);
  void SetFontSize(float size);
  static void Describe(engine::ClassBuilder<InGameFragMessageViewNameLabelV2>& is);

 private:
  engine::Ref<engine::Text> _label;
};

// Shows a kill, with the killer, the cause and the victim. Can also show an assist, as a smaller line below the kill
// with the helper and the killer.
class InGameFragMessageViewV2 : public BaseInGameMessageViewV2 {
 public:
  using Colors = InGameFragMessageViewNameLabelV2::Colors;
  struct LineSize {
    float height = 0, fontSize = 0;
    static void Describe(engine::ClassBuilder<LineSize>& is);
  };

  void Fill(const FragKill& frag, const MessageRecipient& recipient, const Colors& colors);
  // Compares the address of the entry, not its contents.
  bool Shows(const FragKill& frag) const { return !IsEmpty() && _frag == &frag; }

  static void Describe(engine::ClassBuilder<InGameFragMessageViewV2>& is);

 private:
  void SetLineSize(const LineSize& size);
  void SetSprites(const FragKill& frag);

  engine::Ref<InGameFragMessageViewNameLabelV2> _killerLabel, _victimLabel;
  engine::Ref<engine::SceneObject> _helpIcon;
  engine::Ref<engine::SceneObject> _ownFrame;         // frame around a row that names the local player
  engine::Ref<engine::Image> _sprite, _secondSprite;  // after a headshot, the second one shows the weapon
  LineSize _killSize, _assistSize;
  const void* _frag = nullptr;
};
