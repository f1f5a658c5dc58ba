// Pictures of a level being played: see the help below.
#include "engine/base/Files.h"
#include "engine/console/Console.h"
#include "match3/view/TestMatch.h"
#include "tools/shot/Options.h"
#include "tools/shot/Sheet.h"
#include <cstdio>
#include <sstream>

using namespace Bramblewick::Match3;
using View::TestMatch;

static const char* help = R"(tools/matchshot OUT.png [option...]: plays a level unseen and writes what it looked like.
  --level N          a level of the game (1)
  --file LEVEL.json  a level file instead, in the surroundings of --level
  --chips ROWS       places chips before the first move: rows apart by /, "=" leaves one;
                     words as in a level's chips, with ":" for their "/": "= Colorless:Seeker ColorBomb"
  --seed N           of the level (1)
  --size WxH         of a picture (540x960)
  --move A>B         swaps two cells, "4,3>4,4"; "4,3" taps one twice. May stand several times.
  --boosters TYPES   takes some along, and begins with the level's start: PassiveLineBombs,PassiveAOEBombs
  --animal TYPE      one helps, from the level's start on: AnimalPig
  --command TEXT     for the game's console, just before the first picture: "AnimalAbility AnimalPig"
  --tap X,Y          then touches the screen there, in shares of its size from the bottom left. May stand several times.
  --wait SECONDS     before the first picture, from the move on (0)
  --frames N         how many pictures (1)
  --columns N        of them in a row (6)
  --every N          frames between two of them (4)
  --crop X,Y,W,H     a part of each, in shares of its size: 0,0.2,1,0.6
  --best N           plays so many best moves first
)";

static std::vector<std::string> Split(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, at);)
        if (!part.empty())
            parts.push_back(part);
    return parts;
}
static Point ToPoint(const std::string& text) {
    auto n = Split(text, ',');
    return n.size() == 2 ? Point{std::stoi(n[0]), std::stoi(n[1])} : throw std::runtime_error("not a cell: " + text);
}

template <class E> static E Named(const std::string& name) {
    auto value = Engine::TypeOf<E>().ValueOfName(name);
    return value ? E(*value) : throw std::runtime_error("there is no \"" + name + "\"");
}

static void PlaceChips(TestMatch& match, const std::string& rows) {
    auto& game = match.Game();
    int x = 0;
    for (auto& row : Split(rows, '/')) {
        int y = 0;
        for (auto& word : Split(row, ' ')) {
            Point at{x, y++};
            if (word == "=" || !game.level.field.HasCell(at))
                continue;
            auto bar = word.find(':');
            BaseChip chip;
            chip.type = Named<ChipType>(word.substr(0, bar));
            if (bar != std::string::npos)
                chip.bonusType = Named<ChipBonusType>(word.substr(bar + 1));
            else if (chip.type == ChipType::ColorBomb)
                chip.bonusType = ChipBonusType::ColorBomb;
            game.level.field.SetChip(at, chip);
            if (match.View().ChipAt(at))
                game.level.view.DismissChipSilently(at, {});
            game.level.view.CreateChip(at, chip);
        }
        ++x;
    }
}

struct Order {
    std::string out, chips, command;
    View::LevelStart start{.seed = 1};
    int width = 540, height = 960, frames = 1, every = 4, best = 0, columns = 6;
    double wait = 0;
    std::vector<std::string> moves;
    std::vector<Engine::Vec2> taps;
    float crop[4] = {0, 0, 1, 1};
};

static Order Read(int count, char** arguments) {
    Order order;
    auto file = [&](const std::string& value) {
        auto text = Engine::ReadFile(value);
        if (text)
            order.start.settings = LevelSettings::Read(*text, value);
        return bool(text);
    };
    auto boosters = [&](const std::string& value) {
        for (auto& name : Split(value, ','))
            order.start.boosters.push_back(Named<BoosterType>(name));
        return true;
    };
    auto animal = [&](const std::string& value) {
        order.start.animal = Named<BoosterType>(value);
        return true;
    };
    auto move = [&](const std::string& value) {
        order.moves.push_back(value);
        return true;
    };
    auto tap = [&](const std::string& value) {
        auto& at = order.taps.emplace_back();
        return std::sscanf(value.c_str(), "%f,%f", &at.x, &at.y) == 2;
    };
    auto crop = [&](const std::string& value) {
        auto& part = order.crop;
        return std::sscanf(value.c_str(), "%f,%f,%f,%f", &part[0], &part[1], &part[2], &part[3]) == 4;
    };
    order.out = ReadOptions(count, arguments, help, 1,
        {{"--level", order.start.level}, {"--file", file}, {"--chips", order.chips}, {"--seed", order.start.seed},
            SizeOption(order.width, order.height), {"--move", move}, {"--boosters", boosters}, {"--animal", animal},
            {"--command", order.command}, {"--tap", tap}, {"--wait", order.wait}, {"--frames", order.frames},
            {"--columns", order.columns}, {"--every", order.every}, {"--crop", crop}, {"--best", order.best}})
                    .back();
    return order;
}

// Up to the moment of the first picture.
static void Play(TestMatch& match, const Order& order) {
    if (order.start.boosters.empty() && order.start.animal == BoosterType::None)
        match.RunUntilIdle();
    if (!order.chips.empty()) {
        PlaceChips(match, order.chips);
        match.Frame(2);
    }
    auto move = [&](Point from, Point to, bool isLast) {
        if (from == to)
            match.Game().DoubleTapActivateBonus(to);
        else
            match.Game().TrySwap(from, to);
        if (isLast)
            return;
        match.Frame();
        match.RunUntilIdle();
    };
    for (int i = 0; i < order.best && match.Game().CanMove(); ++i) {
        auto best = match.Game().field.possibleMoves.FindBestSwap(match.Game().level.field).move;
        move(best.SwapFromPosition(), best.SwapToPosition, i + 1 == order.best && order.moves.empty());
    }
    for (auto& text : order.moves) {
        auto ends = Split(text, '>');
        move(ToPoint(ends.front()), ToPoint(ends.back()), &text == &order.moves.back());
    }
    if (!order.command.empty() && !Engine::Console::Of(match.Level()).Run(order.command))
        throw std::runtime_error("the console doesn't take " + order.command);
    for (auto tap : order.taps) {
        for (auto phase : {Engine::PointerPhase::Down, Engine::PointerPhase::Up}) {
            match.Finger(phase, tap * Engine::Vec2(float(order.width), float(order.height)));
            match.Frame();
        }
        match.Run(0.2);
    }
    match.Run(order.wait);
}

static Engine::Picture Cropped(const Engine::Picture& whole, const float (&share)[4]) {
    int x = int(share[0] * float(whole.width)), y = int(share[1] * float(whole.height));
    Engine::Picture part;
    part.width = int(share[2] * float(whole.width));
    part.height = int(share[3] * float(whole.height));
    for (int row = 0; row < part.height; ++row)
        part.pixels.insert(part.pixels.end(), whole.At(x, y + row), whole.At(x, y + row) + part.width * 4);
    return part;
}

int main(int count, char** arguments) try {
    auto order = Read(count, arguments);
    TestMatch match(order.start, order.width, order.height);
    Play(match, order);
    std::vector<Engine::Picture> shots;
    for (int i = 0; i < order.frames; ++i) {
        if (i)
            match.Frame(order.every);
        shots.push_back(Cropped(match.graphics->Screenshot(), order.crop));
    }
    Sheet(shots, order.columns).Save(order.out);
    std::printf("%s\n%s\n", order.out.c_str(), match.graphics->Describe().c_str());
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "matchshot: %s\n", error.what());
    return 1;
}
