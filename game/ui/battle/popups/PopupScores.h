#pragma once

namespace engine {
class Component;
}

// A popup hides the battle's display, and has its own copy of the scores and the clock from the top of it. The copy
// keeps itself up to date. Outside of a battle there is none.
void AddScoresPanel(engine::Component& popup);
// One that opens the table of scores at a click.
void AddScoresButton(engine::Component& popup);
void ShowScoresOfBattle();
