/*
 * Reads a model script and passes its nodes and primitives to the builder. ReadLine chooses a
 * method by the first word of a line; that method gathers the options in _options, which starts as
 * a copy of the inherited _style. Within then makes them the current style while the indented
 * block runs, and restores the old one afterwards. Paints are looked up from the innermost block
 * outwards, unless a skin replaces them. The code after a call of Fail relies on it not returning.
 */
#include "engine/model/ModelReader.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Format.h"

namespace engine {

using Kind = PrimitivePlan::Kind;
using Solidity = PrimitiveStyle::Solidity;

namespace {

constexpr char kPalette[] = "Models/Palette";
constexpr int kMaxLevels = 4, kMaxNodes = 5000;
constexpr size_t kMaxPoints = 256, kMaxPatches = 4096;

template <class T>
using Named = std::pair<std::string_view, T>;
constexpr Named<Kind> kForms[] = {{"box", Kind::Box},           {"ramp", Kind::Ramp},       {"stairs", Kind::Stairs},
                                  {"plane", Kind::Plane},       {"ball", Kind::Ball},       {"ring", Kind::Ring},
                                  {"cylinder", Kind::Cylinder}, {"capsule", Kind::Capsule}, {"lathe", Kind::Lathe},
                                  {"pull", Kind::Pull},         {"loft", Kind::Loft},       {"tube", Kind::Tube},
                                  {"letters", Kind::Letters}};
constexpr Named<Solidity> kSolidities[] = {
    {"ghost", Solidity::Ghost}, {"solid", Solidity::Solid}, {"body", Solidity::Unseen}, {"trigger", Solidity::Trigger}};
// The smoothness and metalness of each finish.
constexpr Named<Vec2> kFinishes[] = {
    {"matte", {0.12f, 0}}, {"satin", {0.45f, 0}}, {"gloss", {0.72f, 0}}, {"metal", {0.6f, 0.85f}}};

template <class T, size_t count>
const T* LookUp(const Named<T> (&table)[count], std::string_view name) {
  // Finds exact matches only, and returns a pointer into the constant table, or null.
  const auto row = std::ranges::find(table, name, &Named<T>::first);
  return row == std::end(table) ? nullptr : &row->second;
}

}  // namespace

Model ModelReader::Read(std::string_view path, std::string_view skin) {
  // The palette comes first, so that skins and the model can build on its paints.
  if (FindScript(kPalette)) Include(kPalette);
  if (!skin.empty()) {
    const size_t countBefore = _paints.size();
    for (const auto file : std::views::split(skin, '+')) Include(std::string_view(file.begin(), file.end()));
    // Runs after all skin files are read, so that their own lines still see the unreplaced paints.
    // For a skin "A+B" in which both files define the same paint, that of B wins.
    for (size_t i = countBefore; i < _paints.size(); ++i) _skinPaints[_paints[i].first] = _paints[i].second;
  }
  Include(path);
  return _builder.Finish();
}

void ModelReader::ReadLine(const std::string& verb) {
  if (const Kind* const kind = LookUp(kForms, verb)) return ReadPrimitive(*kind);
  if (verb == "node" || verb == "socket" || verb == "bone") return ReadNode(verb == "bone");
  if (verb == "in") return ReadIn();
  if (verb == "levels") return ReadLevels();
  if (verb == "paint") return ReadPaint();
  if (verb == "patch") return ReadPatch();
  if (verb == "pattern") {
    const auto& pattern = _patterns[ReadName()] = std::make_shared<PaintPattern>();
    if (Take("grain")) pattern->grain = ReadNumber();
    if (Take("blotches")) pattern->blotches = ReadNumber();
    // The block with the patches is not run here. Its location is kept until a primitive first
    // uses the pattern.
    _unreadPatterns[pattern.get()] = {pattern.get(), Here()};
    return;
  }
  if (verb != "group") Fail(Format("a line cannot begin with \"{0}\"", verb));
  while (ReadOption()) {
  }
  Within({}, [this] { RunBlock(); });
}

// --- options

ModelReader::Options& ModelReader::LineOptions() {
  // The first option of a line copies the inherited style; later ones change the same copy.
  return _options ? *_options : _options.emplace(Options{_style});
}

bool ModelReader::ReadOption() {
  // The look options come last because they try the word as the name of a paint. A paint named
  // "solid" could not be chosen here, since ReadBodyOption takes that word first.
  return !AtEnd() && (ReadPlaceOption() || ReadBodyOption() || ReadBoneOption() || ReadLookOption());
}

bool ModelReader::ReadPlaceOption() {
  if (Peek() == "at" || Peek() == "on") {
    // Only ReadPrimitive evaluates standsOn. For groups and nodes, "on" has the same effect as
    // "at".
    LineOptions().standsOn = Peek() == "on";
    Skip();
    LineOptions().at = ReadVec3();
  } else if (Take("turn")) {
    LineOptions().turn = ReadVec3();
  } else if (Take("scale")) {
    const float x = ReadNumber();
    // "scale 2" scales all axes by 2; a second number requires a third. The braces guarantee that
    // the numbers are read from left to right, which parentheses would not.
    LineOptions().scale = HasNumber() ? Vec3{x, ReadNumber(), ReadNumber()} : Vec3{x, x, x};
  } else {
    return false;
  }
  return true;
}

bool ModelReader::ReadLookOption() {
  PrimitiveStyle& style = LineOptions().style;
  if (Take("shade")) {
    // Multiplies with the inherited value, whereas fade and dirt replace it: shade 0.5 below shade
    // 0.8 gives 0.4.
    style.shade *= ReadNumber();
  } else if (Take("fade")) {
    style.fade = ReadNumber();
  } else if (Take("dirt")) {
    style.dirtHeight = ReadNumber();
  } else if (Take("fine")) {
    // Fineness accumulates as well, within limits: 4 below 4 would be 16, and becomes 8.
    style.fineness = Clamp(style.fineness * ReadNumber(), 0.01f, 8.0f);
  } else if (Take("detail")) {
    style.lastLevel = 0;
  } else if (Take("lod")) {
    style.firstLevel = ReadCount(kMaxLevels);
    style.lastLevel = ReadCount(kMaxLevels);
  } else if (std::optional<Paint> paint = FindPaint(NameOf(Peek()))) {
    Skip();
    style.paint = std::move(*paint);
  } else {
    return false;
  }
  return true;
}

bool ModelReader::ReadBodyOption() {
  if (const Solidity* const solidity = LookUp(kSolidities, Peek())) {
    Skip();
    LineOptions().style.solidity = *solidity;
  } else if (Take("tag")) {
    LineOptions().style.tag = ReadName();
  } else if (Take("layer")) {
    LineOptions().style.layer = ReadCount(31);
  } else {
    return false;
  }
  return true;
}

bool ModelReader::ReadBoneOption() {
  if (Take("bend")) {
    // Replaces an inherited chain. Names are added while they belong to known nodes other than the
    // root, so the next option ends the chain, provided that no node has the name of that option.
    std::vector<int>& chain = LineOptions().style.chain = {ReadKnownNode()};
    while (!AtEnd() && _builder.FindNode(NameOf(Peek())) > 0) chain.push_back(ReadKnownNode());
  } else if (Take("soft")) {
    LineOptions().style.softness = std::max(ReadNumber(), 1e-4f);
  } else if (Take("swell")) {
    // Adds to the inherited shape changes instead of replacing them.
    LineOptions().style.shapes.push_back({.shape = ReadName(), .swell = ReadNumber()});
  } else if (Take("shift")) {
    LineOptions().style.shapes.push_back({.shape = ReadName(), .shift = ReadVec3()});
  } else {
    return false;
  }
  return true;
}

// Runs inner with the options of the current line as the style. The given place applies first to a
// point, then the line's scale, turn and position, and finally the inherited transform.
void ModelReader::Within(const Mat4& place, const std::function<void()>& inner) {
  Options options = std::move(LineOptions());
  // Lines in the block must start with fresh options, copied from the new style.
  _options.reset();
  PrimitiveStyle& style = options.style;
  style.place = style.place * Mat4::TRS(options.at, Quat::Euler(options.turn), options.scale) * place;
  const Vec3 diagonal{place.m[0][0], place.m[1][1], place.m[2][2]};
  // The product is -1 if place mirrors one or three axes. A lift has the diagonal 1, 1, 1 and
  // leaves flip alone, and two mirrored axes amount to a half turn. A negative "scale" option is
  // not considered.
  if (diagonal.x * diagonal.y * diagonal.z == -1) style.flip = style.flip * diagonal;

  const size_t knownPaints = _paints.size();
  std::swap(_style, style);
  inner();
  _style = std::move(style);
  // Drops the paints that the block has defined, which also uncovers outer ones of the same name.
  _paints.resize(knownPaints);
}

// --- primitives

void ModelReader::ReadPrimitive(Kind kind) {
  PrimitivePlan form{.kind = kind};
  ReadMeasures(form);
  while (ReadPrimitiveOption(form) || ReadOption()) {
  }
  ExpectEnd();
  if (form.from.has_value() != form.to.has_value()) Fail("from and to belong together");
  // The distance replaces the height. A capsule gets its diameter on top, for the round ends: a
  // radius of 0.1 and a distance of 1 give 1.2.
  if (form.from) form.size.y = Distance(*form.from, *form.to) + (kind == Kind::Capsule ? form.size.x : 0);
  const bool needsHeight = kind == Kind::Box || kind == Kind::Cylinder || kind == Kind::Capsule;
  if (needsHeight && std::min({form.size.x, form.size.y, form.size.z}) <= 0)
    Fail("a measure is missing or not above 0");

  Mat4 lift;
  // Raises the primitive by its lowest point, for example by 0.5 if that is at -0.5. This happens
  // before the line's turn and scale, so it refers to the bottom of the unturned form.
  if (LineOptions().standsOn) lift.m[1][3] = -form.Make(1).Extent().Min().y;
  Within(lift, [&] {
    // Mirrors the letters back, because text must remain legible in a mirrored part.
    if (kind == Kind::Letters && _style.place.LossyScale().x < 0) form.letters.Transform(Mat4::TRS({}, {}, {-1, 1, 1}));
    // Must precede AddPrimitive, which needs the filled pattern. Extracting the entry ensures that
    // the patches are read only once, however many primitives share the pattern.
    if (const auto unread = _unreadPatterns.extract(_style.paint.pattern.get())) {
      _openPattern = unread.mapped().first;
      Revisit(unread.mapped().second, [this] { RunBlock(); });
      _openPattern = nullptr;
    }
    AddCost(_builder.AddPrimitive(form, _style));
    // Lines below a primitive inherit its place, including the lift.
    RunBlock();
  });
}

// Reads the numbers directly after the form's name. Lathe and loft begin with a list of points;
// the other forms begin with a number above 0.
void ModelReader::ReadMeasures(PrimitivePlan& form) {
  const auto readList = [this](size_t minCount, auto& list, auto readOne) {
    do list.push_back(readOne());
    while (Take(","));
    if (list.size() < minCount) Fail(Format("this form needs {0} points", minCount));
    if (list.size() > kMaxPoints) Fail("this form has too many points");
  };
  const auto readCorner = [this] {
    // A corner is written as "0.5 1" or "0.5 1 ~0.1"; a radius of -1 marks one without its own.
    primitives::Corner corner{{ReadNumber(), ReadNumber()}, -1};
    if (!Peek().starts_with('~')) return corner;
    corner.radius = Parse(Peek().substr(1)).At();
    Skip();
    return corner;
  };
  const auto readCut = [this] {
    primitives::CrossSection cut{ReadNumber(), {ReadNumber(), ReadNumber()}};
    if (HasNumber()) cut.shift = {ReadNumber(), ReadNumber()};
    return cut;
  };
  if (form.kind == Kind::Lathe) return readList(2, form.outline, readCorner);
  if (form.kind == Kind::Loft) {
    readList(2, form.cuts, readCut);
    // Puts the lowest cut first, so heights 2, 1, 0 become 0, 1, 2. Only the two ends are
    // compared; the cuts between them are not sorted.
    if (form.cuts.front().height > form.cuts.back().height) std::ranges::reverse(form.cuts);
    return;
  }
  const float first = ReadNumber();
  if (first <= 0) Fail("a measure is not above 0");
  // Treats the first number as a radius: 0.3 gives a size of 0.6 on each axis. Forms that are
  // measured differently overwrite this below.
  form.size = Vec3::One() * (2 * first);
  switch (form.kind) {
    case Kind::Box:
    case Kind::Plane: {
      const float second = ReadNumber();
      // "1 2 3" is width, height and depth, but "1 2" is width and depth. A box with two numbers
      // thus has height 0, and ReadPrimitive rejects it unless "from" and "to" supply one.
      form.size = HasNumber() ? Vec3{first, second, ReadNumber()} : Vec3{first, 0, second};
      break;
    }
    case Kind::Ramp:
    case Kind::Stairs:
      form.size = {first, ReadNumber(), ReadNumber()};
      if (form.kind == Kind::Stairs) form.second = static_cast<float>(std::max(ReadCount(200), 1));
      break;
    case Kind::Ball:
      if (HasNumber()) form.size = Vec3{first, ReadNumber(), ReadNumber()} * 2;
      break;
    case Kind::Ring:
      form.second = ReadNumber();
      break;
    case Kind::Pull:
      form.size.x = first;
      readList(3, form.outline, readCorner);
      break;
    case Kind::Letters: {
      std::string text = ReadName();
      std::ranges::replace(text, '_', ' ');
      std::optional<primitives::Triangles> letters = primitives::Lettering(text, first);
      if (!letters) Fail("only capitals, digits, _ and - can be lettered");
      form.letters = std::move(*letters);
      break;
    }
    case Kind::Tube:
      readList(2, form.path, [this] { return ReadVec3(); });
      break;
    default:
      // Only cylinder and capsule get here. A missing height stays 0, so that "from" and "to" can
      // supply it; otherwise ReadPrimitive fails.
      form.size.y = HasNumber() ? ReadNumber() : 0;
  }
}

bool ModelReader::ReadPrimitiveOption(PrimitivePlan& form) {
  if (Take("round")) {
    form.round = ReadNumber();
  } else if (Take("top")) {
    form.topRadius = ReadNumber();
  } else if (Take("along")) {
    form.along = ReadAxis();
  } else if (Take("from")) {
    form.from = ReadVec3();
  } else if (Take("to")) {
    form.to = ReadVec3();
  } else if (Take("taper")) {
    form.taper = {ReadNumber(), ReadNumber()};
  } else if (Take("lean")) {
    form.lean = {ReadNumber(), ReadNumber()};
  } else if (Take("sides")) {
    // Fewer than three sides would not enclose an area.
    form.sides = std::max(ReadCount(256), 3);
  } else if (Take("square")) {
    form.squareness = Clamp01(ReadNumber());
  } else if (Take("arc")) {
    form.arc = ReadNumber();
  } else {
    return false;
  }
  return true;
}

// --- nodes

void ModelReader::ReadNode(bool isBone) {
  std::string name = ReadName();
  int humanBone = -1;
  bool isActive = true, castsShadow = true, hasOwnTag = false;
  while (true) {
    // Must look before ReadOption consumes the word. The style alone cannot tell a tag on this
    // line from an inherited one.
    hasOwnTag |= Peek() == "tag";
    if (Take("human")) {
      humanBone = ReadCount(255);
    } else if (Take("asleep")) {
      isActive = false;
    } else if (Take("shadowless")) {
      castsShadow = false;
    } else if (!ReadOption()) {
      break;
    }
  }
  Within({}, [&] {
    // The style still holds the parent when AddNode reads it. The assignment then makes the new
    // node the parent for the block.
    _style.node = _builder.AddNode(std::move(name), _style);
    if (_style.node > kMaxNodes) Fail("there are too many nodes");
    // Do not use this reference after RunBlock: nodes that the block adds can move the list's
    // elements.
    Model::Node& node = _builder.NodeAt(_style.node);
    node.isBone = isBone;
    node.humanBone = humanBone;
    node.isActive = isActive;
    node.castsShadow &= castsShadow;
    if (hasOwnTag) node.tag = _style.tag;
    // Remembers at which depth of insertion this node was opened, for the comparison in
    // ReadLevels, and restores the outer value for the lines after the block.
    const int outer = std::exchange(_nodeUseDepth, UseDepth());
    RunBlock();
    _nodeUseDepth = outer;
  });
}

int ModelReader::ReadKnownNode() {
  const std::string name = ReadName();
  const int node = _builder.FindNode(name);
  if (node < 0) Fail(Format("there is no node {0} so far", name));
  return node;
}

void ModelReader::ReadIn() {
  PrimitiveStyle& style = LineOptions().style;
  style.node = ReadKnownNode();
  // Discards the transform of the surrounding lines and starts at the node, but keeps their
  // mirroring. Paint and other properties remain inherited.
  style.place = _builder.PlaceOf(style.node) * Mat4::TRS({}, {}, style.flip);
  while (ReadOption()) {
  }
  Within({}, [this] { RunBlock(); });
}

void ModelReader::ReadLevels() {
  // The numbers are read even if they are ignored below, so that the line is consumed and checked
  // in any case.
  std::vector<float> heights{ReadNumber()};
  while (HasNumber()) heights.push_back(ReadNumber());
  if (heights.size() > kMaxLevels) Fail("there are too many levels");
  // Ignores the levels of detail of a piece or file that was inserted with `use` into a node. Those of the node apply.
  if (_nodeUseDepth < UseDepth()) return;
  Model::Node& node = _builder.NodeAt(_style.node);
  node.levelOwner = _style.node;
  node.levelHeights = std::move(heights);
}

// --- paints

std::optional<Paint> ModelReader::FindPaint(const std::string& name) const {
  // A skin's paint of the same name wins over everything else, even over colours that begin with
  // '#'.
  if (const auto worn = _skinPaints.find(name); worn != _skinPaints.end()) return worn->second;
  std::optional<Paint> own;
  if (Paint paint; name.starts_with('#') && Color::Parse(name, paint.color)) own = paint;
  // Searches backwards, so that the latest definition hides earlier ones.
  for (size_t i = _paints.size(); !own && i-- > 0;) {
    if (_paints[i].first == name) own = _paints[i].second;
  }
  const auto over = _skinPaints.find("any");
  // "any" in a skin replaces only paints that exist. An unknown name still yields nothing, so
  // misspelled options are reported.
  return own && over != _skinPaints.end() ? over->second : own;
}

Paint ModelReader::ReadKnownPaint() {
  const std::string name = ReadName();
  const std::optional<Paint> paint = FindPaint(name);
  if (!paint) Fail(Format("there is no paint {0}", name));
  return *paint;
}

void ModelReader::ReadPaint() {
  std::string name = Peek();
  ReadName();
  // Starts from a copy of a known paint or colour. If a skin replaces "wood", a paint derived from
  // it with shade 0.5 is half as bright as the skin's wood.
  Paint paint = ReadKnownPaint();
  while (!AtEnd()) {
    if (const Vec2* const finish = LookUp(kFinishes, Peek())) {
      Skip();
      paint.smoothness = finish->x;
      paint.metallic = finish->y;
    } else if (Take("smooth")) {
      paint.smoothness = ReadNumber();
    } else if (Take("glow")) {
      paint.glow = ReadNumber();
    } else if (Take("alpha")) {
      paint.color.a = ReadNumber();
    } else if (Take("shade")) {
      // Restores the alpha, so that shading does not change the transparency.
      paint.color = (paint.color * ReadNumber()).WithAlpha(paint.color.a);
    } else if (Take("tag")) {
      paint.tag = ReadName();
    } else if (Take("pattern")) {
      const auto pattern = _patterns.find(ReadName());
      if (pattern == _patterns.end()) Fail("there is no such pattern");
      paint.pattern = pattern->second;
      paint.patternSize = std::max(ReadNumber(), 1e-3f);
    } else {
      ExpectEnd();
    }
  }
  _paints.emplace_back(std::move(name), std::move(paint));
}

// _openPattern is set only while ReadPrimitive revisits a pattern's block, so a patch elsewhere
// fails. Of its paint, only the colour is used, not the finish.
void ModelReader::ReadPatch() {
  if (!_openPattern) Fail("a patch belongs below a pattern");
  if (_openPattern->patches.size() == kMaxPatches) Fail("this pattern has too many patches");
  const Rect area{ReadNumber(), ReadNumber(), ReadNumber(), ReadNumber()};
  Color color = ReadKnownPaint().color;
  if (Take("shade")) color = (color * ReadNumber()).WithAlpha(1);
  _openPattern->patches.push_back({area, color});
}

}  // namespace engine
