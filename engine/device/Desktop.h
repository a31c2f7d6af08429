#pragma once

namespace engine {

// Installs the services that a desktop really has: the clipboard, links, notifications while the game runs, message
// boxes, the gamepad's motors, the networks. Sharing puts the text on the clipboard, and no permission needs asking.
void InstallDesktopServices();

}  // namespace engine
