#include "game/profile/user/LocalUser.h"

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUserPremiumData.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/JsonRadar.h"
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
  EXPECT_EQ(LocalUser::RCur(), -130);  // may become negative, because the server decides whether the player can pay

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
  EXPECT_TRUE(LocalUser::Permission().ChangeRegion);  // testers have this right
  EXPECT_FALSE(LocalUser::Permission().Admin);
}
TEST(LocalUser, ADocumentNeedsAllItsKits) {
  for (const char* kits : {R"({"ukit":null})", R"({"ukit":{"we":[],"wr":[],"gr":[],"bo":[]}})", R"({"info":null})"}) {
    EXPECT_THROW(GiveProfile(kits), std::runtime_error) << kits;
  }
}

TEST(LocalUser, PremiumIsExtendedFromWhatIsLeft) {
  Time::UseManualClock();
  GiveProfile(Format(R"({{"info":{{"u_id":7,"pE":{0}}}}})", UnixTime::CurrentPHPTime() + 99));
  LocalUser::ExtendPremium(3600);
  EXPECT_FLOAT_EQ(LocalUser::PremiumData().RentTotalSecLeft(), 3701);
  GiveProfile(R"({"info":{"u_id":7,"pE":5}})");  // the profile from the server has priority
  EXPECT_FALSE(LocalUser::HavePremium());
  LocalUser::ExtendPremium(3600);
  EXPECT_FLOAT_EQ(LocalUser::PremiumData().RentTotalSecLeft(), 3601);
}

TEST(LocalUser, OtherManagersGetTheirPartsAndTheSeasonsOfTheLatestDocument) {
  const Object manager;
  std::string heard;
  ProfileParts::OnNewLevelEvent.Add(&manager, [&](const auto& event) { heard += Format("event{0} ", event.i); });
  ProfileParts::OnQuests.Add(&manager, [&](const JSON_Quests& quests) { heard += Format("quest{0} ", quests.c1); });
  ProfileParts::OnSeasons.Add(&manager, [&](const auto& seasons) {
    for (const auto& season : seasons) heard += Format("{0}:{1} ", season.sid, season.s);
  });
  GiveProfile(R"({"evs":[{"i":1,"et":3},{"i":2,"et":10}],"dcon":{"c1":250},"sea":[{"sid":1,"s":1},{"sid":4,"s":1}]})");
  GiveProfile(R"({"sea":[{"sid":4,"s":2}],"gl":[{"mid":1,"s":6}]})");
  EXPECT_EQ(heard, "event2 quest250 1:1 4:1 quest0 4:2 ");
  EXPECT_EQ(ProfileParts::UserGlory().s, 6);
}

TEST(RadarItem, ReadsVectorsAsTheMapsFilesWriteThem) {
  const auto radar = FromJson<JSON_RadarItem>(R"({"rmlbP":{"x":-40,"y":0,"z":2.5}})");
  EXPECT_EQ(radar.rmlbP, (Vec3{-40, 0, 2.5f}));
  EXPECT_EQ(radar.sc, 1024);
  EXPECT_FALSE(JSON_RadarItem::ReadFromFile("Nowhere"));
}
