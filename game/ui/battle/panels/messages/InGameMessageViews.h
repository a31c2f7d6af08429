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

// For whom the table is written.
struct MessageRecipient {
  BattleTeam team = BattleTeam::None;
  bool isAllAgainstAll = false;
};

// A row. Whatever fills it shows it, as the last of its panel. Its time runs also while the table sleeps.
class BaseInGameMessageViewV2 : public engine::Component {
 public:
  bool IsEmpty() const;  // and free for another message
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

// Somebody has joined or left.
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

// A name in the colour of its side.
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

// A kill: who, how, and whom. Or an assist, a smaller line below its kill: who has helped whom.
class InGameFragMessageViewV2 : public BaseInGameMessageViewV2 {
 public:
  using Colors = InGameFragMessageViewNameLabelV2::Colors;
  struct LineSize {
    float height = 0, fontSize = 0;
    static void Describe(engine::ClassBuilder<LineSize>& is);
  };

  void Fill(const FragKill& frag, const MessageRecipient& recipient, const Colors& colors);
  bool Shows(const FragKill& frag) const { return !IsEmpty() && _frag == &frag; }  // this very entry of the kill table

  static void Describe(engine::ClassBuilder<InGameFragMessageViewV2>& is);

 private:
  void SetLineSize(const LineSize& size);
  void SetSprites(const FragKill& frag);

  engine::Ref<InGameFragMessageViewNameLabelV2> _killerLabel, _victimLabel;
  engine::Ref<engine::SceneObject> _helpIcon;
  engine::Ref<engine::SceneObject> _ownFrame;         // around a row that names the player
  engine::Ref<engine::Image> _sprite, _secondSprite;  // the second is the weapon beside a head shot
  LineSize _killSize, _assistSize;
  const void* _frag = nullptr;
};
