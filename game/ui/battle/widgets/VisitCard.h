#pragma once

namespace engine {
class Image;
}

// The picture behind a player's name, moving if it is one that does. Whoever has chosen none has the default one.
void ShowVisitCard(engine::Image& image, int cardID);
