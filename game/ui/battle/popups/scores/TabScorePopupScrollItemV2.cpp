/*
 * Shows one player's line in the score table and lets the local player ask him for friendship.
 * Fill binds the row to a ScorePlayer and redraws it, while the social events from OnCreate
 * refresh only the friend button. The row refers to the player instead of copying him, so he must
 * stay alive while the row uses him. Friendship with bots is looked up in FakeFriendsManager, and
 * with other players in FriendsManager.
 */
#include "game/ui/battle/popups/scores/TabScorePopupScrollItemV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/modes/score/ScoreTeam.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/FakeFriendsManager.h"
#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/widgets/VisitCard.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;
using ScoreRow = TabScorePopupScrollItemV2;

ENGINE_DESCRIBE(TabScorePopupScrollItemV2) {
  using R = ScoreRow;
  is.Fields<&R::_positionLabel, &R::_nameLabel, &R::_pointsLabel, &R::_killsLabel, &R::_assistLabel, &R::_deathsLabel,
            &R::_normalTextColor, &R::_ownerNameTextColor, &R::_deadTextColor, &R::_addFriendBtn, &R::_iconFriendBtnGO,
            &R::_alreadyFriendIconGO, &R::_iconDead, &R::_frameOwner, &R::_cardTex>();
  is.Methods<&R::OnAddToFriendBtnClicked>();
}

void ScoreRow::OnCreate() {
  // Without the social network the row gets no events, and the friend button changes only through
  // Fill and clicks.
  if (!SocialNetworkManager::HasInstance()) return;
  SocialNetworkManager& social = SocialNetworkManager::Instance();
  const auto update = [this](auto&&...) {
    // Unlocks the button after any of these events, whichever player it concerns. The update below
    // then hides it if a request to this player is pending.
    _addFriendBtn->SetInteractable(true);
    UpdateFriendButtonView();
  };
  social.OnFriendOutboxRequestSendOpDone.Add(this, update);
  social.OnFriendInboxRequestAcceptanceOpDone.Add(this, update);
  social.OnOutboxFriendRequestAcceptedEvent.Add(this, update);
  social.OnOutboxFriendRequestRejectedEvent.Add(this, update);
}

const ScorePlayer* ScoreRow::PlayerData() const {
  return _playerData.Get();
}

bool ScoreRow::IsOwn() const {
  return _playerData->UserID == LocalUser::UserID();
}

void ScoreRow::Fill(const ScorePlayer& scorePlayer) {
  // Compares addresses, not contents. A refill for the same player skips the visit card and leaves
  // a button locked by a click as it is, so a score change can't unlock it while the request is
  // under way.
  if (_playerData != &scorePlayer) {
    _playerData = &scorePlayer;
    _addFriendBtn->SetInteractable(true);
    ShowVisitCard(*_cardTex, scorePlayer.CardID);
  }
  _nameLabel->SetText(NameToShow());
  _positionLabel->SetText(ToText(scorePlayer.Position));
  _pointsLabel->SetText(ToText(scorePlayer.Points));
  _killsLabel->SetText(ToText(scorePlayer.Kills));
  _assistLabel->SetText(ToText(scorePlayer.Assists));
  _deathsLabel->SetText(ToText(scorePlayer.Deaths));
  _frameOwner->SetActive(IsOwn());
  _iconDead->SetActive(scorePlayer.IsDead);
  SetLabelsColor();
  UpdateFriendButtonView();
}

std::string ScoreRow::NameToShow() const {
  const ScorePlayer& player = *_playerData;
  if (!LocalUser::Permission().ExtraIdInfo) return PlayerText::Name(player.UserName);
  using Connection = BattleServerConnectionController;
  // The own ping is read from the connection, or is -1 without one. For other players it comes
  // from the score. A player Bob with ID 7, ping 40 and level 12 reads "Bob[i_7]:[p_40]:[l_12]".
  const int ping = !IsOwn() ? player.Ping : Connection::HasInstance() ? Connection::Instance().Ping() : -1;
  return Format("{0}[i_{1}]:[p_{2}]:[l_{3}]", player.UserName, player.UserID, ping, player.Level);
}

void ScoreRow::SetLabelsColor() {
  const Color& color = _playerData->IsDead ? _deadTextColor : _normalTextColor;
  for (const Ref<Text>& label : {_pointsLabel, _killsLabel, _assistLabel, _deathsLabel}) label->SetColor(color);
  // Death takes priority: the own name has its special colour only while the player lives.
  _nameLabel->SetColor(IsOwn() && !_playerData->IsDead ? _ownerNameTextColor : color);
}

// --- Friendship. Bots accept a request but never reply to it.

void ScoreRow::UpdateFriendButtonView() {
  // A social event can reach the row before its first Fill.
  if (!_playerData) return;
  const int id = _playerData->UserID;
  const FriendsManager& friends = FriendsManager::Instance();
  const bool isBot = FakeFriendsManager::IsBot(id);
  // A bot never counts as a friend, so after an invitation its row stays in the pending state.
  const bool isFriend = !isBot && friends.IsFriend(id);
  const bool isPending = isBot ? FakeFriendsManager::InviteHasBeenSent(id) : friends.HaveOutboxRequest(id);
  _alreadyFriendIconGO->SetActive(isFriend);
  _iconFriendBtnGO->SetActive(!isFriend && isPending);
  // At most one of the three is visible: the friend icon, the pending icon or the button. The own
  // row never has the button.
  _addFriendBtn->Owner().SetActive(!IsOwn() && !isFriend && !isPending);
}

void ScoreRow::OnAddToFriendBtnClicked() {
  const int id = _playerData->UserID;
  if (FakeFriendsManager::IsBot(id)) {
    FakeFriendsManager::AddInvite(id);
  } else if (SocialNetworkManager::HasInstance()) {
    // Locks the button if the request was sent, so a second click can't repeat it. The handlers
    // from OnCreate unlock it. If sending fails, it stays clickable.
    _addFriendBtn->SetInteractable(!SocialNetworkManager::Instance().SendOpAddFriendRequest(id));
  }
  UpdateFriendButtonView();
}

// --- The gun game

ENGINE_DESCRIBE(GGTabScorePopupScrollItemV2) {
  is.Base<TabScorePopupScrollItemV2>();
  is.Fields<&GGTabScorePopupScrollItemV2::_stageSprite>();
}

void GGTabScorePopupScrollItemV2::FillStage(int weaponID) {
  ShowWeaponOutline(*_stageSprite, weaponID);
}

void ShowWeaponOutline(Image& image, int weaponID) {
  // The sprite is found by model name, so weapons with the same model share an outline.
  if (const Weapon* const weapon = FindItem(ShopManager::Instance().Weapons, weaponID))
    image.SetSprite(SpriteAtlasCache::Sign(weapon->ModelName));
}
