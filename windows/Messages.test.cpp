#include "content/AssetBundleManager.h"
#include "windows/ContentLoadingWindow.h"
#include "windows/RewardWindow.h"
#include "windows/TestGeneralWindows.h"
#include "windows/WaitingWindow.h"

namespace Bramblewick {
namespace {

struct MessageWindows : GeneralWindows {
    Engine::Object owner;
    std::string calls;
    Callback<> Note(const char* what) {
        return {&owner, [this, what] { calls += what; }};
    }
};

struct SlowLoader : AssetBundles::AdditionalContentLoader {
    std::vector<std::function<void(bool)>> asked;
    void LoadAdditionalContent(int, std::function<void(bool)> onComplete) override {
        asked.push_back(std::move(onComplete));
    }
};

TEST_F(MessageWindows, ContentIsFetchedOnceAndAnAnswerAfterCancelIsIgnored) {
    SlowLoader loader;
    WindowOptions options{.Data = ContentLoadingWindow::Data{
                              .onSuccess = Note("success "), .onFailed = Note("failure "), .callback = &loader}};
    auto* window = Open<ContentLoadingWindow>("ContentLoadingWindow", options);
    ASSERT_TRUE(window);
    Tap(*window, "Panel/MainButton");
    Tap(*window, "Panel/MainButton");
    ASSERT_EQ(loader.asked.size(), 1u);
    loader.ProgressChanged(0.256f);
    EXPECT_EQ(Text(*window, "Panel/Bar/Label"), "25.6%");
    Tap(*window, "Panel/Close");
    game.Run(1);
    EXPECT_FALSE(ui->HasActiveDialogs());

    window = Open<ContentLoadingWindow>("ContentLoadingWindow", options);
    ASSERT_TRUE(window);
    EXPECT_EQ(Text(*window, "Panel/Bar/Label"), "0.0%");
    Tap(*window, "Panel/MainButton");
    ASSERT_EQ(loader.asked.size(), 2u);
    loader.asked[0](false);  // of the first opening
    EXPECT_EQ(calls, "");
    loader.asked[1](true);
    EXPECT_EQ(calls, "success ");
    game.Run(1);
    EXPECT_FALSE(ui->HasActiveDialogs());
}

TEST_F(MessageWindows, WaitingBeginsTheWorkAndEndsWithIt) {
    Callback<> done;
    WaitingWindow::Data work{&owner, [&](Callback<> end) {
                                 calls += "work ";
                                 done = end;
                             }};
    auto* window = Open<WaitingWindow>("WaitingWindow", {.Data = work, .OnCloseCallback = Note("closed ")}, 1);
    ASSERT_TRUE(window);
    EXPECT_EQ(calls, "work ");
    auto* words = window->object().FindChild("Panel/Words");
    EXPECT_FALSE(words->ActiveSelf());
    game.Run(3.5);
    EXPECT_TRUE(words->ActiveSelf());
    // The answer comes while another window covers this one, and a second time later.
    ui->ShowSystemWindow({.Data = {}}, TargetDialog::CURRENT);
    done();
    game.Run(1);
    EXPECT_EQ(calls, "work closed ");
    EXPECT_FALSE(ui->HasActiveDialogs());
    ASSERT_TRUE(Open<WaitingWindow>("WaitingWindow"));
    done();
    game.Run(1);
    EXPECT_TRUE(Window<WaitingWindow>()) << "it waits for somebody else";
}

TEST_F(MessageWindows, WaitingBeginsTheWorkAlsoUnderAnotherWindow) {
    auto* window = Open<WaitingWindow>("WaitingWindow",
        {.Data = WaitingWindow::Data{&owner,
             [&](Callback<> end) {
                 calls += "work ";
                 end();
             }}},
        0.05);
    ASSERT_TRUE(window);
    while (window->IsBusy())
        game.Run(0.01);
    ASSERT_EQ(calls, "");
    ui->ShowSystemWindow({.Data = {}}, TargetDialog::CURRENT);
    game.Run(1);
    EXPECT_EQ(calls, "work ");
}

TEST_F(MessageWindows, AGiftOpensOnceAndThenTheWindowCloses) {
    auto* window = Open<RewardWindow>("RewardWindow", {.Data = RewardWindow::Data{Note("open ")}});
    ASSERT_TRUE(window);
    Tap(*window, "Panel/MainButton");
    game.Run(0.5);
    window->Hide();  // another window comes over it, and goes
    window->Show();
    game.Run(1);
    EXPECT_EQ(calls, "");
    Tap(*window, "Panel/MainButton");
    game.Run(0.8);
    Tap(*window, "Panel/MainButton");
    EXPECT_EQ(calls, "");
    game.Run(0.7);
    EXPECT_EQ(calls, "open ");
    game.Run(1);
    EXPECT_FALSE(ui->HasActiveDialogs());
}

}
}
