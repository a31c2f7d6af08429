/*
 * Fills one row of a list with texts and sprites from the caller. Name and clan tag pass through
 * BadWordFilter before they reach their labels, while the value is shown as given. Only the note
 * and its mark may be missing from a template.
 */
#include "game/uikit/views/PlayerRowView.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/services/BadWordFilter.h"
#include "game/uikit/motion/AnimationCard.h"

using namespace engine;

ENGINE_DESCRIBE(PlayerRowView) {
  is.Fields<&PlayerRowView::_picture, &PlayerRowView::_name, &PlayerRowView::_clanTag, &PlayerRowView::_value,
            &PlayerRowView::_highlight, &PlayerRowView::_note, &PlayerRowView::_noteMark>();
}

void PlayerRowView::Fill(std::string_view name, std::string_view clanTag, std::string_view value) {
  _name->SetText(BadWordFilter::Check(std::string(name), true));
  // The brackets are added after the check, so the filter sees the tag alone.
  _clanTag->SetText(clanTag.empty() ? "" : Format("[{0}]", BadWordFilter::Check(std::string(clanTag), true)));
  _clanTag->Owner().SetActive(!clanTag.empty());
  _value->SetText(value);
}

void PlayerRowView::SetPicture(const std::vector<Ref<Sprite>>& frames) {
  AnimationCard::Show(*_picture, frames);
}

void PlayerRowView::SetNote(std::string_view term, const Color& color, std::string_view value) {
  if (!_note) return;
  _note->SetTerm(term);
  // Written even if `value` is empty, so a reused row cannot keep the value of its previous note.
  _note->SetParameter("VALUE", value);
  _note->GetComponent<Text>()->SetColor(color);
  if (_noteMark) _noteMark->SetColor(color);
}
