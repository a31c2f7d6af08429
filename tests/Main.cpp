#include <fnmatch.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "engine/base/Math.h"

namespace {

// Returns whether the name matches one of the wildcard patterns, which are separated by colons.
bool IsAmong(const std::string& name, const std::string& patterns) {
  for (size_t start = 0; start <= patterns.size();) {
    const size_t end = std::min(patterns.find(':', start), patterns.size());
    if (fnmatch(patterns.substr(start, end - start).c_str(), name.c_str(), 0) == 0) return true;
    start = end + 1;
  }
  return false;
}

std::vector<std::string> ChosenTests() {
  const std::string filter = GTEST_FLAG_GET(filter);
  const size_t minus = std::min(filter.find('-'), filter.size());
  const std::string wanted = minus == 0 ? "*" : filter.substr(0, minus);
  std::vector<std::string> names;
  const testing::UnitTest& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i) {
    const testing::TestSuite& suite = *all.GetTestSuite(i);
    for (int k = 0; k < suite.total_test_count(); ++k) {
      const std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(k)->name();
      const bool isLeftOut = minus < filter.size() && IsAmong(name, filter.substr(minus + 1));
      if (IsAmong(name, wanted) && !isLeftOut) names.push_back(name);
    }
  }
  return names;
}

void Print(std::FILE* text) {
  std::rewind(text);
  for (int c; (c = std::fgetc(text)) != EOF;) std::putchar(c);
}

}  // namespace

// The game uses global state, so each test runs in its own process, whether CTest or a developer starts it.
int main(int argc, char** argv) {
  GTEST_FLAG_SET(brief, true);
  testing::InitGoogleTest(&argc, argv);
  // Uses the same random numbers in every run, so that a failure can be repeated. --gtest_random_seed=7 changes them.
  engine::Random::Seed(static_cast<uint32_t>(GTEST_FLAG_GET(random_seed)));
  if (GTEST_FLAG_GET(list_tests)) return RUN_ALL_TESTS();
  const std::vector<std::string> tests = ChosenTests();
  if (tests.size() < 2) return RUN_ALL_TESTS();
  int failed = 0;
  for (const std::string& test : tests) {
    std::printf("%s\n", test.c_str());
    std::fflush(stdout);
    GTEST_FLAG_SET(filter, test);
    // Only prints the output of failed tests.
    std::FILE* const told = std::tmpfile();
    const pid_t child = fork();
    if (child == 0) {
      dup2(fileno(told), STDOUT_FILENO);
      dup2(fileno(told), STDERR_FILENO);
      return RUN_ALL_TESTS();
    }
    int status = 1;
    waitpid(child, &status, 0);
    if (status != 0) Print(told);
    std::fclose(told);
    if (status == 0) continue;
    std::printf("FAILED: %s\n", test.c_str());
    ++failed;
  }
  std::printf("%zu tests, %d failed\n", tests.size(), failed);
  return failed > 0;
}
