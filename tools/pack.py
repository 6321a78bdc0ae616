#!/usr/bin/env python3
"""Packs the game's content into bundles: pack.py OUT VERSION [--key FILE] [--without PREFIX]... ROOT...

Each folder of the content becomes one bundle, a zip archive under the folder's name in lower case. Beside them stand
"AssetBundles", which says what each bundle needs, and "version.txt" with every file's SHA-256 and size. Of a file that
several roots have, the first one counts. The same content always gives the same bytes.

With a key "version.txt" is signed. The key is made if there is none; what players' clients need of it ("updateKey" in
"Data/SystemConfig") stands beside it, with the ending ".pub".
"""
import hashlib
import json
import re
import subprocess
import sys
import zipfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

# What the client must be able to read before it has any bundle comes with the program itself.
BUILT_IN = ("Data/", "NoUpdate/", "Splash/", "Fonts/")
PACKED_ALREADY = {".png", ".jpg", ".ogg", ".mp4", ".webm"}
SOURCES = {".py", ".md", ".cmake", ".svg", ".done"}


def files(roots, without):
    found = {}
    for root in roots:
        for path in sorted(root.rglob("*")):
            name = path.relative_to(root).as_posix()
            if path.is_file() and "/" in name and path.suffix not in SOURCES and "__pycache__" not in name and not name.startswith(BUILT_IN + without):
                found.setdefault(name, path)
    return found


def pack(out, entries):
    out.parent.mkdir(parents=True, exist_ok=True)
    with zipfile.ZipFile(out, "w") as bundle:
        for name, path in sorted(entries):
            info = zipfile.ZipInfo(name, (2016, 1, 1, 0, 0, 0))
            info.compress_type = zipfile.ZIP_STORED if path.suffix in PACKED_ALREADY else zipfile.ZIP_DEFLATED
            bundle.writestr(info, path.read_bytes())


def sign(file, key):
    run = lambda *words: subprocess.run(["openssl", *map(str, words)], check=True, capture_output=True).stdout
    if not key.exists():
        run("genpkey", "-algorithm", "ed25519", "-out", key)
    key.with_suffix(".pub").write_text("".join(run("pkey", "-in", key, "-pubout").decode().splitlines()[1:-1]))
    run("pkeyutl", "-sign", "-rawin", "-inkey", key, "-in", file, "-out", f"{file}.sig")


def main(out, version, *words):
    words, without, signer = list(words), [], None
    if "--key" in words:
        at = words.index("--key")
        signer = Path(words[at + 1])
        del words[at:at + 2]
    while "--without" in words:
        at = words.index("--without")
        without.append(words[at + 1])
        del words[at:at + 2]
    bundles = {}
    for name, path in files([Path(word) for word in words], tuple(without)).items():
        folder, file = name.rsplit("/", 1)
        bundles.setdefault(folder.lower() + ".ab", []).append((file, path))
    with ThreadPoolExecutor(8) as workers:
        list(workers.map(lambda entry: pack(out / entry[0], entry[1]), bundles.items()))

    # A layout that shows another package's things needs that package's bundle.
    needs = {}
    for bundle, entries in bundles.items():
        used = {match.lower() for name, path in entries if name == "package.json" for match in re.findall(r"ui://(\w+)/", path.read_text())}
        needs[bundle] = sorted(f"uires/{package}.ab" for package in used if f"uires/{package}.ab" in bundles and f"uires/{package}.ab" != bundle)
    (out / "AssetBundles").write_text(json.dumps(needs, indent=0, sort_keys=True))

    lines = [version]
    for key in sorted([*bundles, "AssetBundles"]):
        data = (out / key).read_bytes()
        lines.append(f"{key}|{hashlib.sha256(data).hexdigest()}|{len(data)}")
    (out / "version.txt").write_text("\n".join(lines) + "\n")
    if signer:
        sign(out / "version.txt", signer)


main(Path(sys.argv[1]), *sys.argv[2:])
