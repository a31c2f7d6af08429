#pragma once

namespace engine {

// Delivers all simulated replies whose `delaySeconds` is infinite. Tools call it to choose the moment at which replies
// arrive.
void DeliverHeldReplies();

}  // namespace engine
