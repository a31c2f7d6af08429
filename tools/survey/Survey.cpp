// Renders images of a map: for its card, the loading screen and the radar, and others to check how the map looks.

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <functional>

#include "engine/base/Usage.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sun.h"
#include "engine/scene/Scenes.h"
#include "game/maps/MapPlaces.h"
#include "tools/survey/LineUp.h"
#include "tools/survey/RadarScheme.h"
#include "tools/viewer/Studio.h"

using namespace engine;

namespace {

constexpr char kUsage[] = R"(Usage: survey MAP OPTION...
  --views FILE.png   rows of pictures from the views in assets/Maps/MAP.json
  --card FILE.png    the first view, for the map's card
  --poster FILE.png  the first view in a large size, for the loading screen
  --radar FILE.png   the image for the radar
  --lineup FILE.png  the four skins at 13 to 22 m, at the map's line-ups: each must be visible at a glance
  --quality 0..3     the graphics quality of the options after it; 3 is the default
)";

// Takes one picture per view, two to a row, and saves them as one image. The renderer opens on the
// first call and stays open until main closes it, so a later call with another size passes that
// size only to its studio. `prepare` runs for each view when the camera already stands, just
// before the picture.
bool DrawViews(std::span<const MapView> views, int width, int height, const std::string& file,
               const std::function<void(const MapView&)>& prepare = {}) {
  constexpr int kColumns = 2;
  if (!Renderer::IsOpen() && !Renderer::Open({.width = width, .height = height, .isOffscreen = true})) return false;
  Studio studio(width, height);
  for (size_t i = 0; i < views.size(); ++i) {
    const MapView& view = views[i];
    if (i % kColumns == 0) studio.BeginRow();
    studio.Stand(view.Eye, view.Eye + Quat::Euler(view.Pitch, view.Heading, 0) * Vec3::Forward(), 60);
    if (prepare) prepare(view);
    studio.TakePicture();
  }
  return studio.Save(file);
}

// Fails if the map has no radar markers, as the scheme is null then. The flush writes the buffered
// bytes before the stream is tested, so that a failed write counts, too.
bool DrawRadar(const MapPlaces& places, const std::string& file) {
  const std::unique_ptr<Texture> scheme = DrawRadarScheme(512, places.Spawns.front().Position);
  return scheme && (std::ofstream(file, std::ios::binary) << scheme->ToPng() << std::flush);
}

// One LineUp serves all views, so its turns carry on from view to view. It is destroyed on return,
// and pictures of later options show no fighters.
bool DrawLineUps(const MapPlaces& places, const std::string& file) {
  LineUp fighters;
  return DrawViews(places.LineUps, 960, 540, file, [&](const MapView& view) { fighters.StandBefore(view); });
}

// Returns false for an unknown option, which ends the loop in main. `first(1)` and DrawRadar need
// at least one view and one spawn; main checks this beforehand.
bool Draw(const MapPlaces& places, std::string_view option, const std::string& file) {
  if (option == "--quality") return Renderer::SetQuality(std::atoi(file.c_str())), true;
  if (option == "--lineup") return DrawLineUps(places, file);
  if (option == "--views") return DrawViews(places.Views, 960, 540, file);
  if (option == "--card") return DrawViews(std::span(places.Views).first(1), 768, 432, file);
  if (option == "--poster") return DrawViews(std::span(places.Views).first(1), 1600, 900, file);
  return option == "--radar" && DrawRadar(places, file);
}

}  // namespace

int main(int argc, char** argv) {
  // The program, the map and pairs of option and value make an even count: `survey MAP --card
  // a.png` has 4.
  if (argc < 4 || argc % 2 != 0) return ShowUsage(argc, argv, kUsage);
  const MapPlaces* const places = MapPlaces::Of(argv[1]);
  bool isDone = places && !places->Views.empty() && !places->Spawns.empty();
  if (isDone) Scenes::Load(argv[1]);
  isDone = isDone && Sun::Current();  // a scene without a sun could not be loaded; the log has the error
  Renderer::SetQuality(3);
  // Runs the options in the given order and stops at the first failure; images saved before it
  // remain.
  for (int i = 2; i < argc && isDone; i += 2) isDone = Draw(*places, argv[i], argv[i + 1]);
  if (!isDone) std::fputs(kUsage, stderr);
  FrameLoop::Shutdown();
  Renderer::Close();
  return isDone ? 0 : 1;
}
