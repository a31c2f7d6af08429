#pragma once

#include <string>

class HeadlessGame;

// Follows the bots of the game's battle as a spectator does, and saves a row of pictures for each thing that they do.
bool SaveBotPictures(HeadlessGame& game, const std::string& file);
