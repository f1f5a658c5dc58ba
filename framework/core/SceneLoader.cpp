/*
 * Carries out one scene change at a time. LoadSceneAsync checks and records the request, then
 * starts the coroutine Load, which shows the screen, waits, saves, lets the scene in, waits for
 * its pictures if they are covered, and takes the screen away. The arrival itself comes back
 * through the core's onSceneLoaded to SceneHasLoaded. asyncOperation and loadingSceneName mark a
 * load as under way until Load clears them at its end.
 */
#include "framework/core/SceneLoader.h"
#include "engine/anim/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/console/Console.h"
#include "framework/core/Check.h"
#include "framework/core/Tools.h"

namespace Bramblewick::SceneLoading {

void SceneLoader::OnInjected() {
    core->onSceneLoaded.Add(this, [this] { SceneHasLoaded(); });
    core->onStop.Add(this, [this] {
        if (instance)
            instance->Destroy();  // a restart in the middle of a load
    });
    Console::Of(*this).Add(this, "LoadScene", "Changes to the scene of this name",
        [this](const std::string& name) { LoadSceneAsync(name); });
}

void SceneLoader::LoadSceneAsync(const std::string& name, OnLoadSceneDelegate onFinish) {
    // The checks come before the first write to a member, so a refused request leaves the load
    // under way as it was.
    Check::False(name.empty(), "Name of scene you want to load is null");
    Check::IsNull(asyncOperation, "Other scene is loading right now");
    Check::True(loadingSceneName.empty(), "Loading scene name is not null : {0} when you try to load new scene {1}",
        loadingSceneName, name);
    auto operation = world().scenes.LoadAsync(name);
    Check::NotNull(operation, "Scene {0} can not be loaded", name);
    // Holds the finished scene back until Load has saved and raised OnBeforeSceneLoaded.
    operation->allowActivation = false;
    asyncOperation = operation;
    previousSceneName = world().scenes.ActiveScene();
    loadingSceneName = name;
    core->StartRoutine(Load(std::move(onFinish)));
}

void SceneLoader::LoadScene(const std::string& name, OnLoadSceneDelegate onNextSceneLoaded) {
    LoadSceneAsync(name);
    // Stored after the call, since that throws for a refused load and must not replace the
    // callback of a running one.
    onNextSceneLoadedCallback = std::move(onNextSceneLoaded);
}

void SceneLoader::Play(const char* clipKey) const {
    if (sounds)
        sounds->PlaySceneSound(clipKey);
}

void SceneLoader::ShowScreen() {
    auto& scenes = world().scenes;
    auto* screen = scenes.FindTemplate("SceneLoaderPortrait");
    if (!screen)
        return;  // the change goes on without it
    instance = scenes.Instantiate(*screen);
    instance->dontDestroyOnLoad = true;
    // Without a SagaInfo on offer the pictures aren't hidden.
    if (auto* picture = instance->GetComponentInChildren<LoadingPicture>())
        picture->ShowPicture(Tools::IsMatchScene(loadingSceneName), saga && saga->ProceedLevel() == 1);
}

// What a subscriber or a neighbour throws is logged and keeps nobody from the next scene.
Routine SceneLoader::Load(OnLoadSceneDelegate onFinish) {
    auto name = loadingSceneName;
    auto operation = asyncOperation;
    Raise(world(), "OnSceneLoadStarted", OnSceneLoadStarted, name);
    Guard(world(), "loading screen", [this] { ShowScreen(); });
    Guard(world(), "loading_start", [this] { Play("loading_start"); });
    // Real time, as a paused level has a time scale of 0.
    co_await RealSeconds{MINIMAL_LOADING_DURATION};

    Guard(world(), "save before scene", [this] {
        if (saves)
            saves->SaveBeforeScene();
    });
    while (operation->progress < 0.9f)
        co_await NextFrame{};
    Raise(world(), "OnBeforeSceneLoaded", OnBeforeSceneLoaded, name);
    auto* assets = world().FindService<Assets>();
    auto covering = assets && assets->decodeWhenFound && instance ? assets->Cover() : nullptr;
    // Set before activation, so that the new scene's objects can already hand in their arrivals
    // through WaitFor.
    cover = covering;
    operation->allowActivation = true;
    while (!operation->Done())
        co_await NextFrame{};
    if (covering)
        co_await WaitUntilSettled();
    // Drops this hold on the cover, which IsCovering watches by a weak pointer.
    covering = nullptr;

    if (instance)
        Guard(world(), "loading screen", [this] {
            if (auto* picture = instance->GetComponentInChildren<LoadingPicture>())
                picture->HidePicture();
            if (auto* animator = instance->GetComponentInChildren<Animator>())
                animator->SetBool("SceneLoaded", true);
        });
    Guard(world(), "loading_finish", [this] { Play("loading_finish"); });
    co_await RealSeconds{MINIMAL_LOADING_DURATION};

    // The load still counts as under way here: a LoadSceneAsync from onFinish or from the event's
    // subscribers throws, and the exception is logged.
    Guard(world(), "onFinish", [&] { onFinish(name); });
    Raise(world(), "OnSceneAnimationFinished", OnSceneAnimationFinished, name);
    if (instance)
        instance->Destroy();
    instance = nullptr;
    asyncOperation = nullptr;
    loadingSceneName.clear();
    core->StartRoutine(CleanUp());
}

// Behind the screen, which goes on moving, while the scene stands still: nothing of its arrival is missed. A picture
// that takes longer is waited for when the screen goes.
Routine SceneLoader::WaitUntilSettled() {
    struct Standstill {  // also ends with a restart in the middle
        Scheduler& scheduler;
        explicit Standstill(Scheduler& s) : scheduler(s) { scheduler.SetTimeScale(0); }
        // Back to 1, whatever the scale was before; SceneHasLoaded sets the same.
        ~Standstill() { scheduler.SetTimeScale(1); }
    } standstill(world().scheduler);

    constexpr double patience = 5;
    // Counted in real time, since the standstill stops the scaled one: begun at 12, it gives up at
    // 17.
    const double end = world().scheduler.RealNow() + patience;
    co_await NextFrame{};  // now all has started that shows something at once
    do {
        co_await EndOfFrame{};
        std::erase_if(arrivals, [](auto& arrival) { return arrival->Done(); });
    } while ((!arrivals.empty() || world().FindService<Assets>()->LeftOut()) && world().scheduler.RealNow() < end);
}

Routine SceneLoader::CleanUp() {
    co_await RealSeconds{0.1f};
    if (auto* assets = world().FindService<Assets>())
        assets->ReleaseUnused();
}

void SceneLoader::SceneHasLoaded() {
    world().scheduler.SetTimeScale(1);     // a paused level may have been left
    auto once = OnNextSceneLoaded.Take();  // who subscribes from now on waits for the next
    auto name = world().scenes.ActiveScene();
    Raise(world(), "OnSceneLoaded", OnSceneLoaded, name);
    Raise(world(), "OnNextSceneLoaded", once, name);
    // Emptied before the call, so that it runs for this scene alone and may be set anew from
    // within.
    auto callback = std::exchange(onNextSceneLoadedCallback, {});
    Guard(world(), "onNextSceneLoaded", [&] { callback(name); });
}

}
