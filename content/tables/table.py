"""Where the modules beside this one hand in what make.py then writes: rows of tables, the words they show, and constants.

    from table import rows, table, text
    table("MailData", mailList=rows("id title dropboxid",
                                    (1, text(7000001, "Welcome"), 60000001)))

Ids of texts, so that nobody takes another's:

    heroes          hero id x 100 + number, below 1,100,000
    items           2,000,000   equipment, god beasts, leaders, clothes, archives  3,000,000
    lessons, advice 4,000,000   chapters, levels, instances     5,000,000
    buffs, weather, talents     6,000,000   missions, mail      7,000,000
    story, dialogs  8,000,000   shops, summoning                9,000,000   real money 9,200,000
    skills          skill id / 10, then "11", or level and "1"; eight digits
"""

import re

tables = {}
texts = {}


def table(file, **lists):
    """Adds rows to a table file. Several modules may fill one list."""
    for name, new in lists.items():
        tables.setdefault(file, {}).setdefault(name, []).extend(new)


def rows(columns, *values):
    """Rows written as a table: the columns' names once, then the values. What is None keeps the client's default."""
    names = columns.split()
    for row in values:
        if len(row) != len(names):
            raise ValueError(f"{len(row)} values for {len(names)} columns: {row}")
    return [{name: value for name, value in zip(names, row) if value is not None} for row in values]


def text(id, words):
    """Gives words an id (a number for rows, a key for screens), and returns it. Percentages read "12%" everywhere."""
    words = re.sub(r"(?<=\d) %", "%", words)
    if texts.setdefault(id, words) != words:
        raise ValueError(f"text {id} means both {texts[id]!r} and {words!r}")
    return id


def numbered(first):
    """A function that gives words ids from this one on: the same words always the same."""
    known = {}

    def id_of(words):
        if words not in known:
            known[words] = text(first + len(known), words)
        return known[words]
    return id_of


def constant(name, value, comment=""):
    """One of the numbers and texts that tune the game. Lists become numbers with commas. Gives the value back."""
    words = ",".join(map(str, value)) if isinstance(value, (list, tuple)) else str(value)
    known = tables.setdefault("ConstantData", {}).setdefault("constantDatas", [])
    if any(row["name"] == name for row in known):
        raise ValueError(f"constant {name} is there already")
    known.append({"id": len(known) + 1, "name": name, "value": words, "style": 0, "comment": comment})
    return value
