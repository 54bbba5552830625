"""The menus' icon sets, assets/templates/InfoIcon/: which pictures an item of a catalogue has, by its id."""

import json
from pathlib import Path

FOLDER = Path(__file__).resolve().parents[1] / "assets/templates/InfoIcon"
SET = """{
  "components": { "ResourceAssetPackage": { "resourceObject": "@icons" } },
  "children": [
    {
      "name": "icons",
      "components": {
        "IconInfoController": {
          "iconItem": [
%s
          ]
        }
      }
    }
  ]
}
"""


def write(name, items):
    """Replaces a set's list. Its comment stays."""
    path = FOLDER / f"{name}.json"
    comment = path.read_text().split("{", 1)[0]
    path.write_text(comment + SET % ",\n".join(f"            {{ {json.dumps(item)[1:-1]} }}" for item in items))
