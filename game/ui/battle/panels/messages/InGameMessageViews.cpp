#include "game/ui/battle/panels/messages/InGameMessageViews.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/battle/modes/score/FragKill.h"
#include "game/battle/modes/score/ScoreTeam.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/panels/chat/BaseBattleChatMessageV2.h"
#include "game/ui/battle/panels/messages/FragSigns.h"

using namespace engine;

ENGINE_DESCRIBE(BaseInGameMessageViewV2) {
  is.Fields<&BaseInGameMessageViewV2::_duration, &BaseInGameMessageViewV2::_fade>();
}
ENGINE_DESCRIBE(InGameSystemMessageViewV2) {
  using V = InGameSystemMessageViewV2;
  is.Base<BaseInGameMessageViewV2>();
  is.Fields<&V::_message, &V::_teammateColor, &V::_enemyColor>();
}
ENGINE_DESCRIBE(InGameChatMessageViewV2) {
  is.Base<BaseInGameMessageViewV2>();
  is.Fields<&InGameChatMessageViewV2::_baseChatMsg>();
}
ENGINE_DESCRIBE(InGameFragMessageViewNameLabelV2) {
  is.Fields<&InGameFragMessageViewNameLabelV2::_label>();
}
ENGINE_DESCRIBE(InGameFragMessageViewV2::LineSize) {
  is.Fields<&InGameFragMessageViewV2::LineSize::height, &InGameFragMessageViewV2::LineSize::fontSize>();
}
ENGINE_DESCRIBE(InGameFragMessageViewV2) {
  using V = InGameFragMessageViewV2;
  is.Base<BaseInGameMessageViewV2>();
  is.Fields<&V::_killerLabel, &V::_victimLabel, &V::_helpIcon, &V::_ownFrame, &V::_sprite, &V::_secondSprite,
            &V::_killSize, &V::_assistSize>();
}

namespace {

// Keeps the height of the image, and sets its width to the aspect ratio of the icon.
void ShowKillSign(Image& image, Sprite* sign) {
  LayoutElement& place = *image.GetComponent<LayoutElement>();
  const float height = place.PreferredSize().y;
  image.SetSprite(sign);
  place.SetPreferredSize({height * sign->Size().x / sign->Size().y, height});
}

}  // namespace

bool BaseInGameMessageViewV2::IsEmpty() const {
  return !Owner().IsActiveSelf() || Time::Now() - _shownAt >= _duration;
}

void BaseInGameMessageViewV2::Show() {
  _shownAt = Time::Now();
  Owner().SetActive(true);
  Owner().SetAsLastSibling();
}

void BaseInGameMessageViewV2::OnLateFrame() {
  constexpr float kFadeInSeconds = 0.1f, kFadeOutSeconds = 0.35f;
  if (IsEmpty()) return Hide();
  const float age = Time::Now() - _shownAt;
  _fade->SetAlpha(Clamp01(std::min(age / kFadeInSeconds, (_duration - age) / kFadeOutSeconds)));
}

// `terms` is the start of a localisation term. The function appends 0 in modes without teams, 1 if `player` is an
// enemy, or 2 for a teammate.
void InGameSystemMessageViewV2::Fill(std::string_view terms, const ScorePlayer& player,
                                     const MessageRecipient& recipient) {
  constexpr std::string_view kName = "{name}";
  const int side = recipient.isAllAgainstAll ? 0 : player.Team == recipient.team ? 2 : 1;
  std::string text = Localisation::Translate(Format("{0}{1}", terms, side));
  if (const size_t at = text.find(kName); at != std::string::npos) {
    text.replace(at, kName.size(), " " + PlayerText::Name(player.UserName) + " ");
  }
  _message->SetText(ToUpper(text));
  _message->SetColor(side == 0 ? Color{} : side == 2 ? _teammateColor : _enemyColor);
  Show();
}

void InGameChatMessageViewV2::FillAsChatMessage(const BattleChatMessage& message) {
  _baseChatMsg->Fill(message);
  Show();
}

void InGameFragMessageViewNameLabelV2::Fill(const std::string& name, bool isLocalPlayer, BattleTeam team,
                                            const MessageRecipient& recipient, const Colors& colors) {
  _label->SetText(ToUpper(PlayerText::Name(name)));
  _label->SetColor(isLocalPlayer               ? colors.Self
                   : recipient.isAllAgainstAll ? colors.DM
                   : team == recipient.team    ? colors.Blue
                                               : colors.Red);
}

void InGameFragMessageViewNameLabelV2::SetFontSize(float size) {
  _label->SetFontSize(size);
}

void InGameFragMessageViewV2::Fill(const FragKill& frag, const MessageRecipient& recipient, const Colors& colors) {
  const bool isAssist = frag.FType == FragKill::FragType::Assist && !frag.IsSuicide();
  _frag = &frag;
  SetLineSize(isAssist ? _assistSize : _killSize);
  _victimLabel->Owner().SetActive(!frag.IsSuicide());
  _helpIcon->SetActive(isAssist);
  _sprite->Owner().SetActive(!isAssist);
  _secondSprite->Owner().SetActive(false);
  _ownFrame->SetActive(frag.IsKillerALocalPlayer() ||
                       (isAssist ? frag.IsAssistantALocalPlayer() : frag.IsKilledALocalPlayer()));

  (isAssist ? _victimLabel : _killerLabel)
      ->Fill(frag.KillerShowedName, frag.IsKillerALocalPlayer(), frag.KillerTeam, recipient, colors);
  if (isAssist) {
    _killerLabel->Fill(frag.AssistantShowedName, frag.IsAssistantALocalPlayer(), frag.AssistantTeam, recipient, colors);
  } else {
    _victimLabel->Fill(frag.VictimShowedName, frag.IsKilledALocalPlayer(), frag.VictimTeam, recipient, colors);
    SetSprites(frag);
  }
  Show();
}

void InGameFragMessageViewV2::SetLineSize(const LineSize& size) {
  GetComponent<LayoutElement>()->SetPreferredSize({-1, size.height});
  for (const auto& label : {_killerLabel, _victimLabel}) label->SetFontSize(size.fontSize);
}

void InGameFragMessageViewV2::SetSprites(const FragKill& frag) {
  const std::string name = FragSigns::GetSpriteName(frag);
  ShowKillSign(*_sprite, FragSigns::Load(name));
  if (name != FragSigns::HEADSHOT_ICON_NAME) return;
  _secondSprite->Owner().SetActive(true);
  ShowKillSign(*_secondSprite, FragSigns::Load(FragSigns::GetCauseSpriteName(frag)));
}
