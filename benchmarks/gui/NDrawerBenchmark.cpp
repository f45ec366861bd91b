#include <cairo/cairo.h>
#include <cmath>
#include <memory>

#include "benchmarks/Comparison.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NFont.h"

namespace {

constexpr double pi = 3.14159265358979323846;

/** Cairo draws into the pixels of one of our images. */
std::shared_ptr<cairo_surface_t> MakeSurface(NBitmap& bitmap) {
    auto* pixels = reinterpret_cast<unsigned char*>(bitmap.GetRow(0));
    return {cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, bitmap.GetWidth(),
                                                bitmap.GetHeight(), 4 * bitmap.GetWidth()),
            cairo_surface_destroy};
}

/** An icon: a round shape with smooth edges on nothing. */
NBitmap MakeIcon(int side) {
    NBitmap icon({side, side});
    NDrawer drawer(icon);
    drawer.FillCircle({side / 2, side / 2}, side / 2 - 2, NColor::FromRGB(200, 90, 30), NColorOp::Overlay);
    return icon;
}

void CompareDrawing(int side) {
    NBitmap ours({side, side});
    NBitmap theirs({side, side});
    NDrawer drawer(ours);
    const std::shared_ptr<cairo_surface_t> surface = MakeSurface(theirs);
    const std::shared_ptr<cairo_t> owner(cairo_create(surface.get()), cairo_destroy);
    cairo_t* cairo = owner.get();
    cairo_set_line_width(cairo, 1);

    const NRect whole = ours.GetRect();
    const NColor color = NColor::FromRGB(200, 90, 30);
    const auto setColor = [=](double alpha) { cairo_set_source_rgba(cairo, 0.8, 0.35, 0.1, alpha); };
    const auto compare = [=](const char* what, auto draw, auto drawTheirs) {
        Compare(what, side, "cairo", draw, drawTheirs);
    };
    const auto fillWhole = [=] {
        cairo_rectangle(cairo, 0, 0, side, side);
        cairo_fill(cairo);
    };

    setColor(1);
    compare(
        "FillRectangle", [&] { drawer.FillRectangle(whole, color); }, fillWhole);
    setColor(0.5);
    compare(
        "FillRectangle, translucent", [&] { drawer.FillRectangle(whole, color.WithAlpha(128)); }, fillWhole);

    NBitmap icon = MakeIcon(side);
    const std::shared_ptr<cairo_surface_t> image = MakeSurface(icon);
    const auto paint = [&](double scale) {
        cairo_save(cairo);
        cairo_scale(cairo, scale, scale);
        cairo_set_source_surface(cairo, image.get(), 0, 0);
        cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_BILINEAR);
        cairo_paint(cairo);
        cairo_restore(cairo);
    };
    compare(
        "BitBlt", [&] { drawer.BitBlt(whole, icon); }, [&] { paint(1); });
    for (const double scale : {0.5, 1.5}) {
        const int size = static_cast<int>(side * scale);
        compare(
            scale < 1 ? "StretchBlt, smaller" : "StretchBlt, larger",
            [&] {
                drawer.StretchBlt({0, 0, size - 1, size - 1}, icon, icon.GetRect());
            },
            [&] { paint(scale); });
    }

    setColor(1);
    compare(
        "LineTo",
        [&] {
            drawer.MoveTo({1, 1});
            drawer.LineTo({side - 2, side / 3}, color);
        },
        [&] {
            cairo_move_to(cairo, 1.5, 1.5);
            cairo_line_to(cairo, side - 1.5, side / 3 + 0.5);
            cairo_stroke(cairo);
        });
    compare(
        "LineToF",
        [&] {
            drawer.MoveToF({1.2, 1.4});
            drawer.LineToF({side - 2.3, side / 3.0}, color);
        },
        [&] {
            cairo_move_to(cairo, 1.7, 1.9);
            cairo_line_to(cairo, side - 1.8, side / 3.0 + 0.5);
            cairo_stroke(cairo);
        });
    const NPoint center = {side / 2, side / 2};
    const int radius = side / 2 - 2;
    const auto addCircle = [=] { cairo_arc(cairo, center.x + 0.5, center.y + 0.5, radius, 0, 2 * pi); };
    compare(
        "Circle", [&] { drawer.Circle(center, radius, color); },
        [&] {
            addCircle();
            cairo_stroke(cairo);
        });
    compare(
        "FillCircle", [&] { drawer.FillCircle(center, radius, color); },
        [&] {
            addCircle();
            cairo_fill(cairo);
        });
}

void CompareText() {
    NBitmap ours({300, 20});
    NBitmap theirs({300, 20});
    NDrawer drawer(ours);
    NFont font;
    font.OpenSystemFont("DejaVu Sans Book", false, false);
    font.SetSize(12);
    const std::shared_ptr<cairo_surface_t> surface = MakeSurface(theirs);
    const std::shared_ptr<cairo_t> cairo(cairo_create(surface.get()), cairo_destroy);
    cairo_select_font_face(cairo.get(), "DejaVu Sans", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(cairo.get(), 12);
    cairo_set_source_rgb(cairo.get(), 1, 1, 1);

    static constexpr char text[] = "Threshold -18.0 dB, ratio 4 : 1";
    Compare(
        "AlignedTextOut", sizeof text - 1, "cairo",
        [&] {
            drawer.AlignedTextOut(font, ours.GetRect(), text, NTextAlignment::SingleLine,
                                  NColor::FromRGB(255, 255, 255));
        },
        [&] {
            cairo_move_to(cairo.get(), 0, 12);
            cairo_show_text(cairo.get(), text);
        });
}

const BenchmarkGroup drawing([] {
    CompareDrawing(16);
    CompareDrawing(400);
    CompareText();
});

}  // namespace
