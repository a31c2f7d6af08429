// Checks that the shipped documents are consistent: every id refers to an existing item, and all texts exist.

#include <gmock/gmock.h>

#include <set>

#include "backend/accounts/Account.h"
#include "backend/rules/Documents.h"
#include "engine/audio/Sound.h"
#include "engine/json/Json.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/Material.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Signs.h"
#include "game/assets/AssetManager.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "game/core/types/WeaponUtils.h"
#include "game/net/protocol/Versions.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/items/AdditionalValuesManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/records/BankRecords.h"
#include "game/records/EventRecords.h"
#include "game/records/ItemRecords.h"
#include "game/records/ProgressionRecords.h"
#include "game/records/SettingRecords.h"
#include "game/startup/steps/Documents.h"
#include "game/ui/menu/viewer/PictureSubject.h"
#include "tests/game/Support.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;
using enum CCItemType;
using testing::IsEmpty;

namespace {

// Parses the text that DataManager holds and returns only its list `d`. The list is returned by
// value because the document around it is a temporary, so callers can loop over the result
// directly.
template <class Document>
auto Read(CRCType type) {
  return FromJson<Document>(DataManager::Instance().GetData(type)).d;
}

// Converts the type number of a reward into the kind of item. Each source of rewards has its own type numbers. Those
// without an entry are amounts, such as credits.
using RewardKinds = std::map<int, CCItemType>;
// A marker for the tables below, where chests need a value of their own. Gives must test for it
// before it calls GetItemByID, which would otherwise be asked for an item of kind NONE.
constexpr CCItemType CHEST = NONE;
const RewardKinds kTrackRewards = {{12, WEAPON_PART}, {19, CARD},  {20, BOOSTER},    {21, MEDAL},     {22, WEAPON},
                                   {23, WEAR},        {24, CHEST}, {26, KILLSTREAK}, {27, BLUEPRINT}, {28, BLUEPRINT}};
// This table can't be merged with the one above: 27 is a blueprint there and a grenade here. A
// number that is missing here is skipped by Gives without any message, so a new type of reward
// must be added to be checked.
const RewardKinds kSeasonRewards = {{12, WEAPON_PART}, {17, LOGO},      {19, CARD},     {20, BOOSTER},    {21, MEDAL},
                                    {22, WEAPON},      {23, WEAR},      {24, CHEST},    {26, KILLSTREAK}, {27, GRENADE},
                                    {28, BLUEPRINT},   {29, BLUEPRINT}, {30, BLUEPRINT}};
// Number 5 shows why the source matters: it is a grenade among the level rewards, a weapon part
// among the achievements and a blueprint in the packs of the bank.
const RewardKinds kLevelRewards = {{4, BOOSTER}, {5, GRENADE}, {6, CHEST}, {22, WEAPON}, {23, WEAR}, {26, KILLSTREAK}};
const RewardKinds kAchievementRewards = {{3, CHEST}, {4, MEDAL}, {5, WEAPON_PART}};
const RewardKinds kPackItems = {{1, WEAPON},  {3, WEAR},        {5, BLUEPRINT}, {7, GRENADE}, {8, WEAPON_PART},
                                {9, BOOSTER}, {10, KILLSTREAK}, {11, CARD},     {12, LOGO},   {13, MEDAL}};

struct Catalogue : testing::Test {
  Catalogue() {
    // DataManager keeps downloaded documents in the preferences. A store in memory starts empty,
    // so the tests read the shipped documents and not a copy left by an earlier run.
    Preferences::Open(":memory:");
    ReadBaseDocuments();
    ReadShopDocuments();
    ReadBankDocuments();
  }
  // Checks that no look-up has failed. Failures are reported in the log or by the exception reporter.
  ~Catalogue() override {
    // Work that is put off to a later frame gets half a second to finish, so that its errors are
    // in the log before the log is taken.
    FrameLoop::Run(0.5f);
    EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
    EXPECT_THAT(log.Take(LogLevel::Exception), IsEmpty());
  }

