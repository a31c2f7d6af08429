/*
 * Turns chat lines into marked-up text, shows the newest of them and decides whether the list
 * follows the conversation. Fill rebuilds the shown rows after any change and either asks for a
 * scroll or leaves the player's position alone. The scroll itself happens in OnLateFrame, which
 * counts down the frames that ScrollToNewest has set. Input takes the opposite way: the field or
 * the button hands the text to OnWritten, whose answer decides whether the field is cleared.
 */
#include "game/ui/menu/social/ChatView.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

ENGINE_DESCRIBE(ChatLineView) {
  is.Fields<&ChatLineView::_label, &ChatLineView::_age>();
}
ENGINE_DESCRIBE(ChatView) {
  using Self = ChatView;
  is.Fields<&Self::_lines, &Self::_scroll, &Self::_msgInput, &Self::_hint, &Self::_sendMsg, &Self::_newest>();
  is.Methods<&Self::OnSendBtnClicked, &Self::ScrollToNewest>();
}

void ChatLineView::Fill(const std::string& markedText, std::optional<int64_t> age) {
  _label->SetText(markedText);
  _age->Owner().SetActive(age.has_value());
  if (age) TimeUtils::SetTimeAgoLocalization(static_cast<double>(*age), *_age);
}

namespace {

// The sender's rank and online status, in small type.
std::string MarkedNotes(const ChatView::Line& line) {
  const Theme& theme = Theme::Current();
  std::string notes;
  const auto add = [&](std::string_view note, const Color& color) {
    notes += Format(" <size=18><color=#{0}>{1}</color></size>", color.ToHex(), note);
  };
  if (!line.title.empty()) add(line.title, theme.textSoft);
  if (line.status == UserOnlineStatus::Online) add(Localisation::Translate("Clans/txtMemberIsOnline"), theme.good);
  if (line.status == UserOnlineStatus::InBattle) add(Localisation::Translate("Clans/txtMemberIsInBattle"), theme.bad);
  return notes;
}

std::string MarkedLine(const ChatView::Line& line) {
  const Theme& theme = Theme::Current();
  // Cached, because each new line fills the whole list again.
  const std::string text = Text::WithoutMarks(BadWordFilter::Check(line.text, true));
  if (line.sender.empty()) return Format("<color=#{0}>{1}</color>", theme.textSoft.ToHex(), text);
  // The player's own name stands out in the accent colour.
  const Color& color = line.senderID == LocalUser::UserID() ? theme.accent : theme.info;
  return Format("<color=#{0}>{1}</color>{2}  {3}", color.ToHex(),
                Text::WithoutMarks(BadWordFilter::Check(line.sender, true)), MarkedNotes(line), text);
}

}  // namespace

void ChatView::Fill(const std::vector<Line>& lines) {
  // Has to be read before the rows are filled, because new rows change the content height that the
  // check uses.
  const bool follows = IsAtNewest();
  // Index of the first line shown: 250 lines start at 150, and 30 lines start at 0.
  const size_t first = lines.size() - std::min(lines.size(), kShownLines);
  FillList(_lines, static_cast<int>(lines.size() - first), [&](int index, ChatLineView& row) {
    const Line& line = lines[first + index];
    row.Fill(MarkedLine(line), line.age);
  });
  const bool isOwn = !lines.empty() && lines.back().senderID == LocalUser::UserID();
  std::string lastText = lines.empty() ? "" : lines.back().sender + "\n" + lines.back().text;
  // Fill is also called without new lines, for instance when a member's state changes.
  const bool isNew = lastText != _lastText || lines.size() != std::exchange(_linesCount, lines.size());
  if (follows || (isOwn && isNew)) {
    ScrollToNewest();
  } else if (isNew) {
    _newest->SetActive(true);
  }
  _lastText = std::move(lastText);
}

bool ChatView::IsAtNewest() const {
  constexpr float kMaxDistanceToEnd = 40;
  // The height that does not fit into the view. Position 0 is the newest end, so with a content of
  // 1000 and a view of 600, a position of 0.05 is 20 away and counts as at the end, while 0.2 is
  // 80 away and does not. If everything fits, the position is not looked at, and a scroll still
  // under way counts as arrived.
  const float hidden = _scroll->Content()->Height() - _scroll->Viewport()->Height();
  return _framesToNewest > 0 || hidden <= 1 || _scroll->VerticalPosition() * hidden < kMaxDistanceToEnd;
}

void ChatView::ScrollToNewest() {
  _framesToNewest = 3;
  _newest->SetActive(false);
}

void ChatView::OnLateFrame() {
  if (_framesToNewest > 0) {
    --_framesToNewest;
    // Set again in each frame of the countdown, so the player cannot scroll away until it is over.
    _scroll->SetVerticalPosition(0);
  } else if (_newest->IsActiveSelf() && IsAtNewest()) {
    // The player has reached the end by hand, so the marker is no longer needed.
    _newest->SetActive(false);
  }
}

// --- input

void ChatView::OnCreate() {
  _msgInput->OnSubmit.Add(this, [this](const std::string&) { OnSendBtnClicked(); });
}

void ChatView::OnSendBtnClicked() {
  const std::string& words = _msgInput->GetText();
  if (!_msgInput->IsInteractable() || !Utils::DoesStringContainAnyCharacterExceptOfSpaces(words)) return;
  // Without a handler, or if it returns false, the text stays in the field for another try.
  if (OnWritten && OnWritten(words)) ClearInput();
}

void ChatView::ClearInput() {
  _msgInput->SetText({});
}

void ChatView::Write() {
  if (_msgInput->IsInteractable()) _msgInput->Activate();
}

void ChatView::SetWritable(bool isWritable, std::string_view hintTerm) {
  _hint->SetTerm(hintTerm);
  _sendMsg->SetInteractable(isWritable);
  // A repeated call with the same state stops here, so it changes only the hint and leaves a
  // half-written text and the focus alone.
  if (_msgInput->IsInteractable() == isWritable) return;
  _msgInput->SetInteractable(isWritable);
  if (isWritable) return;
  // On disabling, the field loses the focus and the unsent text is dropped.
  _msgInput->Deactivate();
  ClearInput();
}
