#pragma once

namespace Bramblewick {

// What the flow of a level asks the lessons: a level doesn't begin while one is being taught.
//     Offered<LevelTutorials> tutorials{this};
struct LevelTutorials {
    virtual bool HaveTutorialsInProgress() const = 0;

protected:
    ~LevelTutorials() = default;
};

}
