"""Draws a person from head to foot, for billboards in 3D rooms. The 2D drawing ends below the waist; legs are added.
figure.py NAME OUT.png PARTS.svg... The person is 1.62 m tall, in a picture of 0.674 x 1.82 m."""
import re
import subprocess
import sys

# trousers (shade, base, light), shoes (base, light), a pattern for what to remove from the drawing, shapes to add to it
PEOPLE = {
    "nao": (("#1B3463", "#264876", "#3C6792"), ("#5B4C55", "#C9A98C"), "", ""),
    "ren": (("#14264F", "#1B3463", "#294C7B"), ("#6B5244", "#C9A98C"), "",
            '<path d="M172,1200 H206 L182,1836 H148 Z" fill="#6B5244"/><path d="M194,1200 H206 L182,1836 H170 Z" fill="#C9A98C"/>'),
    "toku": (("#2B2740", "#3A3548", "#5C4F57"), ("#4B4350", "#8A7068"), "", ""),
    "marit": (("#2E1D3F", "#163D39", "#1D4F48"), ("#2A1A38", "#85547F"), r'<circle cx="252"[^>]*/>',
              '<path d="M84,900 H136 L256,1156 V1240 H245 Z" fill="#85547F"/><path d="M136,900 H146 L256,1135 V1156 Z" fill="#C58FB0"/>'),
    "anselm": (("#3B2647", "#5E3A63", "#85547F"), ("#2A1A38", "#7A3838"), r'<use href="#brake"[^>]*/>', ""),
}

name, target, *files = sys.argv[1:]
(shade, base, light), (shoe, shine), without, more = PEOPLE[name]
parts = "".join(re.sub(r"<\?xml.*?\?>|</?svg[^>]*>", "", open(file, encoding="utf-8").read()) for file in files)
if without:
    parts = re.sub(without, "", parts)
legs = "".join(f'''<g transform="translate({x})"><path d="M14,1200 H236 C232,1400 190,1560 176,1730 H72 C70,1560 40,1400 14,1200 Z" fill="{base}"/>
  <path d="M180,1200 H236 C232,1400 190,1560 176,1730 H142 C150,1560 184,1400 180,1200 Z" fill="{light}"/><path d="M14,1200 H52 C70,1400 100,1560 100,1730 H72 C70,1560 40,1400 14,1200 Z" fill="{shade}"/>
  <path d="M66,1724 H182 L190,1786 Q236,1798 242,1836 H66 Z" fill="{shoe}"/><path d="M150,1724 H182 L190,1786 Q236,1798 242,1836 H206 Q196,1806 158,1792 Z" fill="{shine}"/></g>''' for x in (-248, 0))
drawing = f'''<svg xmlns="http://www.w3.org/2000/svg" viewBox="-400 -300 800 2160" width="720" height="1944">{parts}
  {legs}<path d="M-232,1236 H232 L226,1272 H-226 Z" fill="#141030" opacity=".4"/><use href="#{name}"/>{more}</svg>'''
subprocess.run(["rsvg-convert", "--format=png", "-o", target], input=drawing.encode(), check=True)
