/*
 * Draws a clan as a row of a list, with an optional button to ask to join. Fill keeps the clan and
 * the callbacks, writes the labels and finishes with SetAlreadySentRequest, which decides between
 * the button and the mark of a sent request. That method can be called again later without another
 * Fill.
 */
#include "game/ui/menu/clan/ClanItemViewV2.h"

#include "engine/render/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/UtilsText.h"
#include "game/social/Clan.h"
#include "game/social/clans/ClanUtils.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(ClanItemViewV2) {
  using Self = ClanItemViewV2;
  is.Fields<&Self::_positionLabel, &Self::_clanTagLabel, &Self::_nameLabel, &Self::_trophiesCountLabel,
            &Self::_membersCountLabel, &Self::_clanTypeSprite, &Self::_sendEnterRequestBtn,
            &Self::_sendEnterRequestLabel, &Self::_checkedSpriteGO>();
  is.Methods<&Self::OnItemClicked, &Self::OnSendRequestBtnClicked>();
}

void ClanItemViewV2::Fill(std::shared_ptr<Clan> clan, OnClicked onItemClicked, OnClicked onSendEnterRequestBtnClicked) {
  _clanModel = std::move(clan);
  _onItemClickedHandler = std::move(onItemClicked);
  _onSendEnterRequestBtnClicked = std::move(onSendEnterRequestBtnClicked);
  _nameLabel->SetText(BadWordFilter::Check(_clanModel->Name, true));
  _clanTagLabel->SetText(Format("[{0}]", BadWordFilter::Check(_clanModel->Tag, true)));
  _trophiesCountLabel->SetText(Utils::GetMoneyFormattedStr(_clanModel->ClanTropiesCount));
  // Only the number of members is coloured: green while there is room, white when the clan is
  // full. With 12 of 30, a green 12 is followed by "/30".
  _membersCountLabel->SetText(Format("<color=#{0}>{1}</color>/{2}", _clanModel->IsFull() ? "FFFFFF" : "09AD5E",
                                     _clanModel->MembersCount, _clanModel->MaxMembersCount));
  _clanTypeSprite->SetSprite(SpriteAtlasCache::Sign(ClanUtils::AccessTypeToSpriteName(_clanModel->ClanAccessType)));
  _sendEnterRequestLabel->SetTerm(ClanUtils::EntryTerm(*_clanModel));
  // Must come last, because it reads the clan and the join callback stored above. It also clears
  // the mark that a reused row may still carry.
  SetAlreadySentRequest(false);
}

void ClanItemViewV2::SetAlreadySentRequest(bool isSent) {
  _checkedSpriteGO->SetActive(isSent);
  _sendEnterRequestBtn->Owner().SetActive(!isSent && _onSendEnterRequestBtnClicked);
  _sendEnterRequestBtn->SetInteractable(ClanUtils::CanLocalUserEnterTheClan(_clanModel.get()) == ClanRequestState::OK);
}

void ClanItemViewV2::FillPlaceLabel(int place) {
  // Fill does not touch the place, so a list that shows places must call this for its rows as
  // well.
  _positionLabel->Owner().SetActive(true);
  _positionLabel->SetText(ToText(place));
}
