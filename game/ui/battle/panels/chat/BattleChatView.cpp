#include "game/ui/battle/panels/chat/BattleChatView.h"

#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/ui/battle/panels/chat/BaseBattleChatMessageV2.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"

using namespace engine;

ENGINE_DESCRIBE(ChatTargetToggles) {
  is.Fields<&ChatTargetToggles::_teamToggle, &ChatTargetToggles::_allToggle>();
}
ENGINE_DESCRIBE(BattleChatView) {
  using V = BattleChatView;
  is.Fields<&V::_msgInput, &V::_dontDisterbedToggle, &V::_msgItem, &V::_isNewestOnTop>();
}

void ChatTargetToggles::OnCreate() {
  _teamToggle->OnChanged.Add(this, [this](bool isTeam) {
    using Mode = BattleChatManager::MsgTargetMode;
    BattleChatManager::SelectedBattleMsgTargetMode = isTeam ? Mode::Team : Mode::All;
    OnChanged(isTeam);
  });
}

void ChatTargetToggles::OnEnable() {
  const BattleChatManager* const chat = BattleChatManager::Current();
  const bool hasTeam = !chat || chat->HasTeam();
  const bool isTeam =
      hasTeam && BattleChatManager::SelectedBattleMsgTargetMode == BattleChatManager::MsgTargetMode::Team;
  _teamToggle->Owner().SetActive(hasTeam);
  (isTeam ? _teamToggle : _allToggle)->SetOnQuietly(true);
  (isTeam ? _allToggle : _teamToggle)->SetOnQuietly(false);
}

void BattleChatView::OnCreate() {
  _msgInput->SetCharacterLimit(BattleChatManager::kMaxSentLength);
  _msgInput->OnSubmit.Add(this, [this](const std::string&) { SendLine(); });
  // On a touch screen, also sends the line when the input ends, for example by a touch beside the on-screen keyboard.
  // Does not send it if the player has touched another control or closed the chat.
  _msgInput->OnEndEdit.Add(this, [this](const std::string&) {
    if (!Devices::HasTouchScreen() || Devices::WasKeyPressed("escape")) return;
    if (!Pointer::Focused() && _msgInput->IsActiveAndEnabled()) SendLine();
  });
  _dontDisterbedToggle->OnChanged.Add(+[](bool isOn) { BattleChatManager::DontDisturbed = isOn; });
  if (BattleChatManager* const chat = BattleChatManager::Current()) {
    chat->OnChatMessageReceivedEvent.Add(this, &BattleChatView::OnChatMessage);
  }
}

void BattleChatView::OnEnable() {
  _dontDisterbedToggle->SetOnQuietly(BattleChatManager::DontDisturbed);
  for (const auto& row : _chatMsgItems) row->Owner().SetActive(false);
  _shownCount = 0;
  _newMsgCount = 0;
  if (const BattleChatManager* const chat = BattleChatManager::Current()) {
    for (const BattleChatMessage& message : chat->History()) OnChatMessage(message);
  }
}

void BattleChatView::OnChatMessage(const BattleChatMessage& message) {
  if (!Owner().IsActive()) {
    if (!message.IsOwn()) ++_newMsgCount;
    return;
  }
  const size_t index = _shownCount++ % BattleChatManager::MAX_HISTORY_SIZE;
  if (index == _chatMsgItems.size())
    _chatMsgItems.emplace_back(&SceneObject::Clone(*_msgItem, _msgItem->Owner().Parent()));
  BaseBattleChatMessageV2& row = *_chatMsgItems[index];
  row.Fill(message);
  row.Owner().SetActive(true);
  _isNewestOnTop ? row.Owner().SetAsFirstSibling() : row.Owner().SetAsLastSibling();
}

void BattleChatView::SendLine() {
  const std::string text = _msgInput->GetText();
  _msgInput->SetText({});
  if (!text.empty()) Send(text);
}

void BattleChatView::Send(const std::string& text) {
  BattleChatManager* const chat = BattleChatManager::Current();
  if (!chat) return Log::Error("[HUDChatPanel.OnSubmitMsgBtnClicked] BattleUIManagerV2 or HUD or ChatManager is null!");
  chat->SendChatMessage(text);
}
