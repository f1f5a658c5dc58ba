#include "match3/mechanics/TestBoard.h"
#include "engine/base/Json.h"

namespace Bramblewick::Match3 {

static constexpr std::pair<char, BaseChip> letters[] = {{'.', {}}, {'R', {ChipType::Red, {}}},
    {'B', {ChipType::Blue, {}}}, {'G', {ChipType::Green, {}}}, {'O', {ChipType::Orange, {}}},
    {'P', {ChipType::Purple, {}}}, {'K', {ChipType::Pink, {}}}, {'H', {ChipType::Colorless, ChipBonusType::Horizontal}},
    {'V', {ChipType::Colorless, ChipBonusType::Vertical}}, {'A', {ChipType::Colorless, ChipBonusType::AOEStage1}},
    {'S', {ChipType::Colorless, ChipBonusType::Seeker}}, {'C', {ChipType::ColorBomb, ChipBonusType::ColorBomb}},
    {'D', {ChipType::DropItem, {}}}, {'M', {ChipType::MovingBox, {}}}, {'m', {ChipType::MovingBox2, {}}},
    {'5', {ChipType::Move5, {}}}, {'N', {ChipType::Honey, {}}}, {'F', {ChipType::FieldResource, {}}},
    {'X', {ChipType::Red, ChipBonusType::BoxWithSeekers}}, {'T', {ChipType::Red, ChipBonusType::MoveTrigger}},
    {'L', {ChipType::Red, ChipBonusType::Bottle}}};

BaseChip TestBoard::FromLetter(char letter) {
    for (auto& [l, chip] : letters)
        if (l == letter)
            return chip;
    throw std::runtime_error(std::string("no chip has the letter ") + letter);
}
char TestBoard::ToLetter(BaseChip chip) {
    for (auto& [l, c] : letters)
        if (c == chip)
            return l;
    return '?';
}

TestBoard::TestBoard(Setup setup) : random(setup.seed) {
    // Read as a level would be, with the board's chips written out, and any number of goals.
    auto rows = [](const std::vector<std::string>& list) { return Engine::ToJson(list); };
    std::vector<std::string> cells = setup.cells;
    if (cells.empty())
        for (auto& row : setup.chips) {
            cells.emplace_back();
            for (std::size_t i = 0; i < row.size(); ++i)
                cells.back() += ". ";
        }
    auto level = std::make_shared<LevelSettings>(*LevelSettings::Read(
        R"({"mainStage":{"field":{"chipTypes":["Red","Blue","Green","Orange","Purple","Pink"],"cells":)" + rows(cells) +
            (setup.barriers.empty() ? "" : R"(,"barriers":)" + rows(setup.barriers)) +
            R"(},"conditions":{"levelGoals":[{"type":"Chip","chip":"Red"}]}}})",
        "test board"));
    auto& stage = level->mainStage;
    stage.field.Chips.ForEach(
        [&](Point p, BaseChip& chip) { chip = FromLetter(setup.chips[std::size_t(p.x)][std::size_t(p.y)]); });
    if (!setup.gravity) {
        for (auto& cell : stage.field.Cells)
            cell.Direction = Direction::None;
        stage.field.spawnsOut.clear();
    }
    stage.conditions = {setup.moves, setup.goals};
    if (setup.change)
        setup.change(stage);
    assets.durations.GoalPanelShow = {0, {1e6f}, 0};  // the match never starts: no hints, no shuffles
    game = std::make_unique<Match3GameController>(
        level, assets, random, Match3GameController::Options{.services = setup.services});
    Settle();
}

TestBoard& TestBoard::Settle() {
    for (int quiet = 0, ticks = 0; quiet < 12; ++ticks) {
        if (ticks > 6000) {
            ADD_FAILURE() << "the board never comes to rest";
            break;
        }
        game->Step();
        quiet = game->IsFieldIdle() ? quiet + 1 : 0;
    }
    return *this;
}

std::vector<std::string> TestBoard::Chips() const {
    auto& field = game->level.field;
    std::vector<std::string> rows(std::size_t(field.SizeX()));
    field.ForEach([&](Point p, const Chip& c, const Cell&) { rows[std::size_t(p.x)] += ToLetter(c.Base()); });
    return rows;
}

int TestBoard::Count(char letter) const {
    int n = 0;
    for (auto& row : Chips())
        n += int(std::count(row.begin(), row.end(), letter));
    return n;
}

}
