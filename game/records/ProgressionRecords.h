#pragma once

#include "game/records/JSON_ShopCost.h"
#include "game/records/Response.h"

// Records of the player's progress: achievements, quests, seasons, abilities, leagues and reward tracks.

// --- Achievements and daily quests

// One grade of an achievement.
struct JSON_AchievementBase {
  int id = 0;
  std::string i;  // the conditions, see QuestConditions
  int g = 0;      // id shared by all grades of the achievement; 0: derived from `i`
  int l = 0;      // grade
  int v = 0;      // value to reach
  int r = 0;      // amount, or item id
  int ul = 0;     // player level needed
  int rT = 0;     // reward type
  bool ena = false;
  std::string sn;  // system name
  static void Describe(engine::ClassBuilder<JSON_AchievementBase>& is);
};
struct JSON_ACHIEVEMENTS : JSON_Document<std::vector<JSON_AchievementBase>> {};

struct JSON_QuestBase {
  int16_t i = 0;  // quest id
  std::string c;  // the conditions, see QuestConditions
  int16_t v = 0;  // target value
  int rT = 0;     // reward type
  int rV = 0;     // amount, or ChestType
  static void Describe(engine::ClassBuilder<JSON_QuestBase>& is);
};
struct JSON_CONTRACTS : JSON_Document<std::vector<JSON_QuestBase>> {};

struct JSON_CompleteQuestResponse : JSON_Response {
  uint32_t nT = 0;  // time when a new quest becomes available, server Unix seconds
  int rT = 0;       // reward type
  int rV = 0;       // amount, or ChestType
  static void Describe(engine::ClassBuilder<JSON_CompleteQuestResponse>& is);
};

struct JSON_ChangeQuestResponse : JSON_Response {
  int id = 0;  // id of the quest that replaces the old one
  static void Describe(engine::ClassBuilder<JSON_ChangeQuestResponse>& is);
};

// --- Seasons and gacha

// One step of a season pass.
struct JSON_SeasonItem {
  int i = 0;
  int ind = 0;   // step index
  int indT = 0;  // step type; unused
  int v = 0;     // amount, or item id
  int vT = 0;    // reward type
  int cV = 0;    // season points needed
  int vC = 0;    // number of items
  static void Describe(engine::ClassBuilder<JSON_SeasonItem>& is);
};

struct JSON_SeasonData {
  int i = 0;                 // season id
  int gid = 0;               // the same for the free and the paid line of a season pass; 0: none
  std::string sD = kNoDate;  // start date
  std::string eD = kNoDate;  // end date
  bool ena = false;
  std::optional<JSON_ShopCost> sc;  // price of the pass
  std::vector<JSON_SeasonItem> il;
  static void Describe(engine::ClassBuilder<JSON_SeasonData>& is);
};
struct JSON_SEASONS : JSON_Document<std::vector<JSON_SeasonData>> {};

// The reply to the claim of a step of a season or of the Way to Glory.
struct JSON_StepReward : JSON_SendToGMRequest {
  int vc = 0;     // the credits that replace the reward, because the player owns it; 0: he gets the reward
  int64_t t = 0;  // when the server accepted the claim of a daily bonus, Unix seconds; 0: older servers do not say
  static void Describe(engine::ClassBuilder<JSON_StepReward>& is);
};

struct JSON_GachaReward {
  int t = 0;                         // reward type
  int i = 0;                         // reward index
  int v = 0;                         // amount, or item id
  std::optional<JSON_ShopCost> cst;  // price of this spin step
  int w = 0;                         // relative probability
  static void Describe(engine::ClassBuilder<JSON_GachaReward>& is);
};

struct JSON_GachaData {
  int i = 0;    // gacha id
  int lM = 0;   // lowest player level
  int lMa = 0;  // highest player level
  bool ena = false;
  std::string sD = kNoDate;  // start date
  std::string eD = kNoDate;  // end date
  int v = 0;
  int r = 0;
  int o = 0;
  std::string sn;
  int sCt = 0;
  std::vector<JSON_GachaReward> itms;
  static void Describe(engine::ClassBuilder<JSON_GachaData>& is);
};
struct JSON_GACHA : JSON_Document<std::vector<JSON_GachaData>> {};

struct JSON_GachaSpinResponse : JSON_SendToGMRequest {
  int ind = 0;  // index of the reward won
  static void Describe(engine::ClassBuilder<JSON_GachaSpinResponse>& is);
};

// --- Abilities

struct JSON_Ability_Property {
  int t = 0;      // AbilityPropertyType
  std::string v;  // the value as text
  int vt = 0;     // AbilityPropertyValueType
  static void Describe(engine::ClassBuilder<JSON_Ability_Property>& is);
};

