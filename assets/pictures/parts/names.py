"""Draws the names of the people and things in a title's stories. They are white, so that each screen can colour them.
Their numbers are the core's: CommonName001 is the first person in the table "people", and CommonName100 the first thing
that can be touched in a room."""
import sys
from html import escape

LANGUAGES = {"ja": ' systemLanguage="ja"', "zh": ' systemLanguage="zh" class="zh"', "en": ""}


def read(files):
    """Returns for each line the words before the first "|", and the names in three languages: they follow in the same
    line, or in the lines below it."""
    lines = []
    for text in (line.strip() for file in files for line in open(file, encoding="utf-8")):
        if not text or text.startswith("#"):
            continue
        language, _, name = text.partition(" ")
        if language in LANGUAGES:
            lines[-1][1][language] = name.strip()
            continue
        words, *names = (cell.strip() for cell in text.split("|"))
        lines.append((words.split(), dict(zip(("en", "ja", "zh"), names))))
    return lines


def find(lines):
    names, people, things, place = {}, [], [], None
    for words, texts in lines:
        if words[0] == "person":
            names[words[1]] = texts
        elif place == ["table", "people"] and texts:
            person = words[0].partition("-")[0]
            people += [person] if person not in people else []
        elif words[0] == "*":
            things += [texts] if place[0] in ("look", "walk") and texts.get("en") else []
        else:
            place = words[:2]
    yield from ((number, names[person]) for number, person in enumerate(people, 1) if person in names)
    yield from enumerate(things, 100)


def draw(number, texts):
    words = "".join(f'<text{style} x="148" y="44">{escape(texts.get(language) or texts["en"])}</text>'
                    for language, style in LANGUAGES.items())
    return (f'<svg id="CommonName{number:03}" width="296" height="60">'
            f'<g class="act mid" fill="#FFFFFF"><switch>{words}</switch></g></svg>')


if __name__ == "__main__":
    with open(sys.argv[1], "w", encoding="utf-8") as out:
        out.write('<svg xmlns="http://www.w3.org/2000/svg" xmlns:xi="http://www.w3.org/2001/XInclude">'
                  '<defs><xi:include href="parts/words.svg"/></defs>')
        out.writelines(draw(number, texts) for number, texts in find(read(sys.argv[2:])))
        out.write("</svg>\n")