  // Chests and blueprints are not included. The tests reach them through `shop.Chests` and
  // GetBlueprintByID instead.
  std::vector<CCItem*> ShopItems() const {
    return All(shop.Weapons, shop.WeaponParts, shop.Wears, shop.KillStreaks, shop.Grenades, shop.Boosters);
  }
  static std::vector<CCItem*> ProfileItems() {
    return All(CardList::Instance().Cards, LogoList::Instance().Logos, MedalsList::Instance().Medals);
  }
  // Joins lists of owning pointers into one list of plain pointers, in the order of the arguments.
  // The items still belong to the lists, so the result must not be kept longer than they are.
  static std::vector<CCItem*> All(const auto&... lists) {
    std::vector<CCItem*> items;
    (std::ranges::for_each(lists, [&](const auto& item) { items.push_back(item.get()); }), ...);
    return items;
  }

  // Checks one reward by the rules of its source. With kTrackRewards, for example, kind 22 and id
  // 7 look up weapon 7, and kind 24 looks for a chest of type 7. Chests and blueprints are
  // expected at once. For the other kinds a failed look-up has no expectation here; it shows up
  // when the destructor takes the log.
  void Gives(const RewardKinds& kinds, int kind, int id) {
    const auto found = kinds.find(kind);
    if (found == kinds.end()) return;
    if (found->second == CHEST) {
      const auto isIt = [&](const auto& chest) { return static_cast<int>(chest->Type) == id; };
      EXPECT_TRUE(std::ranges::any_of(shop.Chests, isIt)) << "chest " << id;
    } else if (found->second == BLUEPRINT) {
      EXPECT_TRUE(shop.GetBlueprintByID(id));
    } else {
      given.insert(shop.GetItemByID(found->second, id));
    }
  }

  // As a member it exists before the constructor's body runs, so errors from reading the documents
  // are collected too. It is destroyed only after the destructor's body, which still needs it.
  LoggedLines log;
  ShopManager& shop = ShopManager::Instance();
  // Filled by Gives and searched at the end of the rewards test. It holds pointers and not ids, so
  // a card and a medal with the same id stay distinct. That needs GetItemByID to return the very
  // object that is in the list.
  std::set<CCItem*> given;
};

void ExpectSign(const std::string& sign) {
  EXPECT_TRUE(Signs::All().Find(sign)) << "assets/signs/ lacks " << sign;
}

// Finds the keys of `written` that `read` does not have, at any depth.
void FindUnknownKeys(const Json& written, const Json& read, std::set<std::string>& unknown) {
  // Elements are paired by index, so the second text must keep the order and number of the
  // elements of the first.
  for (size_t i = 0; i < written.Items().size(); ++i) FindUnknownKeys(written[i], read[i], unknown);
  for (const auto& [key, value] : written.Members()) {
    // The search goes on below an unknown key, so the keys nested in it are compared too.
    if (!read.Has(key)) unknown.insert(key);
    FindUnknownKeys(value, read[key], unknown);
  }
}

// Reads a document into its type and writes it back. A key without a field is lost on the way, so
// what the second text lacks is what the game would ignore. This relies on ToJson writing fields
// that hold their default value; if it left them out, correct keys would be reported.
template <class Document>
void ExpectKnownKeys(CRCType type) {
  const std::string& text = DataManager::Instance().GetData(type);
  std::set<std::string> unknown;
  FindUnknownKeys(Json::Parse(text), Json::Parse(ToJson(FromJson<Document>(text))), unknown);
  EXPECT_THAT(unknown, IsEmpty()) << EnumText(type);
}

}  // namespace

