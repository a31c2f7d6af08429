/*
 * Runs behaviour graphs read from JSON and checks the order in which their tasks start and stop.
 * Chore appends its starts and stops to the shared `story`, and the fixture's Tick sets the alarm,
 * ticks the graph once and hands back what was added. Values such as "$alarm" come from the
 * blackboard, so one number steers the graph between ticks. Refusals and thrown errors are checked
 * through the collected log.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/behaviour/BehaviourGraph.h"

using namespace engine;

namespace {

std::string story;  // "+a" for a start, "-a" for a stop

// A task that runs for `ticks` ticks.
struct Chore : ActionTask {
  std::string name;
  int ticks = 1000, done = 0;
  bool fails = false, throws = false;

  void Start() override { story += "+" + name, done = 0; }
  void Stop() override { story += "-" + name; }
  TaskStatus Tick() override {
    if (throws) throw std::runtime_error("it broke");
    // The current tick is counted first, so a chore with 1 tick ends in the tick that starts it,
    // and one with 2 ends in the next.
    return ++done < ticks ? TaskStatus::Running : fails ? TaskStatus::Failure : TaskStatus::Success;
  }
  std::string Info() const override { return name; }
  static void Describe(ClassBuilder<Chore>& is);
};
ENGINE_DESCRIBE(Chore) {
  is.Fields<&Chore::name, &Chore::ticks, &Chore::fails, &Chore::throws>();
}

struct IsSo : ConditionTask {
  bool value = false;

  bool Check() override { return value; }
  static void Describe(ClassBuilder<IsSo>& is);
};
ENGINE_DESCRIBE(IsSo) {
  is.Fields<&IsSo::value>();
}

class Behaviour : public testing::Test, public Object {
 protected:
  Behaviour() {
    // The name must be on the board before a graph is read, since Read refuses a "$" name that the
    // board lacks.
    board.SetNumber("alarm", 0);
    Log::OnLine.Add(this, [this](const LogLine& line) { log += line.text; });
  }

  // Returns what happens in one tick with the alarm on or off.
  std::string Tick(bool alarm) {
    board.SetNumber("alarm", alarm);
    graph->Tick();
    return std::exchange(story, {});
  }

  // Declared before the graph and therefore destroyed after it.
  Blackboard board;
  std::unique_ptr<BehaviourGraph> graph;
  std::string log;
};

}  // namespace

TEST_F(Behaviour, AnEarlierBranchInterruptsALaterOneWhichStopsBeforeItStarts) {
  graph = BehaviourGraph::Read(R"({"first": [
    {"task": "Chore", "name": "try", "ticks": 1, "fails": true},
    {"if": {"task": "IsSo", "value": "$alarm"}, "do": {"first": [{"task": "Chore", "name": "flee"}]}},
    {"when": {"task": "IsSo", "value": "$alarm"}, "do": {"task": "Chore", "name": "never"}},
    {"parallel": [{"task": "Chore", "name": "walk"}, {"task": "Chore", "name": "hum", "ticks": 2}]}]})",
                               "test", board);
  // The chore `try` fails at once and both conditions are false, so the parallel branch is
  // reached. Later ticks do not start `try` again, but they do check the `if` ahead of the running
  // branch.
  EXPECT_EQ(Tick(false), "+try-try+walk+hum");
  EXPECT_EQ(graph->ActiveBranch(), "walk + hum");
  // hum ends in its second tick, while walk keeps the parallel branch running.
  EXPECT_EQ(Tick(false), "-hum");
  EXPECT_EQ(Tick(false), "");
  EXPECT_EQ(Tick(true), "-walk+flee");
  EXPECT_EQ(Tick(false), "-flee+walk+hum");
  graph.reset();
  EXPECT_EQ(story, "-walk-hum");
}

TEST_F(Behaviour, StatesFollowTheirTransitionsAndThoseFromAnyState) {
  graph = BehaviourGraph::Read(R"({"states": [
      {"name": "Wake", "do": {"sequence": [{"task": "Chore", "name": "a", "ticks": 1}, {"task": "Chore", "name": "b", "ticks": 2}]},
       "transitions": [{"to": "Work", "done": true}]},
      {"name": "Work", "do": {"repeat": {"task": "Chore", "name": "c", "ticks": 2}}},
      {"name": "Hide", "do": {"task": "Chore", "name": "d"},
       "transitions": [{"to": "Wake", "if": {"not": {"task": "IsSo", "value": "$alarm"}}}]}],
    "fromAny": [{"to": "Hide", "if": {"any": ["IsSo", {"task": "IsSo", "value": "$alarm"}]}}]})",
                               "test", board);
  // The sequence goes on to b in the tick that ends a. In the next tick the end of b triggers the
  // `done` transition, and c both starts and gets its first tick there.
  EXPECT_EQ(Tick(false), "+a-a+b");
  EXPECT_EQ(Tick(false), "-b+c");
  EXPECT_EQ(Tick(false), "-c+c");
  // The bare "IsSo" keeps its default value false, so the alarm alone decides.
  EXPECT_EQ(Tick(true), "-c+d");
  // The condition from any state still holds, but Hide is not entered again while it is the
  // current state.
  EXPECT_EQ(Tick(true), "");
  EXPECT_EQ(graph->ActiveBranch(), "Hide > d");
  EXPECT_EQ(Tick(false), "-d+a-a+b");
}

TEST_F(Behaviour, WhatIsNotKnownRefusesTheGraphByItsName) {
  const std::pair<const char*, const char*> cases[] = {
      {R"("Dance")", "'Dance'"},
      {R"({"task": "Chore", "speed": 3})", "'speed'"},
      {R"({"task": "Chore", "ticks": "$many"})", "'many'"},
      {R"({"if": "Chore", "do": "Chore"})", "'Chore'"},
      {R"({"repeat": "Chore", "times": 3})", "'times'"},
      {R"({"graph": "No/Such"})", "'No/Such'"},
      {R"({"slot": "goal"})", "'goal'"},
      {R"({"states": [{"name": "A", "do": "Chore", "transitions": [{"to": "B"}]}]})", "'B'"}};
  for (const auto& [json, name] : cases) {
    EXPECT_EQ(BehaviourGraph::Read(json, "test", board), nullptr) << json;
    // Taking the log out after each case keeps an earlier message from satisfying a later check.
    EXPECT_THAT(std::exchange(log, {}), testing::HasSubstr(name));
  }
}

TEST_F(Behaviour, ASlotThatNothingFillsHasItsElse) {
  graph = BehaviourGraph::Read(R"({"slot": "goal", "else": {"task": "Chore", "name": "a"}})", "test", board);
  EXPECT_EQ(Tick(false), "+a");
}

TEST_F(Behaviour, ATaskThatThrowsStopsAllOfTheGraphForGood) {
  graph = BehaviourGraph::Read(
      R"({"parallel": [{"task": "Chore", "name": "a"}, {"task": "Chore", "name": "b", "throws": "$alarm"}]})", "test",
      board);
  EXPECT_EQ(Tick(false), "+a+b");
  // The alarm makes b throw. The exception does not leave Tick: both tasks are stopped and the
  // error is logged. The graph then stays dead even with the alarm off again.
  EXPECT_EQ(Tick(true), "-a-b");
  EXPECT_THAT(log, testing::HasSubstr("it broke"));
  EXPECT_EQ(Tick(false), "");
}
