#pragma once

#include <string>

class HeadlessGame;

// Follows the bots with a spectator camera, and saves a row of pictures for each kind of action.
bool SaveBotPictures(HeadlessGame& game, const std::string& file);
