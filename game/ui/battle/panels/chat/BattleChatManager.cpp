#include "game/ui/battle/panels/chat/BattleChatManager.h"

#include "engine/base/Parse.h"
#include "engine/text/Unicode.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/widgets/IHUDManager.h"

using namespace engine;

namespace {

std::string RemoveBracketedText(std::string_view text) {
  static const Regex marks(R"(\[(.*?)\])");
  return marks.Replace(text, "");
}

}  // namespace

BattleChatManager::BattleChatManager(const IBattlePlayersList& players, const IBattlePlayer& localPlayer)
    : _battlePlayersCtrl(&players), _localPlayer(&localPlayer) {
  _history.reserve(MAX_HISTORY_SIZE);
  if (!BattleServerConnectionController::HasInstance()) return;
  BattleServerConnectionController::Instance().OnChatMessageEvent.Add(this, &BattleChatManager::OnChatMessage);
}

BattleChatManager* BattleChatManager::Current() {
  const IBattleUI* const ui = IBattleUI::Current();
  return ui && ui->HUD() ? ui->HUD()->ChatManager() : nullptr;
}

bool BattleChatManager::HasTeam() const {
  return _localPlayer->Team() != BattleTeam::None;
}

bool BattleChatManager::SendChatMessage(std::string_view msgText) {
  const std::string text = PlayerText::Line(Trim(RemoveBracketedText(msgText)), kMaxSentLength);
  if (text.empty() || !BattleServerConnectionController::HasInstance()) return false;
  const BattleTeam team = SelectedBattleMsgTargetMode == MsgTargetMode::Team ? _localPlayer->Team() : BattleTeam{0};
  return BattleServerConnectionController::Instance().SendChatMessage(text, static_cast<uint8_t>(team));
}

void BattleChatManager::OnChatMessage(uint8_t senderActorID, const std::string& text, uint8_t targetTeam,
                                      uint8_t targetActorID) {
  BattleChatMessage message{.SenderActorID = senderActorID,
                            .TargetTeam = static_cast<BattleTeam>(targetTeam),
                            .TargetActorID = targetActorID,
                            .LocalPlayerTeam = _localPlayer->Team(),
                            .LocalPlayerActorID = _localPlayer->ActorID()};
  if (DontDisturbed && !message.IsOwn()) return;
  if (targetTeam != 0 && message.TargetTeam != message.LocalPlayerTeam) return;
  if (targetActorID != 0 && message.TargetActorID != message.LocalPlayerActorID) return;

  const IBattlePlayer* const sender = _battlePlayersCtrl->GetPlayer(senderActorID);
  message.SenderNickName = sender ? sender->UserName() : "Error!";
  if (sender) message.SenderTeam = sender->Team();
  message.Text = PlayerText::Line(RemoveBracketedText(text), kMaxReceivedLength);
  if (_history.size() >= MAX_HISTORY_SIZE) _history.erase(_history.begin());
  _history.push_back(message);
  OnChatMessageReceivedEvent(message);
}
