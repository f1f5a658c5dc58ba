#include "triggers/TestTriggers.h"
#include <benchmark/benchmark.h>

namespace Bramblewick::Triggers {
namespace {

// A game with more lessons than it will ever have, none of them finished: 100 blocks of 5 triggers.
struct ManyLessons {
    Lodestar::TestFolder folder;
    std::unique_ptr<TestTriggers> game;
    ManyLessons() {
        std::map<std::string, std::string> blocks;
        std::string names;
        for (int i = 0; i < 100; ++i) {
            auto key = "lesson" + std::to_string(i);
            names += (i ? ", \"" : "\"") + key + '"';
            auto& text = blocks[key] = R"({"isActive": true, "triggers": [)";
            for (int t = 0; t < 5; ++t)
                text += std::string(t ? "," : "") + R"({"key": ")" + key + "_" + std::to_string(t) +
                    R"(", "conditionsSequence": [
                    {"type": "IntValue", "valueKey": "saga_level", "comparisonType": "MoreOrEqual", "intValue": 1},
                    {"type": "Event", "valueKey": "animal_bought"}]})";
            text += "]}";
        }
        WriteDatabase(folder,
            R"({"isActive": true, "boolValues": [{"key": "is_modal_dialog_opened"}],
            "intValues": [{"key": "saga_level", "value": 1}], "blocks": [)" +
                names + "]}",
            blocks);
        game = std::make_unique<TestTriggers>(folder);
        game->Start();
    }
};

// 10,000 a second are 1% of the time when one takes 1 µs.
void Notify(benchmark::State& state) {
    ManyLessons lessons;
    for (auto _ : state)
        lessons.game->triggers->NotifyEventHappened(TriggerEvents::cascade_finished);
}
BENCHMARK(Notify)->Name("Triggers/an event that nobody waits for");

void SetUnchanged(benchmark::State& state) {
    ManyLessons lessons;
    for (auto _ : state)
        lessons.game->triggers->SetBoolParameter(TriggerBoolParameters::is_modal_dialog_opened, false);
}
BENCHMARK(SetUnchanged)->Name("Triggers/a parameter that stays the same");

}
}
