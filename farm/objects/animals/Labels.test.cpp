#include "app/TestGame.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "farm/objects/animals/AddLabel.h"
#include "farm/objects/animals/AnimalDialog.h"
#include "farm/objects/animals/AnimalIndicator.h"
#include "farm/objects/animals/AnimalNameBanner.h"
#include "farm/objects/animals/AnimalPhrases.h"
#include "farm/objects/animals/DogDialogs.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm {
namespace {

using testing::ElementsAre;

// What floats over an animal that stands in an empty world.
struct Labels : testing::Test, TestGame {
    using TestGame::Run;
    SceneObject *animal = nullptr, *camera = nullptr;
    std::vector<std::string> story;

    void SetUp() override {
        core.Init();
        camera = world.scenes.Create("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Engine::Camera>()->orthographic = false;
        camera->SetLocalPosition({0, 0, -40});
        animal = world.scenes.Create("Animal");
    }
    template <class T> T& Make(const char* source) {
        return *AddLabel(*world.scenes.FindTemplate(source), *animal)->GetComponent<T>();
    }
    Callback<> Note(std::string what) {
        return {animal, [this, what] { story.push_back(what); }};
    }
};

TEST_F(Labels, FollowTheirAnimalAndGoWithIt) {
    auto& banner = Make<MapObjects::Animals::AnimalNameBanner>("farm/AnimalNameBanner").object();
    Run(0.1);
    const Vec2 before = banner.rect()->anchoredPosition;
    animal->SetLocalPosition({4, 0, 0});
    Run(0.1);
    EXPECT_GT(banner.rect()->anchoredPosition.x, before.x + 100);
    Ptr<SceneObject> label = &banner;
    animal->Destroy();
    Run(0.1);
    EXPECT_FALSE(label);
}

TEST_F(Labels, ANameIsHeldForPhotographs) {
    auto& banner = Make<MapObjects::Animals::AnimalNameBanner>("farm/AnimalNameBanner");
    auto alpha = [&] {
        Run(1);
        return banner.GetComponent<CanvasGroup>()->alpha;
    };
    Info::AnimalInfo info;
    info.Name = "Big Ben";
    banner.Activate(info);
    EXPECT_EQ(alpha(), 0);
    banner.Show();
    EXPECT_EQ(alpha(), 1);
    EXPECT_EQ(banner.GetComponentInChildren<Text>()->text, "Big Ben");
    banner.SetVisibleForPhoto(true);
    banner.OnAnimalFadingOut(false);
    EXPECT_EQ(alpha(), 1);
    banner.SetVisibleForPhoto(false);
    EXPECT_EQ(alpha(), 0);
    banner.Show();
    EXPECT_EQ(alpha(), 0) << "its animal can't be seen";
}

TEST_F(Labels, WhatIsSaidLastStaysItsWholeTime) {
    auto& bubble = Make<UI::AnimalDialog>("farm/AnimalDialog");
    bubble.Activate(2);
    EXPECT_FALSE(bubble.object().ActiveSelf());
    bubble.Show("Hello", 2);
    Run(1.5);
    bubble.Show("Again", 2);
    Run(2);
    EXPECT_TRUE(bubble.object().ActiveSelf());
    EXPECT_EQ(bubble.GetComponentInChildren<Text>()->text, "Again");
    Run(1);
    EXPECT_FALSE(bubble.object().ActiveSelf());
}

TEST_F(Labels, AWishIsShownLargeAndThenSmall) {
    auto& wish = Make<UI::AnimalIndicator>("farm/AnimalIndicator");
    auto state = [&] { return wish.GetComponent<Animator>()->CurrentState(); };
    auto size = [&] { return wish.object().localScale().x; };
    Run(0.1);
    wish.ShowIconWithText("ui/resource_apple", "", true, Note("shown"));
    EXPECT_THAT(story, ElementsAre("shown")) << "at once";
    Run(0.2);
    EXPECT_EQ(state(), NameHash("AnimalIndicatorStart"));
    const float large = size();
    Run(3.5);
    EXPECT_LT(size(), large);
    EXPECT_EQ(state(), NameHash("AnimalIndicatorStatic"));
    wish.ShowIconWithText("ui/resource_apple", "", true, {});
    Run(0.5);
    wish.Hide();
    Run(4);
    EXPECT_EQ(wish.GetComponent<CanvasGroup>()->alpha, 0) << "it doesn't come back small";
    EXPECT_EQ(state(), NameHash("BlendState"));
}

TEST_F(Labels, TheDogsIconComesBackAfterItsWords) {
    using namespace UI::Dog;
    auto& dog = Make<DogDialogController>("farm/DogDialogs");
    auto seen = [&] {
        Run(0.7);
        for (auto& child : dog.object().children())
            if (child->ActiveSelf() && dog.GetComponent<CanvasGroup>()->alpha == 1)
                return child->name;
        return std::string("nothing");
    };
    auto icon = [&](Priority priority, std::string name) {
        dog.ShowDialog(Type::IconBubble, std::make_shared<IconBubbleDialog>(Icon::Reward, priority, Note(name)));
    };
    icon(Priority::Middle, "middle");
    EXPECT_EQ(seen(), "Icon");
    icon(Priority::Low, "low");
    icon(Priority::High, "high");
    EXPECT_EQ(seen(), "Icon");
    EXPECT_THAT(story, ElementsAre("middle", "high"));
    dog.ShowDialog(Type::Simple, std::make_shared<SimpleDialog>("Woof!", 1, 0));
    EXPECT_EQ(seen(), "Text");
    dog.HideSimpleDialog(Note("said"));
    EXPECT_EQ(seen(), "Icon");
    EXPECT_THAT(story, ElementsAre("middle", "high", "said", "high"));

    // The dog speaks on before its last words have faded.
    story.clear();
    auto say = [&](const char* text) { dog.ShowDialog(Type::Simple, std::make_shared<SimpleDialog>(text, 1, 0)); };
    say("Woof!");
    Run(0.5);
    dog.HideSimpleDialog(Note("said"));
    Run(0.1);
    say("And woof!");
    EXPECT_EQ(seen(), "Text");
    EXPECT_THAT(story, ElementsAre("said"));
    dog.HideSimpleDialog();
    EXPECT_EQ(seen(), "Icon");

    dog.ChangeAllowingState(Type::Simple, false);
    dog.ShowDialog(Type::Simple, std::make_shared<SimpleDialog>("Later", 1, 0));
    EXPECT_EQ(seen(), "Icon");
    dog.ChangeAllowingState(Type::Simple, true);
    EXPECT_EQ(seen(), "Text");
    dog.HideDialog(Type::NewAnimals, Note("never"));
    EXPECT_EQ(story.back(), "high");
}

TEST_F(Labels, EveryKindHasItsPhrases) {
    using namespace Settings;
    auto& phrases = world.FindService<Lodestar::Core>()->DiContainer().Resolve<AnimalPhrases>();
    for (auto phrase : TypeOf<PhraseType>().values)
        for (auto kind : {Info::AnimalArchetype::Sheep, Info::AnimalArchetype::Turtle, Info::AnimalArchetype::Dog})
            EXPECT_THAT(phrases.GetRandomPhrase(PhraseType(phrase), kind), testing::StartsWith("animal_phrase_"));
    EXPECT_EQ(phrases.GetRandomPhrase(PhraseType::Running, Info::AnimalArchetype::None),
        "Phrase list Running for None is empty.");
}

}
}
