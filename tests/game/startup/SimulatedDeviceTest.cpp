#include "game/platform/SimulatedDevice.h"

#include "game/core/config/Configuration.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"
#include "tests/game/Support.h"
#include "tests/game/startup/StartupTest.h"

using namespace engine;
using namespace testing;

// Starts the game on a simulated device from assets/Devices/. The login must contain the device's platform account, and
// no errors may occur.
class SimulatedStart : public StartupTest {
 protected:
  void SignsInAs(const char* player, const char* file) {
    LoggedLines log;
    SimulatedDevice::Install(Format("assets/Devices/{0}.json", file));
    FirstLoadingPerfomanceManager::UseDefaultAnswers();
    Begin();
    ASSERT_TRUE(ReachesMenu());
    EXPECT_THAT(last["auth/reg/"], HasSubstr(player));
    EXPECT_TRUE(Configuration::EnableFirebaseAnalytic);
    EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
    EXPECT_THAT(log.Take(LogLevel::Exception), IsEmpty());
  }
};

TEST_F(SimulatedStart, OnAPhone) {
  SignsInAs("=play-1", "Phone");
}

TEST_F(SimulatedStart, OnIOS) {
  SignsInAs("=center-1", "iOS");
}
