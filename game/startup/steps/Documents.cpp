/*
 * Hands the cached documents to the managers that use them, in the order of a table.
 * ReadBaseDocuments passes kBase to ReadCached, which gets the text of each row from DataManager
 * and calls the row's function; To parses the text into the record type that its target accepts.
 * The first failure ends the pass with an exception, after the cache has been cleared so that the
 * bad text is not read again.
 */
#include "game/startup/steps/Documents.h"

#include <stdexcept>

#include "game/core/config/Configuration.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/items/AdditionalValuesManager.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Flag.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/progression/abilities/AbilityGachaManager.h"
#include "game/progression/abilities/AbilityManagerV2.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/gacha/GachaManager.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/progression/tracks/ArmoryManager.h"
#include "game/progression/tracks/SeasonsManager.h"
#include "game/progression/tracks/WayToGloryManager.h"
#include "game/records/BankRecords.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/EventRecords.h"
#include "game/records/JsonClan.h"
#include "game/records/ProgressionRecords.h"
#include "game/records/SettingRecords.h"
#include "game/shop/LangBankPackManager.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/social/clans/ClanLists.h"
#include "game/social/news/NewsManager.h"
#include "game/startup/steps/DocumentRows.h"

// Rows before a failing one have already changed their managers, and this is not undone. Rows
// after it are not read.
void documents::ReadCached(std::span<const Row> rows) {
  for (const auto& [document, take] : rows) {
    try {
      const std::string& text = DataManager::Instance().GetData(document);
      // Thrown inside the try block, so a missing document is handled just like one that cannot be
      // parsed or is refused by its manager.
      if (text.empty()) throw std::runtime_error("the document is missing");
      take(text);
    } catch (const std::exception& error) {
      // Clears the failing document by itself as well, so it goes even if it was not among those
      // newly downloaded.
      DataManager::Instance().ClearData(document);
      // Clears all newly downloaded documents, because each further damaged one would need another restart.
      DataManager::Instance().ClearFetched();
      // Replaces the caught exception with one that also names the document, because a parser's
      // message alone would not tell which one failed.
      throw std::runtime_error(engine::Format("{0} ({0:D}): {1}", document, error.what()));
    }
  }
}

namespace {

using documents::Row, documents::To;

// A wrapper is needed because Configuration::Update takes a part of the record, not the whole
// record that To passes.
void UpdateConfiguration(const JSON_SETTING& json) {
  Configuration::Update(json.d.value());
}

// A row names one function, so this one passes the same parsed record to both managers. The rows
// for the two kinds of event groups come later in the table, when both lists are filled.
void TakeGameEvents(const JSON_GAME_EVENTS& json) {
  GameEventsManager::Instance().InitEventsList(json);
  GameEventsCircularManager::Instance().InitEventsList(json);
}

// The documents and the functions that read them. The order matters: documents must come after those to which they
// refer.
using enum CRCType;
using Values = AVDesc::AdditionalValuesManager;

// A document can have several rows and is then parsed for each. ACHIEVEMENT comes first to fill
// the achievements, and again after MEDAL, because LinkAchievements needs the medals to exist. In
// the same way, ABILITY stands before AV_DESC_ABILITY, which adds values in the same manager. For
// a new row, the parameter type of the function decides how the text is parsed.
constexpr Row kBase[] = {
    {ACHIEVEMENT, To<&AchievementManager::InitBaseList>},
    {CONTRACT, To<&DailyQuestsManager::InitBaseList>},
    {FLAG, To<&FlagList::Init>},
    {CARD, To<&CardList::Init>},
    {LOGO, To<&LogoList::Init>},
    {MEDAL, To<&MedalsList::Init>},
    {ACHIEVEMENT, To<&MedalsList::LinkAchievements>},
    {SEASON, To<&SeasonsManager::Init>},
    {MAP, To<&MapList::InitBaseList>},
    {SETTING, To<&UpdateConfiguration>},
    {NLVLREWARD, To<&SEventsManager::Init>},
    {LEAGUEVALUE, To<&LeagueManager::Init>},
    {GLORY, To<&WayToGloryManager::Init>},
    {ABILITY, To<&AbilityManagerV2::Init>},
    {NEWS, To<&NewsManager::Init>},
    {GAME_EVENT, To<&TakeGameEvents>},
    {GAME_EVENT_GROUP, To<&GameEventsManager::InitEventGroupsList>},
    {SUBSCRIBE, To<&SubscriptionsManager::CacheSubscriptionsBaseDataJSON>},
    {CHEST_LOC, To<&ChestInfoParser::InitLoc>},
    {CLAN_UPGRADE, To<&ClanUpgradeList::Init>},
    {CLAN_LOGO, To<&ClanLogoList::Init>},
    {LANG_BANK_PACKAGE, To<&LangBankPackManager::InitLoc>},
    {GAME_EVENT_GROUP_CIRCULAR, To<&GameEventsCircularManager::InitEventGroupsList>},
    {AV_DESC_WEAR, To<&Values::InitWear>},
    {AV_DESC_WEAPON, To<&Values::InitWeapon>},
    {AV_DESC_GRENADE, To<&Values::IniGrenade>},
    {AV_DESC_BOOSTER, To<&Values::InitBooster>},
    {AV_DESC_KILLSTREAK, To<&Values::InitKillstreak>},
    {GACHA, To<&GachaManager::Init>},
    {ABILITY_GACHA, To<&AbilityGachaManager::Init>},
    {AV_DESC_ABILITY, To<&AbilityManagerV2::InitAdditionalValues>},
    {ARMORY, To<&ArmoryManager::Init>},
};

}  // namespace

// Passes on the exception from ReadCached, so the caller must expect one when a document is
// missing or damaged.
void ReadBaseDocuments() {
  documents::ReadCached(kBase);
}