TEST_F(Catalogue, HasEveryDocumentThatItsListNames) {
  const Json versions = Json::Parse(backend::DocumentText("CRC"));
  for (const auto& [name, number] : EnumInfoOf(CRCType{}).Entries()) {
    // Zero stands for no document. The test below expects that nothing is stored under its key
    // either.
    if (number == 0) continue;
    // Only the result flag is needed here, so one type can read all the documents, whatever their
    // lists contain.
    const auto document = FromJson<JSON_DATA_ITEM>(DataManager::Instance().GetData(static_cast<CRCType>(number)));
    EXPECT_TRUE(document.result) << name;
    EXPECT_TRUE(versions.Has(ToText(number))) << name;
  }
}

TEST_F(LocalBackendTest, ServesTheWholeCatalogueToADeviceThatCanReadNothing) {
  std::map<int, int> versions;
  // The device claims to have version -1 of everything. This differs from what the server lists,
  // so no document may be passed over as already present.
  for (const auto& [name, number] : EnumInfoOf(CRCType{}).Entries()) versions[static_cast<int>(number)] = -1;
  Preferences::SetString("CRC", ToJson(versions));
  bool isComplete = false;
  // Errors have no listener. A failed download leaves `isComplete` false, and the assertion below
  // then stops the test.
  DataManager::Instance().Init({this, [&] { isComplete = true; }}, {});
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return isComplete; }));
  for (const auto& [name, number] : EnumInfoOf(CRCType{}).Entries()) {
    const std::string key = Format("CRCD{0}", number);
    EXPECT_EQ(Preferences::Has(key), number != 0) << name;
    if (number == 0) continue;
    const std::string shipped = backend::DocumentText(key);
    // The stored text is the shipped one with its version put in front. For version 7,
    // `{"result":true}` becomes `{"crc":7,"result":true}`: substr(1) drops the opening brace, and
    // the doubled brace in the pattern stands for a single one.
    EXPECT_EQ(Preferences::GetString(key), Format("{{\"crc\":{0},{1}", VersionOfDocument(shipped), shipped.substr(1)));
  }
}

// A misspelt key raises no error when a document is read: the field just keeps its default value.
// An item could thus lose its price or its power unnoticed, so each type of document is compared
// with its own text.
TEST_F(Catalogue, HasNoMisspeltKeyAmongTheItems) {
  ExpectKnownKeys<JSON_WEAPONS>(CRCType::WEAPONS);
  ExpectKnownKeys<JSON_WEAPON_PARTS>(CRCType::WEAPON_PARTS);
  ExpectKnownKeys<JSON_WEARS>(CRCType::WEARS);
  ExpectKnownKeys<JSON_GRENADES>(CRCType::GRENADES);
  ExpectKnownKeys<JSON_BOOSTERS>(CRCType::BOOSTERS);
  ExpectKnownKeys<JSON_KILLSTREAKS>(CRCType::KILLSTREAK);
  ExpectKnownKeys<JSON_WEAPON_UPGRADES>(CRCType::WEAPON_UPGRADES);
  ExpectKnownKeys<JSON_WEAR_UPGRADES>(CRCType::WEAR_UPGRADES);
  ExpectKnownKeys<JSON_KILLSTREAK_UPGRADES>(CRCType::KILLSTREAK_UPGRADES);
  ExpectKnownKeys<JSON_BLUEPRINTS>(CRCType::BLUEPRINT);
  ExpectKnownKeys<JSON_CHESTS>(CRCType::CHESTS);
  ExpectKnownKeys<JSON_ASSEMBLAGES>(CRCType::ASSEMBLAGE);
}

