#include "engine/debug/Overlay.h"

#include <imgui/imgui.h>

#include <cfloat>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/debug/ConsoleWindow.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Fonts.h"

namespace engine {

Event<> Overlay::OnDraw;

namespace {

constexpr float kFontPixels = 32;  // glyphs are rendered once at this size and then scaled

ImFont* regular = nullptr;
ImFont* bold = nullptr;
std::unique_ptr<Texture> letters;

// The style of the current column of boxes.
Overlay::Style style;
float nextBoxY = 0;  // vertical position of the next box
std::vector<std::string> drawn;
bool isFrameOpen = false;

ImFont* LoadFont(FontFace face) {
  ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
  const std::string file = Fonts::FileOf(face);
  if (file.empty()) return fonts.AddFontDefault();
  ImFontConfig config;
  config.OversampleH = config.OversampleV = 2;  // for smooth glyphs at all sizes
  return fonts.AddFontFromFileTTF(file.c_str(), kFontPixels, &config, fonts.GetGlyphRangesCyrillic());
}

// The keys for editing text that are passed on to ImGui, by their names in Devices.
constexpr std::pair<ImGuiKey, const char*> kKeys[] = {
    {ImGuiKey_Tab, "tab"},          {ImGuiKey_LeftArrow, "left"}, {ImGuiKey_RightArrow, "right"},
    {ImGuiKey_UpArrow, "up"},       {ImGuiKey_DownArrow, "down"}, {ImGuiKey_Home, "home"},
    {ImGuiKey_End, "end"},          {ImGuiKey_Delete, "delete"},  {ImGuiKey_Backspace, "backspace"},
    {ImGuiKey_Enter, "return"},     {ImGuiKey_Escape, "escape"},  {ImGuiKey_PageUp, "pageup"},
    {ImGuiKey_PageDown, "pagedown"}};

void Prepare() {
  if (ImGui::GetCurrentContext()) return;
  ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
  io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
#if IMGUI_VERSION_NUM < 18700
  for (const auto& [key, name] : kKeys) io.KeyMap[key] = key;
#endif
  regular = LoadFont(FontFace::Regular);
  bold = LoadFont(FontFace::Bold);
  unsigned char* pixels = nullptr;
  int width = 0, height = 0;
  io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
  std::vector<uint32_t> rgba(size_t(width) * height);
  std::memcpy(rgba.data(), pixels, rgba.size() * 4);
  letters = Texture::FromPixels(width, height, std::move(rgba));
  io.Fonts->SetTexID(letters.get());
}

void ReadInput(ImGuiIO& io) {
  const Vec2 mouse = Devices::MousePosition();
  io.MousePos = {mouse.x, io.DisplaySize.y - mouse.y};
  io.MouseDown[0] = Devices::IsMouseDown(MouseButton::Left);
  io.MouseWheel = Devices::MouseWheel().y;
  if (!Console::IsOpen()) return;
  for (const auto& [key, name] : kKeys) {
#if IMGUI_VERSION_NUM < 18700
    io.KeysDown[key] = Devices::IsKeyDown(name);
#else
    io.AddKeyEvent(key, Devices::IsKeyDown(name));
#endif
  }
  io.AddInputCharactersUTF8(Devices::TypedText().c_str());
}

// Begins the ImGui frame at the first draw call, because most frames have none, and players never need the font.
void BeginFrame() {
  if (std::exchange(isFrameOpen, true)) return;
  Prepare();
  ImGuiIO& io = ImGui::GetIO();
  io.DisplaySize = {Overlay::Width(), Overlay::Height()};
  io.DeltaTime = std::max(Time::UnscaledDelta(), 1e-4f);
  io.FontGlobalScale = io.DisplaySize.y / 40 / kFontPixels;
  ReadInput(io);
  ImGui::NewFrame();
}

// Builds a frame with the boxes, and with the console if it is open. Returns false if there is nothing to draw.
bool BuildFrame() {
  drawn.clear();
  Overlay::OnDraw();
  if (Console::IsOpen()) {
    BeginFrame();
    ConsoleWindow::Draw(Overlay::Width(), Overlay::Height());
  }
  if (!std::exchange(isFrameOpen, false)) return false;
  ImGui::Render();
  return true;
}

void DrawFrame() {
  if (!BuildFrame()) return;
  static_assert(sizeof(ImDrawVert) == sizeof(Vertex2D) && offsetof(ImDrawVert, uv) == offsetof(Vertex2D, uv) &&
                offsetof(ImDrawVert, col) == offsetof(Vertex2D, color));
  const ImDrawData& data = *ImGui::GetDrawData();
  std::vector<uint32_t> indices;
  for (int i = 0; i < data.CmdListsCount; ++i) {
    const ImDrawList& list = *data.CmdLists[i];
    const auto* vertices = reinterpret_cast<const Vertex2D*>(list.VtxBuffer.Data);
    for (const ImDrawCmd& command : list.CmdBuffer) {
      const ImDrawIdx* first = list.IdxBuffer.Data + command.IdxOffset;
      indices.assign(first, first + command.ElemCount);
      const ImVec4& clip = command.ClipRect;
      // Newer versions store the texture's pointer as a number.
      auto* const texture = reinterpret_cast<Texture*>(command.GetTexID());
      Renderer::Draw2D({vertices + command.VtxOffset, size_t(list.VtxBuffer.Size) - command.VtxOffset}, indices,
                       texture, {clip.x, clip.y, clip.z - clip.x, clip.w - clip.y});
    }
  }
}

ImU32 Pack(const Color& color) {
  return ImGui::ColorConvertFloat4ToU32({color.r, color.g, color.b, color.a});
}

// A part of a text with the same style.
struct Run {
  std::string_view text;
  ImFont* font;
  float size;  // pixels
  Color color;
  float Width() const { return font->CalcTextSizeA(size, FLT_MAX, 0, text.data(), text.data() + text.size()).x; }
};
using Line = std::vector<Run>;

// Splits a text into lines and styles. Unknown tags are treated as text.
std::vector<Line> Cut(std::string_view text, float size, const Color& color) {
  std::vector<Line> lines(1);
  std::vector<Run> openStyles{{{}, regular, size, color}};
  const auto add = [&](std::string_view part) {
    for (size_t end; (end = part.find('\n')) != std::string_view::npos; part.remove_prefix(end + 1)) {
      lines.back().push_back(openStyles.back());
      lines.back().back().text = part.substr(0, end);
      lines.emplace_back();
    }
    lines.back().push_back(openStyles.back());
    lines.back().back().text = part;
  };
  size_t begin = 0;
  for (size_t open = text.find('<'); open != std::string_view::npos; open = text.find('<', open + 1)) {
    const size_t close = text.find('>', open);
    if (close == std::string_view::npos) break;
    const std::string_view mark = text.substr(open + 1, close - open - 1);
    Run look = openStyles.back();
    if (mark == "b") {
      look.font = bold;
    } else if (mark.starts_with("size=")) {
      look.size = std::strtof(std::string(mark.substr(5)).c_str(), nullptr) * style.scale;
    } else if (mark.starts_with("color=")) {
      Color::Parse(mark.substr(6), look.color);
    } else if (mark != "/b" && mark != "/size" && mark != "/color") {
      continue;
    }
    add(text.substr(begin, open - begin));
    begin = close + 1;
    if (!mark.starts_with('/')) {
      openStyles.push_back(look);
    } else if (openStyles.size() > 1) {
      openStyles.pop_back();
    }
  }
  add(text.substr(begin));
  return lines;
}

Vec2 SizeOf(const Line& line) {
  Vec2 size;
  for (const Run& run : line) {
    size.x += run.Width();
    size.y = std::max(size.y, run.size);
  }
  return size;
}

void DrawLines(const std::vector<Line>& lines, Vec2 at) {
  ImDrawList& list = *ImGui::GetBackgroundDrawList();
  for (const Line& line : lines) {
    const float height = SizeOf(line).y;
    float x = at.x;
    for (const Run& run : line) {
      // Aligns text of different sizes at the bottom.
      list.AddText(run.font, run.size, {x, at.y + height - run.size}, Pack(run.color), run.text.data(),
                   run.text.data() + run.text.size());
      x += run.Width();
    }
    at.y += height;
  }
}

void Fill(const Rect& area) {
  ImGui::GetBackgroundDrawList()->AddRectFilled({area.x, area.y}, {area.x + area.width, area.y + area.height},
                                                Pack(style.background), 4 * style.scale);
}

Rect AddBox(Vec2 content) {
  const float padding = style.padding * style.scale;
  const Rect box{style.topLeft.x, nextBoxY, content.x + 2 * padding, content.y + 2 * padding};
  nextBoxY += box.height;
  Fill(box);
  return box;
}

}  // namespace

float Overlay::Width() {
  return static_cast<float>(Renderer::Width());
}
float Overlay::Height() {
  return static_cast<float>(Renderer::Height());
}

void Overlay::Begin(const Style& newStyle) {
  style = newStyle;
  nextBoxY = style.topLeft.y;
}

Rect Overlay::Box(std::string_view text) {
  BeginFrame();
  drawn.emplace_back(text);
  const std::vector<Line> lines = Cut(text, style.fontSize * style.scale, style.color);
  Vec2 size;
  for (const Line& line : lines) {
    const Vec2 part = SizeOf(line);
    size = {std::max(size.x, part.x), size.y + part.y};
  }
  const Rect box = AddBox(size);
  const float padding = style.padding * style.scale;
  DrawLines(lines, {box.x + padding, box.y + padding});
  return box;
}

Rect Overlay::Graph(std::span<const float> values, float top, Vec2 size) {
  BeginFrame();
  const Rect box = AddBox(size * style.scale);
  const float padding = style.padding * style.scale;
  std::vector<ImVec2> points;
  for (size_t i = 0; i < values.size(); ++i) {
    const float right = values.size() > 1 ? i / (values.size() - 1.0f) : 0;
    const float up = top > 0 ? std::clamp(values[i] / top, 0.0f, 1.0f) : 0;
    points.push_back({box.x + padding + right * (box.width - 2 * padding),
                      box.y + box.height - padding - up * (box.height - 2 * padding)});
  }
  ImGui::GetBackgroundDrawList()->AddPolyline(points.data(), static_cast<int>(points.size()), Pack(style.color), 0,
                                              1.5f * style.scale);
  return box;
}

void Overlay::Panel(const Rect& area, std::string_view text) {
  BeginFrame();
  drawn.emplace_back(text);
  Fill(area);
  const std::vector<Line> lines = Cut(text, style.fontSize * style.scale, style.color);
  float height = 0;
  for (const Line& line : lines) height += SizeOf(line).y;
  float y = area.Center().y - height / 2;
  for (const Line& line : lines) {
    const Vec2 size = SizeOf(line);
    DrawLines({line}, {area.Center().x - size.x / 2, y});
    y += size.y;
  }
}

bool Overlay::Button(const Rect& area, std::string_view text) {
  Panel(area, text);
  const ImGuiIO& io = ImGui::GetIO();
  return !Console::IsOpen() && ImGui::IsMouseClicked(0) && area.Contains({io.MousePos.x, io.MousePos.y});
}

std::vector<std::string> Overlay::Texts() {
  BuildFrame();
  return drawn;
}

void Overlay::Attach() {
  ConsoleWindow::KeepLog();
  Renderer::OnDrawAbove.Remove(&DrawFrame);
  Renderer::OnDrawAbove.Add(&DrawFrame);
}

}  // namespace engine
