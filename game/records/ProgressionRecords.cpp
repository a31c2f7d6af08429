/*
 * Tells the engine which fields each progress record has, so that replies and documents can be
 * matched to them. Fields receives member pointers without separate names, because the fields are
 * named like the JSON members; renaming one therefore changes the format. Records that extend a
 * reply name their base first and then list just their own fields.
 */
#include "game/records/ProgressionRecords.h"

ENGINE_DESCRIBE(JSON_AchievementBase) {
  using R = JSON_AchievementBase;
  is.Fields<&R::id, &R::i, &R::g, &R::l, &R::v, &R::r, &R::ul, &R::rT, &R::ena, &R::sn>();
}

ENGINE_DESCRIBE(JSON_QuestBase) {
  using R = JSON_QuestBase;
  is.Fields<&R::i, &R::c, &R::v, &R::rT, &R::rV>();
}

ENGINE_DESCRIBE(JSON_CompleteQuestResponse) {
  using R = JSON_CompleteQuestResponse;
  // Brings in result, page and code, which every reply shares.
  is.Base<JSON_Response>();
  is.Fields<&R::nT, &R::rT, &R::rV>();
}

ENGINE_DESCRIBE(JSON_ChangeQuestResponse) {
  is.Base<JSON_Response>();
  is.Fields<&JSON_ChangeQuestResponse::id>();
}

ENGINE_DESCRIBE(JSON_SeasonItem) {
  using R = JSON_SeasonItem;
  is.Fields<&R::i, &R::ind, &R::indT, &R::v, &R::vT, &R::cV, &R::vC>();
}

ENGINE_DESCRIBE(JSON_SeasonData) {
  using R = JSON_SeasonData;
  is.Fields<&R::i, &R::gid, &R::sD, &R::eD, &R::ena, &R::sc, &R::il>();
}

ENGINE_DESCRIBE(JSON_StepReward) {
  // This base also describes gmreq, the signed change to forward, and through its own base the
  // common reply fields.
  is.Base<JSON_SendToGMRequest>();
  is.Fields<&JSON_StepReward::vc, &JSON_StepReward::t>();
}

ENGINE_DESCRIBE(JSON_GachaReward) {
  using R = JSON_GachaReward;
  is.Fields<&R::t, &R::i, &R::v, &R::cst, &R::w>();
}

ENGINE_DESCRIBE(JSON_GachaData) {
  using R = JSON_GachaData;
  // The elements of itms are records too and use the description of JSON_GachaReward.
  is.Fields<&R::i, &R::lM, &R::lMa, &R::ena, &R::sD, &R::eD, &R::v, &R::r, &R::o, &R::sn, &R::sCt, &R::itms>();
}

ENGINE_DESCRIBE(JSON_GachaSpinResponse) {
  is.Base<JSON_SendToGMRequest>();
  is.Fields<&JSON_GachaSpinResponse::ind>();
}

ENGINE_DESCRIBE(JSON_Ability_Property) {
  using R = JSON_Ability_Property;
  is.Fields<&R::t, &R::v, &R::vt>();
}

ENGINE_DESCRIBE(JSON_Property) {
  is.Fields<&JSON_Property::prop>();
}

ENGINE_DESCRIBE(JSON_Ability_Item) {
  using R = JSON_Ability_Item;
  // Here v is plain text that itself contains JSON, so its properties need a second parse.
  is.Fields<&R::i, &R::l, &R::t, &R::o, &R::nl, &R::sc, &R::v, &R::en, &R::bid, &R::bcn>();
}

ENGINE_DESCRIBE(JSON_AbilityAvDescData) {
  is.Fields<&JSON_AbilityAvDescData::i, &JSON_AbilityAvDescData::v>();
}

ENGINE_DESCRIBE(JSON_AbilityGachaStepData) {
  is.Fields<&JSON_AbilityGachaStepData::i, &JSON_AbilityGachaStepData::c>();
}

// The nested record needs its own description, because the member `a` of the spin response has
// this type.
ENGINE_DESCRIBE(JSON_AbilityGachaSpinResponse::JSON_AbilityGacha) {
  using R = JSON_AbilityGachaSpinResponse::JSON_AbilityGacha;
  is.Fields<&R::i, &R::l>();
}

ENGINE_DESCRIBE(JSON_AbilityGachaSpinResponse) {
  is.Base<JSON_SendToGMRequest>();
  is.Fields<&JSON_AbilityGachaSpinResponse::a>();
}

ENGINE_DESCRIBE(JSON_AbilityBase) {
  using R = JSON_AbilityBase;
  is.Fields<&R::i, &R::l, &R::v, &R::ord, &R::nlvl, &R::ena, &R::sc>();
}

ENGINE_DESCRIBE(JSON_GloryItem) {
  using R = JSON_GloryItem;
  is.Fields<&R::i, &R::v, &R::vT, &R::vC, &R::cV>();
}

ENGINE_DESCRIBE(JSON_ArmoryItem) {
  using R = JSON_ArmoryItem;
  is.Fields<&R::i, &R::v, &R::vT, &R::vC, &R::cV>();
}

ENGINE_DESCRIBE(JSON_NewLvlSEventRewardsData::JSON_RewardData) {
  using R = JSON_NewLvlSEventRewardsData::JSON_RewardData;
  is.Fields<&R::it, &R::v, &R::id>();
}

ENGINE_DESCRIBE(JSON_NewLvlSEventRewardsData) {
  is.Fields<&JSON_NewLvlSEventRewardsData::items>();
}

ENGINE_DESCRIBE(JSON_NewLvlReward) {
  // The rewards in i are JSON text as well, not a nested list.
  is.Fields<&JSON_NewLvlReward::l, &JSON_NewLvlReward::i>();
}

ENGINE_DESCRIBE(JSON_LeaguesSpan) {
  using R = JSON_LeaguesSpan;
  // Each league is a separate JSON member, not an element of one array, so all fifteen are listed.
  is.Fields<&R::v1, &R::v2, &R::v3, &R::v4, &R::v5, &R::v6, &R::v7, &R::v8, &R::v9, &R::v10, &R::v11, &R::v12, &R::v13,
            &R::v14, &R::v15>();
}
