#pragma once
#include "engine/scene/SceneManager.h"
#include "framework/core/Callback.h"
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick::SceneLoading {

using OnLoadSceneDelegate = Callback<const std::string&>;  // with the scene's name

// What a scene change asks of other rooms. The singleton that can do it offers itself under this type as well:
//     module.Singleton<AudioManagerImplementation, AudioManager, SceneLoading::Sounds>();
// Until somebody does, that step is left out.
struct Sounds {
    virtual void PlaySceneSound(const std::string& clipKey) = 0;
};
struct Saves {  // at once
    virtual void SaveBeforeScene() = 0;
};
struct Triggers {  // the parameter "player_location"
    virtual void SetPlayerLocation(const std::string& location) = 0;
};
// On a component of the template "SceneLoaderPortrait".
struct LoadingPicture {
    virtual void ShowPicture(bool matchHint, bool hidden) = 0;
    virtual void HidePicture() = 0;
};

// Every change of scene during the game: one at a time, behind a loading screen that stands for a second on each side.
class SceneLoader : public Object {
public:
    static constexpr float MINIMAL_LOADING_DURATION = 1;

    // Throws CheckingException when another load is under way or there is no such scene. onFinish: a second after the
    // new scene is seen.
    void LoadSceneAsync(const std::string& name, OnLoadSceneDelegate onFinish = {});
    void LoadStart(OnLoadSceneDelegate onFinish = {}) { LoadSceneAsync("StartScene", std::move(onFinish)); }
    void LoadMatch(OnLoadSceneDelegate onFinish = {}) { LoadSceneAsync("Match", std::move(onFinish)); }
    void LoadScene(const std::string& name, OnLoadSceneDelegate onNextSceneLoaded);  // as soon as the scene has come

    bool IsAnySceneLoadingRightNow() const { return !loadingSceneName.empty(); }
    // A scene that has come, and still stands behind the loading screen: what it has to do may be spread over frames,
    // and the screen waits for it.
    bool IsCovering() const { return !cover.expired(); }
    void WaitFor(Engine::RoutineHandle arrival) {
        if (IsCovering())
            arrivals.push_back(std::move(arrival));
    }
    const std::string& PreviousSceneName() const { return previousSceneName; }  // active when the last load began

    // With the scene's name, in this order:
    Event<const std::string&> OnSceneLoadStarted;
    Event<const std::string&> OnBeforeSceneLoaded;       // about to come, all is saved
    Event<const std::string&> OnSceneLoaded;             // also after loads that the engine was asked for directly
    Event<const std::string&> OnNextSceneLoaded;         // once: emptied before it is raised
    Event<const std::string&> OnSceneAnimationFinished;  // the loading screen goes

    void OnInjected() override;

private:
    void Play(const char* clipKey) const;
    void ShowScreen();
    Routine Load(OnLoadSceneDelegate onFinish);
    Routine WaitUntilSettled();
    Routine CleanUp();
    void SceneHasLoaded();

    Dependency<Core> core{this};
    Offered<Sounds> sounds{this};
    Offered<SagaInfo> saga{this};  // the loading screen hides its pictures before the first level
    Offered<Saves> saves{this};
    std::shared_ptr<SceneLoad> asyncOperation;
    Ptr<SceneObject> instance;  // the loading screen
    std::weak_ptr<const int> cover;
    std::vector<Engine::RoutineHandle> arrivals;
    std::string previousSceneName, loadingSceneName;
    OnLoadSceneDelegate onNextSceneLoadedCallback;
};

}
namespace Bramblewick {
using SceneLoading::SceneLoader;
}
