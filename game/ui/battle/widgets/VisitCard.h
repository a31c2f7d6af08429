#pragma once

namespace engine {
class Image;
}

// Shows the picture behind a player's name, animated if the card is. Shows the default card if `cardID` is unknown.
void ShowVisitCard(engine::Image& image, int cardID);
