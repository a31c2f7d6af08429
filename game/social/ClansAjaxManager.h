#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "game/core/singletons/SceneSingleton.h"
#include "game/social/clans/ClanUtils.h"

class Blueprint;
class Clan;
class ClanBlueprintRequest;
class ClanExtended;
class ClanMember;
struct ClanRequest;
struct JSON_Clan;

// The player's clan actions. The web server checks and executes them, and notifies the clan's room. Signed texts in its
// replies are forwarded to the clan server or the game-logic server.
//
// Each action returns OK if the request was sent, otherwise the reason. `done` gets the result, and is called only if
// the request was sent.
class ClansAjaxManager : public SceneSingleton<ClansAjaxManager> {
 public:
  using StateHandler = engine::Callback<ClanRequestState>;

  // --- membership

  // Joins an open clan, or one that the player founded. Sends a request to join to any other.
  ClanRequestState TryEnterClan(const Clan& clan, StateHandler done);
  // Creates a clan, which costs Configuration::ClanCreationCost. When `done` gets OK, the player is in the new clan.
  ClanRequestState CreateClan(const std::string& name, const std::string& tag, const std::string& desc,
                              StateHandler done);
  ClanRequestState LeaveClan(const Clan& clan, StateHandler done);
  ClanRequestState RemoveMember(const ClanMember& member, const Clan& clan, StateHandler done);
  ClanRequestState ApproveRequest(const Clan& clan, const ClanRequest& request, StateHandler done);
  ClanRequestState RejectRequest(const Clan& clan, const ClanRequest& request, StateHandler done);

  // Enters the clan's room on the clan server, which sends the events. `done` is called only if this returns OK.
  ClanRequestState JoinRoom(const Clan* clan, engine::Callback<bool> done);
  // Sends the player's clan to the game-logic server. Null: no clan.
  void SendSetClanToGM(const Clan* clan);

  // --- management

  ClanRequestState ChangeMemberAccessLevel(const ClanMember& member, const Clan& clan, MemberAccessLevel newLevel,
                                           StateHandler done);
  // Changes the clan's name and tag, which costs Configuration::ClanNameTagChangingCost.
  ClanRequestState ChangeNameAndTag(const Clan& clan, const std::string& newName, const std::string& newTag,
                                    StateHandler done);
  ClanRequestState ChangeDescription(const Clan& clan, const std::string& newDesc, StateHandler done);
  ClanRequestState SetLogoId(const Clan& clan, int logoId, StateHandler done);  // an id of ClanLogoList
  // Raises the maximum number of members; see ClanUpgradeList. Shows the reason of a refusal.
  ClanRequestState UpgradeClan(const Clan& clan, StateHandler done = {});
  // Returns false without sending if nothing would change, or the player has no right to.
  bool ChangeClanAccessLevel(const Clan& clan, ClanAccessType newType, int minLevel, int minTrophies);

  // --- blueprints

  ClanRequestState AskBlueprints(const Clan& clan, const Blueprint& blueprint, StateHandler done);
  ClanRequestState DonateBlueprints(const Clan& clan, const ClanBlueprintRequest& request, int count,
                                    StateHandler done);

  // --- search

  // Null if the web server does not know the clan. The reply to an earlier request is never used, because it could be
  // out of date.
  using ClanInfoHandler = engine::Callback<std::shared_ptr<ClanExtended>>;
  void GetClanInfo(int clanID, ClanInfoHandler handler);

  // Sorted by trophies, highest first. Null after a failure.
  using ClansHandler = engine::Callback<const std::vector<std::shared_ptr<Clan>>*>;
  void GetClansList(ClansHandler handler);
  struct Wanted {
    std::string query;  // part of the name or tag, or the id
    std::optional<int> minTrophies;
    std::optional<ClanAccessType> accessType;
    bool hasFreePlaces = false;
    std::optional<int> level;  // only clans that accept this player level
  };
  void SearchClan(const Wanted& wanted, ClansHandler handler);

 private:
  void EnterJoinedClan(int clanID, const std::string& signedEntry);
};
