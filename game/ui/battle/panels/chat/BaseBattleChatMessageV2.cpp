#include "game/ui/battle/panels/chat/BaseBattleChatMessageV2.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Text.h"
#include "game/core/services/BadWordFilter.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"

using namespace engine;

ENGINE_DESCRIBE(BaseBattleChatMessageV2) {
  using M = BaseBattleChatMessageV2;
  is.Fields<&M::_label, &M::_localUserSenderColor, &M::_teammateSenderColor, &M::_enemySenderColor, &M::_targetAllColor,
            &M::_targetTeamColor>();
}

void BaseBattleChatMessageV2::Fill(const BattleChatMessage& message) {
  // In modes without teams, all players have the team None.
  const bool isFromTeam = message.SenderTeam == message.LocalPlayerTeam && message.LocalPlayerTeam != BattleTeam::None;
  const bool isToTeam = message.TargetTeam != BattleTeam{0} && message.TargetTeam == message.LocalPlayerTeam;
  const Color& sender = message.IsOwn() ? _localUserSenderColor : isFromTeam ? _teammateSenderColor : _enemySenderColor;
  _label->SetText(Format("<color=#{0}> {1} </color> <color=#{2}>[ {3} ]</color> : {4}", sender.ToHex(),
                         Text::WithoutMarks(PlayerText::Name(message.SenderNickName)),
                         (isToTeam ? _targetTeamColor : _targetAllColor).ToHex(),
                         Localisation::Translate(isToTeam ? "BattleUI/chatMsgTargetTeam" : "BattleUI/chatMsgTargetAll"),
                         Text::WithoutMarks(ToUpper(BadWordFilter::Check(message.Text, false)))));
}
