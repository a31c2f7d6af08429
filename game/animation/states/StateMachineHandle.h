#pragma once

#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/animation/states/PoseUpdateMask.h"

// The data of layered state machines: controllers have layers and parameters, a layer has a state machine, and
// transitions lead from state to state if their conditions are met. The behaviour is implemented by the classes that
// run them.
//
// Getters by index return null if the index is out of range.
namespace StateMachineHandle {

ENGINE_ENUM(StateMachineParameterType, int32_t, Float = 1, Int = 3, Bool = 4, Trigger = 9);
ENGINE_ENUM(EvaluationType, int32_t, Override, Additive);
// If and IfNot test a Bool parameter, Greater and Less a Float, the others an Int.
ENGINE_ENUM(LinkConditionMode, int32_t, If = 1, IfNot = 2, Greater = 3, Less = 4, Equals = 6, NotEqual = 7);

// A parameter's name and its hash. Code that reads a parameter in every frame should store the key.
struct ParameterKey {
  std::string_view name;
  int hash;

  ParameterKey(std::string_view name, int hash) : name(name), hash(hash) {}
  ParameterKey(std::string_view name) : ParameterKey(name, engine::StringHash(name)) {}
  ParameterKey(const std::string& name) : ParameterKey(std::string_view(name)) {}
  ParameterKey(const char* name) : ParameterKey(std::string_view(name)) {}
  int HashAs(StateMachineParameterType type) const;
};

struct BaseStateMachineParameter {
  std::string Name;
  StateMachineParameterType ParameterType = StateMachineParameterType::Float;
  bool defaultBool = false;  // also the default of a Trigger
  float defaultFloat = 0;
  int defaultInt = 0;
  std::string IntEnumName;  // the enumeration whose values an Int parameter has
  bool IsEnum = false;

  // The hash by which a parameter is found. It includes the type, because parameters of different types may have the
  // same name.
  int ParameterHash() const;
  static void Describe(engine::ClassBuilder<BaseStateMachineParameter>& is);
};

struct TransitionCondition {
  std::string ParameterName;
  LinkConditionMode ConditionMode = LinkConditionMode::If;
  float threshold = 0;
  static void Describe(engine::ClassBuilder<TransitionCondition>& is);

  mutable int nameHash = 0;  // calculated by the first call of `Key`
  ParameterKey Key() const;
};

// Stores the parameters' values while a state machine is running.
class IParameterController {
 public:
  virtual ~IParameterController() = default;
  virtual void SetBool(ParameterKey parameter, bool value) = 0;
  virtual void SetTrigger(ParameterKey parameter) = 0;
  virtual void SetFloat(ParameterKey parameter, float value) = 0;
  virtual void SetInt(ParameterKey parameter, int value) = 0;
  virtual bool GetBool(ParameterKey parameter) = 0;
  virtual void ResetTrigger(ParameterKey parameter) = 0;
  virtual float GetFloat(ParameterKey parameter) = 0;
  virtual int GetInt(ParameterKey parameter) = 0;
};

class BaseLink;

class BaseStateWithOutputs : public engine::Asset {
 public:
  virtual int ID() const = 0;
  virtual int linksCount() const = 0;
  virtual BaseLink* operator[](int idx) const = 0;
};

class BaseStateMachine : public engine::Asset {
 public:
  virtual int ID() const = 0;
  virtual BaseStateMachine* parentStateMachine() const = 0;
  virtual int statesCount() const = 0;
  virtual BaseStateWithOutputs* GetState(int idx) const = 0;
  virtual int stateMachinesCount() const = 0;
  virtual BaseStateMachine* GetChildStateMachine(int idx) const = 0;
  // The machine's transitions, in three lists: those out of the machine itself, those from its entry, and those that
  // can be taken from any of its states.
  virtual int linksCount() const = 0;
  virtual BaseLink* GetLink(int idx) const = 0;
  virtual int enterStateLinksCount() const = 0;
  virtual BaseLink* GetEntranceLink(int idx) const = 0;
  virtual int anyStateLinksCount() const = 0;
  virtual BaseLink* GetAnyStateLink(int idx) const = 0;
};

// A transition to a state, to a state machine, or out of its own machine.
class BaseLink : public engine::Asset {
 public:
  bool IsExit = false;
  bool IsMuted = false;  // true: never taken

  virtual int conditionsCount() const = 0;
  virtual const TransitionCondition* GetCondition(int idx) const = 0;
  virtual BaseStateWithOutputs* destinationState() const = 0;
  virtual BaseStateMachine* destinationStateMachine() const = 0;
  // Returns the same id for all exits.
  int destinationID() const;
  static void Describe(engine::ClassBuilder<BaseLink>& is);
};

struct BaseStateMachineLayer {
  float weight = 0;
  EvaluationType blending = EvaluationType::Override;
  engine::Ref<BaseStateMachine> layerStateMachine;
  engine::Ref<PoseUpdateMask> updateMask;  // null: the layer changes the whole pose

  // A layer has the name of its state machine.
  const std::string& Name() const { return layerStateMachine->Name(); }
  static void Describe(engine::ClassBuilder<BaseStateMachineLayer>& is);
};

class BaseStateMachineController : public engine::Asset {
 public:
  virtual int layersCount() const = 0;
  virtual const BaseStateMachineLayer* GetLayer(int idx) const = 0;
  virtual int parametersCount() const = 0;
  virtual const BaseStateMachineParameter* GetParameter(int idx) const = 0;
};

}  // namespace StateMachineHandle
