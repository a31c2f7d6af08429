#include "engine/behaviour/BehaviourGraph.h"

#include <algorithm>
#include <initializer_list>

#include "engine/base/Log.h"
#include "engine/behaviour/BehaviourNodes.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

// Builds the nodes of one file. Throws a JsonError that names the first unknown element.
class GraphReader {
 public:
  GraphReader(Blackboard& blackboard, YieldingBranches& yielding) : _blackboard(blackboard), _yielding(yielding) {}

  BehaviourNodePtr ReadFile(std::string_view path) const {
    const TextAsset* const file = Resources::Load<TextAsset>(path);
    if (!file) throw JsonError(Format("there is no graph '{0}'", path));
    return ReadText(file->text);
  }

  BehaviourNodePtr ReadText(std::string_view text) const {
    Json root = Json::ParseAuthored(text);
    for (const auto& [name, value] : std::as_const(root)["variables"].Members()) {
      if (!_blackboard.FindNumber(name)) _blackboard.SetNumber(name, value.Number());
    }
    if (root.IsObject()) root.Remove("variables");
    return ReadNode(root);
  }

 private:
  using Keys = std::initializer_list<std::string_view>;

  static void AllowOnly(const Json& json, Keys keys) {
    for (const auto& [key, value] : json.Members()) {
      if (std::ranges::count(keys, key) == 0)
        throw JsonError(Format("'{0}' makes no sense beside '{1}'", key, *keys.begin()));
    }
  }

  // Returns whether the node has the member `keys[0]`, which determines its type. Throws a JsonError if such a node
  // also has members that are not in `keys`.
  static bool IsOfKind(const Json& json, Keys keys) {
    if (!json.Has(*keys.begin())) return false;
    AllowOnly(json, keys);
    return true;
  }

  BehaviourNodePtr ReadNode(const Json& json) const {
    using std::make_unique;
    using enum GuardNode::Tested;
    if (json.IsText() || json.Has("task"))
      return make_unique<ActionNode>(ReadTask<ActionTask>(json, {"task"}), _yielding);
    if (json.Has("decorator")) {
      return make_unique<DecoratorNode>(ReadTask<DecoratorTask>(json, {"decorator", "do"}), ReadNode(json["do"]));
    }
    if (IsOfKind(json, {"sequence"})) return make_unique<SequenceNode>(ReadNodes(json["sequence"]));
    if (IsOfKind(json, {"first"})) return make_unique<FirstNode>(ReadNodes(json["first"]), _yielding);
    if (IsOfKind(json, {"parallel"})) return make_unique<ParallelNode>(ReadNodes(json["parallel"]));
    if (IsOfKind(json, {"repeat"})) return make_unique<RepeatNode>(ReadNode(json["repeat"]));
    for (const auto& [key, tested] : {std::pair{"if", AtEachTick}, {"when", AtItsStart}}) {
      if (IsOfKind(json, {key, "do"}))
        return make_unique<GuardNode>(ReadCondition(json[key]), tested, ReadNode(json["do"]));
    }
    if (IsOfKind(json, {"graph", "with"})) return ReadOtherGraph(json);
    if (IsOfKind(json, {"slot", "else"})) return ReadSlot(json);
    if (IsOfKind(json, {"states", "fromAny"})) return ReadStateMachine(json);
    throw JsonError(Format("{0} is no node", json.Write()));
  }

  std::vector<BehaviourNodePtr> ReadNodes(const Json& list) const {
    std::vector<BehaviourNodePtr> nodes;
    for (const Json& item : list.Items()) nodes.push_back(ReadNode(item));
    if (nodes.empty()) throw JsonError(Format("{0} is no list of nodes", list.Write()));
    return nodes;
  }

  BehaviourNodePtr ReadOtherGraph(const Json& json) const {
    constexpr int kMaxDepth = 16;
    const std::string& path = json["graph"].Text();
    if (_depth == kMaxDepth) throw JsonError(Format("the graph '{0}' holds itself", path));
    GraphReader inner(_blackboard, _yielding);
    inner._outer = this;
    inner._slots = &json["with"];
    inner._depth = _depth + 1;
    return inner.ReadFile(path);
  }

  BehaviourNodePtr ReadSlot(const Json& json) const {
    const std::string& name = json["slot"].Text();
    if (_slots && _slots->Has(name)) return _outer->ReadNode((*_slots)[name]);
    if (!json.Has("else")) throw JsonError(Format("nothing fills the slot '{0}'", name));
    return ReadNode(json["else"]);
  }

  BehaviourNodePtr ReadStateMachine(const Json& json) const {
    const std::vector<Json>& written = json["states"].Items();
    if (written.empty()) throw JsonError("a machine has no states");
    std::vector<StateMachineNode::State> states;
    for (const Json& state : written) {
      AllowOnly(state, {"name", "do", "transitions"});
      states.push_back({state["name"].Text(), ReadNode(state["do"]), ReadTransitions(state["transitions"], written)});
    }
    return std::make_unique<StateMachineNode>(std::move(states), ReadTransitions(json["fromAny"], written));
  }

