#pragma once

#include "game/records/Response.h"

// Records of game events and of pending events. Game events are tasks with rewards for a limited time. Pending events
// are messages of the server that the player has not confirmed yet, such as a new level.

// One task.
struct JSON_GameEventItem {
  int i = 0;       // event id
  int v = 0;       // value to reach
  int r = 0;       // points that the completed task adds to the progress of its event group
  int o = 0;       // sort position
  std::string sn;  // system name
  int sCt = 0;     // the ChestType to buy; NONE for tasks in battles
  static void Describe(engine::ClassBuilder<JSON_GameEventItem>& is);
};
struct JSON_GAME_EVENTS : JSON_Document<std::vector<JSON_GameEventItem>> {};

struct JSON_GameEventReward {
  int ind = 0;  // step index
  int cV = 0;   // value at which the step is reached
  int vT = 0;   // reward type
  int v = 0;    // amount, or item id
  int vC = 0;   // number of items
  static void Describe(engine::ClassBuilder<JSON_GameEventReward>& is);
};

// Tasks that run between two dates.
struct JSON_GameEventGroupItem {
  int i = 0;  // group id
  int gid = 0;
  std::string sD = kNoDate;  // start date text
  std::string eD = kNoDate;  // end date text
  bool ena = false;
  int l = 0;         // lowest player level
  int lM = 0;        // highest player level
  std::string eids;  // ids of the group's events, comma-separated
  std::vector<JSON_GameEventReward> il;
  static void Describe(engine::ClassBuilder<JSON_GameEventGroupItem>& is);
};
struct JSON_GAME_EVENTS_GROUP : JSON_Document<std::vector<JSON_GameEventGroupItem>> {};

struct JSON_GameEventCircularReward {
  int i = 0;
  int ind = 0;       // step index
  std::string eids;  // ids of the events that count, comma-separated
  int v = 0;         // amount, or item id
  int vT = 0;        // reward type
  int vC = 0;        // number of items
  int cV = 0;        // value at which the step is reached
  static void Describe(engine::ClassBuilder<JSON_GameEventCircularReward>& is);
};

// Tasks that run for a limited time, beginning when the player joins their group.
struct JSON_GameEventCircularGroupItem {
  int i = 0;   // group id
  int gi = 0;  // only one group with the same value can run at a time
  int d = 0;   // duration in seconds
  bool ena = false;
  int l = 0;   // lowest player level
  int lM = 0;  // highest player level
  std::vector<JSON_GameEventCircularReward> il;
  static void Describe(engine::ClassBuilder<JSON_GameEventCircularGroupItem>& is);
};
struct JSON_GAME_EVENTS_CIRCULAR_GROUP : JSON_Document<std::vector<JSON_GameEventCircularGroupItem>> {};

// --- Pending events of a player

struct JSON_GameEvent {
  int i = 0;    // event id
  int et = 0;   // event type
  int uid = 0;  // user id
  static void Describe(engine::ClassBuilder<JSON_GameEvent>& is);
};

struct JSON_GameEventsList {
  std::vector<JSON_GameEvent> evs;
  static void Describe(engine::ClassBuilder<JSON_GameEventsList>& is);
};

struct JSON_GameDailyBonusEvent : JSON_GameEvent {
  struct EventData {
    int vcur = 0;  // credits
    int rcur = 0;  // gold
    int d = 0;
    static void Describe(engine::ClassBuilder<EventData>& is);
  };

  EventData d;
  static void Describe(engine::ClassBuilder<JSON_GameDailyBonusEvent>& is);
};

struct JSON_GameDailyBonusesList {
  std::vector<JSON_GameDailyBonusEvent> dR;  // the bonus events
  static void Describe(engine::ClassBuilder<JSON_GameDailyBonusesList>& is);
};

struct JSON_GameNewLvlEvent : JSON_GameEvent {
  struct EventData {
    int lvl = 0;  // the level reached
    static void Describe(engine::ClassBuilder<EventData>& is);
  };

  EventData d;

  // Parses the loose format that the server uses for this event: numbers may be in quotes, and `d` is a JSON text.
  static JSON_GameNewLvlEvent Parse(std::string_view text);
  static void Describe(engine::ClassBuilder<JSON_GameNewLvlEvent>& is);
};
