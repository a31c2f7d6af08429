/*
 * Lists the members of the news records; the viewed list keeps just `i` and `d` of an item, not
 * its texts.
 */
#include "game/records/JsonNews.h"

ENGINE_DESCRIBE(JSON_NEWS_ITEM) {
  using R = JSON_NEWS_ITEM;
  // A new language needs both its members here, such as `ten` and `en`.
  is.Fields<&R::i, &R::d, &R::ten, &R::en, &R::tru, &R::ru, &R::tde, &R::de, &R::tfr, &R::fr, &R::tes, &R::es,
            &R::tptBR, &R::ptBR, &R::tzhCN, &R::zhCN, &R::tja, &R::ja, &R::tko, &R::ko, &R::tth, &R::th, &R::titIT,
            &R::itIT, &R::ttr, &R::tr, &R::tzhTW, &R::zhTW, &R::tpl, &R::pl, &R::tid, &R::id>();
}

ENGINE_DESCRIBE(JSON_NEWS_ID) {
  is.Fields<&JSON_NEWS_ID::i, &JSON_NEWS_ID::d>();
}

ENGINE_DESCRIBE(JSON_NEWS_VIEWED) {
  is.Fields<&JSON_NEWS_VIEWED::go>();
}
