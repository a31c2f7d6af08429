/*
 * Checks that texts imported from CSV are looked up by term in the current language. The texts and
 * the language are global, so the fixture imports the same table before each test and returns to
 * English afterwards.
 */
#include "engine/text/Localisation.h"

#include <gtest/gtest.h>

#include "engine/storage/Preferences.h"

using namespace engine;

namespace {

// Covers quoted cells with commas, line breaks and doubled quotes, an empty line, mixed line
// endings, and a last row that lacks its Russian cell.
constexpr const char* kTexts =
    "Term,Desc,English [en],Russian [ru]\r\n"
    "Popups/ok,the button,OK,Хорошо\n"
    "Popups/coins,,\"You have {[VALUE]} coins, {[NAME]}.\nSpend \"\"them\"\"!\",{[VALUE]} монет\n"
    "\n"
    "Popups/new,,New\n";

struct LocalisationTest : testing::Test, Object {
  LocalisationTest() { EXPECT_TRUE(Localisation::ImportCsv("", kTexts, true)); }
  ~LocalisationTest() override { Localisation::SetCurrentLanguage("English"); }
};

}  // namespace

TEST_F(LocalisationTest, ReadsInTheCurrentLanguage) {
  EXPECT_EQ(Localisation::Translate("Popups/ok"), "OK");
  // Inserted values are not searched for placeholders again, so the "{[NAME]}" given for VALUE
  // stays as it is. NAME has no value here and is left standing.
  EXPECT_EQ(Localisation::Translate("Popups/coins", {{"VALUE", "{[NAME]}"}, {"OTHER", "1"}}),
            "You have {[NAME]} coins, {[NAME]}.\nSpend \"them\"!");
  int changes = 0;
  Subscriptions counting;
  Localisation::OnChanged.Add(counting, [&] { ++changes; });
  EXPECT_TRUE(Localisation::SetCurrentLanguage("Russian"));
  // Choosing the current language again succeeds but reports no change, hence one change in total.
  EXPECT_TRUE(Localisation::SetCurrentLanguage("Russian"));
  EXPECT_FALSE(Localisation::SetCurrentLanguage("russian"));
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Localisation::CurrentLanguageCode(), "ru");
  EXPECT_EQ(Preferences::GetString("Language"), "Russian");
  EXPECT_EQ(Localisation::Translate("Popups/ok"), "Хорошо");
  // There is no Russian text for this term, so the English one serves.
  EXPECT_EQ(Localisation::Translate("Popups/new"), "New");
  EXPECT_EQ(Localisation::Translate("Popups/unknown"), "Popups/unknown");
  EXPECT_FALSE(Localisation::HasTerm("Popups/unknown"));
}

TEST_F(LocalisationTest, TakesNewerTextsIntoACategory) {
  // Keys are put below the category, so "ok" replaces "Popups/ok". With true as the last argument,
  // terms that are not in the new table stay.
  EXPECT_TRUE(Localisation::ImportCsv("Popups", "Key,English,Polish [pl]\nok,Fine,Dobrze\nlater,Later,\n", true));
  EXPECT_EQ(Localisation::Translate("Popups/ok"), "Fine");
  EXPECT_EQ(Localisation::Translate("Popups/later"), "Later");
  EXPECT_TRUE(Localisation::HasTerm("Popups/new"));
  EXPECT_TRUE(Localisation::SetCurrentLanguage("Polish"));
  EXPECT_EQ(Localisation::Translate("Popups/ok"), "Dobrze");
  // An empty text, a quote that is never closed, and a row with more cells than the header.
  for (const char* damaged : {"", "Term,English\nok,\"Open", "Term,English\nok,One,Two"}) {
    EXPECT_FALSE(Localisation::ImportCsv("Popups", damaged, false)) << damaged;
  }
  // With false, the category is replaced as a whole, so "Popups/new" disappears.
  EXPECT_TRUE(Localisation::ImportCsv("Popups", "Term,English\nok,Yes\n", false));
  EXPECT_FALSE(Localisation::HasTerm("Popups/new"));
}
