/*
 * Waits for a spawned bot to perform a listed action, then photographs it six times while the
 * battle runs on. Each entry of kRows joins a test on the bot with an interval and a camera
 * position. SaveBotPictures runs frames until a bot passes the test, and TakeRow then moves the
 * camera and the game by turns. The battle must already be on, because the loop ends as soon as it
 * is not played.
 */
#include "tools/bots/Pictures.h"

#include <cstdio>

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "tools/bots/HeadlessGame.h"
#include "tools/viewer/Studio.h"

using namespace engine;

namespace {

using Bot = BattlePlayerAIController;

struct Row {
  const char* what;
  bool (*isDoingIt)(Bot& bot);
  float secondsApart;
  Vec3 eye;  // position of the camera, relative to the bot's feet and its direction in the first picture
};

template <NavLinkKind kind>
bool Crosses(Bot& bot) {
  const auto& link = bot.BotCalculator().Agent().Crossing();
  return link && link->kind == kind;
}

constexpr Vec3 kBehind{0.8f, 2.1f, -3}, kBeside{4, 2.2f, -1}, kAhead{1, 1.6f, 4};

constexpr Row kRows[] = {
    {"walks", [](Bot& bot) { return bot.BotCalculator().Agent().RemainingDistance() > 25; }, 0.7f, kBehind},
    {"fights", [](Bot& bot) { return bot.BotShotController().IsShooting(); }, 0.3f, kBehind},
    {"is shot from behind",
     [](Bot& bot) { return bot.BotCalculator().HasAttackUnit() && !bot.BotCalculator().SelectedTarget().HasTarget(); },
     0.25f, kBehind},
    {"climbs", &Crosses<NavLinkKind::Manual>, 0.13f, kBeside},
    {"drops", &Crosses<NavLinkKind::DropDown>, 0.13f, kAhead},
    {"leaps", &Crosses<NavLinkKind::JumpAcross>, 0.13f, kBeside}};

void TakeRow(HeadlessGame& game, Studio& studio, const Row& row, const Bot& bot) {
  constexpr int kPictures = 6;
  // Computed once, so that a camera beside or ahead keeps its direction when the bot turns. For
  // kBehind the offset is computed anew for each picture and follows the bot's turns.
  const Vec3 toEye = bot.BotCalculator().OrbitalRotation() * row.eye;
  studio.BeginRow();
  for (int picture = 0; picture < kPictures; ++picture) {
    const Vec3 chest = bot.BotPlayer().WorldPosition() + Vec3::Up() * 1.3f;
    const Vec3 eye = bot.BotPlayer().WorldPosition() +
                     (row.eye == kBehind ? bot.BotCalculator().OrbitalRotation() * row.eye : toEye);
    // If a wall hides the chest, the camera moves to 0.2 in front of it, on the bot's side.
    const RaycastHit wall = Physics::Linecast(chest, eye, LayersHelper::Mask(LayersHelper::DEFAULT));
    studio.Stand(wall ? MoveTowards(wall.point, chest, 0.2f) : eye, chest, 60);
    studio.TakePicture();
    game.Run(row.secondsApart);
  }
}

}  // namespace

bool SaveBotPictures(HeadlessGame& game, const std::string& file) {
  constexpr float kTimeoutSeconds = 120;
  Studio studio(330, 250);
  FrameLoop::OnDraw.RemoveAll();  // does not draw the frames between the pictures, because there may be thousands
  for (const Row& row : kRows) {
    const auto find = [&] {
      return std::ranges::find_if(HeadlessGame::Bots(),
                                  [&](const auto& bot) { return bot->IsSpawned() && row.isDoingIt(*bot); });
    };
    // The condition also holds when the battle ends, so the check of IsPlayed has to come before
    // find() is dereferenced.
    const bool isSeen = FrameLoop::RunUntil(
        [&] { return !HeadlessGame::Battle().IsPlayed() || find() != HeadlessGame::Bots().end(); }, kTimeoutSeconds);
    if (!HeadlessGame::Battle().IsPlayed()) break;
    std::printf("%s %s\n", isSeen ? (*find())->BotPlayer().UserName().c_str() : "Nobody", row.what);
    if (isSeen) TakeRow(game, studio, row, **find());
  }
  return studio.Save(file);
}
