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

// The player's clan actions. The web server decides and does them, and the clan's room hears of it; what it signs goes
// on to the clan server or the game-logic server.
//
// Each action answers OK once it is sent, or why it is not. Only then does `done` hear what became of it.
class ClansAjaxManager : public SceneSingleton<ClansAjaxManager> {
 public:
  using StateHandler = engine::Callback<ClanRequestState>;

  // --- coming and going

  // Enters an open clan, or the player's own foundation; else asks to be let in.
  ClanRequestState TryEnterClan(const Clan& clan, StateHandler done);
  // The player is in the new clan when `done` hears OK. It costs Configuration::ClanCreationCost.
  ClanRequestState CreateClan(const std::string& name, const std::string& tag, const std::string& desc,
                              StateHandler done);
  ClanRequestState LeaveClan(const Clan& clan, StateHandler done);
  ClanRequestState RemoveMember(const ClanMember& member, const Clan& clan, StateHandler done);
  ClanRequestState ApproveRequest(const Clan& clan, const ClanRequest& request, StateHandler done);
  ClanRequestState RejectRequest(const Clan& clan, const ClanRequest& request, StateHandler done);

  // Enters the clan's room on the clan server, from where its events come. `done` is called unless the answer is a
  // refusal.
  ClanRequestState JoinRoom(const Clan* clan, engine::Callback<bool> done);
  // Tells the game-logic server which clan the player is in; null: none.
  void SendSetClanToGM(const Clan* clan);

  // --- managing it

  ClanRequestState ChangeMemberAccessLevel(const ClanMember& member, const Clan& clan, MemberAccessLevel newLevel,
                                           StateHandler done);
  // Costs Configuration::ClanNameTagChangingCost.
  ClanRequestState ChangeNameAndTag(const Clan& clan, const std::string& newName, const std::string& newTag,
                                    StateHandler done);
  ClanRequestState ChangeDescription(const Clan& clan, const std::string& newDesc, StateHandler done);
  ClanRequestState SetLogoId(const Clan& clan, int logoId, StateHandler done);  // one of ClanLogoList
  // Makes room for more members; see ClanUpgradeList. The player is told of each refusal.
  ClanRequestState UpgradeClan(const Clan& clan, StateHandler done = {});
  // False where nothing is sent: it would change nothing, or the player may not.
  bool ChangeClanAccessLevel(const Clan& clan, ClanAccessType newType, int minLevel, int minTrophies);

  // --- blueprints

  ClanRequestState AskBlueprints(const Clan& clan, const Blueprint& blueprint, StateHandler done);
  ClanRequestState DonateBlueprints(const Clan& clan, const ClanBlueprintRequest& request, int count,
                                    StateHandler done);

  // --- finding one

  // Null if the web server does not know the clan. The reply is never older than the call.
  using ClanInfoHandler = engine::Callback<std::shared_ptr<ClanExtended>>;
  void GetClanInfo(int clanID, ClanInfoHandler handler);

  // The best first; null for a failure.
  using ClansHandler = engine::Callback<const std::vector<std::shared_ptr<Clan>>*>;
  void GetClansList(ClansHandler handler);
  struct Wanted {
    std::string query;  // a part of the name or the tag, or the number
    std::optional<int> minTrophies;
    std::optional<ClanAccessType> accessType;
    bool hasFreePlaces = false;
    std::optional<int> level;  // who may enter with it
  };
  void SearchClan(const Wanted& wanted, ClansHandler handler);

 private:
  void EnterJoinedClan(int clanID, const std::string& signedEntry);
};
