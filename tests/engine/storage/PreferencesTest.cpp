/*
 * Checks that settings and credentials survive reopening, a killed process, a damaged file and the
 * end of the program. Preferences and Credentials are global, so each test opens them on a file in
 * its own folder and the fixture closes Preferences afterwards. Changes reach the disk through an
 * explicit Save, through work posted to TaskQueue, or on closing. Some tests read the file through
 * a separate SettingsFile to see what is really stored.
 */
#include "engine/storage/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/storage/SettingsFile.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

struct StoredFiles : testing::Test {
  // Runs before the members are destroyed, so the preferences are closed while the folder object
  // still exists.
  ~StoredFiles() override {
    Preferences::Close();
    TaskQueue::Shutdown();
  }
  void Reopen() {
    Preferences::Close();
    Preferences::Open(file);
  }
  const TestFolder folder;
  // Built from `folder`, which must therefore be declared first.
  std::string file = folder / "player/settings.db";
  Object owner;
};

using PreferencesTest = StoredFiles;
using CredentialsTest = StoredFiles;

}  // namespace

TEST_F(PreferencesTest, KeepEveryValueAndItsType) {
  Preferences::Open(file);
  Preferences::SetInt("level", -5);
  Preferences::SetFloat("volume", 0.1f);
  Preferences::SetString("document", std::string(300'000, 'x'));
  Preferences::SetString("name", "Ёж");
  Preferences::SetString("gone", "1");
  Preferences::Save();
  // Deleted after the last Save, so only the closing inside Reopen can carry this to the disk.
  Preferences::Delete("gone");
  Reopen();
  EXPECT_EQ(Preferences::GetInt("level"), -5);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
  EXPECT_EQ(Preferences::GetString("document").size(), 300'000u);
  EXPECT_EQ(Preferences::GetString("name"), "Ёж");
  EXPECT_FALSE(Preferences::Has("gone"));
  // A value stored with another type counts as absent and yields the fallback: "volume" is a
  // float, "level" an int.
  EXPECT_EQ(Preferences::GetInt("volume", 7), 7);
  EXPECT_EQ(Preferences::GetString("level", "none"), "none");
  // Entries come sorted by key: document, level, name, volume. Index 1 is therefore "level".
  EXPECT_EQ(Preferences::All().at(1).second, "-5");
  Preferences::DeleteAll();
  Reopen();
  EXPECT_TRUE(Preferences::All().empty());
}

TEST_F(PreferencesTest, SurviveAKillInTheMiddleOfSaving) {
  for (int round = 0; round < 20; ++round) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    // The child saves without end until it is killed. It reports a number only after Save has
    // returned, so every number in the pipe must be found on disk later.
    if (child == 0) {
      Preferences::Open(file);
      for (int i = Preferences::GetInt("count") + 1;; ++i) {
        Preferences::SetInt("count", i);
        Preferences::SetString("document", std::string(50'000, 'a' + i % 26));
        Preferences::Save();
        if (write(ends[1], &i, sizeof i) != sizeof i) _exit(1);
      }
    }
    // Without this the parent would itself hold the writing end open, and reading would never
    // reach the end after the child's death.
    close(ends[1]);
    int saved = 0;
    const auto readNext = [&] { return read(ends[0], &saved, sizeof saved) == sizeof saved; };
    // Lets the child finish more saves each round, from 1 in the first to 134 in the last. The
    // short sleep then shifts the kill to different moments within a save.
    for (int i = 0; i < 1 + round * 7; ++i) ASSERT_TRUE(readNext());
    usleep(round * 131);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (readNext()) {
    }
    close(ends[0]);
    Preferences::Open(file);
    const int count = Preferences::GetInt("count");
    // May be greater than `saved`, as the child can be killed between saving a number and
    // reporting it.
    EXPECT_GE(count, saved);
    // Both values were set before the same Save, so they must match. With a count of 27 the
    // document consists of "b", since 27 % 26 is 1.
    EXPECT_EQ(Preferences::GetString("document"), std::string(50'000, 'a' + count % 26));
    Preferences::Close();
  }
}

TEST_F(PreferencesTest, SetADamagedFileAsideAndStart) {
  Preferences::Open(file);
  for (int i = 0; i < 1000; ++i) Preferences::SetInt("key" + std::to_string(i), i);
  Preferences::Close();
  std::vector<std::string> errors;
  Log::OnLine.Add(&owner, [&](const LogLine& line) { errors.push_back(line.text); });
  // Overwrites bytes 4096 to 12095 and leaves the beginning of the file as it was.
  std::fstream(file, std::ios::in | std::ios::out).seekp(4096).write(std::string(8000, '\xee').data(), 8000);
  Preferences::Open(file);
  EXPECT_EQ(errors.size(), 1u);
  EXPECT_TRUE(std::filesystem::exists(file + ".damaged"));
  EXPECT_TRUE(Preferences::All().empty());
  Preferences::SetInt("new", 1);
  Reopen();
  EXPECT_TRUE(Preferences::Has("new"));
}

TEST_F(PreferencesTest, AreSavedInTheNextFrame) {
  Preferences::Open(file);
  Preferences::SetInt("level", 5);
  // Runs the posted work once, as a frame would. There is no Save and no Close before the file is
  // read.
  TaskQueue::RunPosted();
  SettingsFile onDisk;
  onDisk.Open(file);
  EXPECT_TRUE(onDisk.Find("level"));
}

TEST_F(CredentialsTest, AreForTheirOwnerAlone) {
  // Switches off the process's own mask, so the permissions found below are those the code asks
  // for.
  umask(0);
  Credentials::Open(file);
  Credentials::Set("regtoken", "tok-123456");
  // Looks at every file in the folder, so files stored beside the main one must be private too.
  for (const auto& entry : std::filesystem::directory_iterator(folder / "player")) {
    EXPECT_EQ(entry.status().permissions(), std::filesystem::perms(0600)) << entry.path();
  }
  EXPECT_EQ(Log::Masked("sent tok-123456"), "sent ***");
  Credentials::Open(file);
  EXPECT_EQ(Credentials::Get("regtoken"), "tok-123456");
  Credentials::DeleteAll();
  Credentials::Open(file);
  EXPECT_FALSE(Credentials::Has("regtoken"));
  // The fixture closes only Preferences, so this takes Credentials off the test's file.
  Credentials::Open(":memory:");
}

TEST_F(PreferencesTest, WhatChangesInTheLastFrameIsKept) {
  Preferences::Open(file);
  Preferences::SetInt("volume", 3);
  // Posted work is not run by hand here, so shutting down has to write the change itself.
  TaskQueue::Shutdown();
  SettingsFile next;
  next.Open(file);
  EXPECT_TRUE(next.Find("volume"));
  next.Close();
}

TEST_F(PreferencesTest, ItsLogDoesNotGrowWithoutEnd) {
  Preferences::Open(file);
  for (int i = 0; i < 200; ++i) {
    Preferences::SetString("document", std::string(200'000, static_cast<char>('a' + i % 26)));
    Preferences::Save();
    while (TaskQueue::IsBusy()) TaskQueue::RunPosted();
  }
  // About 40 million bytes were written in total, so the log must have been reused or cut back
  // along the way.
  EXPECT_LT(std::filesystem::file_size(file + "-wal"), 6'000'000u);
}
