#pragma once

#include "engine/model/ModelBuilder.h"
#include "engine/model/ScriptReader.h"

namespace engine {

// Reads the lines of one model: primitives, nodes and paints.
class ModelReader : public ScriptReader {
 public:
  explicit ModelReader(ModelBuilder::Kind kind = ModelBuilder::Kind::Whole) : ScriptReader("Models/"), _builder(kind) {}
  Model Read(std::string_view path, std::string_view skin);

 private:
  // The options of the line that is being read.
  struct Options {
    PrimitiveStyle style;
    Vec3 at, turn, scale = Vec3::One();
    bool standsOn = false;
  };

  void ReadLine(const std::string& verb) override;
  bool ReadOption() override;
  void Within(const Mat4& place, const std::function<void()>& inner) override;
  Options& LineOptions();
  bool ReadPlaceOption();
  bool ReadLookOption();
  bool ReadBodyOption();
  bool ReadBoneOption();

  void ReadPrimitive(PrimitivePlan::Kind kind);
  void ReadMeasures(PrimitivePlan& form);
  bool ReadPrimitiveOption(PrimitivePlan& form);
  void ReadNode(bool isBone);
  void ReadIn();
  void ReadLevels();
  int ReadKnownNode();

  void ReadPaint();
  void ReadPatch();
  std::optional<Paint> FindPaint(const std::string& name) const;
  Paint ReadKnownPaint();

  ModelBuilder _builder;
  PrimitiveStyle _style;
  std::optional<Options> _options;
  int _nodeUseDepth = 0;  // the UseDepth() at which the current node began

  std::vector<std::pair<std::string, Paint>> _paints;  // later ones hide earlier ones with the same name
  std::map<std::string, Paint> _skinPaints;
  // The patches of a pattern are read when a primitive first uses it.
  std::map<std::string, std::shared_ptr<PaintPattern>> _patterns;
  std::map<const PaintPattern*, std::pair<PaintPattern*, Bookmark>> _unreadPatterns;
  PaintPattern* _openPattern = nullptr;
};

}  // namespace engine
