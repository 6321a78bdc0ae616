#!/usr/bin/env python3
"""Writes the sample game's tables: make.py FOLDER puts them there, below GameData/Subdir_CN.

Each module here fills the tables that belong together, and each file in texts/ has the words of one part of the game,
as "KEY = words". New ones are found by themselves.
"""
import importlib
import json
import re
import sys
from pathlib import Path

here = Path(__file__).parent
sys.path.insert(0, str(here))
from table import table, tables, text, texts  # noqa: E402


def read_words(path):
    for number, line in enumerate(path.read_text().splitlines(), 1):
        if line.strip() and not line.startswith("#"):
            key, equals, words = line.partition(" = ")
            if not equals:
                sys.exit(f"{path}:{number}: expected KEY = words")
            text(int(key) if key.isdigit() else key, words.replace("\\n", "\n"))


def lines(lists):
    """One row a line, so that people can read and compare them."""
    parts = []
    for name, rows in lists.items():
        body = ",\n".join("    " + json.dumps(row, ensure_ascii=False) for row in rows)
        parts.append(f'  "{name}": [\n{body}\n  ]')
    return "{\n" + ",\n".join(parts) + "\n}\n"


def write(folder, files):
    folder.mkdir(parents=True, exist_ok=True)
    for old in folder.glob("*.json"):
        if old.stem not in files:
            old.unlink()
    for name, lists in files.items():
        path, words = folder / f"{name}.json", lines(lists)
        if not path.exists() or path.read_text() != words:
            path.write_text(words)


def translated(words, language):
    """The words in another language, or as they are. Numbers in them don't matter: "+#%" means all that give some percents."""
    numbers = re.findall(r"\d+(?:\.\d+)?", words)
    shape = language.get(re.sub(r"\d+(?:\.\d+)?", "#", words))
    if words in language or not shape:
        return language.get(words, words)
    return re.sub("#", lambda _: numbers.pop(0) if numbers else "#", shape)


def descriptions(language):
    """All words. A translation stands under the English words, or under a key where the same words mean two things."""
    rows = [{"id": id, "DescriptionText": language.get(id) or translated(words, language)} for id, words in texts.items()]
    return {"DescriptionList": [row for row in rows if isinstance(row["id"], int)], "clientDescriptionList": [row for row in rows if isinstance(row["id"], str)]}


# Tables with words of their own, in these columns; the others name them by number or key.
SPEAKING = {
    "ActivityData": ("name", "des", "explain"),
    "GuildData": ("title",),
    "LevelData": ("leveldes",),
    "MailData": ("title", "content"),
    "MissionData": ("name", "des", "guide_des", "guide_des2"),
    "PVCTrainData": ("coach",),
    "ServerErrorData": ("ChineseSimplified",),
    "StoryData": ("name", "text"),
}


def spoken(name, language):
    """A whole table in another language, without the notes for developers, which follow an underscore."""
    def said(column, value):
        return translated(value.split("_")[0], language) if column in SPEAKING[name] and isinstance(value, str) else value

    return {part: [{column: said(column, value) for column, value in row.items()} for row in rows] for part, rows in tables[name].items()}


def main(folder):
    for path in sorted(here.glob("*.py")):
        if path.stem not in ("make", "table", "check"):
            importlib.import_module(path.stem)
    for path in sorted((here / "texts").glob("*.txt")):
        read_words(path)
    table("DescriptionData", **descriptions({}))
    write(folder / "GameData/Subdir_CN", tables)
    for country, language in (("KR", "korean"), ("TW", "chinese")):
        words = json.loads((here / f"words/{language}.json").read_text())
        write(folder / f"GameData/Subdir_{country}", {"DescriptionData": descriptions(words)} | {name: spoken(name, words) for name in SPEAKING})


main(Path(sys.argv[1]))
