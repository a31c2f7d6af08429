#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Texture;
}
struct PictureSubject;

// Takes an item's picture on a clear background, in a light of its own: the template "Menu/Studio". It is put up and
// taken down within a call, so no scene ever sees it.
namespace PictureStudio {

// Twice as wide and high as the subject asks for. Null without a graphics driver, and for a model that cannot be read.
std::unique_ptr<engine::Texture> TakeLarge(const PictureSubject& subject);
// The pixels of a picture of half the width and height, with smooth edges. From any thread.
std::vector<uint32_t> Halve(const std::vector<uint32_t>& rgba, int width);

// Another one whenever the picture would be another: it is made of the model's files, the studio and the quality.
std::string ContentKey(const PictureSubject& subject);

}  // namespace PictureStudio
