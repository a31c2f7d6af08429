#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Texture;
}
struct PictureSubject;

// Renders icons on a transparent background, with the lights of the template "Menu/Studio". The studio exists only
// during the call, so it never appears in a scene.
namespace PictureStudio {

// Renders the icon at twice its width and height. Null without a graphics driver, or if the model cannot be loaded.
std::unique_ptr<engine::Texture> RenderLarge(const PictureSubject& subject);
// Scales an image down to half its width and height, which smooths the edges. Can be called on any thread.
std::vector<uint32_t> Halve(const std::vector<uint32_t>& rgba, int width);

// A hash of everything that affects the icon: the model's files, the studio and the graphics quality.
std::string ContentKey(const PictureSubject& subject);

}  // namespace PictureStudio
