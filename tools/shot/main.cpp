// Pictures of a level being played: see the help below.
#include "engine/base/Files.h"
#include "engine/console/Console.h"
#include "match3/view/TestMatch.h"
#include <cstdio>
#include <cstring>
#include <sstream>

using namespace Bramblewick::Match3;
using View::TestMatch;

static const char* help = R"(tools/matchshot OUT.png [option...]: plays a level unseen and writes what it looked like.
  --level N          a level of the game (1)
  --file LEVEL.json  a level file instead
  --chips ROWS       places chips before the first move: rows apart by /, words as in a level's chips, "=" leaves one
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

static BoosterType ToBooster(const std::string& name) {
    return BoosterType(Engine::TypeOf<BoosterType>().ValueOfName(name).value());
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
            chip.type = ChipType(Engine::TypeOf<ChipType>().ValueOfName(word.substr(0, bar)).value());
            if (bar != std::string::npos)
                chip.bonusType =
                    ChipBonusType(Engine::TypeOf<ChipBonusType>().ValueOfName(word.substr(bar + 1)).value());
            game.level.field.SetChip(at, chip);
            if (match.View().ChipAt(at))
                game.level.view.DismissChipSilently(at, {});
            game.level.view.CreateChip(at, chip);
        }
        ++x;
    }
}

int main(int count, char** arguments) try {
    std::string out;
    View::LevelStart choice;
    choice.seed = 1;
    int width = 540, height = 960, frames = 1, every = 4, best = 0, columns = 6;
    double wait = 0;
    std::vector<std::string> moves;
    std::string chips, command;
    std::vector<Engine::Vec2> taps;
    float crop[4] = {0, 0, 1, 1};
    for (int i = 1; i < count; ++i) {
        std::string option = arguments[i];
        if (option.rfind("--", 0) != 0) {
            out = option;
            continue;
        }
        if (i + 1 >= count)
            throw std::runtime_error(option + " needs a value");
        std::string value = arguments[++i];
        if (option == "--level")
            choice.level = std::stoi(value);
        else if (option == "--file")
            choice.settings = LevelSettings::Read(Engine::ReadFile(value).value(), value);
        else if (option == "--chips")
            chips = value;
        else if (option == "--seed")
            choice.seed = std::stoull(value);
        else if (option == "--boosters")
            for (auto& name : Split(value, ','))
                choice.boosters.push_back(ToBooster(name));
        else if (option == "--animal")
            choice.animal = ToBooster(value);
        else if (option == "--command")
            command = value;
        else if (option == "--tap")
            std::sscanf(value.c_str(), "%f,%f", &taps.emplace_back().x, &taps.back().y);
        else if (option == "--size")
            std::sscanf(value.c_str(), "%dx%d", &width, &height);
        else if (option == "--move")
            moves.push_back(value);
        else if (option == "--wait")
            wait = std::stod(value);
        else if (option == "--frames")
            frames = std::stoi(value);
        else if (option == "--columns")
            columns = std::stoi(value);
        else if (option == "--every")
            every = std::stoi(value);
        else if (option == "--best")
            best = std::stoi(value);
        else if (option == "--crop")
            std::sscanf(value.c_str(), "%f,%f,%f,%f", &crop[0], &crop[1], &crop[2], &crop[3]);
        else
            throw std::runtime_error("unknown option " + option);
    }
    if (out.empty()) {
        std::fputs(help, stdout);
        return 2;
    }

    TestMatch match(choice, width, height);
    if (choice.boosters.empty() && choice.animal == BoosterType::None)
        match.RunUntilIdle();
    if (!chips.empty()) {
        PlaceChips(match, chips);
        match.Frame(2);
    }
    auto play = [&](Point from, Point to) {
        if (from == to)
            match.Game().DoubleTapActivateBonus(to);
        else
            match.Game().TrySwap(from, to);
    };
    for (int i = 0; i < best && match.Game().CanMove(); ++i) {
        auto move = match.Game().field.possibleMoves.FindBestSwap(match.Game().level.field).move;
        play(move.SwapFromPosition(), move.SwapToPosition);
        if (i + 1 < best || !moves.empty()) {
            match.Frame();
            match.RunUntilIdle();
        }
    }
    for (std::size_t i = 0; i < moves.size(); ++i) {
        auto ends = Split(moves[i], '>');
        play(ToPoint(ends.front()), ToPoint(ends.back()));
        if (i + 1 < moves.size()) {
            match.Frame();
            match.RunUntilIdle();
        }
    }
    if (!command.empty() && !Engine::Console::Of(match.Level()).Run(command))
        throw std::runtime_error("the console doesn't take " + command);
    for (auto tap : taps) {
        for (auto phase : {Engine::PointerPhase::Down, Engine::PointerPhase::Up}) {
            match.Finger(phase, tap * Engine::Vec2(float(width), float(height)));
            match.Frame();
        }
        match.Run(0.2);
    }
    match.Run(wait);

    int x = int(crop[0] * float(width)), y = int(crop[1] * float(height)), w = int(crop[2] * float(width)),
        h = int(crop[3] * float(height));
    Engine::Picture strip;
    columns = std::min(columns, frames);
    strip.width = w * columns;
    strip.height = h * ((frames + columns - 1) / columns);
    strip.pixels.resize(std::size_t(strip.width) * std::size_t(strip.height) * 4);
    for (int f = 0; f < frames; ++f) {
        if (f)
            match.Frame(every);
        auto shot = match.graphics->Screenshot();
        for (int row = 0; row < h; ++row)
            std::memcpy(strip.At(f % columns * w, f / columns * h + row), shot.At(x, row + y), std::size_t(w) * 4);
    }
    strip.Save(out);
    std::printf("%s\n%s\n", out.c_str(), match.graphics->Describe().c_str());
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "matchshot: %s\n", error.what());
    return 1;
}
