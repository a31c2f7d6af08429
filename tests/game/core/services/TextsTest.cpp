/*
 * Checks the shipped texts against the code that asks for them: tips and error codes must have
 * terms, terms must be unique, and error texts must be filled in for every language. The last test
 * switches the language and counts the change events.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/base/Format.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "engine/text/Csv.h"
#include "engine/text/Localisation.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/core/services/TipsManager.h"

using namespace engine;

TEST(Texts, EveryScreenHasTipsAndEveryErrorItsWords) {
  for (int category = 0; category < static_cast<int>(TipsManager::Category::end); ++category) {
    // One call gives one tip, so each category is asked repeatedly; this samples the tips and does
    // not prove each of them.
    for (int i = 0; i < 20; ++i) {
      const std::string tip = TipsManager::GetTip(static_cast<TipsManager::Category>(category));
      EXPECT_TRUE(Localisation::HasTerm(tip)) << tip;
    }
  }
  // NONE only tells which enum is meant. Going through its entries makes a new code without texts
  // fail here.
  for (const auto& code : EnumInfoOf(ErrorInfo::CODE::NONE).Entries()) {
    for (const char* part : {"ErrorsInfoTitles/", "ErrorsInfoDescr/", "ErrorsInfoMainButton/"}) {
      EXPECT_TRUE(Localisation::HasTerm(part + code.name)) << part << code.name;
    }
  }
}

// If a term exists twice, the later text would be shown in both places.
TEST(Texts, HaveATermOfTheirOwn) {
  // The set spans the files, so a term repeated in another file is found too.
  std::set<std::string> terms;
  for (const std::string& file : Resources::FindAll("localisation", ClassOf<TextAsset>())) {
    std::string text;
    ASSERT_TRUE(Resources::ReadText(file, text));
    const auto rows = ReadCsv(text);
    ASSERT_TRUE(rows) << file;
    // Row 0 holds the column headings.
    for (size_t row = 1; row < rows->size(); ++row) {
      const std::string& term = (*rows)[row].front();
      EXPECT_TRUE(term.empty() || terms.insert(term).second) << term;
    }
  }
  // If no files were found, the loop would check nothing and pass.
  EXPECT_GT(terms.size(), 1000);
}

TEST(Texts, TellOfErrorsInEveryLanguage) {
  for (const char* file : {"localisation/errors", "localisation/connections"}) {
    std::string text;
    ASSERT_TRUE(Resources::ReadText(file, text));
    const auto rows = ReadCsv(text);
    ASSERT_TRUE(rows);
    for (const auto& row : *rows) {
      // A row must have as many cells as the heading row and no empty one, so a language left out
      // fails.
      const bool isComplete = row.size() == rows->front().size() && std::ranges::find(row, "") == row.end();
      EXPECT_TRUE(isComplete) << row.front();
    }
  }
}

TEST(Texts, ChangeWithTheLanguageOnce) {
  Preferences::Open(":memory:");
  const Object listener;
  int changes = 0;
  CustomLanguageManager::OnCurrentLanguageCodeHasBeenChangedEvent.Add(&listener, [&] { ++changes; });
  EXPECT_EQ(TimeUtils::GetTimeTranslationStr(7200), "2 h");
  // Only the first switch to German counts: English is already in use, the second German repeats
  // it, and the unknown Elvish leaves German in place.
  for (const char* language : {"English", "German", "German", "Elvish"}) {
    CustomLanguageManager::SetCurrentLanguage(language);
  }
  EXPECT_EQ(TimeUtils::GetTimeTranslationStr(7200), "2 Std.");
  EXPECT_EQ(changes, 1);
}
