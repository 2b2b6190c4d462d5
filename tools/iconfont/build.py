#!/usr/bin/env python3
"""Builds the icon font from glyphs/<name>-<code point>.svg.

Needs FontForge's Python module and fontTools with brotli (Debian: python3-fontforge,
python3-fonttools, python3-brotli). Shapes after <!--cut--> are cut out of those before it.
"""
import re
import tempfile
from pathlib import Path

import fontforge
from fontTools.ttLib import TTFont, newTable
from fontTools.ttLib.tables import otTables

HERE = Path(__file__).parent
TARGET = HERE / '../../public/static/common/fonts/iconfont'
FAMILY = 'quorvethicon'


def outlines(svg):
    """The strokes and fills of an SVG as one outline without overlaps."""
    scratch = fontforge.font()
    scratch.em, scratch.ascent, scratch.descent = 1024, 896, 128
    glyph = scratch.createChar(0xE000)
    with tempfile.NamedTemporaryFile('w', suffix='.svg') as file:
        file.write(svg)
        file.flush()
        glyph.importOutlines(file.name)
    if ' fill="#000"' in svg:
        layer = glyph.foreground
        for contour in layer:
            if not contour.isClockwise():
                contour.reverseDirection()
        glyph.foreground = layer
    glyph.removeOverlap()
    glyph.correctDirection()
    return glyph.foreground


font = fontforge.font()
font.fontname = font.familyname = font.fullname = FAMILY
font.encoding = 'UnicodeFull'
font.em, font.ascent, font.descent = 1024, 896, 128
rules = []
for path in sorted((HERE / 'glyphs').glob('*.svg')):
    name, code = path.stem.rsplit('-', 1)
    glyph = font.createChar(int(code, 16), name.replace('-', '_'))
    shape, cut, holes = path.read_text().partition('<!--cut-->')
    layer = outlines(shape + '</svg>' if cut else shape)
    if cut:
        root = re.match(r'<svg[^>]*>', shape).group()
        for contour in outlines(root + holes):
            contour.reverseDirection()
            layer += contour
    glyph.foreground = layer
    glyph.round()
    glyph.width = 1024
    rules.append(f".{FAMILY}-{name}::before, .{FAMILY}-{path.stem}::before {{ content: '\\{code}'; }}")

ttf = str(TARGET / 'iconfont.ttf')
font.generate(ttf, flags=('no-FFTM-table', 'no-hints'))

sfnt = TTFont(ttf)
for table in ('FFTM', 'GDEF', 'cvt ', 'gasp'):
    if table in sfnt:
        del sfnt[table]
substitutions = sfnt['GSUB'] = newTable('GSUB')
substitutions.table = otTables.GSUB()
substitutions.table.Version = 0x00010000
substitutions.table.ScriptList = substitutions.table.FeatureList = substitutions.table.LookupList = None
sfnt.save(ttf)
sfnt.flavor = 'woff2'
sfnt.save(str(TARGET / 'iconfont.woff2'))

(TARGET / 'iconfont.css').write_text(f"""@font-face {{
  font-family: '{FAMILY}';
  src: url('iconfont.woff2') format('woff2'), url('iconfont.ttf') format('truetype');
  font-display: block;
}}

.{FAMILY} {{
  display: inline-block;
  font-family: '{FAMILY}';
  font-style: normal;
  font-weight: normal;
  line-height: 1;
  -webkit-font-smoothing: antialiased;
}}

""" + '\n'.join(rules) + '\n')