  std::vector<StateMachineNode::Transition> ReadTransitions(const Json& list, const std::vector<Json>& states) const {
    std::vector<StateMachineNode::Transition> transitions;
    for (const Json& json : list.Items()) {
      AllowOnly(json, {"to", "if", "done"});
      const std::string& to = json["to"].Text();
      const auto target = std::ranges::find_if(states, [&](const Json& state) { return state["name"].Text() == to; });
      if (target == states.end()) throw JsonError(Format("there is no state '{0}'", to));
      transitions.push_back({static_cast<size_t>(target - states.begin()), json["done"].Bool(),
                             json.Has("if") ? ReadCondition(json["if"]) : BehaviourCondition()});
    }
    return transitions;
  }

  BehaviourCondition ReadCondition(const Json& json) const {
    using Kind = BehaviourCondition::Kind;
    BehaviourCondition condition;
    if (IsOfKind(json, {"not"})) {
      condition.kind = Kind::Not;
      condition.parts.push_back(ReadCondition(json["not"]));
    } else if (IsOfKind(json, {"all"}) || IsOfKind(json, {"any"})) {
      condition.kind = json.Has("all") ? Kind::All : Kind::Any;
      for (const Json& part : json.Members().front().value.Items()) condition.parts.push_back(ReadCondition(part));
    } else {
      condition.kind = Kind::Task;
      condition.task = ReadTask<ConditionTask>(json, {"task"});
    }
    return condition;
  }

  // Reads a task. `json` is either its class name, or an object. In an object, the member `own[0]` contains the class
  // name, and the members that are not in `own` are parameters of the task.
  template <class Kind>
  BoundTask<Kind> ReadTask(const Json& json, Keys own) const {
    const std::string& name = (json.IsText() ? json : json[*own.begin()]).Text();
    const ClassInfo* const type = ClassInfo::Find(name);
    std::unique_ptr<Object> made = type ? type->NewObject() : nullptr;
    if (!made) throw JsonError(Format("there is no task '{0}'", name));
    if (!dynamic_cast<Kind*>(made.get()))
      throw JsonError(Format("'{0}' is not the kind of task that its place asks for", name));

    BoundTask<Kind> bound{std::unique_ptr<Kind>(static_cast<Kind*>(made.release())), {}};
    for (const auto& [key, value] : json.Members()) {
      if (std::ranges::count(own, key) > 0) continue;
      const FieldInfo* const field = type->FindField(key);
      if (!field) throw JsonError(Format("'{0}' has no parameter '{1}'", name, key));
      void* const parameter = field->In(type->Instance(*bound.task));
      value.Text().starts_with('$') ? bound.bindings.push_back(Bind(*field, parameter, value.Text().substr(1)))
                                    : ReadJson(value, *field->type, parameter);
    }
    bound.Current().Initialize(_blackboard);
    return bound;
  }

  TaskBinding Bind(const FieldInfo& field, void* parameter, const std::string& variable) const {
    const double* const number = _blackboard.FindNumber(variable);
    if (!number) throw JsonError(Format("there is no variable '{0}'", variable));
    const TypeKind kind = field.type->kind;
    if (kind != TypeKind::Float && kind != TypeKind::Int32 && kind != TypeKind::Bool) {
      throw JsonError(Format("the parameter '{0}' cannot follow a number", field.name));
    }
    return {number, kind, parameter};
  }

  // Plain references instead of Ref, because a reader only exists during the call that reads the graph.
  Blackboard& _blackboard;
  YieldingBranches& _yielding;
  const GraphReader* _outer = nullptr;  // the reader of the file that includes this one
  const Json* _slots = nullptr;         // the nodes that `_outer` puts into this file's slots
  int _depth = 0;
};

}  // namespace

BehaviourGraph::BehaviourGraph(std::string_view name) : _name(name), _yielding(std::make_unique<YieldingBranches>()) {}

BehaviourGraph::~BehaviourGraph() {
  Stop();
}

std::unique_ptr<BehaviourGraph> BehaviourGraph::Build(std::string_view name, Blackboard& blackboard,
                                                      const auto& readRoot) {
  std::unique_ptr<BehaviourGraph> graph(new BehaviourGraph(name));
  try {
    graph->_root = readRoot(GraphReader(blackboard, *graph->_yielding));
    return graph;
  } catch (const std::exception& error) {
    Log::Error("[BehaviourGraph] '{0}' is refused: {1}", name, error.what());
    return nullptr;
  }
}

std::unique_ptr<BehaviourGraph> BehaviourGraph::Load(std::string_view path, Blackboard& blackboard) {
  return Build(path, blackboard, [&](const GraphReader& reader) { return reader.ReadFile(path); });
}

std::unique_ptr<BehaviourGraph> BehaviourGraph::Read(std::string_view json, std::string_view name,
                                                     Blackboard& blackboard) {
  return Build(name, blackboard, [&](const GraphReader& reader) { return reader.ReadText(json); });
}

TaskStatus BehaviourGraph::Tick() {
  if (_hasFailed) return TaskStatus::Failure;
  try {
    return _root->Tick();
  } catch (const std::exception& error) {
    Log::Exception(_name, error);
    _hasFailed = true;
    Stop();
    return TaskStatus::Failure;
  }
}

void BehaviourGraph::Stop() {
  if (_root) Log::Guard(_name, [this] { _root->Interrupt(); });
}

void BehaviourGraph::Abandon() {
  _root.reset();
}

std::string BehaviourGraph::ActiveBranch() const {
  std::string text = _hasFailed ? "failed" : "";
  if (_root->IsRunning()) _root->AddActiveBranch(text);
  std::ranges::replace(text, '\n', ' ');
  return text;
}

}  // namespace engine
