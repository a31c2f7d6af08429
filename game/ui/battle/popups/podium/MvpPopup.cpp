#include "game/ui/battle/popups/podium/MvpPopup.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/profile/items/Logo.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/clans/ClanLists.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/popups/BattleOutcome.h"
#include "game/ui/battle/widgets/VisitCard.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(MvpPlayerInfoView) {
  using V = MvpPlayerInfoView;
  is.Fields<&V::_offset, &V::_alphaTween, &V::_canvasGroup, &V::_localPlayerPanel, &V::_killsLabel, &V::_pointsLabel,
            &V::_nicknameLabel, &V::_levelLabel, &V::_clanTag, &V::_clanIco, &V::_logo, &V::_card>();
}

void MvpPlayerInfoView::Fill(const PlayerMvpInfo& mvp) {
  const PlayerMvpInfo::PlayerInfo& player = mvp.Player;
  _canvasGroup->SetAlpha(0);
  _nicknameLabel->SetText(PlayerText::Name(player.UserName));
  _clanTag->Owner().SetActive(!player.ClanTag.empty());
  _clanIco->Owner().SetActive(!player.ClanTag.empty());
  _clanIco->SetSprite(SpriteAtlasCache::Sign(ClanLogoList::Instance().IcoOf(player.ClanLogoID)));
  _clanTag->SetText(PlayerText::Name(player.ClanTag));
  _levelLabel->SetText(ToText(player.Level));
  _killsLabel->SetText(ToText(mvp.Kills));
  _pointsLabel->SetText(ToText(mvp.Points));
  _localPlayerPanel->SetActive(player.UserId == LocalUser::UserID());
  ShowVisitCard(*_card, player.CardID);
  const LogoList& logos = LogoList::Instance();
  Logo* const logo = logos.GetLogo(player.LogoID) ? logos.GetLogo(player.LogoID) : logos.DefaultLogo();
  if (logo) _logo->SetSprite(ItemPicture(*logo));
}

void MvpPlayerInfoView::FadeInAfter(float seconds) {
  _alphaTween->SetStartDuration(seconds);
  _alphaTween->PlayForward();
}

void MvpPlayerInfoView::SetPosition(Vec2 position) {
  UiRect::Of(Owner()).SetAnchoredPosition(position + _offset);
}

ENGINE_DESCRIBE(MvpPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&MvpPopup::_outcome, &MvpPopup::_whose, &MvpPopup::_playerInfoViews, &MvpPopup::_timerParams>();
}

void MvpPopup::Init(const GameScore& score, std::span<const PlayerMvpInfo> mvpPlayers, float seconds) {
  _outcome->Fill(score);
  if (score.GetTeamModeWinnerTeam() != BattleTeam::None) _whose->SetTerm("Battlescreens/txtBestWinners");
  _currentTime = seconds;
  ShowTime();
  for (size_t place = 0; place < _playerInfoViews.size(); ++place) {
    _playerInfoViews[place]->Owner().SetActive(place < mvpPlayers.size());
    if (place < mvpPlayers.size()) _playerInfoViews[place]->Fill(mvpPlayers[place]);
  }
}

void MvpPopup::StartTimer(float flightSeconds) {
  _isCounting = true;
  if (SoundManager::HasInstance()) UISounds::PlayMusic();  // the music continues during the results
  for (const Ref<MvpPlayerInfoView>& card : _playerInfoViews) card->FadeInAfter(std::max(flightSeconds - 2, 1.0f));
}

UiRect* MvpPopup::MainRect() const {
  return GetComponent<UiRect>();
}

void MvpPopup::SetPlayerInfoPositions(std::span<const Vec2> positions) {
  for (size_t place = 0; place < std::min(positions.size(), _playerInfoViews.size()); ++place)
    _playerInfoViews[place]->SetPosition(positions[place]);
}

void MvpPopup::OnFrame() {
  if (!_isCounting) return;
  _currentTime = std::max(_currentTime - Time::Delta(), 0.0f);
  ShowTime();
}

void MvpPopup::ShowTime() {
  const int seconds = static_cast<int>(std::lround(_currentTime));
  if (std::exchange(_shownSeconds, seconds) != seconds) _timerParams->SetParameter("VALUE", ToText(seconds));
}
