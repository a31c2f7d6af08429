#pragma once

#include <string>
#include <vector>

#include "game/records/Response.h"

// One piece of news, with a title ("t" and the language's code) and a text (the code alone) for each language.
struct JSON_NEWS_ITEM {
  int i = 0;
  int d = 0;  // when it was written
  std::string ten, en, tru, ru, tde, de, tfr, fr, tes, es, tptBR, ptBR, tzhCN, zhCN, tja, ja;
  std::string tko, ko, tth, th, titIT, itIT, ttr, tr, tzhTW, zhTW, tpl, pl, tid, id;
  static void Describe(engine::ClassBuilder<JSON_NEWS_ITEM>& is);
};

struct JSON_NEWS : JSON_Document<std::vector<JSON_NEWS_ITEM>> {};

// News that was written anew is unseen again.
struct JSON_NEWS_ID {
  int i = 0, d = 0;
  bool operator==(const JSON_NEWS_ID&) const = default;
  static void Describe(engine::ClassBuilder<JSON_NEWS_ID>& is);
};

// What the player has seen, as it is kept in the preferences.
struct JSON_NEWS_VIEWED {
  std::vector<JSON_NEWS_ID> go;
  static void Describe(engine::ClassBuilder<JSON_NEWS_VIEWED>& is);
};
