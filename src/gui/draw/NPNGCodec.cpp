#include "gui/draw/NPNGCodec.h"

#include <png.h>

#include "core/NException.h"
#include "core/NTranslate.h"
#include "streams/NMemoryStream.h"

namespace {

/** An image in the hands of libpng, whose simple functions convert all kinds of images to ours. */
class Image : public png_image {
public:
    Image() : png_image{} { version = PNG_IMAGE_VERSION; }
    ~Image() { png_image_free(this); }

    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;
};

void Check(bool hasWorked) {
    if (!hasWorked) throw NException(NTranslate("Error loading a PNG file."));
}

}  // namespace

NBitmap NPNGCodec::Read(NStream& stream, int mostSide) {
    NMemoryStream file;
    stream.CopyTo(file);
    Image image;
    Check(png_image_begin_read_from_memory(&image, file.GetBytes().data(), file.GetBytes().size()));
    image.format = PNG_FORMAT_BGRA;
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;

    Check(std::max(image.width, image.height) <= static_cast<png_uint_32>(mostSide));
    NBitmap bitmap({static_cast<int>(image.width), static_cast<int>(image.height)});
    Check(png_image_finish_read(&image, nullptr, bitmap.GetRow(0), 0, nullptr));
    return bitmap;
}

void NPNGCodec::Write(const NBitmap& bitmap, NStream& stream) {
    if (bitmap.IsEmpty()) throw NException(NTranslate("An empty image cannot be saved as PNG."));
    Image image;
    image.width = static_cast<png_uint_32>(bitmap.GetWidth());
    image.height = static_cast<png_uint_32>(bitmap.GetHeight());
    image.format = PNG_FORMAT_BGRA;
    std::vector<std::uint8_t> file(PNG_IMAGE_PNG_SIZE_MAX(image));
    png_alloc_size_t size = file.size();
    Check(png_image_write_to_memory(&image, file.data(), &size, 0, bitmap.GetRow(0), 0, nullptr));
    stream.Write(NBytes(file).first(size));
    stream.Flush();
}
