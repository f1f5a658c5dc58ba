#pragma once
#include "match3/model/LevelSettings.h"

namespace Engine {
class Random;
}

namespace Bramblewick::Match3 {

class Field;

// Decides once, when the board is made, what each surprise box holds, and later where it may land.
class SurpriseBoxHandler {
public:
    SurpriseBoxHandler(const SurpriseBoxSettings& settings) : settings(settings) {}
    void ApplyData(Field& field, Engine::Random& random);
    // Point::Default: nowhere. Plain chips first, then those that a goal wants, bonuses last.
    Point GetRandomPoint(const Field& field, ChipType goal) const {
        return SelectPoint(field, settings.randomPoints, goal);
    }
    Point GetDropItemPoint(const Field& field, ChipType goal) const {
        return SelectPoint(field, settings.dropItemPoints, goal);
    }

private:
    Point SelectPoint(const Field& field, const std::vector<Point>& candidates, ChipType goal) const;
    const SurpriseBoxSettings settings;
};

// The index of the first weight that a random number from 0 to their sum, both included, falls on.
int GetIndexByWeight(Engine::Random& random, const std::vector<int>& weights);

}
