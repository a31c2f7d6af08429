// Helps to design models: shows them in a window, or draws pictures of them.

#include <cstdio>
#include <optional>
#include <sstream>

#include "engine/app/Program.h"
#include "engine/base/Log.h"
#include "engine/base/Usage.h"
#include "engine/input/Devices.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/render/LodGroup.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "tools/viewer/Movements.h"

using namespace engine;

namespace {

// main appends the names of all movements, so the line that introduces them must stay the last.
constexpr char kUsage[] = R"(Usage: look NAME... [OPTION]...
A name is a model below assets/Models, or a template. The first one is shown in a window: drag to turn it, scroll to
zoom.
  --out FILE.png        saves a row of pictures for each name, without a window
  --size WIDTHxHEIGHT   the size of each picture
  --skin Skins/Sunset   applies a skin
  --level N             shows this level of detail; 0 is the finest
  --view YAW,PITCH      one picture from this direction, in degrees; 0,0 is the front. Can be repeated
  --eye X,Y,Z,YAW,PITCH one picture as seen by a player at this position. Can be repeated
  --columns N           the number of pictures in a row
  --quality 0..3        the graphics quality; 3 is the default
  --parts NAME,...      attaches parts to every weapon, such as Optic_Dot,Gold
  --wears NAME,...      puts clothes on every fighter, such as Mask_Visor,Pack_Day
  --on SKIN,...         shows each weapon from the side, in these fighters' hands and in their own view; clothes on them
A name that ends in / stands for all models in that folder: look Weapons/ --on Ranger --out weapons.png
With --moves SKIN or --arms SKIN, the names are movements, the beginnings of their names, or "all". Each gives a row of
pictures: --moves of a fighter, --arms of his own view. --weapon NAME gives him a weapon, and --columns sets the number
of pictures in a row. With --moves, --bones draws the skeleton and the targets of the limbs, and --trace logs each
change of state. The movements are:
)";

struct View {
  float yaw, pitch;
  // If empty, the camera frames the whole object from this direction. Otherwise it stands at this
  // point and looks in this direction.
  std::optional<Vec3> eye;
};

// What the command line asks for. An empty `out` means the window; otherwise `movements`, then
// `wearers`, decide what is drawn.
struct Wishes {
  std::vector<std::string> names;
  std::string out, skin;
  // With 0 columns, each name gets its own row, and movements keep their own number of pictures.
  int width = 480, height = 400, level = 0, columns = 0, quality = 3;
  std::vector<View> views;
  std::optional<Movements> movements;
  Equipment equipment;
  std::vector<std::string> wearers;
  bool showsBones = false, isTraced = false;
};

// Accepts both separators: "480x400" gives 480 and 400. Reading stops at the first text that is
// not a number, so "12,a,3" gives only 12, and the checks of the count in ReadOption reject it.
std::vector<float> Numbers(std::string text) {
  std::ranges::replace_if(
      text, [](char sign) { return sign == ',' || sign == 'x'; }, ' ');
  std::istringstream stream(text);
  return {std::istream_iterator<float>(stream), {}};
}

