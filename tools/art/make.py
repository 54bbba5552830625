"""Runs inside Blender, for tools/make-art: makes the named models, or all."""

import importlib
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True

import kit  # noqa: E402
import preview  # noqa: E402


def load_recipes():
    for path in sorted(HERE.glob("*/*.py")):
        importlib.import_module(f"{path.parent.name}.{path.stem}")


def _words(text):
    """Names apart by spaces; those without a place may have commas between them."""
    return [name for word in text.split() for name in ([word] if "@" in word else word.split(","))]


def main(words):
    options = {}
    while words and words[0].startswith("--"):
        options[words[0][2:]] = words[1]
        words = words[2:]
    load_recipes()
    shown = [preview.Shown(word) for word in _words(options.get("preview", ""))]
    only_shown = "pictures"  # made by tools/make-backdrops, and not kept
    names = sorted({s.name for s in shown}) or words or sorted(n for n in kit.MODELS if kit.MODELS[n][0] != only_shown)
    unknown = [n for n in names if n not in kit.MODELS]
    if unknown:
        sys.exit(f"no model {', '.join(unknown)}; there are: {', '.join(sorted(kit.MODELS))}")
    if "keep" not in options:
        for name in names:
            kit.make(name)
    if shown:
        preview.render(shown, options)


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1 :])
