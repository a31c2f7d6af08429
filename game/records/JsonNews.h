#pragma once

#include <string>
#include <vector>

#include "game/records/Response.h"

// A news item. Each language has a title ("t" and the language code) and a text (the language code alone).
struct JSON_NEWS_ITEM {
  int i = 0;
  int d = 0;  // when this version was written
  std::string ten, en, tru, ru, tde, de, tfr, fr, tes, es, tptBR, ptBR, tzhCN, zhCN, tja, ja;
  std::string tko, ko, tth, th, titIT, itIT, ttr, tr, tzhTW, zhTW, tpl, pl, tid, id;
  static void Describe(engine::ClassBuilder<JSON_NEWS_ITEM>& is);
};

struct JSON_NEWS : JSON_Document<std::vector<JSON_NEWS_ITEM>> {};

// Identifies a version of a news item, because edited news counts as unread again.
struct JSON_NEWS_ID {
  int i = 0, d = 0;
  bool operator==(const JSON_NEWS_ID&) const = default;
  static void Describe(engine::ClassBuilder<JSON_NEWS_ID>& is);
};

// The news that the player has seen, as stored in the preferences.
struct JSON_NEWS_VIEWED {
  std::vector<JSON_NEWS_ID> go;
  static void Describe(engine::ClassBuilder<JSON_NEWS_VIEWED>& is);
};
