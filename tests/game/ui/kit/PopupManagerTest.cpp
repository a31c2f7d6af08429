#include "game/ui/kit/PopupManagerV2.h"

#include <gtest/gtest.h>

#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/kit/GameErrorPopupV2.h"

using namespace engine;

namespace {

PopupManagerV2& Popups() {
  return PopupManagerV2::Instance();
}
bool IsVisible(const PopupInfoV2* popup) {
  return popup->Owner().IsActive();
}

}  // namespace

TEST(Popups, HigherLayersHideLowerOnes) {
  constexpr auto kError = PopupType::GameErrorPopup;
  PopupInfoV2* low = Popups().ShowPopup(kError);
  PopupInfoV2* normal = Popups().ShowPopup(kError, PopupPriority::Normal, true);
  PopupInfoV2* error = Popups().ShowErrorPopup();
  PopupInfoV2* nextError = Popups().ShowErrorPopup();
  EXPECT_EQ(Popups().OpenedPopupsCount(), 4);
  EXPECT_FALSE(IsVisible(low) || IsVisible(normal) || IsVisible(error));
  EXPECT_TRUE(IsVisible(nextError));

  nextError->Destroy();
  EXPECT_FALSE(Popups().DestroyPopup(nextError));
  EXPECT_TRUE(IsVisible(error));
  error->Destroy();
  EXPECT_TRUE(IsVisible(normal));
  EXPECT_FALSE(IsVisible(low));
  EXPECT_EQ(Popups().ShowPopup(kError), normal);  // no duplicate

  Scenes::Load("LumenMenu");
  EXPECT_FALSE(Popups().HaveAnyOpenedPopup());
}

TEST(Popups, AFailingListenerDoesNotKeepItsPopup) {
  const Object listener;
  GameErrorPopupV2* error = Popups().ShowErrorPopup();
  std::string result;
  error->AddDestroyEventListener(&listener, [](const std::string&, const std::any&) { throw std::runtime_error("x"); });
  EXPECT_TRUE(Popups().DestroyPopup(error));
  EXPECT_FALSE(Popups().HaveAnyOpenedPopup());
}

TEST(GameErrorPopup, ClosesByItsButtonOrItsTime) {
  const Object listener;
  int closed = 0;
  const auto show = [&](bool destroyByTimer) {
    GameErrorPopupV2* error = Popups().ShowErrorPopup();
    error->FilltWithText("Connection", "<b>lost</b>", destroyByTimer);
    error->AddDestroyEventListener(&listener, [&](const std::string& result, const std::any&) {
      EXPECT_EQ(result, GameErrorPopupV2::IS_CLOSED_BY_USER_OR_TIMOUT);
      ++closed;
    });
    return error;
  };
  GameErrorPopupV2* stays = show(false);
  FrameLoop::Run(6);
  EXPECT_EQ(closed, 0);
  show(true);
  FrameLoop::Run(6);
  EXPECT_EQ(closed, 1);
  stays->Owner().GetComponentInChildren<Button>()->Click();
  EXPECT_EQ(closed, 2);
}
