"""Which container holds which clip. "Main" is always there; the others come and go with the scene of that name."""
import json

from effects import recipes

MUSIC = {"Main": {"game_start_theme": "game_start_theme"},
         "StartScene": {},
         "Farm": {"main_theme": "main_theme"},
         "TropicalFarm": {"main_theme": "tropical_theme"},
         "Match": {"match3_theme": "match3_theme", "match3_level_complete": "match3_level_complete"},
         "AdventureEvent": {"main_theme": "adventure_theme"}}

# Sounds that only one kind of scene plays, by the beginning of their keys. All others are in "Main".
FARM = ("farm_animal_", "farm_billboard_", "farm_building_", "farm_clear_", "farm_click_", "farm_upgrade_", "animal_")
MATCH = ("chip_", "goal_", "line_bonus_", "butterfly_", "two_line_", "bomb_", "color_", "coin_create", "drop_item_", "wind",
         "wood_", "stone_", "grass_", "ivy", "surprise_", "open_door", "roots_", "booster", "match3_")
ADVENTURE = ("snow_",)
SHARED = ("farm_animal_booster_unlock_window", "match3_piggybank_coin_flight")


def sounds(container):
    families = {"Farm": FARM, "TropicalFarm": FARM, "Match": MATCH, "AdventureEvent": ADVENTURE}
    if container == "Main":
        return [key for key in recipes if key in SHARED or not key.startswith(FARM + MATCH + ADVENTURE)]
    return [key for key in recipes if key not in SHARED and key.startswith(families.get(container, ()))]


def write(path):
    containers = [{"name": name,
                   "sounds": [{"key": key, "file": "sounds/" + key, "volume": 1.0} for key in sounds(name)],
                   "music": [{"key": key, "file": "music/" + file, "volume": 1.0} for key, file in music.items()]}
                  for name, music in MUSIC.items()]
    lists = [json.dumps(container[kind]).replace("[{", "[\n      {").replace("}, {", "},\n      {").replace("}]", "}\n    ]")
             for container in containers for kind in ("sounds", "music")]
    text = ",\n".join('  {"name": "%s",\n    "sounds": %s,\n    "music": %s}' % (container["name"], *lists[2 * i:2 * i + 2])
                      for i, container in enumerate(containers))
    path.write_text('{"containers": [\n' + text + "\n]}\n")
