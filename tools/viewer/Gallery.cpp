// Draws the gallery of the interface: see tools/gallery.

#include <cstdio>
#include <cstdlib>

#include "engine/base/TaskQueue.h"
#include "engine/base/Usage.h"
#include "engine/device/App.h"
#include "engine/scene/FrameLoop.h"
#include "engine/text/Localisation.h"
#include "game/core/GameIdentity.h"
#include "game/ui/gallery/Gallery.h"

using namespace engine;

int main(int argc, char** argv) {
  App::Start(GameIdentity({argv, argv + argc}));
  // The count is checked first, so argv[2] exists when it is read. An unknown language also leads
  // to the usage text.
  if (argc < 3 || !Localisation::SetCurrentLanguage(argv[2])) {
    return ShowUsage(argc, argv,
                     Format("Usage: {0} FOLDER English|German|Russian [PART-OF-A-NAME] [1600|1024|2340]\n", argv[0]));
  }
  // Without the optional arguments, Draw gets an empty name and 0. A last argument that is not a
  // number becomes 0 too.
  const bool isDrawn = Gallery::Draw(argv[1], argc > 3 ? argv[3] : "", argc > 4 ? std::atoi(argv[4]) : 0);
  FrameLoop::Shutdown();
  TaskQueue::Shutdown();
  return isDrawn ? 0 : 1;
}
