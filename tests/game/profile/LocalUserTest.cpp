#include "game/profile/user/LocalUser.h"

#include <gtest/gtest.h>

#include "game/profile/kits/UserKitsController.h"
#include "tests/game/profile/Profile.h"

using namespace engine;

TEST(LocalUser, APriceIsTakenCurrencyByCurrency) {
  const Object listener;
  std::string raised;
  LocalUser::OnVCurAmountChangedEvent.Add(&listener, [&] { raised += "V"; });
  LocalUser::OnRCurAmountChangedEvent.Add(&listener, [&] { raised += "R"; });
  LocalUser::OnTCurAmountChangedEvent.Add(&listener, [&] { raised += "T"; });
  LocalUser::OnBCurAmountChangedEvent.Add(&listener, [&] { raised += "B"; });
  LocalUser::OnSeasonPointsAmountChangedEvent.Add(&listener, [&] { raised += "S"; });

  GiveProfile(R"({"info":{"u_id":7,"vcur":1000,"rcur":20}})");
  EXPECT_EQ(raised, "");
  LocalUser::SubShopCost({.VCost = 100, .RCost = 50}, 3);
  EXPECT_EQ(raised, "VRTBS");
  EXPECT_EQ(LocalUser::VCur(), 700);
  EXPECT_EQ(LocalUser::RCur(), -130);  // the server decides what can be paid

  EXPECT_THROW(LocalUser::GaveShopCost({.VCost = 1, .FCost = 3'000'000'000}), std::overflow_error);
  EXPECT_EQ(LocalUser::VCur(), 700);
}

TEST(LocalUser, AnAcceptedNameUsesUpAFreeChange) {
  GiveProfile(R"({"info":{"u_id":7,"un":"\\u0416anna","trop":-3,"fcn":1}})");
  EXPECT_EQ(LocalUser::Name(), "Жanna");
  LocalUser::SetName("Bea");
  LocalUser::SetName("Cleo");
  EXPECT_EQ(LocalUser::Name(), "Cleo");
  EXPECT_EQ(LocalUser::FreeChangeName(), 0);
  EXPECT_EQ(LocalUser::Trophies(), 0);
}

TEST(LocalUser, ARefusedDocumentChangesNothing) {
  GiveProfile(R"({"info":{"u_id":7},"conf":{"mdr":{"t":1}}})");
  EXPECT_THROW(LocalUser::Init(R"({"result":false,"code":97,"info":{"u_id":8}})"), std::runtime_error);
  EXPECT_EQ(LocalUser::UserID(), 7);
  EXPECT_TRUE(LocalUser::Permission().ChangeRegion);  // testers may
  EXPECT_FALSE(LocalUser::Permission().Admin);
}
