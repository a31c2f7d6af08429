#pragma once

namespace backend {

class Backend;

// Removes the accounts whose deletion time has passed. A player who is online keeps the account until the connection
// ends.
void RemoveDue(Backend& backend);

}  // namespace backend
