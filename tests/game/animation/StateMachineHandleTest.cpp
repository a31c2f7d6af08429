/*
 * Checks how state machine parameters are told apart and how a link names its destination. Minimal
 * states and links implement the abstract interfaces, so the base classes' own logic can be tested
 * without an animator.
 */
#include "game/animation/states/StateMachineHandle.h"

#include <gtest/gtest.h>

using namespace StateMachineHandle;

namespace {

struct State : BaseStateWithOutputs {
  int ID() const override { return 5; }
  int linksCount() const override { return 0; }
  BaseLink* operator[](int) const override { return nullptr; }
};

struct Link : BaseLink {
  // Stays null unless a test sets it, so a link can also lead to no state.
  engine::Ref<State> target;
  int conditionsCount() const override { return 0; }
  const TransitionCondition* GetCondition(int) const override { return nullptr; }
  BaseStateWithOutputs* destinationState() const override { return target.Get(); }
  BaseStateMachine* destinationStateMachine() const override { return nullptr; }
};

}  // namespace

TEST(StateMachineHandle, TellsParametersOfOneNameApartByTheirTypes) {
  BaseStateMachineParameter speed{"Speed", StateMachineParameterType::Float};
  const int hash = speed.ParameterHash();
  // A copy has the same hash, which depends on the parameter's values and not on the object.
  EXPECT_EQ(BaseStateMachineParameter(speed).ParameterHash(), hash);
  speed.ParameterType = StateMachineParameterType::Int;
  EXPECT_NE(speed.ParameterHash(), hash);
}

TEST(StateMachineHandle, KnowsWhereALinkLeads) {
  State state;
  Link toState, out, otherOut;
  toState.target = &state;
  out.IsExit = otherOut.IsExit = true;
  otherOut.target = &state;
  EXPECT_EQ(toState.destinationID(), 5);
  // IsExit goes before the target: the link with a target of ID 5 gives the same ID as the one
  // without.
  EXPECT_EQ(out.destinationID(), otherOut.destinationID());
}