TEST_F(Catalogue, SellsEachItemOnceAndKeepsItsPartsThroughItsUpgrades) {
  for (CCItem* item : ShopItems()) {
    SCOPED_TRACE(item->CCItem::ToString());
    // The same object must come back, not just an equal one. If two items of a kind had the same
    // id, the look-up could return only one of them, and the other would fail here.
    EXPECT_EQ(shop.GetItemByID(item->ItemType(), item->ItemID), item);
    if (item->State != ItemStateType::Enable) {
      EXPECT_FALSE(item->ShopCost);
    }
    // Null for kinds of items that have no upgrades, so the lines below test the pointer before
    // they use it.
    const auto* upgradable = dynamic_cast<IUpgradableCCItem*>(item);
    if (item->State == ItemStateType::Upgrade) {
      EXPECT_TRUE(upgradable && upgradable->UpgradeID != 0)
          << "It has no row in CRCD32 (weapons), CRCD33 (wears) or CRCD34 (killstreaks)";
    }
    // Nothing leads on from this item, either because its kind has no upgrades or because it is
    // the end of its chain.
    if (!upgradable || !upgradable->Upgrade) continue;

    // The step that leads from this item to the next. In a chain A, B, C, the visit to A sees the
    // step whose reward is B and whose previous level rewards A.
    const BaseUpgrade& level = *upgradable->Upgrade;
    // An assertion and not an expectation, because the lines below dereference the reward and the
    // previous level.
    ASSERT_TRUE(level.RewardShopItem && level.PrevLevel() && level.Cost);
    EXPECT_EQ(level.PrevLevel()->RewardShopItem, upgradable);
    EXPECT_EQ(level.RewardShopItem->SystemName, item->SystemName);
    // The required level must not fall along the chain. If the previous step needs level 12 and
    // the item itself 15, this step needs at least 15.
    EXPECT_GE(level.NeedLvl, std::max<int>(level.PrevLevel()->NeedLvl, item->NeedLvl));
    if (const Blueprint* plan = shop.GetBlueprintByID(level.BlueprintID)) {
      EXPECT_EQ(plan->ContainedItem->SystemName, item->SystemName);
    }
    if (const auto* weapon = dynamic_cast<Weapon*>(item)) {
      // The cast to a reference throws if the upgrade of a weapon is not a weapon, which also
      // fails the test.
      const auto& next = dynamic_cast<const Weapon&>(*level.RewardShopItem);
      EXPECT_GT(next.Power, weapon->Power);
      // Parts that could be mounted before the upgrade must still fit after it, and the parts that
      // come with the new weapon must suit it.
      EXPECT_TRUE(next.PossibleParts == weapon->PossibleParts);
      for (const WeaponPart* part : next.IncludedPartsSlot.Parts()) EXPECT_TRUE(next.IsWeaponPartSuitable(part));
    }
  }
}

