#include "match3/view/MatchLevel.h"
#include "engine/assets/Assets.h"
#include "content/AudioManager.h"
#include "framework/core/Check.h"
#include "framework/core/Core.h"
#include "match3/view/FieldView.h"
#include "match3/view/Match3Dogs.h"
#include "match3/view/Match3Input.h"

namespace Bramblewick::Match3::View {

// The rules' sounds, by the game's audio. A test has none.
class LevelAudio : public LevelSounds {
public:
    explicit LevelAudio(AudioManager& a) : audio(a) {}
    void PlaySound(const char* key, bool single) override { audio.PlaySound(key, single); }
    void PlayRandomSound(const char* prefix) override { audio.PlayRandomSound(prefix); }
    void PlayPrefixSoundClampedBy(const char* prefix, int index) override { audio.PlayPrefixSoundClampedBy(prefix, index); }
    void PlayMusic(const char* key) override { audio.PlayMusic(key); }
private:
    AudioManager& audio;
};

MatchLevel::MatchLevel() = default;
MatchLevel::~MatchLevel() = default;

void MatchLevel::OnStart() {
    auto& container = world().FindService<Core>()->DiContainer();
    if (container.Has(&typeId<AudioManager>)) audio = std::make_unique<LevelAudio>(container.Resolve<AudioManager>());
    if (auto text = world().FindService<Core>()->ReadSettings("View/AnimationDurationSettings")) {
        assets.durations = Json::Parse(*text, "View/AnimationDurationSettings").As<AnimationDurationSettings>();
        assets.durations.Check();
    }
    if (auto* dogs = GetComponentInChildren<Match3DogsBehaviour>())
        if (auto* handler = GetComponentInChildren<Match3InputHandler>()) handler->OnScreenClicked.Add(dogs, [dogs](Point cell) { dogs->OnScreenClicked(cell); });
    Play(choice->next);
}

void MatchLevel::Play(const LevelStart& what) {
    End();
    auto settings = what.settings;
    if (!settings) {
        auto path = "levels/level" + std::to_string(what.level) + ".json";
        auto* files = world().FindService<Engine::Assets>();
        auto text = files ? files->ReadText(path) : std::nullopt;
        Check::True(text.has_value(), "There is no level {0}", what.level);
        settings = LevelSettings::Read(*text, path);
    }
    number = what.level;
    skin = what.skin;
    random.Seed(what.seed ? what.seed : (std::uint64_t(world().random.Next()) << 32 | world().random.Next()));
    auto* dogs = GetComponentInChildren<Match3DogsBehaviour>();
    view->goals = settings->mainStage.conditions.levelGoals;

    Match3GameController::Options options;
    options.levelIndex = number;
    options.services = {.ui = static_cast<Match3UIController*>(world().scenes.FindComponent(&typeId<Match3UIController>)),
                        .input = input.get(), .sounds = audio.get(), .dogs = dogs, .pictures = view.get()};
    game = std::make_unique<Match3GameController>(std::move(settings), assets, random, options);
    game->SetWorld(world());
    view->Follow(game.get());
    input->Play(game.get());
    if (dogs) dogs->Begin(game->level.field, game->level.state, view->Grid(), number, assets.settings.dangerMovesThreshold);
    game->OnLevelEnd.Add(this, [this](Match3GameController::Outcome how) { onLevelEnd(how); });
    onLevelStarted();
}

void MatchLevel::End() {
    if (!game) return;
    input->Play(nullptr);
    if (auto* dogs = GetComponentInChildren<Match3DogsBehaviour>()) dogs->Finish();
    static_cast<Engine::Object&>(*game).End();
    view->End();
    game.reset();
}

void MatchLevel::OnDestroy() {                  // the scene goes, and the pool with it
    input->Play(nullptr);
    view->Follow(nullptr);
    if (game) static_cast<Engine::Object&>(*game).End();
    game.reset();
}

void MatchLevel::OnUpdate() { if (game) game->Advance(world().scheduler.DeltaTime()); }

}
