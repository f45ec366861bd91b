#!/usr/bin/env python3
"""Draws pictures from SVG sources and packs them into a resource package, with the definition that names them.

    make_package.py DEFINITION.xml PACKAGE.nrf [OVERVIEW.png]

The overview shows all pictures on the ground of a window, in three sizes and enlarged.
"""

import re
import struct
import subprocess
import sys
import zlib
from colorsys import hsv_to_rgb, rgb_to_hsv
from copy import deepcopy
from pathlib import Path
from typing import NamedTuple
from xml.etree import ElementTree

SVG = '{http://www.w3.org/2000/svg}'


def main(definition_path, package_path, overview_path=None):
    folder = Path(definition_path).parent
    definition = ElementTree.parse(definition_path).getroot()
    tones = read_tones(definition)
    sheets = [Sheet(folder, entry) for entry in definition.iter('pictures')]
    name_colours(definition, tones)
    fit_images(definition, {name: sheet for sheet in sheets for name in sheet.pictures}, tones)

    entries = [entry for sheet in sheets for entry in draw_entries(sheet, definition.get('scales'), tones)]
    entries += [(file.get('id'), {}, Path(file.get('file')).read_bytes()) for file in definition.iter('file')]
    Path(package_path).write_bytes(pack(definition, entries))
    if overview_path:
        Path(overview_path).write_bytes(draw_overview(sheets, tones))


def fail(message):
    sys.exit(f'make_package.py: {message}')


class Tone(NamedTuple):
    colour: str
    tint: tuple  # the attributes that make a style tint it
    tinted: str  # what becomes of it with the main colours of the definition


def read_tones(definition):
    """Takes the table of tones out of the definition."""
    tones = {}
    table = definition.find('tones')
    for tone in table:
        colour, main = tone.get('color'), tone.get('main') or tone.get('hue')
        tones[tone.get('name')] = Tone(colour, (), colour)
        if main:
            takes_saturation = 'main' in tone.attrib
            tint = (f'changecolortomain{main}', '255'), ('colorizewithsaturation', str(int(takes_saturation)))
            tinted = tint_colour(colour, definition.get(f'maincolor{main}'), takes_saturation)
            tones[tone.get('name')] = Tone(colour, tint, tinted)
    definition.remove(table)
    return tones


def tint_colour(colour, main_colour, takes_saturation):
    old = bytes.fromhex(colour)
    *main, strength = bytes.fromhex(main_colour)
    hue, main_saturation, _ = rgb_to_hsv(*main)
    _, saturation, value = rgb_to_hsv(*old)
    new = hsv_to_rgb(hue, main_saturation if takes_saturation else saturation, value)
    return bytes(round(a + (b - a) * strength / 255) for a, b in zip(old, new)).hex().upper()


def find_common_tint(tones, place):
    tints = {tone.tint for tone in tones if tone.tint}
    if len(tints) > 1:
        fail(f'{place} mixes tones that follow different main colours')
    return dict(*tints)


def name_colours(definition, tones):
    """Puts colours where the definition names tones, such as "amber 70%"."""
    for element in definition.iter():
        tinted = []
        for attribute, text in element.items():
            if not attribute.endswith('color') and (element.tag != 'colors' or attribute.endswith('alpha')):
                continue
            name, _, opacity = text.partition(' ')
            tone = tones.get(name) or fail(f'there is no tone "{name}"')
            colour = tone.tinted
            if attribute in ('color', 'rectanglecolor'):
                tinted.append(tone)
                colour = tone.colour
            element.set(attribute, f'{colour}{round(int(opacity[:-1] or 100) * 2.55):02X}')
        if tinted:
            element.attrib.update(find_common_tint(tinted, f'"{element.tag}"'), Gradient='0')


def fit_images(definition, sheets, tones):
    """Tells the style how to tint the images of each state, and how they grow."""
    for state in definition.iter():
        for attribute in ('iconon', 'iconoff', 'icongrayed'):
            if state.get(attribute, 'itemon') not in sheets:
                fail(f'no sheet has the picture "{state.get(attribute)}"')
        for image in state.findall('image[@id]'):
            name = image.get('id')
            sheet = sheets.get(name) or fail(f'no sheet has the picture "{name}"')
            untinted = {**{f'changecolortomain{main}': '0' for main in range(4)}, 'colorizewithsaturation': '1'}
            tint = find_common_tint([tones[paint] for paint in sheet.find_paints(sheet.pictures[name])], f'"{name}"')
            image.attrib.update(untinted | tint)
            corners = sheet.get_settings(name)
            if corners:
                image.attrib.update(corners, fill='Pattern', hfill='Pattern', vfill='Pattern')
                state.set('minimalsizebycorners', '1')


class Picture(NamedTuple):
    width: int
    height: int
    rows: list  # each the red, green, blue and alpha of its pixels


