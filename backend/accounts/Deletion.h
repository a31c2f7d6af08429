#pragma once

namespace backend {

class Backend;

// Removes the accounts whose players have wanted it and whose time has come. Who is on line stays until he leaves.
void RemoveDue(Backend& backend);

}  // namespace backend
