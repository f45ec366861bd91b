#!/usr/bin/env python3
"""Draws the pictures of the embedded package into the folder of this script, and a sheet to judge them by.

    draw.py SHEET.png

Lengths are pixels, to the right and down from a picture's upper left corner. A shape is a function that tells how far
outside it a point lies (inside: below 0). A picture is its width, its height and its layers from the bottom up, each a
shape, a colour and an opacity.
"""

import colorsys
import struct
import sys
import zlib
from math import hypot
from pathlib import Path

GROUND = (27, 31, 36)
INK = (18, 23, 29)
SLATE = (64, 75, 87)
MIST = (172, 184, 196)
PAPER = (240, 245, 250)
SKY = (92, 176, 247)
AMBER = (248, 188, 58)
CORAL = (244, 98, 90)


def draw_pictures():
    return {
        'logo': logo(),
        'MultiBandMute0': button('M', 2, SLATE, MIST),
        'MultiBandMute1': button('M', 2, CORAL, INK),
        'MultiBandSolo0': button('S', 3, SLATE, MIST),
        'MultiBandSolo1': button('S', 3, AMBER, INK),
        'MultiBandBypass0': button('B', 3, SLATE, MIST),
        'MultiBandBypass1': button('B', 3, SKY, INK),
        'Eqbandpass': response((5, 14), (8, 3), (13, 3), (18, 3), (21, 14)),
        'Eqhighpass': response((3, 14), (6, 4), (11, 4), (24, 4)),
        'Eqhighshelf': response((2, 12), (10, 12), (15, 4), (24, 4)),
        'Eqlowpass': response((2, 4), (15, 4), (20, 4), (23, 14)),
        'Eqlowshelf': response((2, 4), (11, 4), (16, 12), (24, 12)),
        'Eqhighslope': response((2, 12), (12, 12), (24, 3)),
        'Eqlowslope': response((2, 3), (14, 12), (24, 12)),
        'Eqnotch': response((2, 4), (12, 4), (13, 14), (13, 14), (14, 4), (24, 4)),
        'Eqallpass': (26, 16, [(stroke([(2, 8), (24, 8)], 1.7), SKY, 1), (ring(13, 8, 4.5, 1.7), SKY, 1)]),
        'Eqpeak': response((2, 12), (8.5, 12), (13, -1.5), (17.5, 12), (24, 12)),
        'Eqeqpoint': point(circle(9.5, 9.5, 3)),
        **{f'Eqeqpoint{number}': point(*sign(str(number), 7, 5, 1.5)) for number in range(1, 10)},
        'Eqeqpoint10': point(*sign('1', 4, 5, 1.5), *sign('0', 9, 5, 1.5)),
    }


def logo():
    """A compressor's curve: above the knee the level grows slowly."""
    line = [(6, 34), (15, 13), (34, 8.5)]
    plate = box(0, 0, 32, 32, 7)
    below = area([*line, (32, 32)])
    return 32, 32, [
        (plate, (38, 60, 82), 1),
        (both(plate, both(below, fade(4, 38))), SKY, 0.7),
        (both(plate, stroke(line, 2.8)), PAPER, 1),
        (circle(15, 13, 5), (30, 48, 66), 1),
        (circle(15, 13, 4), AMBER, 1),
    ]


def button(letter, left, colour, letter_colour):
    return 11, 11, [(box(0, 0, 11, 11, 2.5), colour, 1),
                    *((line, letter_colour, 1) for line in sign(letter, left, 2, 1.2))]


def response(*controls):
    line = curve(*controls)
    below = area([*line, (line[-1][0], 15), (line[0][0], 15)])
    return 26, 16, [(both(below, fade(2, 15)), SKY, 0.5), (stroke(line, 1.7), SKY, 1)]


def point(*marks):
    return 19, 19, [(circle(9.5, 9.5, 9.5), INK, 0.6), (circle(9.5, 9.5, 8.5), SKY, 1),
                    *((mark, INK, 1) for mark in marks)]