class Sheet:
    """An SVG file, in which every inner <svg> element is a picture. Its colours are the names of tones."""

    def __init__(self, folder, entry):
        self.root = ElementTree.parse(folder / entry.get('file')).getroot()
        self.pictures = {picture.get('id'): picture for picture in self.root.findall(f'{SVG}svg')}
        self.scales = entry.get('scales')
        self.is_tinted = 'tinted' in entry.attrib
        if 'for' in entry.attrib:
            names = (folder / entry.get('for')).read_text().rpartition('NEnumNames')[2]
            for name in re.findall(r'"(\w+)"', names):
                if entry.get('prefix') + name not in self.pictures:
                    fail(f'{entry.get("file")} has no picture "{entry.get("prefix")}{name}"')

    def get_settings(self, name):
        """What the picture tells of itself in attributes such as "data-hotx"."""
        return {key[5:]: value for key, value in self.pictures[name].items() if key.startswith('data-')}

    def find_paints(self, element):
        for part in element.iter():
            for name, value in part.items():
                reference = re.search(r'#(\w+)', value)
                if reference:
                    yield from self.find_paints(self.root.find(f'.//*[@id="{reference[1]}"]'))
                elif name in ('fill', 'stroke', 'stop-color') and value != 'none':
                    yield value

    def draw(self, colours, scale):
        """All pictures in one go, below each other."""
        root = deepcopy(self.root)
        for part in root.iter():
            for name in ('fill', 'stroke', 'stop-color'):
                if part.get(name, 'none') != 'none' and '#' not in part.get(name):
                    part.set(name, '#' + (colours.get(part.get(name)) or fail(f'there is no tone "{part.get(name)}"')))

        places, top, right = {}, 0, 0
        for picture in root.findall(f'{SVG}svg'):
            width, height = int(picture.get('width')), int(picture.get('height'))
            size = width * scale // 100, height * scale // 100
            picture.attrib.update(x='0', y=str(top), width=str(size[0]), height=str(size[1]),
                                  viewBox=f'0 0 {width} {height}', preserveAspectRatio='none')
            places[picture.get('id')] = top, *size
            top += size[1]
            right = max(right, size[0] + 1)  # a clear column: without any, the file would hold no alpha
        root.attrib.update(width=str(right), height=str(top))
        png = subprocess.run(['rsvg-convert'], input=ElementTree.tostring(root), capture_output=True, check=True).stdout
        rows = read_png(png)
        return {name: Picture(width, height, [row[:4 * width] for row in rows[top:top + height]])
                for name, (top, width, height) in places.items()}


def read_png(png):
    """The rows of an image with red, green, blue and alpha."""
    width, = struct.unpack('>I', png[16:20])
    data, at = b'', 8
    while at < len(png):
        length, kind = struct.unpack('>I4s', png[at:at + 8])
        data += png[at + 8:at + 8 + length] if kind == b'IDAT' else b''
        at += length + 12
    data, size = zlib.decompress(data), 4 * width
    rows = [bytes(size)]
    for start in range(0, len(data), size + 1):
        row, above = bytearray(4) + data[start + 1:start + 1 + size], bytes(4) + rows[-1]
        for x in range(4, size + 4):
            left, up, corner = row[x - 4], above[x], above[x - 4]
            paeth = min((left, up, corner), key=lambda near: abs(left + up - corner - near))
            row[x] = row[x] + (0, left, up, (left + up) // 2, paeth)[data[start]] & 255
        rows.append(bytes(row[4:]))
    return rows[1:]


def draw_entries(sheet, scales, tones):
    colours = {name: tone.colour if sheet.is_tinted else tone.tinted for name, tone in tones.items()}
    for scale in (sheet.scales or scales).split():
        suffix = '' if scale == '100' else f'@{scale}'
        for name, picture in sheet.draw(colours, int(scale)).items():
            settings = {} if sheet.is_tinted else sheet.get_settings(name)
            yield name + suffix, {'compressed': '1', **settings}, zlib.compress(make_tga(picture), 9)


def make_tga(picture):
    """32 bits a pixel, from the upper left corner."""
    header = struct.pack('<3B9x2H2B', 0, 0, 2, picture.width, picture.height, 32, 0x28)
    pixels = bytearray(b''.join(picture.rows))
    pixels[0::4], pixels[2::4] = pixels[2::4], pixels[0::4]
    return header + pixels


def pack(definition, entries):
    resources, data = definition.find('resources'), bytearray()
    resources.clear()
    for name, attributes, content in entries:
        ElementTree.SubElement(resources, 'resource', id=name, offset=str(len(data)), size=str(len(content)), **attributes)
        data += content
    for element in definition.iter():
        element.text = element.tail = None
    text = zlib.compress(ElementTree.tostring(definition, 'utf-8'), 9)
    return struct.pack('<3I', 0, len(text), len(data)) + text + data


def draw_overview(sheets, tones):
    colours = {name: tone.tinted for name, tone in tones.items()}
    width, gap = 1600, 8
    canvas = []
    for sheet in sheets:
        for scale, zoom in (100, 1), (150, 1), (200, 1), (100, 6), (150, 4):
            left, top = gap, len(canvas) + gap
            for picture in sheet.draw(colours, scale).values():
                if left + zoom * picture.width + gap > width:
                    left, top = gap, len(canvas) + gap
                while len(canvas) < top + zoom * picture.height:
                    canvas.append(bytearray(bytes.fromhex(colours['window']) * width))
                paste(canvas, left, top, picture, zoom)
                left += zoom * picture.width + gap
    return make_png(canvas)


def paste(canvas, left, top, picture, zoom):
    for y, row in enumerate(picture.rows):
        below = canvas[top + zoom * y]
        for x in range(picture.width):
            *colour, alpha = row[4 * x:4 * x + 4]
            start = 3 * (left + zoom * x)
            mixed = bytes(round(b + (c - b) * alpha / 255) for b, c in zip(below[start:start + 3], colour))
            below[start:start + 3 * zoom] = mixed * zoom
        for copy in range(1, zoom):
            canvas[top + zoom * y + copy][:] = below


def make_png(rows):
    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
    header = struct.pack('>2I5B', len(rows[0]) // 3, len(rows), 8, 2, 0, 0, 0)
    data = zlib.compress(b''.join(b'\0' + row for row in rows))
    return b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', data) + chunk(b'IEND', b'')


if __name__ == '__main__':
    main(*sys.argv[1:])
