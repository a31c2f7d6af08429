#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"

// This folder shows every widget and popup on a page of its own, for UI designers.

namespace engine {
class SceneObject;
}

// Sample pages for all widgets and screens. tools/gallery saves screenshots of them, and a test opens each. Add a
// screen with one row in any .cpp:
//
//   static const Gallery::Pages pages = {
//       {"Prompt", [] { PopupManagerV2::Instance().Show<PromptPopupV2>()->FillWithText("Title", "Message"); }},
//   };
class Gallery {
 public:
  struct Page {
    std::string name;
    std::function<void()> show;  // starts in an empty scene; may load another one, and run frames
  };
  struct Pages {
    Pages(std::initializer_list<Page> pages);
  };
  static const std::vector<Page>& All();

  // Raised when the renderer is open, before the screenshot. Handlers that need the renderer to complete the page can
  // run frames here.
  static inline engine::Event<> OnBeforeScreenshot;

  // Shows a copy of the template on its own canvas, in front of the backdrop.
  static engine::SceneObject& Show(std::string_view templatePath);
  // Clears the scene, shows the page, and waits until it no longer changes.
  static void Open(const Page& page);
  // Saves to `folder` a screenshot of every page whose name contains `filter`, in each size, and overviews with many
  // pages. If `width` is not 0, only the size with this width is used. Returns false if no page matches, or if an image
  // cannot be rendered or saved.
  static bool Draw(const std::string& folder, std::string_view filter, int width = 0);
};