// Works in two stages. The loops pass the rewards of all these sources to Gives, which checks them
// and collects the items in `given`. Only then can the last loop tell which cards, logos and
// medals nobody hands out. A new source of rewards must be added before that loop.
TEST_F(Catalogue, RewardsAreThingsThatExistAndEveryCardLogoAndMedalCanBeHad) {
  for (const auto& step : Read<JSON_GLORY>(CRCType::GLORY)) Gives(kTrackRewards, step.vT, step.v);
  for (const auto& step : Read<JSON_ARMORY>(CRCType::ARMORY)) Gives(kTrackRewards, step.vT, step.v);
  for (const auto& goal : Read<JSON_ACHIEVEMENTS>(CRCType::ACHIEVEMENT)) Gives(kAchievementRewards, goal.rT, goal.r);
  // Chests are the only items looked up for contracts. Rewards of other types are passed over as
  // amounts.
  for (const auto& quest : Read<JSON_CONTRACTS>(CRCType::CONTRACT)) Gives({{3, CHEST}}, quest.rT, quest.rV);
  // The three documents have different types but the same shape, groups with steps in `il`, so one
  // generic function serves them all.
  const auto giveSteps = [&](const auto& groups) {
    for (const auto& group : groups) {
      for (const auto& step : group.il) Gives(kSeasonRewards, step.vT, step.v);
    }
  };
  giveSteps(Read<JSON_SEASONS>(CRCType::SEASON));
  giveSteps(Read<JSON_GAME_EVENTS_GROUP>(CRCType::GAME_EVENT_GROUP));
  giveSteps(Read<JSON_GAME_EVENTS_CIRCULAR_GROUP>(CRCType::GAME_EVENT_GROUP_CIRCULAR));
  for (const auto& gacha : Read<JSON_GACHA>(CRCType::GACHA)) {
    for (const auto& reward : gacha.itms) Gives(kSeasonRewards, reward.t, reward.v);
  }
  for (const auto& level : Read<JSON_NLVLREWARD>(CRCType::NLVLREWARD)) {
    using Rewards = std::vector<JSON_NewLvlSEventRewardsData::JSON_RewardData>;
    // The rewards are a JSON text inside a string of the document, so they have to be parsed a
    // second time. The packs below are stored in the same way.
    for (const auto& reward : FromJson<Rewards>(level.i)) Gives(kLevelRewards, reward.it, reward.id);
  }
  for (const auto& pack : Read<JSON_BANK_PACKAGE>(CRCType::BANK_PACKAGE)) {
    using Items = std::vector<JSON_BankItemPackageItems::JSON_Item>;
    for (const auto& item : FromJson<Items>(pack.il)) Gives(kPackItems, item.it, item.id);
  }
  for (CCItem* item : ProfileItems()) {
    // An enabled item can be had without a reward, and an item for chests only comes from a chest.
    // Drops are not collected in `given`, so the latter would otherwise be reported wrongly.
    const bool needsNoReward = item->State == ItemStateType::Enable || item->State == ItemStateType::OnlyInChest;
    EXPECT_TRUE(needsNoReward || given.contains(item)) << item->ToString();
  }
}

TEST_F(Catalogue, ANewPlayerOwnsItsItems) {
  const JSON_InventoryData owned = backend::Account::New(1, "Ann").inventory;
  const auto exist = [&](CCItemType type, const auto& items) {
    for (const auto& item : items) EXPECT_TRUE(shop.GetItemByID(type, item.id));
  };
  // Only the number of weapons is fixed. The other lists may be empty, and then their check passes
  // without looking anything up.
  EXPECT_THAT(owned.we, testing::SizeIs(3));
  exist(WEAPON, owned.we);
  exist(WEAR, owned.wr);
  exist(GRENADE, owned.gr);
  exist(BOOSTER, owned.bo);
  exist(KILLSTREAK, owned.ks);
  exist(CARD, owned.cd);
  exist(LOGO, owned.lg);
}

