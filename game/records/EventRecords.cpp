/*
 * Describes the records of game events to the engine and parses one kind of event by hand. Each
 * description lists a struct's members by pointer, and nested structs have descriptions of their
 * own, down to the rewards inside a group. The daily bonus and new level events take their common
 * fields from JSON_GameEvent and add only their data.
 */
#include "game/records/EventRecords.h"

#include "engine/json/Json.h"

ENGINE_DESCRIBE(JSON_GameEventItem) {
  using R = JSON_GameEventItem;
  is.Fields<&R::i, &R::v, &R::r, &R::o, &R::sn, &R::sCt>();
}

ENGINE_DESCRIBE(JSON_GameEventReward) {
  using R = JSON_GameEventReward;
  is.Fields<&R::ind, &R::cV, &R::vT, &R::v, &R::vC>();
}

ENGINE_DESCRIBE(JSON_GameEventGroupItem) {
  using R = JSON_GameEventGroupItem;
  is.Fields<&R::i, &R::gid, &R::sD, &R::eD, &R::ena, &R::l, &R::lM, &R::eids, &R::il>();
}

ENGINE_DESCRIBE(JSON_GameEventCircularReward) {
  using R = JSON_GameEventCircularReward;
  is.Fields<&R::i, &R::ind, &R::eids, &R::v, &R::vT, &R::vC, &R::cV>();
}

ENGINE_DESCRIBE(JSON_GameEventCircularGroupItem) {
  using R = JSON_GameEventCircularGroupItem;
  is.Fields<&R::i, &R::gi, &R::d, &R::ena, &R::l, &R::lM, &R::il>();
}

ENGINE_DESCRIBE(JSON_GameEvent) {
  using R = JSON_GameEvent;
  is.Fields<&R::i, &R::et, &R::uid>();
}

ENGINE_DESCRIBE(JSON_GameEventsList) {
  is.Fields<&JSON_GameEventsList::evs>();
}

ENGINE_DESCRIBE(JSON_GameDailyBonusEvent::EventData) {
  using R = JSON_GameDailyBonusEvent::EventData;
  is.Fields<&R::vcur, &R::rcur, &R::d>();
}

ENGINE_DESCRIBE(JSON_GameDailyBonusEvent) {
  is.Base<JSON_GameEvent>();
  is.Fields<&JSON_GameDailyBonusEvent::d>();
}

ENGINE_DESCRIBE(JSON_GameDailyBonusesList) {
  is.Fields<&JSON_GameDailyBonusesList::dR>();
}

ENGINE_DESCRIBE(JSON_GameNewLvlEvent::EventData) {
  using R = JSON_GameNewLvlEvent::EventData;
  is.Fields<&R::lvl>();
}

ENGINE_DESCRIBE(JSON_GameNewLvlEvent) {
  is.Base<JSON_GameEvent>();
  is.Fields<&JSON_GameNewLvlEvent::d>();
}

JSON_GameNewLvlEvent JSON_GameNewLvlEvent::Parse(std::string_view text) {
  const engine::Json json = engine::Json::Parse(text);
  // Filled field by field without the description, so a member added to the struct also needs a
  // line here.
  JSON_GameNewLvlEvent event;
  event.i = json["i"].Int();
  event.et = json["et"].Int();
  event.uid = json["uid"].Int();
  // The value of d is text that holds a second JSON document, hence the second parse: for the text
  // {"lvl":12} the level becomes 12. Empty text is not parsed, and lvl keeps its default of 0.
  if (const std::string& data = json["d"].Text(); !data.empty()) event.d.lvl = engine::Json::Parse(data)["lvl"].Int();
  return event;
}
