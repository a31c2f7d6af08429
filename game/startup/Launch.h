#pragma once

#include <string>

// What a program does before the game's first scene.
namespace Launch {

// The desktop's services, and the player's files in the data folder.
void OpenDevice();
// One back end stands for all regions, and it needs no internet.
void PlayAgainst(const std::string& hostAndPort);
// Wakes the managers that the first scene needs.
void WakeManagers();

}  // namespace Launch