// Collects the terms that the items and documents lead to, and only then looks them up, first in
// English and then in the other languages. The set keeps a term that several items share from
// being reported more than once.
TEST_F(Catalogue, HasItsTextsInEveryLanguage) {
  std::set<std::string> terms;
  for (CCItem* item : ShopItems()) {
    terms.insert({item->Name, item->Desc, item->SubTypeDesc});
    for (const auto& line : AVDesc::AdditionalValuesManager::Instance().GetAdditionalValues(item)) {
      terms.insert({line.LocTerm(), line.TitleTerm()});
    }
  }
  for (CCItem* item : ProfileItems()) terms.insert(item->Name);
  for (const auto& chest : shop.Chests) {
    const ChestType type = chest->Type;
    terms.insert({BaseChest::GetNameTerm(type), BaseChest::GetDescTerm(type), BaseChest::GetPossibleDropTerm(type),
                  BaseChest::GetRewardCountTerm(type)});
    const auto drops = ChestInfoParser::Instance().GetChestItems(type);
    // A chest without drops would add no terms and so pass unnoticed.
    EXPECT_FALSE(drops.empty()) << EnumText(type);
    for (const auto& drop : drops) terms.insert(drop.Name);
  }
  // Inserts one field of each record into the patterns. Achievement 7, for example, gives
  // `Achivements/ach7name` and `Achivements/ach7desc`. `key` is a pointer to a member, so the same
  // function can use a number for one document and a name for another.
  const auto add = [&](const auto& records, auto key, std::initializer_list<const char*> patterns) {
    for (const auto& record : records) {
      for (const char* pattern : patterns) terms.insert(Format(pattern, record.*key));
    }
  };
  add(Read<JSON_ACHIEVEMENTS>(CRCType::ACHIEVEMENT), &JSON_AchievementBase::i,
      {"Achivements/ach{0}name", "Achivements/ach{0}desc"});
  add(Read<JSON_CONTRACTS>(CRCType::CONTRACT), &JSON_QuestBase::i,
      {"DailyContract/DC{0}", "DailyContract/DC{0}_title"});
  add(Read<JSON_MAPS>(CRCType::MAP), &JSON_MapBase::n, {"Maps/{0}", "Maps/map_{0}_name"});
  add(Read<JSON_SEASONS>(CRCType::SEASON), &JSON_SeasonData::i, {"Seasons/name_{0}"});
  add(Read<JSON_GACHA>(CRCType::GACHA), &JSON_GachaData::i, {"Gacha/name_{0}"});
  add(Read<JSON_ABILITIES>(CRCType::ABILITY), &JSON_Ability_Item::i, {"Ability/a_{0}_name"});
  add(Read<JSON_GAME_EVENTS>(CRCType::GAME_EVENT), &JSON_GameEventItem::sn, {"GameEvents/{0}"});
  add(Read<JSON_BANK_PACKAGE>(CRCType::BANK_PACKAGE), &JSON_BankItemPackageBase::i,
      {"Bank/ShopSets_{0}", "Bank/ShopSets_{0}_desc"});
  add(Read<JSON_BANK_MONEY>(CRCType::BANK_MONEY), &JSON_BankCurExchangePackageBase::i, {"Bank/ShopMoneyPackName_{0}"});
  add(Read<JSON_BANK_PREMIUM>(CRCType::BANK_PREMIUM), &JSON_BankPremium::i, {"Bank/PremiumName_{0}"});
  add(Read<JSON_BANK_IAP>(CRCType::BANK_IAP), &JSON_BankIAP::sn, {"Bank/iap_{0}"});
  // The leagues are counted here and not read from a document, so a change in their number must be
  // made here as well.
  for (int league = 1; league <= 15; ++league) terms.insert(Format("Leagues/name_{0}", league));

  // Texts that are missing in a language are shown in English. Some short German texts are the same as in English.
  std::map<std::string, std::string> english;
  for (const std::string& term : terms) {
    EXPECT_TRUE(Localisation::HasTerm(term)) << "assets/localisation/ lacks " << term;
    // Must be done before the language is changed. Terms that do not exist are left out, so they
    // are reported once and not again for each language.
    if (Localisation::HasTerm(term)) english[term] = Localisation::Translate(term);
  }
  ASSERT_TRUE(Localisation::SetCurrentLanguage("Russian"));
  for (const auto& [term, text] : english) EXPECT_NE(Localisation::Translate(term), text) << term;
  ASSERT_TRUE(Localisation::SetCurrentLanguage("German"));
  for (const auto& [term, text] : english) {
    // Texts below 24 bytes are skipped: one of 23 may be equal in both languages, one of 24 may
    // not. Russian needs no such limit, as its script already makes a translated text differ.
    if (text.size() < 24) continue;
    EXPECT_NE(Localisation::Translate(term), text) << term;
  }
}

