#pragma once

namespace engine {
class Image;
}

// Shows a player's card, which is the background of his name. Some cards are animated. Shows the default card if
// `cardID` is unknown.
void ShowVisitCard(engine::Image& image, int cardID);
