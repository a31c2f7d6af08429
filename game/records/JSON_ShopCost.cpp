/*
 * Describes the price record to the engine and reduces its five amounts per currency to one,
 * treating 0 as not given.
 */
#include "game/records/JSON_ShopCost.h"

#include <initializer_list>

namespace {

uint32_t FirstGiven(std::initializer_list<uint32_t> amounts) {
  for (const uint32_t amount : amounts) {
    if (amount != 0) return amount;
  }
  return 0;
}

}  // namespace

ENGINE_DESCRIBE(JSON_ShopCost) {
  using R = JSON_ShopCost;
  is.Fields<&R::v, &R::r, &R::p, &R::s, &R::b, &R::g, &R::t, &R::a, &R::d, &R::f>();
  is.Fields<&R::t1v, &R::t1r, &R::t1p, &R::t1s, &R::t1b, &R::t1g, &R::t1t, &R::t1a, &R::t1d, &R::t1f>();
  is.Fields<&R::t7v, &R::t7r, &R::t7p, &R::t7s, &R::t7b, &R::t7g, &R::t7t, &R::t7a, &R::t7d, &R::t7f>();
  is.Fields<&R::t30v, &R::t30r, &R::t30p, &R::t30s, &R::t30b, &R::t30g, &R::t30t, &R::t30a, &R::t30d, &R::t30f>();
  is.Fields<&R::tPv, &R::tPr, &R::tPp, &R::tPs, &R::tPb, &R::tPg, &R::tPt, &R::tPa, &R::tPd, &R::tPf>();
}

ShopCost JSON_ShopCost::ToShopCost() const {
  // Each currency is resolved on its own, so one result can mix durations: v = 0, tPv = 0, t30v =
  // 500 and t7v = 200 give a VCost of 500, while a non-zero r still decides RCost. The
  // initializers must keep the order in which ShopCost declares its members.
  return {
      .VCost = FirstGiven({v, tPv, t30v, t7v, t1v}),
      .RCost = FirstGiven({r, tPr, t30r, t7r, t1r}),
      .PCost = FirstGiven({p, tPp, t30p, t7p, t1p}),
      .SCost = FirstGiven({s, tPs, t30s, t7s, t1s}),
      .BCost = FirstGiven({b, tPb, t30b, t7b, t1b}),
      .GCost = FirstGiven({g, tPg, t30g, t7g, t1g}),
      .TCost = FirstGiven({t, tPt, t30t, t7t, t1t}),
      .ACost = FirstGiven({a, tPa, t30a, t7a, t1a}),
      .DCost = FirstGiven({d, tPd, t30d, t7d, t1d}),
      .FCost = FirstGiven({f, tPf, t30f, t7f, t1f}),
  };
}

std::optional<ShopCost> ToShopCost(const std::optional<JSON_ShopCost>& json) {
  // A price that is present but has only zero amounts gives a ShopCost of zeros, not nullopt.
  return json ? std::optional(json->ToShopCost()) : std::nullopt;
}
