#pragma once

namespace engine {

// Installs the services that a desktop supports: clipboard, links, notifications while the game runs, message boxes,
// gamepad vibration, and the network. Sharing copies the text to the clipboard. Permissions are always granted.
void InstallDesktopServices();

}  // namespace engine
