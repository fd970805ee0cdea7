"""Draws a person from head to foot, for billboards in 3D rooms. The 2D drawing ends below the waist; legs are added.
figure.py NAME OUT.png PARTS.svg... The person is 1.62 m tall, in a picture of 0.674 x 1.82 m."""
import re
import subprocess
import sys

# trousers (shade, base, light), shoes (base, light) or feet in straw sandals (shade, base, light), a pattern for what to
# remove from the drawing, shapes to add to it
PEOPLE = {
    "nao": (("#1B3463", "#264876", "#3C6792"), ("#C68365", "#E5A684", "#F6C7A0"), "", ""),
    "ren": (("#14264F", "#1B3463", "#294C7B"), ("#8E5640", "#BF7F5A", "#E3A676"), "",
            '<path d="M172,1200 H206 L182,1836 H148 Z" fill="#6B5244"/><path d="M194,1200 H206 L182,1836 H170 Z" fill="#C9A98C"/>'),
    "toku": (("#2B2740", "#3A3548", "#5C4F57"), ("#A0623F", "#D08F66", "#EFB98C"), "", ""),
    "marit": (("#2E1D3F", "#163D39", "#1D4F48"), ("#2A1A38", "#85547F"), r'<circle cx="252"[^>]*/>',
              '<path d="M84,900 H136 L256,1156 V1240 H245 Z" fill="#85547F"/><path d="M136,900 H146 L256,1135 V1156 Z" fill="#C58FB0"/>'),
    "anselm": (("#3B2647", "#5E3A63", "#85547F"), ("#2A1A38", "#7A3838"), r'<use href="#brake"[^>]*/>', ""),
}

name, target, *files = sys.argv[1:]
(shade, base, light), shoe, without, more = PEOPLE[name]
parts = "".join(re.sub(r"<\?xml.*?\?>|</?svg[^>]*>", "", open(file, encoding="utf-8").read()) for file in files)
if without:
    parts = re.sub(without, "", parts)
if len(shoe) == 2:
    foot = f'''<path d="M66,1724 H182 L190,1786 Q236,1798 242,1836 H66 Z" fill="{shoe[0]}"/>
  <path d="M150,1724 H182 L190,1786 Q236,1798 242,1836 H206 Q196,1806 158,1792 Z" fill="{shoe[1]}"/>'''
else:
    foot = f'''<path d="M84,1728 H164 L172,1772 Q226,1786 238,1820 H72 Q72,1786 86,1764 Z" fill="{shoe[1]}"/>
  <path d="M84,1728 H108 Q102,1780 112,1820 H72 Q72,1786 86,1764 Z" fill="{shoe[0]}"/>
  <path d="M142,1728 H164 L172,1772 Q226,1786 238,1820 H208 Q196,1794 150,1780 Z" fill="{shoe[2]}"/>
  <path d="M78,1788 Q130,1800 174,1774 M150,1789 Q190,1796 208,1820" fill="none" stroke="#6B5244" stroke-width="10"/>
  <path d="M60,1816 H250 V1826 Q250,1836 240,1836 H70 Q60,1836 60,1826 Z" fill="#B98F5A"/>
  <path d="M186,1816 H250 V1826 Q250,1836 240,1836 H186 Z" fill="#F3D3A0"/>'''
legs = "".join(f'''<g transform="translate({x})"><path d="M14,1200 H236 C232,1400 190,1560 176,1730 H72 C70,1560 40,1400 14,1200 Z" fill="{base}"/>
  <path d="M180,1200 H236 C232,1400 190,1560 176,1730 H142 C150,1560 184,1400 180,1200 Z" fill="{light}"/><path d="M14,1200 H52 C70,1400 100,1560 100,1730 H72 C70,1560 40,1400 14,1200 Z" fill="{shade}"/>
  {foot}</g>''' for x in (-248, 0))
drawing = f'''<svg xmlns="http://www.w3.org/2000/svg" viewBox="-400 -300 800 2160" width="720" height="1944">{parts}
  {legs}<path d="M-232,1236 H232 L226,1272 H-226 Z" fill="#141030" opacity=".4"/><use href="#{name}"/>{more}</svg>'''
subprocess.run(["rsvg-convert", "--format=png", "-o", target], input=drawing.encode(), check=True)
