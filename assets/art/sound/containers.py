"""Which container holds which clip. "Main" is always there; the others come and go with the scene of that name."""
from effects import recipes

MUSIC = {"Main": {"game_start_theme": "game_start_theme"},
         "StartScene": {},
         "Farm": {"main_theme": "main_theme"},
         "TropicalFarm": {"main_theme": "tropical_theme"},
         "Match": {name: name for name in ("match3_theme", "match3_level_complete", "match3_try_again")},
         "AdventureEvent": {"main_theme": "adventure_theme"}}

# Sounds that only one kind of scene plays, by the beginning of their keys. All others are in "Main".
FARM = ("farm_animal_", "farm_billboard_", "farm_building_", "farm_clear_", "farm_click_", "farm_land_", "farm_upgrade_", "animal_", "storeroom_")
MATCH = ("farm_animal_dog_small_happy", "chip_", "goal_", "line_bonus_", "butterfly_", "two_line_", "bomb_", "color_", "coin_create", "drop_item_", "wind",
         "wood_", "stone_", "grass_", "ivy", "surprise_", "open_door", "roots_", "booster", "match3_")
# "farm_animal_": of those that its shop sells.
ADVENTURE = ("snow_", "farm_animal_sheep_", "farm_animal_horse_", "farm_animal_cow_", "farm_animal_chicken_", "farm_animal_pig_")
SHARED = ("farm_animal_booster_unlock_window", "match3_piggybank_coin_flight")

# What comes with a content bundle; all else is built in.
BUNDLES = {"event/adventure": ("adventure_theme", "snow_"), "farm/tropicalfarm_db": ("tropical_theme",)}


def folder(assets, kind, name):
    """Where the file of a sound or track belongs."""
    home = next((assets / "bundles" / bundle for bundle, beginnings in BUNDLES.items() if name.startswith(beginnings)), assets)
    home = home / "resources" / kind
    home.mkdir(parents=True, exist_ok=True)
    return home


def sounds(container):
    families = {"Farm": FARM, "TropicalFarm": FARM, "Match": MATCH, "AdventureEvent": ADVENTURE}
    if container == "Main":
        return [key for key in recipes if key in SHARED or not key.startswith(FARM + MATCH + ADVENTURE)]
    return [key for key in recipes if key not in SHARED and key.startswith(families.get(container, ()))]


def write(folder):
    """AudioSettings.json, and one file for each container below Audio/."""
    def pairs(kind, files):
        lines = ",\n".join('    {"key": "%s", "clip": "%s/%s"}' % (key, kind, file) for key, file in files)
        return "[\n%s\n  ]" % lines if lines else "[]"

    (folder / "Audio").mkdir(exist_ok=True)
    for name, music in MUSIC.items():
        (folder / "Audio" / (name + ".json")).write_text('{\n  "music": %s,\n  "sounds": %s\n}\n' % (
            pairs("music", music.items()), pairs("sounds", ((key, key) for key in sounds(name)))))
    paths = ",\n".join('    {"key": "%s", "path": "Audio/%s"}' % (name, name) for name in MUSIC)
    (folder / "AudioSettings.json").write_text('{\n  "mainKey": "Main",\n  "paths": [\n%s\n  ]\n}\n' % paths)
