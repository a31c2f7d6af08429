/*
 * Asks the web server for yesterday's players, picks the best one in each of four values, and
 * hands them to the loading screen when it asks. Init fills the four fields from the reply;
 * ShowBest reads them at the time of the event, so until a reply has come the view gets empty
 * entries.
 */
#include "game/progression/ladders/DailyBestUser.h"

#include <algorithm>

#include "game/net/protocol/WebUrls.h"
#include "game/profile/items/Card.h"
#include "game/profile/user/WebQuery.h"
#include "game/rooms/loading/BestPlayersView.h"
#include "game/uikit/GUIHelperV2.h"

using namespace engine;

namespace {

// The first player with the highest value. Empty if that value is 0.
DailyBestUser::BestUser FindMaxValue(const std::vector<JSON_DailyBestUser>& users, int JSON_DailyBestUser::*value) {
  const auto best = std::ranges::max_element(users, {}, value);
  // The end check covers an empty list and must come before the dereference. The result is a copy,
  // so it outlives the reply.
  return best == users.end() || (*best).*value <= 0 ? std::nullopt : std::optional(*best);
}

void ShowBest(BestPlayersView::Players& players) {
  const DailyBestUser& best = DailyBestUser::Instance();
  const auto fill = [](const DailyBestUser::BestUser& user, int JSON_DailyBestUser::*value) {
    if (!user) return std::optional<BestPlayersView::Player>();
    Card* const card = CardList::Instance().GetCard(user->cid);
    // A player whose card is not in the card list is still shown, but without frames.
    return std::optional(BestPlayersView::Player{user->un, user->ctag, (*user).*value,
                                                 card ? GUIHelperV2::GetFrames(*card) : std::vector<Ref<Sprite>>()});
  };
  players = {fill(best.Killer, &JSON_DailyBestUser::k), fill(best.Headshoter, &JSON_DailyBestUser::h),
             fill(best.Dominator, &JSON_DailyBestUser::d), fill(best.Assistant, &JSON_DailyBestUser::a)};
}
// Nothing reads this variable; its initialization registers ShowBest.
[[maybe_unused]] const Subscription showsBest = BestPlayersView::OnPlayersWanted.Add(&ShowBest);

}  // namespace

void DailyBestUser::Init() {
  const auto take = [this](const JSON_DailyBestUsers* reply) {
    // A failed reply leaves the four fields as they were.
    if (!reply || !reply->result) return;
    Killer = FindMaxValue(reply->yb, &JSON_DailyBestUser::k);
    Headshoter = FindMaxValue(reply->yb, &JSON_DailyBestUser::h);
    Dominator = FindMaxValue(reply->yb, &JSON_DailyBestUser::d);
    Assistant = FindMaxValue(reply->yb, &JSON_DailyBestUser::a);
  };
  AskWebServer<JSON_DailyBestUsers>(Ajax::GetRequest(WebUrls::GetUrl(UrlType::TOP_YESTERDAY_BEST_URL)), {this, take});
}
