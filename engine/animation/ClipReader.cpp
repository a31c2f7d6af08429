/*
 * Turns the lines of a clip file into sampled tracks and events. Read includes the file, and
 * ReadLine picks a method by the first word of a line. Lines that pose the rig change nothing at
 * once: they append a function to _rules and note in _touched what it will change. When a clip's
 * block ends, Sample resets the pose for each frame, runs the rules in the order of their lines
 * and copies the touched properties into tracks. A rule therefore sees the effect of the rules
 * before it, and the rig must be read before a line names its bones.
 */
#include "engine/animation/ClipReader.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/TaskQueue.h"
#include "engine/model/Model.h"
#include "engine/model/ModelReader.h"
#include "engine/storage/Resources.h"

namespace engine {

using enum AnimatedProperty;

namespace {

// The slope of a curve at a key, from the slopes `in` and `out` of the lines to the neighbouring keys. It is 0 at
// maxima and minima, so that the curve never overshoots a key.
Vec3 SlopeBetween(const Vec3& in, const Vec3& out) {
  // The harmonic mean of both slopes: 1 and 3 give 2 * 1 * 3 / 4 = 1.5, which is nearer to the
  // flatter one. The test for equal signs also keeps a + b away from 0.
  const auto slope = [](float a, float b) { return a * b > 0 ? 2 * a * b / (a + b) : 0; };
  return {slope(in.x, out.x), slope(in.y, out.y), slope(in.z, out.z)};
}

}  // namespace

// Evaluates the keys' formulas at t itself, so a key's value can move while the curve approaches
// it. Up to the first key and from the last one on, that key's formulas apply alone, so a path
// with one key is a plain formula. Needs at least one key, which ReadPath provides.
Vec3 ClipReader::Path::At(float t) const {
  if (t <= keys.front().time) return keys.front().At(t) * sign;
  if (t >= keys.back().time) return keys.back().At(t) * sign;
  const size_t next = std::ranges::upper_bound(keys, t, {}, &Key::time) - keys.begin();
  const auto slopeUpTo = [&](size_t key) {
    // A zero slope beyond either end makes SlopeBetween return 0 there, so the curve starts and
    // stops gently.
    if (key == 0 || key == keys.size()) return Vec3();
    return (keys[key].At(t) - keys[key - 1].At(t)) / (keys[key].time - keys[key - 1].time);
  };
  const float span = keys[next].time - keys[next - 1].time, u = (t - keys[next - 1].time) / span;
  const Vec3 speed = slopeUpTo(next);
  const Vec3 from = SlopeBetween(slopeUpTo(next - 1), speed), to = SlopeBetween(speed, slopeUpTo(next + 1));
  // A cubic that leaves the earlier key with slope `from` and meets the later one with slope `to`.
  // For two keys with the values 0 and 1 at the times 0 and 1, both slopes are 0, and u = 0.25
  // gives (3 - 2 * 0.25) * 0.25 * 0.25 = 0.156.
  return (keys[next - 1].At(t) + (from + (speed * 3 - from * 2 - to + (from + to - speed * 2) * u) * u) * (u * span)) *
         sign;
}

std::vector<ClipReader::Clip> ClipReader::Read(std::string_view path) {
  Let("t", Formula::Unknown());
  Include(path);
  return std::move(_clips);
}

// Multiplies the mirrors that enclose the lines read by `inner`. Just the diagonal of the matrix
// counts: two nested mirrors along x give -1 * -1 = 1 and cancel out. Paths and limbs take over
// the sign while they are read, so it can be restored afterwards.
void ClipReader::Within(const Mat4& place, const std::function<void()>& inner) {
  const Vec3 before = std::exchange(_mirror, _mirror * Vec3{place.m[0][0], place.m[1][1], place.m[2][2]});
  inner();
  _mirror = before;
}

// A clip within a clip matches no test and ends in the error, because _rules and _touched hold the
// state of one clip.
void ClipReader::ReadLine(const std::string& verb) {
  if (verb == "rig") return ReadRig();
  if (verb == "limb") return ReadLimb();
  if (verb == "clip" && !_isInClip) return ReadClip();
  if (_isInClip) {
    if (verb == "move") return ReadOffset(Position);
    if (verb == "turn") return ReadOffset(Rotation);
    if (verb == "grow") return ReadOffset(Scale);
    if (verb == "place") return ReadPlace();
    if (verb == "face") return ReadFace();
    if (verb == "reach") return ReadReach();
    if (verb == "value") return ReadValue();
    if (verb == "event") return ReadEvent();
  }
  Fail(Format("a line cannot begin with \"{0}\" here", verb));
}

// --- reading the rig

void ClipReader::ReadRig() {
  const std::string path = "Models/" + ReadName();
  // The shared model may only be used on the main thread. Other threads read their own copy.
  ModelReader reader(ModelBuilder::Kind::Bodies);
  const bool isOnMainThread = TaskQueue::IsMainThread();
  const Model own = isOnMainThread ? Model() : reader.Read(path, {});
  const Model* const model = isOnMainThread ? Model::Load(path) : &own;
  // Limbs and rules refer to bones by index, so a pose that already has a rig does not accept
  // another.
  if (!model || _pose.Count() > 1) Fail(Format("{0} cannot be the rig", path));
  for (const Ref<Script>& source : model->Sources()) DependOn(source->Path());
  for (const std::string& source : reader.SourcePaths()) DependOn(source);
  // Node 0 is skipped and parent indices are passed on unchanged, so an index must mean the same
  // in the pose as in the model.
  for (const Model::Node& node : std::span(model->nodes).subspan(1)) {
    _pose.Add(node.name, node.parent, {node.position, node.rotation});
  }
}

int ClipReader::ReadBone() {
  const std::string name = ReadName();
  const int bone = _pose.Find(name);
  if (bone < 0) Fail(Format("the rig has no {0}", name));
  return bone;
}

void ClipReader::ReadLimb() {
  Limb& limb = _limbs[ReadName()];
  // The braces read the bones from left to right, so their order in the line matters. A limb with
  // a known name replaces the earlier one.
  limb = {.upper = ReadBone(), .lower = ReadBone(), .end = ReadBone()};
  if (!Take("points")) Fail("\"points\" is missing");
  limb.points = ReadVec3() * _mirror;
  limb.grip = Take("by") ? ReadBone() : limb.end;
}

// --- reading a clip and its events

void ClipReader::ReadClip() {
  _clips.push_back({.name = ReadName(), .length = ReadNumber(), .isLooping = Take("loop")});
  if (_clips.back().length <= 0) Fail("a clip needs a length");
  _isInClip = true;
  RunBlock();
  _isInClip = false;
  // Sampling has to wait for the end of the block, when the rules are complete, and must come
  // before they are cleared for the next clip.
  _clips.back().tracks = Sample(_clips.back().length);
  _rules.clear();
  _touched.clear();
}

std::vector<SampledTrack> ClipReader::Sample(float length) {
  std::vector<SampledTrack> tracks;
  // _touched is a sorted set: two rules that change the same property of a bone share one track.
  // The frame loop below walks the set in the same order to keep `track` in step.
  for (const auto& [bone, property] : _touched) {
    tracks.push_back({property == Value ? _valueNames[bone] : _pose.Name(bone), property});
  }
  AnimationClip measure;
  measure.length = length;
  const int count = measure.FrameCount();
  // The cost grows with the frames: 31 frames with 4 rules and 5 tracks count as 31 * (4 + 5 + 1)
  // = 310.
  AddCost(count * (_rules.size() + tracks.size() + 1));
  for (SampledTrack& track : tracks) track.frames.reserve(count);
  for (int frame = 0; frame < count; ++frame) {
    _pose.Reset();
    // Rules get the time as a fraction of the clip. With 31 frames, frame 15 is at 0.5 and the
    // last one at exactly 1.
    for (const auto& rule : _rules) rule(static_cast<float>(frame) / static_cast<float>(count - 1));
    auto track = tracks.begin();
    for (const auto& [bone, property] : _touched) {
      const BonePose& now = _pose[bone];
      // A Value track also takes this last branch: values share the index space of the bones and
      // are read from `position`.
      property == Rotation ? track->AddFrame(now.rotation)
                           : track->AddFrame(property == Scale ? now.scale : now.position);
      const Vec4& last = track->frames.back();
      // A component that is infinite or not a number makes the sum so too, so one test covers all
      // four.
      if (!std::isfinite(last.x + last.y + last.z + last.w)) Fail(Format("{0} has no value at some time", track->path));
      ++track;
    }
  }
  return tracks;
}

void ClipReader::ReadEvent() {
  // The file gives the time as a fraction: 0.5 in a clip of 2 seconds fires after 1 second.
  AnimationEvent event{.time = ReadNumber() * _clips.back().length, .functionName = ReadName()};
  if (HasNumber()) {
    event.floatParameter = ReadNumber();
  } else if (Take("asset")) {
    // Assets can only be loaded on the main thread. If a worker thread reads the clip, this line fails, and the main
    // thread reads the clip again.
    if (TaskQueue::IsMainThread()) event.assetParameter = Resources::Load<Asset>(ReadName());
    if (!event.assetParameter) Fail("there is no such asset");
  } else if (!AtEnd()) {
    event.stringParameter = ReadName();
  }
  _clips.back().events.push_back(std::move(event));
}

// --- reading the rules that pose the rig

ClipReader::Path ClipReader::ReadPath(AnimatedProperty property) {
  Path path;
  if (property == Position) path.sign = _mirror;
  // A mirror reverses the turns about the axes that lie in its plane. For (-1, 1, 1) the product
  // is -1 and the sign (1, -1, -1): turns about x stay, those about y and z flip.
  if (property == Rotation) path.sign = _mirror * (_mirror.x * _mirror.y * _mirror.z);
  do {
    float time = 0;
    if (Peek().ends_with(':')) {
      time = Parse(std::string_view(Peek()).substr(0, Peek().size() - 1)).At();
      Skip();
    }
    // A key without a time is at 0, so a second such key fails here. At relies on rising times for
    // its search and to divide by their difference.
    if (!path.keys.empty() && time <= path.keys.back().time) Fail("the keys' times must rise");
    path.keys.push_back({time, ReadFormula(), ReadFormula(), ReadFormula()});
  } while (Take(","));
  return path;
}

ClipReader::Options ClipReader::ReadOptions() {
  Options options;
  while (true) {
    if (Take("in")) {
      options.within = ReadBone();
    } else if (Take("weight")) {
      options.weight = ReadFormula();
    } else if (Take("turn")) {
      options.turn = ReadPath(Rotation);
    } else {
      return options;
    }
  }
}

void ClipReader::ReadOffset(AnimatedProperty property) {
  const int bone = ReadBone();
  const Path path = ReadPath(property);
  const Formula weight = Take("weight") ? ReadFormula() : 1;
  Touch(bone, property);
  // Offsets add up on the reset pose: two lines that move a bone by 1 move it by 2. The weight
  // scales the angles before they become a rotation.
  _rules.push_back([=, this](float t) {
    const Vec3 by = path.At(t) * weight.At(t);
    BonePose& now = _pose[bone];
    if (property == Rotation) {
      now.rotation = now.rotation * Quat::Euler(by);
    } else {
      (property == Position ? now.position : now.scale) += by;
    }
  });
}

void ClipReader::ReadPlace() {
  const int bone = ReadBone();
  const Path path = ReadPath(Position);
  const Options options = ReadOptions();
  Touch(bone, Position);
  if (options.turn) Touch(bone, Rotation);
  _rules.push_back([=, this](float t) {
    const float weight = options.weight.At(t);
    if (weight <= 0) return;
    const Placement inner{path.At(t), options.turn ? Quat::Euler(options.turn->At(t)) : Quat()};
    // Both places are read before the bone is changed, because its new position could also shift
    // the goal if `within` hangs on it.
    const Placement before = _pose.PlaceOf(bone), goal = _pose.PlaceOf(options.within) * inner;
    _pose.SetPosition(bone, Lerp(before.position, goal.position, weight));
    if (options.turn) _pose.SetRotation(bone, Slerp(before.rotation, goal.rotation, weight));
  });
}

void ClipReader::ReadFace() {
  const int bone = ReadBone();
  const Path path = ReadPath(Rotation);
  const Options options = ReadOptions();
  Touch(bone, Rotation);
  _rules.push_back([=, this](float t) {
    // The goal is relative to `within`, not to the bone's parent, so the bone keeps its direction
    // when its parents turn.
    const Quat goal = _pose.PlaceOf(options.within).rotation * Quat::Euler(path.At(t));
    _pose.SetRotation(bone, Slerp(_pose.PlaceOf(bone).rotation, goal, options.weight.At(t)));
  });
}

void ClipReader::ReadReach() {
  const auto named = _limbs.find(ReadName());
  if (named == _limbs.end()) Fail("there is no such limb");
  // Copied, so that a later limb line with the same name does not change this rule.
  const Limb limb = named->second;
  const int target = ReadBone();
  if (!Take("bend")) Fail("\"bend\" is missing");
  const Path bend = ReadPath(Position);
  const int within = Take("in") ? ReadBone() : 0;
  for (const int bone : {limb.upper, limb.lower, limb.end}) Touch(bone, Rotation);
  _rules.push_back(
      [=, this](float t) { limb.Reach(_pose, _pose.PlaceOf(target), _pose.PlaceOf(within).rotation * bend.At(t)); });
}

void ClipReader::ReadValue() {
  const std::string name = ReadName();
  const int value = _pose.FindValue(name);
  // Sample needs the name for the track's path, because the rule and _touched just hold the index.
  _valueNames[value] = name;
  Touch(value, Value);
  _rules.push_back([this, value, number = ReadFormula()](float t) { _pose.SetValue(value, number.At(t)); });
}

}  // namespace engine
