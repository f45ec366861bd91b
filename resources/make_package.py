#!/usr/bin/env python3
"""Draws pictures from SVG files and packs them into a resource package, together with the definition that names them.

    make_package.py DEFINITION.xml PACKAGE.nrf
    make_package.py DEFINITION.xml... --overview OVERVIEW.png

The overview shows the pictures on the ground of a window, in three sizes and enlarged.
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
PAINTS = 'fill', 'stroke', 'stop-color'


def main(*arguments):
    if '--overview' in arguments:
        *definitions, _, overview = arguments
        sheets = [sheet for path in definitions for sheet in read_definition(path)[1].values()]
        Path(overview).write_bytes(draw_overview(sheets))
    else:
        definition, package = arguments
        Path(package).write_bytes(pack(*read_definition(definition)))


def read_xml(path):
    try:
        return ElementTree.parse(path).getroot()
    except ElementTree.ParseError as error:
        sys.exit(f'{path}: {error}')


def read_definition(path):
    """The definition as the library reads it, and the sheet for each of its elements "pictures"."""
    definition = read_xml(path)
    resources = definition.find('resources')
    for files in resources.findall('files'):  # each becomes a resource of its name
        resources.remove(files)
        for file in sorted(Path(path).parent.glob(files.get('like'))):
            ElementTree.SubElement(resources, 'resource', id=file.stem, file=file.name)
    for entry in definition.iterfind('resources/resource[@file]'):
        source = Path(path).parent / entry.get('file')
        if source.exists():  # otherwise the build has made it
            entry.set('file', str(source))
    tones = read_tones(definition)
    sheets = {entry: Sheet(Path(path).parent, entry, tones) for entry in definition.iter('pictures')}
    name_colours(definition, tones)
    fit_images(definition, Named('picture', {name: sheet for sheet in sheets.values() for name in sheet.pictures}))
    return definition, sheets


class Named(dict):
    """Things by their names. To ask for one that is missing ends the script."""

    def __init__(self, kind, things):
        super().__init__(things)
        self.kind = kind

    def __missing__(self, name):
        sys.exit(f'make_package.py: there is no {self.kind} "{name}"')


class Tone(NamedTuple):
    grey: str  # as it is drawn, where the style tints it
    tint: dict  # the attributes that make the style do so
    colour: str  # what becomes of it with the main colours of the definition


def read_tones(definition):
    """Takes the table of tones out of the definition."""
    table = definition.find('tones')
    definition.remove(table)
    return Named('tone', {tone.get('name'): read_tone(tone, definition) for tone in table})


def read_tone(tone, definition):
    grey, main = tone.get('color'), tone.get('main') or tone.get('hue')
    if not main:
        return Tone(grey, {}, grey)
    takes_saturation = 'main' in tone.attrib
    tint = {f'changecolortomain{main}': '255', 'colorizewithsaturation': str(int(takes_saturation))}
    return Tone(grey, tint, tint_colour(grey, definition.get(f'maincolor{main}'), takes_saturation))


def tint_colour(grey, main_colour, takes_saturation):
    old = bytes.fromhex(grey)
    *main, strength = bytes.fromhex(main_colour)
    hue, main_saturation, _ = rgb_to_hsv(*main)
    _, saturation, value = rgb_to_hsv(*old)
    new = hsv_to_rgb(hue, main_saturation if takes_saturation else saturation, value)
    return bytes(round(a + (b - a) * strength / 255) for a, b in zip(old, new)).hex().upper()


def find_common_tint(tones, place):
    tints = [tone.tint for tone in tones if tone.tint]
    if any(tint != tints[0] for tint in tints):
        sys.exit(f'make_package.py: "{place}" mixes tones that follow different main colours')
    return tints[0] if tints else {}


def name_colours(definition, tones):
    """Puts colours where the definition names tones, such as "amber 70%"."""
    for element in definition.iter():
        tinted = []
        for attribute, text in element.items():
            if not attribute.endswith('color') and (element.tag != 'colors' or attribute.endswith('alpha')):
                continue
            name, _, opacity = text.partition(' ')
            colour = tones[name].colour
            if attribute in ('color', 'rectanglecolor'):  # of a state, which the style tints
                tinted.append(tones[name])
                colour = tones[name].grey
            element.set(attribute, f'{colour}{round(int(opacity[:-1] or 100) * 2.55):02X}')
        if tinted:
            element.attrib.update(find_common_tint(tinted, element.tag), Gradient='0')


def fit_images(definition, sheets):
    """Tells the style how to tint the images of each state, and how they grow."""
    untinted = {f'changecolortomain{main}': '0' for main in range(4)}
    for state in definition.iter():
        for image in state.findall('image[@id]'):
            name = image.get('id')
            image.attrib.update(untinted, **sheets[name].find_tint(name))
            corners = sheets[name].get_settings(name)
            if corners:
                image.attrib.update(corners, fill='Pattern', hfill='Pattern', vfill='Pattern')
                state.set('minimalsizebycorners', '1')
    for item in definition.iter('controlcheckbox'):
        for name in item.attrib.values():
            sheets[name]  # ends the script when there is no such picture


class Picture(NamedTuple):
    width: int
    height: int
    rows: list  # each the bytes red, green, blue and alpha of its pixels


class Sheet:
    """An SVG file in which every inner <svg> element is a picture, painted in tones."""

    def __init__(self, folder, entry, tones):
        self.root = read_xml(folder / entry.get('file'))
        self.pictures = Named('picture', {picture.get('id'): picture for picture in self.root.findall(f'{SVG}svg')})
        self.tones = tones
        if 'for' in entry.attrib:  # a header with the names of an enumeration
            names = re.findall(r'"(\w+)"', (folder / entry.get('for')).read_text().rpartition('NEnumNames')[2])
            missing = {entry.get('prefix', '') + name for name in names} - self.pictures.keys()
            if missing:
                sys.exit(f'make_package.py: {entry.get("file")} lacks {", ".join(sorted(missing))}')

    def get_settings(self, name):
        """What a picture tells of itself in attributes such as "data-hotx"."""
        return {key[5:]: value for key, value in self.pictures[name].items() if key.startswith('data-')}

    def find_tint(self, name):
        return find_common_tint([self.tones[paint] for paint in self.find_paints(self.pictures[name])], name)

    def find_paints(self, element):
        for part in element.iter():
            for attribute, value in part.items():
                reference = re.search(r'#(\w+)', value)
                if reference:
                    yield from self.find_paints(self.root.find(f'.//*[@id="{reference[1]}"]'))
                elif attribute in PAINTS and value != 'none':
                    yield value

    def draw(self, scale, is_grey=False):
        """Each picture by its name. They are drawn in one go, below each other."""
        root = deepcopy(self.root)
        for part in root.iter():
            for attribute in PAINTS:
                paint = part.get(attribute, 'none')
                if paint != 'none' and '#' not in paint:
                    tone = self.tones[paint]
                    part.set(attribute, f'#{tone.grey if is_grey else tone.colour}')

        places, right, bottom = {}, 0, 0
        for picture in root.findall(f'{SVG}svg'):
            width, height = int(picture.get('width')), int(picture.get('height'))
            picture.set('viewBox', f'0 0 {width} {height}')
            picture.set('preserveAspectRatio', 'none')
            width, height = width * scale // 100, height * scale // 100
            picture.attrib.update(x='0', y=str(bottom), width=str(width), height=str(height))
            places[picture.get('id')] = width, height, bottom
            right, bottom = max(right, width), bottom + height
        root.attrib.update(width=str(right + 1), height=str(bottom))  # a clear column, so that the file has alpha
        png = subprocess.run(['rsvg-convert'], input=ElementTree.tostring(root), stdout=subprocess.PIPE, check=True)
        rows = read_png(png.stdout)
        return {name: Picture(width, height, [row[:4 * width] for row in rows[top:top + height]])
                for name, (width, height, top) in places.items()}


def read_png(png):
    """The rows of an image with alpha."""
    size = 4 * struct.unpack('>I', png[16:20])[0]
    data, at = b'', 8
    while at < len(png):
        length, kind = struct.unpack('>I4s', png[at:at + 8])
        data += png[at + 8:at + 8 + length] if kind == b'IDAT' else b''
        at += length + 12
    data, rows = zlib.decompress(data), [bytes(size)]
    for start in range(0, len(data), size + 1):
        rows.append(unfilter(data[start], data[start + 1:start + 1 + size], rows[-1]))
    return rows[1:]


def unfilter(kind, row, above):
    """A row of a PNG image, which holds the differences from a guess at each byte."""
    if not any(row) and not any(above):
        return row
    result, above = bytearray(4), bytes(4) + above
    for x, difference in enumerate(row, start=4):
        left, up, corner = result[x - 4], above[x], above[x - 4]
        guess = (0, left, up, (left + up) // 2, None)[kind]
        if kind == 4:
            _, _, guess = min((abs(up - corner), 0, left), (abs(left - corner), 1, up),
                              (abs(left + up - 2 * corner), 2, corner))
        result.append(difference + guess & 255)
    return bytes(result[4:])


def pack(definition, sheets):
    resources, data = definition.find('resources'), bytearray()
    entries = list(resources)
    resources.clear()
    for entry in entries:
        for tag, attributes, content in read_entry(entry, sheets.get(entry), definition.get('scales', '100')):
            resource = ElementTree.SubElement(resources, tag, attributes)
            if content:
                resource.attrib.update(offset=str(len(data)), size=str(len(content)))
                data += content

    for element in definition.iter():
        element.text = element.tail = None
    resources.tail = '\n'
    xml = ElementTree.tostring(definition, 'unicode').replace(' />', '/>')
    text = f'<?xml version="1.0" encoding="utf-8"?>\n{xml}\n'.encode()
    return struct.pack('<3I', 0, len(text), len(data)) + text + data


def read_entry(entry, sheet, scales):
    """The resources that an entry of the definition stands for: element, attributes, bytes."""
    if not sheet:
        file = entry.attrib.pop('file', None)
        yield entry.tag, entry.attrib, Path(file).read_bytes() if file else None
        return
    form = make_mask if entry.get('form') == 'mask' else make_tga
    for scale in entry.get('scales', scales).split():
        for name, picture in sheet.draw(int(scale), is_grey='grey' in entry.attrib).items():
            attributes = {'id': name if scale == '100' else f'{name}@{scale}'}
            content = form(picture, entry.get('origin') == 'bottom')
            if 'compressed' in entry.attrib:
                attributes.update(compressed='1', **sheet.get_settings(name))
                content = zlib.compress(content, 9)
            yield entry.get('element', 'resource'), attributes, content


def make_tga(picture, is_bottom_up):
    rows = [bytearray(row) for row in picture.rows]
    for row in rows:
        row[0::4], row[2::4] = row[2::4], row[0::4]
    descriptor, footer = (0x08, bytes(8) + b'TRUEVISION-XFILE.\0') if is_bottom_up else (0x20, b'')
    header = struct.pack('<3B9x2H2B', 0, 0, 2, picture.width, picture.height, 32, descriptor)
    return header + b''.join(reversed(rows) if is_bottom_up else rows) + footer


def make_mask(picture, _):
    """The opacity alone, in squares of 16 by 16 pixels."""
    across, down = -(-picture.width // 16), -(-picture.height // 16)
    rows = [row[3::4].ljust(16 * across, b'\0') for row in picture.rows]
    rows += [bytes(16 * across)] * (16 * down - picture.height)
    squares = [b''.join(row[left:left + 16] for row in rows[top:top + 16])
               for top in range(0, 16 * down, 16) for left in range(0, 16 * across, 16)]
    header = struct.pack('<2I2H8x', picture.width, picture.height, across, down)
    return header + b''.join(struct.pack('<I', 1) + square for square in squares) + b'MASK'


def draw_overview(sheets):
    width, gap = 1600, 8
    canvas = []
    for sheet in sheets:
        for scale, zoom in (100, 1), (150, 1), (200, 1), (100, 6), (150, 4):
            left, top = gap, len(canvas) + gap
            for picture in sheet.draw(scale).values():
                if left + zoom * picture.width + gap > width:
                    left, top = gap, len(canvas) + gap
                while len(canvas) < top + zoom * picture.height:
                    canvas.append(bytearray(bytes.fromhex('1E2225') * width))
                place(picture, canvas, left, top, zoom)
                left += zoom * picture.width + gap
    return make_png(canvas)


def place(picture, canvas, left, top, zoom):
    for y, row in enumerate(picture.rows):
        line = canvas[top + zoom * y]
        for x in range(picture.width):
            *colour, alpha = row[4 * x:4 * x + 4]
            start = 3 * (left + zoom * x)
            mixed = bytes(below + (above - below) * alpha // 255 for below, above in zip(line[start:start + 3], colour))
            line[start:start + 3 * zoom] = mixed * zoom
        canvas[top + zoom * y:top + zoom * (y + 1)] = [bytearray(line) for _ in range(zoom)]


def make_png(rows):
    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
    header = struct.pack('>2I5B', len(rows[0]) // 3, len(rows), 8, 2, 0, 0, 0)
    data = zlib.compress(b''.join(b'\0' + row for row in rows))
    return b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', data) + chunk(b'IEND', b'')


if __name__ == '__main__':
    main(*sys.argv[1:])
