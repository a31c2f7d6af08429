#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"

// This folder shows every piece and popup on pages of their own, for those who make them.

namespace engine {
class SceneObject;
}

// Every piece and every drawn screen, with something to show in it. tools/gallery takes their pictures, and a test
// opens each. A screen joins with one row, in any .cpp:
//
//   static const Gallery::Pages pages = {
//       {"Prompt", [] { PopupManagerV2::Instance().Show<PromptPopupV2>()->FillWithText("Title", "Message"); }},
//   };
class Gallery {
 public:
  struct Page {
    std::string name;
    std::function<void()> show;  // in an empty scene; it may load another, and let frames pass
  };
  struct Pages {
    Pages(std::initializer_list<Page> pages);
  };
  static const std::vector<Page>& All();

  // The renderer has opened: whoever needs it to finish what the page shows lets frames pass now.
  static inline engine::Event<> OnBeforeScreenshot;

  // A copy of the template on a canvas of its own, before the backdrop.
  static engine::SceneObject& Show(std::string_view templatePath);
  // Clears the stage, shows the page, and lets it come to rest.
  static void Open(const Page& page);
  // Into the folder: a picture at each size of every page whose name holds `filter`, and sheets with many on them.
  // With a width, only at the size that has it.
  static bool Draw(const std::string& folder, std::string_view filter, int width = 0);
};