// Empty entries vanish: "Gold,,Optic_Dot" gives two words.
std::vector<std::string> Words(std::string text) {
  std::ranges::replace(text, ',', ' ');
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

void AddName(const std::string& name, Wishes& wishes) {
  if (!name.ends_with('/')) return wishes.names.push_back(name);
  for (const std::string& path : Resources::FindAll("Models/" + name, ClassOf<Script>())) {
    // Cuts off the first folder, since Show and DrawRow expect names below Models:
    // "Models/Weapons/MG_Badger" becomes "Weapons/MG_Badger".
    if (!path.ends_with("/Pieces")) wishes.names.push_back(path.substr(path.find('/') + 1));
  }
}

bool ReadOption(std::string_view option, const std::string& value, Wishes& wishes) {
  const std::vector<float> n = Numbers(value);
  if (option == "--out") {
    wishes.out = value;
  } else if (option == "--moves" || option == "--arms") {
    // This replaces the whole value, so the last --moves or --arms wins. Names and equipment are
    // filled in later by DrawMovements, so the order of the options does not matter.
    wishes.movements = {.skin = value, .isFirstLook = option == "--arms"};
  } else if (option == "--weapon") {
    wishes.equipment.weapon = value;
  } else if (option == "--parts") {
    wishes.equipment.parts = Words(value);
  } else if (option == "--wears") {
    wishes.equipment.wears = Words(value);
  } else if (option == "--on") {
    wishes.wearers = Words(value);
  } else if (option == "--skin") {
    wishes.skin = "Models/" + value;
  } else if (option == "--size" && n.size() == 2 && std::ranges::min(n) >= 16 && std::ranges::max(n) <= 8192) {
    // Both sides must be from 16 to 8192. A size such as 10x400 fails the condition, matches no
    // later branch and ends in the usage text.
    wishes.width = RoundToInt(n[0]);
    wishes.height = RoundToInt(n[1]);
  } else if (option == "--view" && n.size() == 2) {
    wishes.views.push_back({n[0], n[1]});
  } else if (option == "--eye" && n.size() == 5) {
    // The position comes first on the command line but last in View: "1,2,3,90,10" gives yaw 90,
    // pitch 10 and the eye at (1, 2, 3).
    wishes.views.push_back({n[3], n[4], Vec3{n[0], n[1], n[2]}});
  } else if (int* const count = option == "--level"     ? &wishes.level
                                : option == "--columns" ? &wishes.columns
                                : option == "--quality" ? &wishes.quality
                                                        : nullptr;
             count && n.size() == 1) {
    *count = RoundToInt(n[0]);
  } else {
    // Reached by unknown options, and by known ones with a wrong count of numbers, such as "--view
    // 10".
    return false;
  }
  return true;
}

SceneObject* Show(const std::string& name, const Wishes& wishes) {
  // A model wins over a template of the same name.
  const std::string path = Script::Load("Models/" + name) ? "Models/" + name : name;
  SceneObject* const object = Templates::Instantiate(path);
  if (!object) {
    Log::Error("[Look] {0} cannot be shown", name);
    return nullptr;
  }
  if (ModelInstance* const instance = object->GetComponent<ModelInstance>()) {
    if (!instance->SetSkin(wishes.skin) || !wishes.equipment.FitParts(*object)) return nullptr;
    const Model& model = *Model::Load(instance->ModelPath(), wishes.skin);
    // The level is limited to those that the model has: with three levels, --level 5 counts the
    // triangles of level 2. A model without a list of levels counts as having one.
    Log::Info("[Look] {0}: {1} triangles, {2} nodes, {3} bodies", name,
              model.TriangleCount(Clamp(wishes.level, 0, std::max<int>(model.nodes[0].levelHeights.size(), 1) - 1)),
              model.nodes.size(), model.bodies.size());
  }
  for (LodGroup* group : object->GetComponentsInChildren<LodGroup>()) {
    // Each group has its own number of levels, and one with fewer shows its coarsest.
    group->forcedLevel = std::min<int>(wishes.level, group->levels.size() - 1);
  }
  return object;
}

bool DrawMovements(const Wishes& wishes) {
  Movements movements = *wishes.movements;
  movements.names = wishes.names;
  movements.equipment = wishes.equipment;
  movements.showsBones = wishes.showsBones;
  movements.isTraced = wishes.isTraced;
  if (wishes.columns > 0) movements.pictures = wishes.columns;
  // Only the direction of the first view is used here; further views and the position of an --eye
  // are ignored.
  if (!wishes.views.empty()) movements.view = Vec2{wishes.views[0].yaw, wishes.views[0].pitch};
  Studio studio(wishes.width, wishes.height);
  studio.AddFloor(0);
  // Only the pictures are drawn, not the frames between them.
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  // The file is written only if all movements could be drawn.
  return movements.Draw(studio) && studio.Save(wishes.out);
}

bool DrawEquipment(const Wishes& wishes) {
  Studio studio(wishes.width, wishes.height);
  studio.AddFloor(0);
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  const auto draw = [&](const std::string& name) { return wishes.equipment.DrawRow(studio, name, wishes.wearers); };
  // Stops at the first name that fails, and then saves nothing.
  return std::ranges::all_of(wishes.names, draw) && studio.Save(wishes.out);
}

bool DrawRows(const Wishes& wishes) {
  const std::vector<View> usual = {{50, 15}, {90, 0}, {0, 5}, {215, 25}};
  // Created with the first object and kept for all names, so that their rows end up in one file.
  std::optional<Studio> studio;
  int taken = 0;
  for (const std::string& name : wishes.names) {
    SceneObject* const object = Show(name, wishes);
    if (!object) return false;
    if (!studio) studio.emplace(wishes.width, wishes.height).AddFloor(-0.02f);
    const Bounds bounds = Studio::BoundsAround(*object);
    // Keeps the paving below the object: a lowest point of -0.5 puts it at -0.66, and one above 0
    // puts it at -0.01.
    Scenes::FindObject("Paving(Clone)")->SetPosition({0, std::min(bounds.Min().y * 1.3f, 0.0f) - 0.01f, 0});
    if (wishes.columns <= 0) studio->BeginRow();
    for (const View& view : wishes.views.empty() ? usual : wishes.views) {
      // `taken` counts on across the names, so a row can hold several objects. With 4 columns and
      // one view, the fifth name begins the second row.
      if (wishes.columns > 0 && taken++ % wishes.columns == 0) studio->BeginRow();
      if (view.eye) {
        // The second point lies one step ahead of the eye, in the direction of the view.
        studio->Stand(*view.eye, *view.eye + Quat::Euler(view.pitch, view.yaw, 0) * Vec3::Forward(), 60);
      } else {
        studio->Frame(bounds, view.yaw, view.pitch);
      }
      studio->TakePicture();
    }
    SceneObject::DestroyNow(object);
  }
  // main insists on at least one name, so the studio exists here.
  return studio->Save(wishes.out);
}

// The mouse turns the camera around the object, and the wheel zooms.
class Turntable : public Component {
 public:
  // Must be set before OnStart, which already measures it for the height of the floor.
  Ref<SceneObject> thing;

  void OnStart() override {
    _studio.emplace(Renderer::Width(), Renderer::Height()).AddFloor(Studio::BoundsAround(*thing).Min().y - 0.01f);
  }
  void OnFrame() override {
    // Dragging by 100 units to the side turns the view by 40 degrees.
    if (Devices::IsMouseDown(MouseButton::Left)) _turn += Devices::MouseDelta() * Vec2{0.4f, -0.4f};
    // Stops short of 90 degrees, where the camera would look straight up or down and its sideways
    // direction would be undefined.
    _turn.y = Clamp(_turn.y, -89.0f, 89.0f);
    // A factor for each step keeps the zoom above 0, and scrolling back restores it: two steps
    // give 0.88 * 0.88, about 0.77.
    _zoom *= std::pow(0.88f, Devices::MouseWheel().y);
    const Bounds bounds = Studio::BoundsAround(*thing);
    // Frames a cube sized by the diagonal instead of the real box, so that a long object keeps its
    // scale while it turns. Extents of (3, 0, 4) have the length 5 and give 3.5 at zoom 1.
    _studio->Frame({bounds.center, Vec3::One() * (bounds.extents.Length() * 0.7f * _zoom)}, _turn.x, _turn.y);
  }

 private:
  std::optional<Studio> _studio;
  Vec2 _turn{50, 15};
  float _zoom = 1;
};

}  // namespace

