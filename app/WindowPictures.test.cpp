#include "economy/SagaModificator.h"
#include "match3/flow/TestRoad.h"
#include "match3/mechanics/Match3Loader.h"
#include "ui/DynamicAssetLoader.h"
#include "ui/PicturesAhead.h"
#include "ui/WindowLoader.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

// What a window makes only as it shows isn't in its template: PicturesOfContent has to name it. Otherwise the game
// stands still while such a picture is read.
TEST(Windows, KnowAheadWhichPicturesTheyShow) {
    TestRoad road;
    road.Get<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(30);
    road.Home();
    auto& loader = road.Get<IAssetLoader>();
    auto& always = road.world.scenes.FindComponent<PicturesAhead>()->atlases["Farm"];
    for (auto& id : loader.AssetIds()) {
        auto* unopened = road.world.scenes.Instantiate(*loader.GetAsset(id));
        auto known = PicturesBelow(*unopened);
        unopened->Destroy();
        known.insert(always.begin(), always.end());

        WindowLoader::Show(road.world, id);
        road.Pass(1);
        std::vector<std::string> late;
        for (auto& root : road.world.scenes.Roots())
            for (auto* window : root->GetComponentsInChildren<WindowBehaviour>())
                if (window->IsActive()) {
                    std::ranges::set_difference(PicturesBelow(window->object()), known, std::back_inserter(late));
                    window->Cancel();
                }
        EXPECT_THAT(late, testing::IsEmpty()) << id;
        road.Until("the window's end", [&] { return !road.Get<UiManager>().HasActiveDialogs(); });
    }
}

}
}
