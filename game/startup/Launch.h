#pragma once

#include <string>

// What a program must do before it loads the game's first scene.
namespace Launch {

// Installs the desktop's services, and opens the player's files in the data folder.
void OpenDevice();
// Throws std::runtime_error with a translated message if one of the game's configuration files is missing or truncated.
void CheckInstallation();
// Uses a separate player identity for another operator's server. Throws std::runtime_error if the device's id cannot be
// stored, because the player would get a new account at each start.
void UseIdentityFor(const std::string& otherServer);
// Uses this backend for all regions, without requiring internet access. Opens the development store if the backend
// accepts its orders. Otherwise also removes simulated adverts, because the backend would not reward them.
void UseBackend(const std::string& hostAndPort);
// Creates the managers that the first scene needs.
void WakeManagers();

}  // namespace Launch