int main(int argc, char** argv) {
  Wishes wishes;
  bool isUnderstood = true;
  for (int i = 1; i < argc && isUnderstood; ++i) {
    const std::string word = argv[i];
    // These two are the only options without a value, so they must be handled before the branch
    // that consumes the next argument.
    if (word == "--bones" || word == "--trace") {
      (word == "--bones" ? wishes.showsBones : wishes.isTraced) = true;
    } else if (word.starts_with("--")) {
      // Takes the next argument as the value, whatever it looks like. An option at the very end
      // has none and is not understood.
      isUnderstood = ++i < argc && ReadOption(word, argv[i], wishes);
    } else {
      AddName(word, wishes);
    }
  }
  // Movements and fighters with equipment exist only as pictures, so they need --out.
  if (!isUnderstood || wishes.names.empty() || ((wishes.movements || !wishes.wearers.empty()) && wishes.out.empty())) {
    return ShowUsage(argc, argv, kUsage + Movements::AllNames() + "\n");
  }
  Renderer::SetQuality(wishes.quality);
  if (wishes.out.empty()) {
    // The scene refers to `wishes`, which stays alive because main does not return before
    // Program::Run does.
    Scenes::Define("Look", [&] {
      SceneObject* const thing = Show(wishes.names.front(), wishes);
      // Only the first name is shown. If that fails, the program quits instead of leaving an empty
      // window open.
      thing ? static_cast<void>(SceneObject::Create("Turntable").AddComponent<Turntable>().thing = thing)
            : FrameLoop::Quit();
    });
    return Program::Run({.scene = "Look"});
  }
  // Movements come first: with --moves and --on together, --on has no effect.
  const auto draw = wishes.movements ? &DrawMovements : wishes.wearers.empty() ? &DrawRows : &DrawEquipment;
  const bool isDrawn =
      Renderer::Open({.width = wishes.width, .height = wishes.height, .isOffscreen = true}) && draw(wishes);
  // The studio belongs to the draw function, so it is already gone when the renderer closes.
  FrameLoop::Shutdown();
  Renderer::Close();
  return isDrawn ? 0 : 1;
}
