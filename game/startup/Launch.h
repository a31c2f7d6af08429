#pragma once

#include <string>

// What a program does before the game's first scene.
namespace Launch {

// The desktop's services, and the player's files in the data folder.
void OpenDevice();
// std::runtime_error, in the player's words, for a file of the game's settings that is missing or cut short.
void CheckInstallation();
// The player is known to it by an id of its own. std::runtime_error when he would be a stranger again at the next
// start.
void UseIdentityFor(const std::string& otherServer);
// One back end stands for all regions, and it needs no internet. Where it takes the orders of the development store,
// that store opens; elsewhere pretended adverts would not pay either, and a simulated device has none.
void UseBackend(const std::string& hostAndPort);
// Wakes the managers that the first scene needs.
void WakeManagers();

}  // namespace Launch
