#include "game/ui/battle/widgets/VisitCard.h"

#include "engine/ui/Image.h"
#include "game/profile/items/Card.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/motion/AnimationCard.h"

void ShowVisitCard(engine::Image& image, int cardID) {
  const CardList& cards = CardList::Instance();
  Card* const card = cards.GetCard(cardID) ? cards.GetCard(cardID) : cards.DefaultCard();
  image.SetEnabled(card != nullptr);
  if (card) AnimationCard::Show(image, GUIHelperV2::GetFrames(*card));
}
