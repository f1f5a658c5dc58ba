#include "match3/mechanics/Module.h"
#include "content/AssetLookup.h"
#include "engine/console/Console.h"
#include "framework/core/Check.h"
#include "framework/core/Core.h"
#include "match3/mechanics/AnimalAbilities.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

void Match3GameDesign::OnInjected() {
    constexpr auto path = "View/AnimationDurationSettings";
    if (auto text = world().FindService<Core>()->ReadSettings(path))
        Engine::ReadJson(Engine::TypeOf<AnimationDurationSettings>(), &durations, *text, {.source = path});
    durations.Check();
}

class Match3LoaderImplementation : public Engine::Object, public Match3Loader {
public:
    StageHolder LoadLevelAsset(int orderNumber, std::string_view bundleKey) override {
        std::string bundle;
        auto file = settings->GetLevelName(orderNumber, bundleKey, bundle) + ".json";
        bool fromBundle = false;
        auto text = AssetLookup::Of(world()).ResourceText(file, bundle, &fromBundle);
        if (!text)
            throw Lodestar::InvalidOperationException("Level #" + std::to_string(orderNumber) + " was not found in " +
                (bundle.empty() ? "Resources folder" : "asset bundle " + bundle));
        return LevelSettings::Read(*text, file);
    }
    void LoadLevel(const Match3LevelParameters& p) override {
        auto level = std::make_shared<Match3Level>();
        level->levelIndex = p.level;
        level->settings = p.levelAsset ? p.levelAsset : LoadLevelAsset(p.level, p.bundleKey);
        onStartLevel(level, p.isShowDialog, p.onVictory);
    }
    void OnInjected() override {
        Engine::Console::Of(*this).Add(this, "QAStartLevel", "Plays a level; a win pays nothing", [this](int number) {
            auto level = std::make_shared<Match3Level>();
            level->levelIndex = number;
            level->settings = LoadLevelAsset(number, {});
            level->IsDebug = true;
            onStartLevel(level, false, {});
        });
    }

private:
    Dependency<Match3LoaderSettings> settings{this};
};

void AddLevelCommands(Engine::Console& console, Match3GameController& game) {
    auto* g = &game;
    console.Add(g, "Match3Win", "Fills all goals", [g] { g->DebugWin(); });
    console.Add(g, "Match3Lose", "Takes all moves", [g] { g->DebugLose(); });
    console.Add(g, "Match3AddMoves", "Gives five moves", [g] { g->DebugAddMoves(); });
    console.Add(g, "Shuffle", "Shuffles the board", [g] { g->Shuffle(); });
    console.Add(g, "RegenerateHint", "Looks for the best move again", [g] { g->RegenerateHint(); });
    console.Add(g, "TrySwap", "Swaps: x1,y1,x2,y2 and so on", [g](const std::vector<int>& n) {
        for (std::size_t i = 0; i + 3 < n.size(); i += 4)
            g->TrySwap({n[i], n[i + 1]}, {n[i + 2], n[i + 3]});
    });
}

}

namespace Bramblewick {

void Match3Module(Injectables& module) {
    module.SingletonAsset<Match3::Match3GameDesign>("GameDesign/Match3Settings", "match3/base");
    module.SingletonAsset<Match3::Match3LoaderSettings>("GameDesign/Match3LoaderSettings", "match3/base");
    module.SingletonAsset<Match3::AnimalAbilitySettings>("GameDesign/AnimalAbilitySettings", "match3/base");
    module.Singleton<Match3::Match3LoaderImplementation, Match3::Match3Loader>();
}

}
