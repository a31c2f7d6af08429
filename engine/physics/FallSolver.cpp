/*
 * Runs one pass over the joint, contact and friction rows, in this order. Solve corrects the
 * velocity changes of a row's two bodies, and the next row already starts from the corrected
 * values. Friction comes last because its limits depend on the contact impulses of the same pass.
 */
#include "engine/physics/FallSolver.h"

#include <algorithm>
#include <limits>

#include "engine/physics/Lanes.h"

namespace engine {

namespace {

// Writes all four floats, so the fourth one of `v` takes part too.
void Add(btVector3& v, const Lanes& change) {
  const Lanes sum = LanesOf(v) + change;
  std::memcpy(v.m_floats, &sum, sizeof sum);
}

}  // namespace

btScalar FallSolver::solveSingleIteration(int iteration, btCollisionObject**, int, btPersistentManifold**, int,
                                          btTypedConstraint**, int, const btContactSolverInfo& info, btIDebugDraw*) {
  constexpr float kNoLimit = std::numeric_limits<float>::max();
  const btConstraintArray &joints = m_tmpSolverNonContactConstraintPool, &contacts = m_tmpSolverContactConstraintPool,
                          &frictions = m_tmpSolverContactFrictionConstraintPool;
  float worst = 0;
  for (int i = 0; i < joints.size(); ++i) {
    const btSolverConstraint& row = joints[i];
    // A joint may have its own number of passes. With 20 for a joint and 10 in `info`, passes 10
    // to 19 solve that joint but no contacts.
    if (iteration < row.m_overrideNumSolverIterations)
      worst = std::max(worst, Solve(row, row.m_lowerLimit, row.m_upperLimit));
  }
  if (iteration >= info.m_numIterations) return worst;
  for (int i = 0; i < contacts.size(); ++i)
    worst = std::max(worst, Solve(contacts[i], contacts[i].m_lowerLimit, kNoLimit));
  for (int i = 0; i < frictions.size(); ++i) {
    // Friction 0.5 on a contact impulse of 4 allows -2 to 2. Without contact impulse the row is
    // skipped.
    const float most = frictions[i].m_friction * contacts[frictions[i].m_frictionIndex].m_appliedImpulse;
    if (most > 0) worst = std::max(worst, Solve(frictions[i], -most, most));
  }
  return worst;
}

// Brings the speeds of two bodies nearer to what the row wants, for all axes at once. Who is fixed stays at rest, since
// no impulse moves him.
float FallSolver::Solve(const btSolverConstraint& row, float least, float most) {
  btSolverBody &a = m_tmpSolverBodyPool[row.m_solverBodyIdA], &b = m_tmpSolverBodyPool[row.m_solverBodyIdB];
  const Lanes along = (LanesOf(row.m_contactNormal1) * LanesOf(a.m_deltaLinearVelocity) +
                       LanesOf(row.m_relpos1CrossNormal) * LanesOf(a.m_deltaAngularVelocity)) +
                      (LanesOf(row.m_contactNormal2) * LanesOf(b.m_deltaLinearVelocity) +
                       LanesOf(row.m_relpos2CrossNormal) * LanesOf(b.m_deltaAngularVelocity));
  const float speed = along[0] + along[1] + along[2], before = row.m_appliedImpulse;
  const float wanted = before + row.m_rhs - before * row.m_cfm - speed * row.m_jacDiagABInv;
  // The limits apply to the sum over all passes, not to this change. With `before` 3, `wanted` -1
  // and `least` 0, the impulse is -3, so a later pass can take back an earlier push.
  const float after = std::min(std::max(wanted, least), most), impulse = after - before;
  row.m_appliedImpulse = after;
  Add(a.m_deltaLinearVelocity, LanesOf(row.m_contactNormal1) * LanesOf(a.m_invMass) * impulse);
  // The angular components already include the inverse inertia, so no mass appears here.
  Add(a.m_deltaAngularVelocity, LanesOf(row.m_angularComponentA) * impulse);
  Add(b.m_deltaLinearVelocity, LanesOf(row.m_contactNormal2) * LanesOf(b.m_invMass) * impulse);
  Add(b.m_deltaAngularVelocity, LanesOf(row.m_angularComponentB) * impulse);
  // Turns the impulse back into a speed: 2 / 4 = 0.5, which gives 0.25 when squared.
  const float wrong = impulse / row.m_jacDiagABInv;
  return wrong * wrong;
}

}  // namespace engine
