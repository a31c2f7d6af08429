#pragma once

#include <string>

class Arena;

// Follows the bots of the arena's battle as a spectator does, and saves a row of pictures for each thing that they do.
bool SaveBotPictures(Arena& arena, const std::string& file);