TEST_F(Catalogue, EveryThingHasItsModelAndEveryWeaponItsSignAndASlotForEachPartThatFitsIt) {
  // The assertion leaves only this function and not the test, so a missing model does not hide the
  // ones after it.
  const auto expectModel = [](const std::string& path, std::vector<const char*> nodes = {}) {
    const Model* const model = Model::Load("Models/" + path);
    ASSERT_TRUE(model && model->TriangleCount() > 0) << path;
    // The index must be above 0, so a node found at index 0 counts as missing.
    for (const char* node : nodes) EXPECT_GT(model->FindNode(node), 0) << path << " lacks " << node;
  };
  for (const auto& weapon : shop.Weapons) {
    const std::string path = "Weapons/" + weapon->ModelName;
    expectModel(path, {"Dummy_target"});
    EXPECT_TRUE(Signs::All().Find(weapon->ModelName))
        << weapon->ModelName << " has no sign: tools/run silhouettes assets";
    EXPECT_TRUE(Resources::Load<Sound>("Sounds/" + path)) << "there is no assets/Sounds/" << path << ".sound";
    // The calls for one weapon add up. A weapon of slot 1 needs all six nodes, one of slot 2 the
    // first four, and one of slot 3 only `Dummy_target`.
    if (weapon->Slot != 3) expectModel(path, {"Sight", "magazine", "trigger"});
    if (weapon->Slot == 1) expectModel(path, {"Grip_Left", "bolt"});
    SceneObject* const made = Templates::Instantiate("Models/" + path);
    ASSERT_TRUE(made);
    auto& view = MenuWeaponViewController::AddTo(*made->GetComponent<ModelInstance>());
    for (const auto& part : weapon->PossibleParts) {
      if (part->PartType == WeaponPartType::AMMO) continue;  // ammunition is inside the weapon, so it is not attached
      // Asking the view which part it holds shows whether Attach really found a place for it. A
      // part that was refused would leave the slot empty or with the previous part.
      view.Attach(part->SystemName, part->PartType);
      EXPECT_EQ(view.Attached(part->PartType), part->SystemName) << part->SystemName << " on " << path;
    }
    // Removed at once, so that the weapons do not pile up in the scene during the loop.
    SceneObject::DestroyNow(made);
  }
  for (const auto& part : shop.WeaponParts) {
    // An optic and a muzzle each bring their own version of a node that is required of the bare
    // weapon above.
    if (part->PartType == WeaponPartType::OPTIC) expectModel("WeaponParts/" + part->SystemName, {"Sight"});
    if (part->PartType == WeaponPartType::MUZZLE) expectModel("WeaponParts/" + part->SystemName, {"Dummy_target"});
  }
  for (const auto& wear : shop.Wears) {
    if (wear->WearType == CCWearType::Shirts || wear->WearType == CCWearType::Pants) {
      expectModel("Fighters/" + wear->SystemName, {"Mask", "Face", "Backpack"});
      expectModel("Fighters/Arms/" + wear->SystemName);
    } else if (wear->WearType == CCWearType::Gloves) {
      // Gloves are loaded together with a pair of arms, from two paths, so expectModel can't be
      // used for them.
      EXPECT_TRUE(Model::Load("Models/Fighters/Arms/Ranger", "Models/Wears/" + wear->SystemName));
    } else {
      expectModel("Wears/" + wear->SystemName);
    }
  }
  for (const auto& grenade : shop.Grenades) expectModel("Grenades/" + grenade->SystemName);
  for (const auto& booster : shop.Boosters) expectModel("Boosters/" + booster->SystemName);
  for (const auto& streak : shop.KillStreaks) expectModel("Killstreaks/" + streak->SystemName, {"CenterPivot"});
  // The path is made from the name of the enumerator. If a ChestType is renamed, its model must be
  // renamed too.
  for (const auto& chest : shop.Chests) expectModel(Format("Chests/{0}", EnumText(chest->Type)), {"lid"});
}

