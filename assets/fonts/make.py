#!/usr/bin/python3
"""Makes the app's fonts: run it after adding an icon to src/ui/pictures/icons.ts.

The text faces are cut to the scripts they serve (Latin, phonetic signs, Greek, Cyrillic; everything else comes from
the device's own fonts), the icon font to the icons in use. Phones get .ttf files from here, browsers .woff2 files from
public/fonts, and the icons as path data: not every browser takes fonts. Needs Debian's python3-fonttools,
python3-brotli and fonts-noto-extra, and the installed node_modules.
"""

import json
import re
from functools import partialmethod
from pathlib import Path

from fontTools import subset
from fontTools.pens.basePen import BasePen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import TTFont

here = Path(__file__).resolve().parent
root = here.parent.parent
google = root / 'node_modules/@expo-google-fonts/noto-sans'
debian = Path('/usr/share/fonts/truetype/noto')
icons = root / 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons'

faces = {
    'NotoSans-Regular': google / '400Regular/NotoSans_400Regular.ttf',
    'NotoSans-SemiBold': google / '600SemiBold/NotoSans_600SemiBold.ttf',
    'NotoSans-Bold': google / '700Bold/NotoSans_700Bold.ttf',
    'NotoSans-Condensed': debian / 'NotoSans-Condensed.ttf',
    'NotoSans-CondensedSemiBold': debian / 'NotoSans-CondensedSemiBold.ttf',
}
ranges = [
    (0x0, 0x52F), (0x1AB0, 0x1ABE), (0x1E00, 0x1EFF), (0x2000, 0x209F), (0x20A0, 0x20CF), (0x2100, 0x214F),
    (0x2190, 0x2193), (0x2212, 0x2212), (0xFFFD, 0xFFFD),
]  # fmt: skip


def cut(source, name, code_points, change=lambda font: None):
    """Phones find a font by the names inside it, so they are those of the file."""
    font = TTFont(source, recalcTimestamp=False)
    change(font)
    options = subset.Options(hinting=False, name_IDs=[0, 1, 2, 3, 4, 5, 6, 13, 14])
    options.drop_tables.append('FFTM')
    cutter = subset.Subsetter(options)
    cutter.populate(unicodes=code_points)
    cutter.subset(font)
    for record in font['name'].names:
        if record.nameID in (1, 4, 6) and font['name'].getDebugName(6) != name:
            record.string = name
    font.save(here / f'{name}.ttf')
    return font


for name, source in faces.items():
    font = cut(source, name, [code for first, last in ranges for code in range(first, last + 1)])
    font.flavor = 'woff2'
    font.save(root / f'public/fonts/{name}.woff2')

all_glyphs = json.loads((icons / 'glyphmaps/Ionicons.json').read_text())


def draw_missing(font):
    """The set has a box with a tick and an empty one, but none for "some of them"."""
    names, glyphs = font.getBestCmap(), font.getGlyphSet()
    pen = TTGlyphPen(None)
    for part in ('square-outline', 'remove'):
        glyphs[names[all_glyphs[part]]].draw(pen)
    font['glyf'][names[all_glyphs['remove-square-outline']]] = pen.glyph()


class PathPen(BasePen):
    """Tells each point by its way from the last one, which is shorter than its place."""

    path = ''

    def add(self, command, *points):
        x, y = self._getCurrentPoint() or (0, 0)
        ways = [str(way) for point in points for way in (int(point[0]) - int(x), int(y) - int(point[1]))]
        self.path += command + ' '.join(ways).replace(' -', '-')

    _moveTo = partialmethod(add, 'M')
    _lineTo = partialmethod(add, 'l')
    _qCurveToOne = partialmethod(add, 'q')
    _closePath = partialmethod(add, 'z')


def drawing(font, code):
    pen = PathPen(font.getGlyphSet())
    pen.glyphSet[font.getBestCmap()[code]].draw(pen)
    em, top = font['head'].unitsPerEm, font['OS/2'].sTypoAscender
    return {'viewBox': f'0 {-top} {em} {em}', 'd': pen.path}


all_glyphs['remove-square-outline'] = all_glyphs['remove-circle-outline']
table = (root / 'src/ui/pictures/icons.ts').read_text()
glyphs = {glyph: all_glyphs[glyph] for glyph in sorted(set(re.findall(r": '([a-z0-9-]+)',", table)))}
font = cut(icons / 'Fonts/Ionicons.ttf', 'AppIcons', glyphs.values(), draw_missing)
drawings = {code: drawing(font, code) for code in glyphs.values()}
for name, content in {'iconGlyphs': glyphs, 'iconDrawings': drawings}.items():
    (root / f'src/ui/pictures/{name}.json').write_text(json.dumps(content, indent=2) + '\n')