// The effects of one level of an ability.
struct JSON_Property {
  std::vector<JSON_Ability_Property> prop;
  static void Describe(engine::ClassBuilder<JSON_Property>& is);
};

// One level of an ability.
struct JSON_Ability_Item {
  int i = 0;                        // ability id
  int l = 0;                        // level
  int t = 0;                        // ability type
  int o = 0;                        // sort position
  int nl = 0;                       // player level needed
  std::optional<JSON_ShopCost> sc;  // price
  std::string v;                    // the properties: a list of JSON_Ability_Property as JSON text; empty: none
  int en = 0;                       // how it can be obtained (AbilityAvailability)
  int bid = 0;                      // id of the required blueprint
  int bcn = 0;                      // required copies of the blueprint
  static void Describe(engine::ClassBuilder<JSON_Ability_Item>& is);
};
struct JSON_ABILITIES : JSON_Document<std::vector<JSON_Ability_Item>> {};

// The description lines of one level of an ability.
struct JSON_AbilityAvDescData {
  std::string i;  // ability and level: "12_3" or "12:3"
  std::string v;  // a list of JSON_AdditionalValueLine as JSON text, or empty
  static void Describe(engine::ClassBuilder<JSON_AbilityAvDescData>& is);
};
struct JSON_AbilityAvDesc : JSON_Document<std::vector<JSON_AbilityAvDescData>> {};

struct JSON_AbilityGachaStepData {
  int i = 0;                       // step id
  std::optional<JSON_ShopCost> c;  // price of the step
  static void Describe(engine::ClassBuilder<JSON_AbilityGachaStepData>& is);
};
struct JSON_ABILITY_GACHA : JSON_Document<std::vector<JSON_AbilityGachaStepData>> {};

struct JSON_AbilityGachaSpinResponse : JSON_SendToGMRequest {
  struct JSON_AbilityGacha {
    int i = 0;  // ability id
    int l = 0;  // ability level
    static void Describe(engine::ClassBuilder<JSON_AbilityGacha>& is);
  };

  JSON_AbilityGacha a;  // the ability won
  static void Describe(engine::ClassBuilder<JSON_AbilityGachaSpinResponse>& is);
};

// An older format for one level of an ability.
struct JSON_AbilityBase {
  uint32_t i = 0;    // ability id
  int16_t l = 0;     // level
  std::string v;     // the properties, as text
  int16_t ord = 0;   // sort position
  int16_t nlvl = 0;  // player level needed
  int16_t ena = 0;
  std::optional<JSON_ShopCost> sc;  // price
  static void Describe(engine::ClassBuilder<JSON_AbilityBase>& is);
};

// --- Reward tracks and leagues

// One step of the reward track of WayToGloryManager.
struct JSON_GloryItem {
  int i = 0;   // step index
  int v = 0;   // amount, or item id
  int vT = 0;  // reward type
  int vC = 0;  // number of items
  int cV = 0;  // trophies needed
  static void Describe(engine::ClassBuilder<JSON_GloryItem>& is);
};
struct JSON_GLORY : JSON_Document<std::vector<JSON_GloryItem>> {};

// One step of the reward track of ArmoryManager.
struct JSON_ArmoryItem {
  int i = 0;   // step index
  int v = 0;   // amount, or item id
  int vT = 0;  // reward type
  int vC = 0;  // number of items
  int cV = 0;  // armory experience needed
  static void Describe(engine::ClassBuilder<JSON_ArmoryItem>& is);
};
struct JSON_ARMORY : JSON_Document<std::vector<JSON_ArmoryItem>> {};

// The rewards of one level.
struct JSON_NewLvlSEventRewardsData {
  struct JSON_RewardData {
    int it = 0;  // reward type
    int v = 0;   // amount
    int id = 0;
    static void Describe(engine::ClassBuilder<JSON_RewardData>& is);
  };

  std::vector<JSON_RewardData> items;
  static void Describe(engine::ClassBuilder<JSON_NewLvlSEventRewardsData>& is);
};

struct JSON_NewLvlReward {
  int l = 0;      // level
  std::string i;  // the rewards: a list of JSON_RewardData as JSON text; empty: none
  static void Describe(engine::ClassBuilder<JSON_NewLvlReward>& is);
};
struct JSON_NLVLREWARD : JSON_Document<std::vector<JSON_NewLvlReward>> {};

// The range of trophies for each league, from league 1 to league 15.
struct JSON_LeaguesSpan {
  // Empty if the league does not exist.
  std::vector<int> v1, v2, v3, v4, v5, v6, v7, v8, v9, v10, v11, v12, v13, v14, v15;
  static void Describe(engine::ClassBuilder<JSON_LeaguesSpan>& is);
};
struct JSON_LEAGUEVALUE : JSON_Document<JSON_LeaguesSpan> {};
