#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/JsonNews.h"

// The news that the servers tell, and which of it the player has read on this device.
class NewsManager : public Singleton<NewsManager> {
 public:
  void Init(const JSON_NEWS& json) { _items = json.d; }
  const std::vector<JSON_NEWS_ITEM>& Items() const { return _items; }

  int GetUnreadNews() const;
  bool IsRead(const JSON_NEWS_ITEM& item) const;
  void MarkAsRead(const JSON_NEWS_ITEM& item);
  engine::Event<> OnRead;

  // In the player's language; what is not translated stays English.
  struct Words {
    std::string title, text;
  };
  static Words WordsOf(const JSON_NEWS_ITEM& item);
  // Two lines of it, for a list.
  static std::string GetShortDescription(const std::string& text);

 private:
  static JSON_NEWS_VIEWED ReadMarks();

  std::vector<JSON_NEWS_ITEM> _items;
};
