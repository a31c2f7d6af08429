#pragma once

#include <memory>

#include "game/core/singletons/SceneSingleton.h"

class Clan;
class ClanExtended;
struct JSON_Response;

// What a clan action led to.
ENGINE_ENUM(ClanRequestState, int32_t, OK, NotEnoughMoney, NotEnoughUserLevel, NotEnoughUserTropies, InvalidName,
            InvalidNameLength, NameAlreadyExists, InvalidTag, InvalidTagLength, TagAlredyExists, InvalidDesc,
            InvalidDescLength, WrongClanAccessType, ClanIsClosed, ClanIsFull, UserIsNotFounder,
            UserHaveAlreadyCreatedOneClan, UserIsInClanNow, UnknownError);

// The player's clan actions: the web server decides and signs, and the signed text goes to the clan server or the
// game-logic server.
class ClansAjaxManager : public SceneSingleton<ClansAjaxManager> {
 public:
  // Enters the clan's room on the clan server, from where its events come. `done` is called unless the answer is a
  // refusal.
  ClanRequestState JoinRoom(const Clan* clan, engine::Callback<bool> done);

  // Null when the web server does not know the clan. A later call takes the place of one that still waits.
  using ClanInfoHandler = engine::Callback<std::shared_ptr<ClanExtended>>;
  void GetClanInfo(int clanID, ClanInfoHandler handler);

  // Tells the game-logic server which clan the player is in; null: none.
  void SendSetClanToGM(const Clan* clan);

 private:
  ClanInfoHandler _clanInfoGettingHandler;
};
