/*
 * Renders registered UI pages to PNG files at several screen sizes, and combines their thumbnails
 * into overview sheets. Pages objects add their pages to one shared list, which is kept sorted by
 * name. Draw filters a copy of it, splits it into groups of up to twelve for each size, and hands
 * each group to DrawSheet. That opens, captures and writes one page after another. The first
 * failure to open the renderer or to write a file ends the whole run with false.
 */
#include "game/ui/gallery/Gallery.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"
#include "game/net/web/Ajax.h"

using namespace engine;

namespace {

struct Size {
  int width, height;
};
// DrawSheet makes thumbnails of `kThumbWidth`, so each width here must be at least that. Shrink
// cannot enlarge.
constexpr Size kSizes[] = {{1600, 900}, {1024, 768}, {2340, 1080}};
constexpr int kSheetColumns = 3, kSheetRows = 4, kSheetGap = 8, kThumbWidth = 640;

// The list is created on first use, so Pages objects that are constructed before main can add to
// it in whatever order they are initialised.
std::vector<Gallery::Page>& AllPages() {
  static std::vector<Gallery::Page> pages;
  return pages;
}

bool Write(const Texture& picture, const std::string& file) {
  std::ofstream stream(file, std::ios::binary);
  stream << picture.ToPng();
  // Closing writes out what is still buffered, so the test below also notices errors that only
  // occur then.
  stream.close();
  if (!stream) Log::Error("[Gallery] Cannot write {0}", file);
  return static_cast<bool>(stream);
}

// Returns a smaller version of the image. Each pixel is the average of the pixels that it replaces.
std::vector<uint32_t> Shrink(const Texture& picture, Size to) {
  const uint32_t* const pixels = picture.Pixels().data();
  const int width = picture.Width(), height = picture.Height();
  std::vector<uint32_t> shrunk;
  for (int y = 0; y < to.height; ++y) {
    for (int x = 0; x < to.width; ++x) {
      uint32_t r = 0, g = 0, b = 0, count = 0;
      for (int row = y * height / to.height; row < (y + 1) * height / to.height; ++row) {
        // Both ends are rounded down, so neighbouring boxes neither overlap nor leave gaps. From
        // 1600 to 640 pixels, the first box has columns 0 and 1, and the second has columns 2 to
        // 4.
        for (int column = x * width / to.width; column < (x + 1) * width / to.width; ++column, ++count) {
          const uint32_t pixel = pixels[row * width + column];
          r += pixel & 255;
          g += pixel >> 8 & 255;
          b += pixel >> 16 & 255;
        }
      }
      // Division binds tighter than the shift, and the shift tighter than `|`, so each average is
      // moved to its own byte. Alpha is not averaged but set to opaque.
      shrunk.push_back(r / count | g / count << 8 | b / count << 16 | 0xff000000);
    }
  }
  return shrunk;
}

// `pages` must not be empty. The sheet has only as many rows as it needs: 4 pages take 2 rows, 12
// take 4.
bool DrawSheet(std::span<const Gallery::Page> pages, Size size, const std::string& folder, int number) {
  const Size thumb{kThumbWidth, kThumbWidth * size.height / size.width};
  const Size cell{thumb.width + kSheetGap, thumb.height + kSheetGap};
  const int count = static_cast<int>(pages.size());
  const int width = cell.width * kSheetColumns, height = cell.height * ((count - 1) / kSheetColumns + 1);
  const auto sheet = Texture::FromPixels(width, height, std::vector<uint32_t>(width * height, 0xff606060));
  for (int i = 0; i < count; ++i) {
    Gallery::Open(pages[i]);
    // Opens the renderer only for the last frames, because the page needs no images until it is complete.
    if (!Renderer::Open({.width = size.width, .height = size.height, .isOffscreen = true})) return false;
    Gallery::OnBeforeScreenshot();
    FrameLoop::Step();
    FrameLoop::Step();
    const auto picture = Renderer::Capture();
    // The next page is thus built without an open renderer again. The captured picture is still
    // used below.
    Renderer::Close();
    if (!Write(*picture, Format("{0}/{1}-{2}x{3}.png", folder, pages[i].name, size.width, size.height))) return false;
    // Half the gap surrounds each thumbnail, which leaves 4 pixels at the sheet's border and 8
    // between neighbours. At 1600 x 900 a cell is 648 x 368, so the fifth page starts at (652,
    // 372).
    sheet->SetPixels(i % kSheetColumns * cell.width + kSheetGap / 2, i / kSheetColumns * cell.height + kSheetGap / 2,
                     thumb.width, thumb.height, Shrink(*picture, thumb));
  }
  return Write(*sheet, Format("{0}/sheet{1}-{2}x{3}.png", folder, number, size.width, size.height));
}

}  // namespace

Gallery::Pages::Pages(std::initializer_list<Page> pages) {
  AllPages().insert(AllPages().end(), pages);
  // Sorting after each addition makes the order of pages, and so their place on the sheets,
  // independent of the order of registration.
  std::ranges::sort(AllPages(), {}, &Page::name);
}

const std::vector<Gallery::Page>& Gallery::All() {
  return AllPages();
}

// Each call adds another canvas, so a page can show several templates. An unknown path throws
// instead of leaving an empty page.
SceneObject& Gallery::Show(std::string_view templatePath) {
  SceneObject* const copy = Templates::Instantiate(templatePath, &widgets::AddCanvas("Page").Owner());
  if (!copy) throw std::invalid_argument(Format("there is no template {0}", templatePath));
  return *copy;
}

// The scene is loaded first, because the backdrop and the page are then added to it. The mouse
// gets the same position for each page, so that it does not influence the pictures differently.
void Gallery::Open(const Page& page) {
  Ajax::CancelAll();  // the gallery has no servers
  Scenes::Load("Gallery");
  Devices::SimulateMouse({0, 0});
  Templates::Instantiate("Kit/Backdrop", &widgets::AddCanvas("Backdrop", -1).Owner());
  Log::Guard(page.name, page.show);
  // Lets the page run for a while before the caller continues, so DrawSheet captures it after this
  // time and not in its first frame.
  FrameLoop::Run(1.2f);
}

// `filter` is a part of the page's name, and an empty one keeps all pages. A `width` of 0 draws
// all sizes. The result is false if no page matches.
bool Gallery::Draw(const std::string& folder, std::string_view filter, int width) {
  std::vector<Page> pages = All();
  std::erase_if(pages, [&](const Page& page) { return page.name.find(filter) == std::string::npos; });
  std::error_code ignored;  // if this fails, writing the files fails, too
  std::filesystem::create_directories(folder, ignored);
  constexpr size_t kPagesPerSheet = kSheetColumns * kSheetRows;
  for (const Size size : kSizes) {
    if (width != 0 && size.width != width) continue;
    Renderer::Resize(size.width, size.height);
    for (size_t first = 0; first < pages.size(); first += kPagesPerSheet) {
      // The last group may be smaller: 30 pages give groups of 12, 12 and 6, with the sheet
      // numbers 1 to 3.
      const auto part = std::span(pages).subspan(first, std::min(kPagesPerSheet, pages.size() - first));
      if (!DrawSheet(part, size, folder, static_cast<int>(first / kPagesPerSheet) + 1)) return false;
    }
  }
  return !pages.empty();
}
