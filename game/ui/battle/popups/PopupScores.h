#pragma once

namespace engine {
class Component;
}

// Adds a copy of the HUD's scores and clock to a popup, because popups hide the HUD. The copy updates itself. Does
// nothing outside of a battle.
void AddScoresPanel(engine::Component& popup);
// Like AddScoresPanel, but a click on the copy opens the score table.
void AddScoresButton(engine::Component& popup);
void ShowScoresOfBattle();
