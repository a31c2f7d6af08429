/*
 * Fades a name in and out. Show, Fill and Hide set the text and the wanted state, and OnFrame
 * moves the alpha towards it.
 */
#include "game/ui/battle/world/HUDPointedUserNickname.h"

#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/ui/battle/panels/PlayerText.h"

using namespace engine;

ENGINE_DESCRIBE(HUDPointedUserNickname) {
  using N = HUDPointedUserNickname;
  is.Base<BaseHUDObjectV2>();
  is.Fields<&N::_fade, &N::_nickNameText, &N::_teammateColor, &N::_enemyColor, &N::_showDurSec, &N::_hideDurSec>();
}

void HUDPointedUserNickname::Show(const IBattlePlayer& player, bool isEnemy) {
  // Stores the new player and compares him with the previous one, so calls in each frame do not
  // restart the fade.
  if (std::exchange(_current, &player) != &player)
    Fill(NameWithClan(player.Profile().ClanTag, player.UserName()), isEnemy);
}

void HUDPointedUserNickname::Fill(const std::string& name, bool isEnemy) {
  _nickNameText->SetText(PlayerText::Name(name));
  _nickNameText->SetColor(isEnemy ? _enemyColor : _teammateColor);
  _fade->SetAlpha(0);
  _isActive = true;
}

void HUDPointedUserNickname::Hide() {
  _isActive = false;
  // Forgotten, so that the same player is filled in and faded in again by the next Show.
  _current = nullptr;
}

void HUDPointedUserNickname::HideHard() {
  Hide();
  _fade->SetAlpha(0);
}

void HUDPointedUserNickname::OnFrame() {
  // A full fade takes the set duration: with 0.3 s, a frame of 0.03 s adds 0.1.
  _fade->SetAlpha(
      MoveTowards(_fade->Alpha(), _isActive ? 1 : 0, Time::Delta() / (_isActive ? _showDurSec : _hideDurSec)));
}
