// Draws the movements of the player's own hands.

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "tools/viewer/Movements.h"
#include "tools/viewer/OwnHands.h"

using namespace engine;

namespace {

struct OwnMovement {
  const char* name;
  float seconds;
  void (*begin)(OwnHands&);
  // For states that must be reached before the first picture, such as raised sights or a run.
  void (*prepare)(OwnHands&) = nullptr;  // called 1.2 s before `begin`
};

// Never ends by itself: it goes on shooting until DrawOwnRow destroys the hands. The wait is in
// the loop's step, so the first shot comes before any wait.
Routine Burst(OwnHands& hands) {
  for (;; co_await WaitSeconds(0.09f)) hands.Shoot();
}

// Loads the last two shells of six. The 700 ms of the animation and the wait of 0.7 s belong
// together. Both shells take 1.4 s, so the row of 1.35 s ends just before the second is done.
Routine LoadTwoShells(OwnHands& hands) {
  for (const int loaded : {5, 6}) {
    hands.Weapon()->OnUpdateAmmo(loaded, 6, 10);
    hands.Weapon()->PlayPartialReload(700, loaded, 6);
    co_await WaitSeconds(0.7f);
  }
}

// With a weapon that is not a knife the cast gives null, and the row shows it at rest.
void StrikeQuickly(OwnHands& hands) {
  if (auto* const blade = dynamic_cast<KnifeWeaponViewController*>(hands.Weapon())) blade->LaunchQuickShot({}, {});
}

// Entries that call Weapon() or Shoot() need a weapon in hand, not a device. "run", "sprint" and
// "aimshot" change the state in `prepare`, so that the first picture shows it already settled.
constexpr OwnMovement kOwnMovements[] = {
    {"idle", 3.5f, [](OwnHands&) {}},
    {"draw", 0.4f, [](OwnHands& h) { h.Weapon()->ShowWeapon({}, 0.4f); }},
    {"away", 0.24f, [](OwnHands& h) { h.Weapon()->HideWeapon({}, 0.25f); }},
    {"run", 0.5f, [](OwnHands&) {}, [](OwnHands& h) { h.Weapon()->SetSpeed(1); }},
    {"sprint", 0.5f, [](OwnHands&) {}, [](OwnHands& h) { h.Weapon()->SetSpeed(1.2f); }},
    {"sights", 0.2f, [](OwnHands& h) { h.Aim(true); }},
    {"shoot", 0.16f, [](OwnHands& h) { h.Shoot(); }},
    {"aimshot", 0.16f, [](OwnHands& h) { h.Shoot(); }, [](OwnHands& h) { h.Aim(true); }},
    {"burst", 0.8f, [](OwnHands& h) { h.StartRoutine(Burst(h)); }},
    {"bolt", 1, [](OwnHands& h) { h.Shoot(); }},
    {"reload", 2, [](OwnHands& h) { h.Weapon()->Reload(2200, false, 0); }},
    {"empty", 2.5f, [](OwnHands& h) { h.Weapon()->Reload(2600, true, 0); }},
    {"shells", 1.35f, [](OwnHands& h) { h.StartRoutine(LoadTwoShells(h)); }},
    {"inspect", 2.7f, [](OwnHands& h) { h.Weapon()->Inspect(); }},
    {"strike", 0.45f, &StrikeQuickly}};
// Movements of items that replace the weapon for a moment, such as a booster. They have a single movement, which plays
// when the item appears. Only a remote charge can also be detonated.
constexpr OwnMovement kUse{"use", 1.45f, [](OwnHands& h) {
                             // The movement has been playing since the device was created, 1.2 s
                             // before. Switching the object off and on makes it appear anew, so
                             // the row starts at the beginning.
                             h.Device()->Owner().SetActive(false);
                             h.Device()->Owner().SetActive(true);
                           }};
constexpr OwnMovement kDetonate{"detonate", 0.7f, [](OwnHands& h) { h.Device()->Play("BlowUp", 0, 0); }};

// Draws one movement with newly made hands, so nothing carries over from the row before. False
// means that the hands could not be made.
bool DrawOwnRow(const Movements& movements, const OwnMovement& movement, Studio& studio) {
  OwnHands* const hands = OwnHands::Create(movements.skin, movements.equipment);
  if (!hands) return false;
  Log::Info("[Look] {0}", movement.name);
  if (movement.prepare) movement.prepare(*hands);
  // Lets the weapon come to rest and `prepare` take effect before the movement begins.
  FrameLoop::Run(1.2f);
  movement.begin(*hands);
  studio.BeginRow();
  const float between = movement.seconds / static_cast<float>(std::max(movements.pictures - 1, 1));
  for (int i = 0; i < movements.pictures; ++i) {
    // One frame runs before the first picture, so that `begin` can show. Later gaps are split into
    // equal steps of at most 1/60 s: "reload" with 8 pictures has gaps of 0.286 s, or 18 steps of
    // about 0.0159 s.
    i == 0 ? FrameLoop::Step() : FrameLoop::Run(between, between / std::ceil(between * 60));
    for (LodGroup* group : hands->Owner().GetComponentsInChildren<LodGroup>()) group->forcedLevel = 0;
    const std::optional<Vec2>& view = movements.view;
    // A given view looks at the hands from outside. Otherwise the camera is set again for each
    // picture, because zooming changes its field of view.
    view ? studio.Frame({{0, 1.45f, 0.4f}, {0.3f, 0.2f, 0.4f}}, view->x, view->y) : hands->ShowTo(studio);
    studio.TakePicture();
  }
  SceneObject::DestroyNow(&hands->Owner());
  return true;
}

}  // namespace

bool Movements::DrawOwnView(Studio& studio) const {
  for (const OwnMovement& movement : {kUse, kDetonate}) {
    // Only the first name counts here, and it must match in full; "all" does not include these
    // two. `names` must not be empty.
    if (names.front() == movement.name) return DrawOwnRow(*this, movement, studio);
  }
  bool hasDrawn = false;
  for (const OwnMovement& movement : kOwnMovements) {
    const auto isAsked = [&](const std::string& name) {
      return name == "all" || std::string_view(movement.name).starts_with(name);
    };
    if (std::ranges::none_of(names, isAsked)) continue;
    // Each row uses the same skin and equipment, so a failure would only repeat itself.
    if (!DrawOwnRow(*this, movement, studio)) return false;
    hasDrawn = true;
  }
  return hasDrawn;
}

std::string Movements::OwnViewNames() {
  std::string names;
  for (const OwnMovement& movement : kOwnMovements) names += std::string(" ") + movement.name;
  return names +
         ", and with a booster, a grenade, a killstreak, Bomb or Defuse for a weapon, use; with Charge, detonate";
}