# The lines of each sign, from the middle of its upper left pixel.
SIGNS = {
    '0': [((2, 0), (4, 0), (4, 4), (4, 8), (2, 8), (0, 8), (0, 4), (0, 0), (2, 0))],
    '1': [((0.2, 1.8), (2.2, 0), (2.2, 0), (2.2, 8))],
    '2': [((0, 2), (0, 0), (2, 0), (4, 0), (4, 3), (0, 8), (0, 8), (4, 8))],
    '3': [((0, 1.5), (0, 0), (2, 0), (4, 0), (4, 4), (1.5, 4)),
          ((2, 4), (4, 4), (4, 8), (2, 8), (0, 8), (0, 6.5))],
    '4': [((3, 8), (3, 0), (3, 0), (0, 6), (0, 6), (4.5, 6))],
    '5': [((4, 0), (0.4, 0), (0.4, 0), (0, 4), (0, 4), (1, 3), (4, 3), (4, 8), (1.5, 8), (0, 7))],
    '6': [((3.6, 0.3), (0, 0), (0, 5), (0, 8), (2, 8), (4, 8), (4, 3.4), (2, 3.4), (0.5, 3.4), (0, 5))],
    '7': [((0, 0), (4, 0), (4, 0), (1.4, 8))],
    '8': [((2, 0), (4, 0), (4, 4), (2, 4), (0, 4), (0, 0), (2, 0)),
          ((2, 4), (4, 4), (4, 8), (2, 8), (0, 8), (0, 4), (2, 4))],
    '9': [((0.4, 7.7), (4, 8), (4, 3), (4, 0), (2, 0), (0, 0), (0, 4.6), (2, 4.6), (3.5, 4.6), (4, 3))],
    'B': [((0, 3), (2, 3), (4, 3), (4, 0), (2, 0), (0, 0), (0, 0), (0, 6), (0, 6), (2, 6), (4, 6), (4, 3), (2, 3))],
    'M': [((0, 6), (0, 0), (0, 0), (3, 4), (3, 4), (6, 0), (6, 0), (6, 6))],
    'S': [((4, 0.8), (3, 0), (0, 0), (0, 3), (4, 3), (4, 6), (1, 6), (0, 5.2))],
}


def sign(name, left, top, width):
    return [stroke(curve(*((left + 0.5 + x, top + 0.5 + y) for x, y in line)), width) for line in SIGNS[name]]


def circle(x, y, radius):
    return lambda px, py: hypot(px - x, py - y) - radius


def ring(x, y, radius, width):
    return lambda px, py: abs(hypot(px - x, py - y) - radius) - width / 2


def box(left, top, right, bottom, radius):
    def distance(px, py):
        dx = max(left - px, px - right) + radius
        dy = max(top - py, py - bottom) + radius
        return hypot(max(dx, 0), max(dy, 0)) + min(max(dx, dy), 0) - radius
    return distance


def both(one, other):
    return lambda px, py: max(one(px, py), other(px, py))


def fade(top, bottom):
    """All that lies above, thinning out from one height to the other."""
    return lambda px, py: (py - (top + bottom) / 2) / (bottom - top)


def curve(*controls):
    """Points of a line that bends towards each control point; one given twice makes a corner."""
    points = [controls[0]]
    for a, b, c in zip(controls, controls[1:], controls[2:]):
        for t in (step / 8 for step in range(9)):
            weights = ((1 - t) ** 2 / 2, 0.5 + t - t * t, t * t / 2)
            points.append(tuple(sum(w * p for w, p in zip(weights, axis)) for axis in zip(a, b, c)))
    return points + [controls[-1]]


def stroke(points, width):
    return lambda px, py: distance_to_line(px, py, points) - width / 2


def area(points):
    outline = [*points, points[0]]

    def distance(px, py):
        crossings = sum((ay > py) != (by > py) and px < ax + (py - ay) * (bx - ax) / (by - ay)
                        for (ax, ay), (bx, by) in zip(outline, outline[1:]))
        return distance_to_line(px, py, outline) * (-1 if crossings % 2 else 1)
    return distance


def distance_to_line(px, py, points):
    nearest = float('inf')
    for (ax, ay), (bx, by) in zip(points, points[1:]):
        dx, dy = bx - ax, by - ay
        along = max(0, min(1, ((px - ax) * dx + (py - ay) * dy) / (dx * dx + dy * dy or 1)))
        nearest = min(nearest, hypot(px - ax - along * dx, py - ay - along * dy))
    return nearest


