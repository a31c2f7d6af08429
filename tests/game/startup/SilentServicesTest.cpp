#include <gmock/gmock.h>

#include "engine/device/BugReports.h"
#include "engine/device/PlatformAccounts.h"
#include "engine/device/RewardedAdverts.h"
#include "engine/device/SystemDialogs.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Scenes.h"
#include "game/assets/AssetPackLoader.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSManager.h"
#include "game/platform/AnalyticsSdk.h"
#include "game/platform/GoogleUMPManager.h"
#include "game/platform/IOSAccounts.h"
#include "game/platform/PermissionsManager.h"
#include "game/platform/RateUsManager.h"
#include "game/startup/auth/AuthIOSHelpers.h"
#include "game/startup/services/FacebookWrapper.h"
#include "game/startup/services/FirebaseAppWrapper.h"
#include "game/startup/services/UserReportingManager.h"

using namespace engine;

namespace {

using End = Callback<bool>;  // receives whether the game treated the request as successful

// Services that receive requests but never reply.
struct SilentForm : ConsentForm {
  void Show(Answer<ConsentStep>) override {}
};
struct SilentPrompt : ReviewPrompt {
  void Show(Answer<>) override {}
};
struct SilentPermissions : Permissions {
  void Request(const std::string&, Answer<>) override {}
};
struct SilentAnalytics : AnalyticsSdk {
  void CheckDependencies(Answer<>) override {}
};
struct RefusingAnalytics : AnalyticsSdk {
  void CheckDependencies(Answer<> done) override { Refuse(done); }
};
struct SilentNetwork : SocialNetwork {
  void Start(Answer<>) override {}
  void LogIn(const std::vector<std::string>&, Answer<std::string>) override {}
};
struct SilentReports : BugReports {
  void Ping(Answer<>) override {}
};
struct SilentPacks : AssetPacks {
  void Locate(const std::string&, Answer<AssetPackPlace>) override {}
  void QueryState(const std::string&, Answer<AssetPackState>) override {}
};
struct SilentGameService : GameService {
  void SignIn(Answer<>) override {}
};
struct SilentCenter : GameCenter {
  bool Prepare() override { return true; }
  void Auth(Answer<GCAuthResponse>) override {}
};
struct SilentAppleID : AppleID {
  void Login(const std::string&, Answer<Result>) override {}
};
struct SilentAdverts : RewardedAdverts {
  void Start(const Settings&, Answer<> done) override { Reply(done, kDone); }
  void Load(const std::string&, Answer<> done) override { Reply(done, kDone); }
  bool IsReady() const override { return true; }
  void Show(const std::string&, Answer<AdvertResult>) override {}
};
struct RefusingAdverts : SilentAdverts {
  void Show(const std::string&, Answer<AdvertResult> done) override { Refuse(done); }
};

template <class Service, class Side>
void Become() {
  Service::Install(std::make_unique<Side>());
}

// --- requests of the game

void AskForConsent(End end) {
  const auto fail = [end](const std::string&) { end(false); };
  const bool isAsked = GoogleUMPManager::Instance().RequestConsentInformationForm({kNoOwner, [end] { end(true); }},
                                                                                  {kNoOwner, fail}, {kNoOwner, fail});
  if (!isAsked) end(false);
}
void AskForReview(End end) {
  RateUsManager::Instance().RequestRateUsNativePopup({kNoOwner, [end] { end(true); }},
                                                     {kNoOwner, [end] { end(false); }});
}
void AskForPermission(End end) {
  PermissionsManager& permissions = PermissionsManager::Instance();
  permissions.OnPermissionRequestResponseEvent.RemoveAll();
  permissions.OnPermissionRequestResponseEvent.Add(&permissions, [end](const std::string&, bool is) { end(is); });
  if (!permissions.RequestPostNotificationsPermissionIfNeeded()) end(false);
}
void StartAnalytics(End end) {
  FirebaseAppWrapper::Instance().Init(end);
}
void StartNetwork(End end) {
  FacebookWrapper::Instance().Init(end);
}
void LogIntoNetwork(End end) {
  FacebookWrapper::Instance().Login({kNoOwner, [end](const std::optional<std::string>& token) { end(bool(token)); }});
}
void BeginReport(End end) {
  UserReportingManager::Instance().Clean();
  UserReportingManager::Instance().Configure(end);
}
void LoadPack(End end) {
  static std::unique_ptr<AssetPackLoader> loader;
  loader = std::make_unique<AssetPackLoader>("maps", "maps", &ClassOf<Sprite>);
  // Without a store, the game already has all its packs.
  if (loader->CurrentState() == AssetBundleLoaderState::Ready) return end(false);
  loader->InitializeContent({kNoOwner, [end] { end(loader->CurrentState() == AssetBundleLoaderState::Ready); }});
}
void ShowAdvert(End end) {
  const auto note = [end](ShowResult result, auto&&...) { end(result == ShowResult::Finished); };
  FrameLoop::Run(0.2f);  // until one advert is loaded
  if (!ADSManager::Show(ADSType::FreeGold, {kNoOwner, note})) end(false);
}
template <class Helper>
void SignIn(End end) {
  Helper& helper = SceneObject::Create("Helper").AddComponent<Helper>();
  helper.OnComplete.Add(&helper, [end] { end(true); });
  helper.OnError.Add(&helper, [end](const std::string&) { end(false); });
  helper.AuthorizeLite();
}
void SignInOnPhone(End end) {
  AuthAndroidHelper::OnUserChoosedLoginWithGP();  // enables the login again for players who have declined it once
  SignIn<AuthAndroidHelper>(end);
}
template <IOSLoginType type>
void SignInOnIOS(End end) {
  AuthIOSHelperWrapper::SetUsedLoginType(type);
  SignIn<AuthIOSHelperWrapper>(end);
}

struct Row {
  const char* name;
  void (*remove)();
  void (*refuse)();
  void (*fallSilent)();
  void (*ask)(End end);
  float limit;  // after how many seconds the request must have ended
};

const Row kRows[] = {
    {"consent", &ConsentForm::Remove, &Become<ConsentForm, ConsentForm>, &Become<ConsentForm, SilentForm>,
     &AskForConsent, 120},
    {"review", &ReviewPrompt::Remove, &Become<ReviewPrompt, ReviewPrompt>, &Become<ReviewPrompt, SilentPrompt>,
     &AskForReview, 120},
    {"permission", &Permissions::Remove, &Become<Permissions, Permissions>, &Become<Permissions, SilentPermissions>,
     &AskForPermission, 300},
    {"analytics", &AnalyticsSdk::Remove, &Become<AnalyticsSdk, RefusingAnalytics>,
     &Become<AnalyticsSdk, SilentAnalytics>, &StartAnalytics, 10},
    {"social network's start", &SocialNetwork::Remove, &Become<SocialNetwork, SocialNetwork>,
     &Become<SocialNetwork, SilentNetwork>, &StartNetwork, 30},
    {"social network", &SocialNetwork::Remove, &Become<SocialNetwork, SocialNetwork>,
     &Become<SocialNetwork, SilentNetwork>, &LogIntoNetwork, 150},
    {"reports", &BugReports::Remove, &Become<BugReports, BugReports>, &Become<BugReports, SilentReports>, &BeginReport,
     15},
    {"asset packs", &AssetPacks::Remove, &Become<AssetPacks, AssetPacks>, &Become<AssetPacks, SilentPacks>, &LoadPack,
     60},
    {"game service", &GameService::Remove, &Become<GameService, GameService>, &Become<GameService, SilentGameService>,
     &SignInOnPhone, 30},
    {"game centre", &GameCenter::Remove, &Become<GameCenter, GameCenter>, &Become<GameCenter, SilentCenter>,
     &SignInOnIOS<IOSLoginType::GameCenter>, 150},
    {"Apple's account", &AppleID::Remove, &Become<AppleID, AppleID>, &Become<AppleID, SilentAppleID>,
     &SignInOnIOS<IOSLoginType::AppleID>, 150},
    // Adverts are last, because ADSManager keeps the service that it has found.
    {"adverts", &RewardedAdverts::Remove, &Become<RewardedAdverts, RefusingAdverts>,
     &Become<RewardedAdverts, SilentAdverts>, &ShowAdvert, 180},
};

}  // namespace

TEST(Services, EndInAFailureWithinTheirTime) {
  Time::UseManualClock();
  Deployment::Current().advertsKey = "test";
  Configuration::AdsIronSourceCount = 10;
  for (const Row& row : kRows) {
    for (const auto& [name, become] :
         {std::pair{"silent", row.fallSilent}, {"refusing", row.refuse}, {"absent", row.remove}}) {
      become();
      const auto ends = std::make_shared<std::vector<bool>>();
      row.ask({kNoOwner, [ends](bool isGood) { ends->push_back(isGood); }});
      FrameLoop::RunUntil([&] { return !ends->empty(); }, row.limit + 1);
      FrameLoop::Run(0.1f);
      EXPECT_THAT(*ends, testing::ElementsAre(false)) << row.name << ", " << name;
    }
  }
}

TEST(Services, AnswerAStartUpThatHasBegunAnewMeanwhile) {
  Time::UseManualClock();
  Become<AnalyticsSdk, SilentAnalytics>();
  int ends = 0;
  for (int twice = 0; twice < 2; ++twice) StartAnalytics({kNoOwner, [&ends](bool) { ++ends; }});
  FrameLoop::Run(11);
  EXPECT_EQ(ends, 2);
}
