#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/JsonNews.h"

// The news documents of the servers, and which of them the player has read on this device.
class NewsManager : public Singleton<NewsManager> {
 public:
  void Init(const JSON_NEWS& json) { _items = json.d; }
  const std::vector<JSON_NEWS_ITEM>& Items() const { return _items; }

  int GetUnreadNews() const;
  bool IsRead(const JSON_NEWS_ITEM& item) const;
  void MarkAsRead(const JSON_NEWS_ITEM& item);
  engine::Event<> OnRead;

  // The title and the text of a news item in the player's language, or in English if there is no translation.
  struct Words {
    std::string title, text;
  };
  static Words WordsOf(const JSON_NEWS_ITEM& item);
  // Returns the first two lines, shortened for a list.
  static std::string GetShortDescription(const std::string& text);

 private:
  static JSON_NEWS_VIEWED ReadMarks();

  std::vector<JSON_NEWS_ITEM> _items;
};