def render(width, height, layers):
    """Rows of pixels: red, green, blue and alpha from 0 to 1."""
    return [[pixel(x + 0.5, y + 0.5, layers) for x in range(width)] for y in range(height)]


def pixel(x, y, layers):
    result = (*layers[0][1], 0)
    for shape, colour, opacity in layers:
        result = blend(result, colour, opacity * max(0, min(1, 0.5 - shape(x, y))))
    return result


def blend(below, colour, alpha):
    total = alpha + below[3] * (1 - alpha)
    if not total:
        return below
    return (*(b + (c - b) * alpha / total for b, c in zip(below, colour)), total)


def tga(pixels, is_bottom_up):
    descriptor, footer = (8, bytes(8) + b'TRUEVISION-XFILE.\0') if is_bottom_up else (32, b'')
    header = struct.pack('<3B9x2H2B', 0, 0, 2, len(pixels[0]), len(pixels), 32, descriptor)
    rows = reversed(pixels) if is_bottom_up else pixels
    return header + bytes(round(c) for row in rows for r, g, b, a in row for c in (b, g, r, a * 255)) + footer


def png(pixels):
    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
    header = struct.pack('>2I5B', len(pixels[0]), len(pixels), 8, 2, 0, 0, 0)
    data = b''.join(b'\0' + bytes(round(c) for colour in row for c in colour) for row in pixels)
    return b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', zlib.compress(data)) + chunk(b'IEND', b'')


def sheet(pictures):
    """Each picture eight times enlarged and in its true size; the last row as the editor colours its bands."""
    entries = list(pictures.items())
    coloured = [(name, recolour(pictures[name], hue)) for name, hue in BAND_HUES.items()]
    strips = entries[:7], entries[7:12], entries[12:17], entries[17:23], entries[23:], coloured
    return [row for strip in strips for row in draw_strip(strip)]


BAND_HUES = {f'Eqeqpoint{band}': hue for band, hue in enumerate((0, 31, 63, 95, 127, 159), start=1)}


def recolour(pixels, hue):
    """Keeps each pixel's saturation and brightness."""
    def change(red, green, blue, alpha):
        _, saturation, value = colorsys.rgb_to_hsv(red, green, blue)
        return (*colorsys.hsv_to_rgb(hue / 255, saturation, value), alpha)
    return [[change(*pixel) for pixel in row] for row in pixels]


def draw_strip(entries):
    height = 8 * len(entries[0][1])
    canvas = [[GROUND] * 1128 for _ in range(height + 72)]
    left = 16
    for name, pixels in entries:
        letters = write(name)
        place(canvas, left, 16, pixels, 8)
        place(canvas, left, height + 24, letters, 2)
        place(canvas, left, height + 40, pixels, 1)
        left += max(8 * len(pixels[0]), 2 * len(letters[0])) + 12
    return canvas


def place(canvas, left, top, pixels, scale):
    for y, row in enumerate(pixels):
        for x, (*colour, alpha) in enumerate(row):
            start = left + x * scale
            for line in canvas[top + y * scale:top + (y + 1) * scale]:
                line[start:start + scale] = [blend((*line[start], 1), colour, alpha)[:3]] * scale


# Each letter and its five rows: the bits of a digit are the three pixels of a row.
FONT = {letter: rows for letter, *rows in """
    A25755 B65656 C34443 D65556 E74647 F74644 G34553 H55755 I72227 K55655 L44447 M57755 N65555 O25552 P65644 Q25573
    S34216 T72222 U55557 W55775 Y55222 025552 126227 261247 361216 455711 574616 634757 771122 875757 975716""".split()}


def write(text):
    return [[(*MIST, int(FONT[letter][row]) >> bit & 1) for letter in text.upper() for bit in (2, 1, 0, 3)]
            for row in range(5)]


if __name__ == '__main__':
    drawn = {name: render(*picture) for name, picture in draw_pictures().items()}
    for name, pixels in drawn.items():
        Path(__file__).with_name(f'{name}.tga').write_bytes(tga(pixels, is_bottom_up=not name.startswith('Eq')))
    Path(sys.argv[1]).write_bytes(png(sheet(drawn)))