TEST_F(Catalogue, WhatIsThrownAndCalledHasItsUnitItsBlastAndItsSigns) {
  const auto expectTemplate = [](const std::string& path) {
    EXPECT_TRUE(Templates::Load("Prefabs/" + path)) << "assets/templates/Prefabs/ lacks " << path;
  };
  auto* const effects = Resources::Load<BattleUnitsEffectAssetData>("EffectsAssets/BattleUnitsEffectAsset");
  ASSERT_TRUE(effects);
  // Has to come before GetEffect is called in the loop below.
  effects->PrepareData();
  for (const auto& grenade : shop.Grenades) {
    const std::string& name = grenade->SystemName;
    expectTemplate("BattleUnits/Grenades/" + name);
    expectTemplate("BattleUnits/Provision_Grenade_" + name);
    // A grenade named `Smoke` would need the effect `ExploSmoke_BATTLEUNIT`.
    const std::string blast = Format("Explo{0}_BATTLEUNIT", name);
    EXPECT_TRUE(effects->GetEffect(blast)) << "assets/EffectsAssets/BattleUnitsEffectAsset.json lacks " << blast;
    ExpectSign("Btn_" + name);
    ExpectSign(Utils::GetFragSpriteName(name));
  }
  for (const auto& streak : shop.KillStreaks) {
    ExpectSign("ks_" + streak->SystemName);
    // The projectile is named like the killstreak without its first three characters, so `ab_Case`
    // would need `BattleUnits/Case`. A name with fewer than three characters would make substr
    // throw.
    if (streak->KType == KillStreakType::RocketHomingLauncher)
      expectTemplate("BattleUnits/" + streak->SystemName.substr(3));
    const std::string unit(KillStreak::GetKillstreakModelnameByType(streak->KType));
    // Some types have no model name, and the tablet is not expected among the battle units.
    if (!unit.empty() && unit != "Tablet") expectTemplate("BattleUnits/" + unit);
  }
  // The loops above do not derive these names from an item, so they are listed by hand, and a new
  // unit of this sort must be added here.
  for (const char* name : {"MiasTurret", "CopterFlamer", "ClusterExplosive_Child", "PlaneBombingLineProjectile",
                           "RocketArtilleryProjectile", "Bomb", "CS_DefuseKit", "DeathArea", "SupplyCase",
                           "Provision_Ammo", "Provision_HealthAndArmor"}) {
    expectTemplate(Format("BattleUnits/{0}", name));
  }
  for (const char* name : {"TurretPlacer", "WallPlacer", "MiasTurret_Placer"}) {
    expectTemplate(Format("Killstreaks/firstlook/{0}", name));
  }
}

TEST_F(Catalogue, EveryMapHasItsPicture) {
  for (const auto& map : Read<JSON_MAPS>(CRCType::MAP)) ExpectSign("map_" + map.n);
}

TEST_F(Catalogue, ASpyDisguisesHisBodyAndHisWeapon) {
  // Each group has its own loader, and names count within the group: the weapon's material is
  // `Spy/Spy`, the one for its parts just `Spy`.
  const auto loaderOf = [](AssetGroupType group) { return AssetManager::Instance().GetLoader(group); };
  for (const char* skin : {"thirdlook/Spy", "thirdlook/SpyTotalInvisible"}) {
    EXPECT_TRUE(loaderOf(AssetGroupType::SkinMaterial)->Load<SkinMaterialAsset>(skin)) << skin;
  }
  EXPECT_TRUE(loaderOf(AssetGroupType::WeaponMaterial)->Load<Material>("Spy/Spy"));
  EXPECT_TRUE(loaderOf(AssetGroupType::WeaponPartMaterial)->Load<Material>("Spy"));
}

TEST_F(Catalogue, AWeaponsPictureShowsThePartsThatItComesWith) {
  // An unknown path would give no subject, and value() would then throw and fail the test. The
  // first weapon comes with a scope, the second without any part.
  EXPECT_THAT(PictureSubject::Of("Items/WeaponSkin/SR_Osprey_Gold").value().parts,
              testing::ElementsAre(testing::Pair(WeaponPartType::OPTIC, "Optic_Scope")));
  EXPECT_THAT(PictureSubject::Of("Items/Weapon/MG_Badger").value().parts, IsEmpty());
}
