#include "engine/debug/ConsoleWindow.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <deque>

#include "engine/base/Log.h"
#include "engine/debug/Console.h"

namespace engine {

namespace {

constexpr size_t kMaxLines = 2000;

std::deque<LogLine> lines;
std::string filter, typed;

void Keep(const LogLine& line) {
  if (lines.size() == kMaxLines) lines.pop_front();
  lines.push_back(line);
}

ImVec4 ColorOf(LogLevel level) {
  switch (level) {
    case LogLevel::Log:
      return {0.82f, 0.85f, 0.9f, 1};
    case LogLevel::Warning:
      return {1, 0.8f, 0.35f, 1};
    default:
      return {1, 0.45f, 0.4f, 1};
  }
}

void DrawActions() {
  for (const std::string& action : Console::Actions()) {
    if (ImGui::Button(action.c_str(), {-1, 0})) Console::Run(action);
  }
}

void DrawVariables() {
  for (ConsoleVariableBase* variable : Console::Variables()) {
    ImGui::PushID(variable);
    if (auto* isOn = dynamic_cast<ConsoleVariable<bool>*>(variable)) {
      bool value = isOn->Get();
      if (ImGui::Checkbox(variable->Name().c_str(), &value)) isOn->Set(value);
    } else {
      std::string text = variable->Text();
      ImGui::TextUnformatted(variable->Name().c_str());
      ImGui::SetNextItemWidth(-1);
      if (ImGui::InputText("##value", &text, ImGuiInputTextFlags_EnterReturnsTrue)) variable->SetText(text);
    }
    ImGui::PopID();
  }
}

void DrawLog() {
  ImGui::SetNextItemWidth(-1);
  ImGui::InputTextWithHint("##filter", "Filter", &filter);
  ImGui::BeginChild("lines", {0, -ImGui::GetFrameHeightWithSpacing()});
  for (const LogLine& line : lines) {
    if (line.text.find(filter) == std::string::npos) continue;
    ImGui::PushStyleColor(ImGuiCol_Text, ColorOf(line.level));
    ImGui::TextWrapped("%s", line.text.c_str());
    ImGui::PopStyleColor();
  }
  if (ImGui::GetScrollY() >= ImGui::GetScrollMaxY()) ImGui::SetScrollHereY(1);
  ImGui::EndChild();
  ImGui::SetNextItemWidth(-1);
  if (ImGui::InputTextWithHint("##typed", "An action, or variable = value", &typed,
                               ImGuiInputTextFlags_EnterReturnsTrue)) {
    Console::Run(typed);
    typed.clear();
    ImGui::SetKeyboardFocusHere(-1);
  }
}

}  // namespace

void ConsoleWindow::KeepLog() {
  Log::OnLine.Remove(&Keep);
  Log::OnLine.Add(&Keep);
}

void ConsoleWindow::Draw(float width, float height) {
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize({width, height});
  bool isOpen = true;
  ImGui::Begin("Console", &isOpen, ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoCollapse);
  ImGui::BeginChild("left", {width * 0.3f, 0});
  DrawActions();
  ImGui::Separator();
  DrawVariables();
  ImGui::EndChild();
  ImGui::SameLine();
  ImGui::BeginChild("right");
  DrawLog();
  ImGui::EndChild();
  ImGui::End();
  if (!isOpen) Console::Close();
}

}  // namespace engine
