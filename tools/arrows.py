"""Folders use each other one way: a source may include only what its CMakeLists.txt names behind USES, and what that may use itself."""
import re
import sys
from os.path import normpath
from pathlib import Path

root = Path(__file__).resolve().parent.parent
source = root / "src"

folders = {source / "client": "client"}  # who owns what lies there
uses = {}
for rules in source.rglob("CMakeLists.txt"):
    for name, used in re.findall(r"^orvane_folder\((\w+)\s*(?:USES\s+([^)]*))?\)", rules.read_text(), re.M):
        folders[rules.parent] = name
        uses[name] = used.split()
uses["client"] = list(uses)  # puts all together


def reach(name, found):
    if name not in found:
        found.add(name)
        for used in uses.get(name, []):
            reach(used, found)
    return found


reached = {name: reach(name, set()) for name in uses}
owners = {path: next((folders[parent] for parent in path.parents if parent in folders), None)
          for path in [*source.rglob("*.cpp"), *source.rglob("*.h")]}
wrong = 0
for path, own in sorted(owners.items()):
    for number, line in enumerate(path.read_text().splitlines(), 1):
        include = re.match(r'\s*#\s*include\s+["<]([^">]+)', line)
        if not include or not own:
            continue
        places = (Path(normpath(start / include[1])) for start in (path.parent, source, source / "features"))
        other = next((owners[place] for place in places if place in owners), None)
        if other and other not in reached[own]:
            print(f'{path.relative_to(root)}:{number}: "{own}" may not use "{other}"; ARCHITECTURE.md shows which way the arrows point')
            wrong += 1
sys.exit(wrong > 0)
