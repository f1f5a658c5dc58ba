#pragma once
#include "kinds/BoosterType.h"
#include "match3/model/Goals.h"
#include "match3/model/GridField.h"
#include "match3/model/HiddenObject.h"
#include <string>

// A level as authors write it: JSON with enumeration names, its boards as rows of text, one word for each cell.
// LevelSettings::Read checks all of it and tells level, cell and cure of what can't be played. match3/README.md has the
// words.
namespace Bramblewick::Match3 {

struct RoadDirection {
    Direction from = Direction::Down, to = Direction::Down;
    REFLECT(from, to)
};
struct Road {  // a cycle of cells that advances after each move
    struct Entry {
        Point position;
        RoadDirection direction;
        REFLECT(position, direction)
    };
    std::vector<Entry> entries;
    REFLECT(entries)
    bool ContainsPoint(Point p) const {
        for (auto& e : entries)
            if (e.position == p)
                return true;
        return false;
    }
    RoadDirection GetDirection(Point p) const {
        for (auto& e : entries)
            if (e.position == p)
                return e.direction;
        return {};
    }
};

struct Teleport {
    struct Entry {
        Point position;
        Direction direction = Direction::Down;
        REFLECT(position, direction)
    };
    Entry entrance, exit;
    REFLECT(entrance, exit)
    Point Entrance() const { return entrance.position; }
    Point Exit() const { return exit.position; }
};

inline constexpr int maxFieldSide = 16;  // rows or columns

struct FieldSettings {
    std::vector<ChipType> chipTypes;  // the colours of random chips
    // Rows of words, as the file has them. What is left out is plain: random chips, no barriers, no groups, no colour
    // boxes.
    std::vector<std::string> cells, chips, barriers, groups, colorBoxes;
    std::vector<DropSpot> spawnsIn;  // where chips leave
    std::vector<Spawn> spawnsOut;    // where new ones come in; left out: one above the topmost cell of each column
    std::vector<Road> roads;
    std::vector<Teleport> teleports;
    ChipStack chipStackSettings;
    REFLECT(
        chipTypes, cells, chips, barriers, groups, colorBoxes, spawnsIn, spawnsOut, roads, teleports, chipStackSettings)

    // Made of the rows above by LevelSettings::Read.
    Point Size;
    GridField<Cell> Cells;
    GridField<BaseChip> Chips;
    GridField<Barrier> Barriers;
    GridField<int> Groups;  // 0: no group
    GridField<ChipType> ColorBoxes;
};

// Chips that enter through any of the listed spawners when the moves left equal moveNumber.
struct ScriptedChip {
    ChipType type = ChipType::DropItem;
    ChipBonusType bonusType = ChipBonusType::None;
    int count = 1;
    int moveNumber = -1;  // negative: a drop item waits for the one before it to leave; a special chip comes at once
    std::vector<Point> portals;
    REFLECT(type, bonusType, count, moveNumber, portals)
};

struct ObstacleSettings {
    Point begin, end;
    int value = 1;
    bool inverse = false;
    REFLECT(begin, end, value, inverse)
};

struct SurpriseBoxBonusPossibility {
    ChipBonusType type = ChipBonusType::None;
    int possibility = 0;
    REFLECT(type, possibility)
};
struct SurpriseBoxSettings {
    std::vector<Point> dropItemPoints, randomPoints;  // where what comes out may land; left out: anywhere
    std::vector<SurpriseBoxAction> actions;           // each given to a box; the others hold a bonus drawn by weight
    std::vector<SurpriseBoxBonusPossibility> bonusPossibilities{{ChipBonusType::Seeker, 35},
        {ChipBonusType::Horizontal, 35}, {ChipBonusType::Vertical, 35}, {ChipBonusType::AOEStage1, 30}};
    REFLECT(dropItemPoints, randomPoints, actions, bonusPossibilities)
};
struct TriggerEntry {
    Point point;
    int moves = 1;
    REFLECT(point, moves)
};
struct SurpriseWellData {
    ChipType spawnType = ChipType::None;
    ChipBonusType spawnBonusType = ChipBonusType::None;
    int spawnCount = 0;
    REFLECT(spawnType, spawnBonusType, spawnCount)
};

struct PremadeSettings {
    std::vector<ScriptedChip> dropItems;
    std::vector<ScriptedChip> specialChips;
    std::vector<HiddenObjectSettings> hiddenObjects;
    std::vector<ObstacleSettings> obstacles;
    SurpriseBoxSettings surpriseBox;
    bool affectedByWind = false;
    std::vector<TriggerEntry> triggerSettings;  // moves until the chip at the point goes off
    int colorBottleTarget = 0;
    SurpriseWellData wellSettings;
    REFLECT(dropItems, specialChips, hiddenObjects, obstacles, surpriseBox, affectedByWind, triggerSettings,
        colorBottleTarget, wellSettings)
    int GetMoves(Point p) const;  // the last entry for the point; 1 without one
};

struct ConditionsSettings {
    int movesCount = 10;
    std::vector<GoalItem> levelGoals;
    REFLECT(movesCount, levelGoals)
};

struct BoostersSettings {
    std::vector<BoosterType> passiveBoosters, activeBoosters;  // after reading: in their canonical order, each once
    REFLECT(passiveBoosters, activeBoosters)
};

struct StageSettings {
    FieldSettings field;
    PremadeSettings premade;
    ConditionsSettings conditions;
    BoostersSettings boosters;
    // Of 100 plays, how many are meant to be lost, and how many with all boosters of the start window. For reports and
    // tools/levelbot, which checks them.
    int difficulty = 1, difficultyWithBoosters = 1;
    bool showGravity = false;
    REFLECT(field, premade, conditions, boosters, difficulty, difficultyWithBoosters, showGravity)
};

struct LevelSettings {
    StageSettings mainStage;
    std::string saveData;  // another one after each change of the level, for reports; left out: the whole file
    REFLECT(mainStage, saveData)

    // Throws Engine::JsonError with every fault that it found, one a line: "levels/level7.json: cell [3,4]: … : …".
    static std::shared_ptr<const LevelSettings> Read(std::string_view json, std::string_view source);
};
using StageHolder = std::shared_ptr<const LevelSettings>;

}
