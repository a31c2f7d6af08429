#pragma once

class Clan;

// Tells the player that his clan has removed him; never in a battle.
void ShowExcludedFromClanWarningPopup(const Clan* clan);
