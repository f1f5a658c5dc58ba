/*
 * Drives an AnimalAnimator on instantiated bodies through seconds of game time and checks which
 * states play and which callbacks arrive. Make swaps the body under test, Ask starts a behaviour
 * on it, Run lets time pass, and the tests then look at Playing or at two logs: `entered` for
 * states and `story` for callbacks. Make empties only `entered`. Note and Ask use the animator of
 * the latest Make, so a new body has to come before the requests meant for it.
 */
#include "farm/objects/animals/AnimalAnimator.h"
#include "app/TestGame.h"
#include "engine/scene/SceneManager.h"
#include "farm/figures/Figure.h"
#include "farm/objects/animals/AnimationSequence.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm::Animals {
namespace {

using State = AnimalAnimatorState;
using testing::ElementsAre;

// A real body with its real animator and table.
class AnimalAnimatorTest : public testing::Test {
protected:
    TestGame game;
    World& world = game.world;
    AnimalAnimator* animator = nullptr;
    std::vector<std::string> story;
    std::vector<State> entered;

    void SetUp() override {
        game.core.CreateCore();
        Make("Sheep_1", Info::AnimalType::Sheep_White);
    }
    void Make(const std::string& body, Info::AnimalType type) {
        auto* made = world.scenes.Instantiate(*world.scenes.FindTemplate("farm/animals/" + body));
        animator = made->GetComponent<AnimalAnimator>();
        animator->Init(type);
        animator->AnimationEntered.Add(made, [this](State state) { entered.push_back(state); });
        // States entered in the first tenth of a second are dropped from the log, so they don't
        // count as answers to a request.
        Run(0.1);
        entered.clear();
    }
    void Run(double seconds) { game.Run(seconds); }
    Callback<> Note(std::string what) {
        return {animator, [this, what] { story.push_back(what); }};
    }
    void Ask(AnimalBehaviour what, bool instantly = true) {
        auto name = ToText(what);
        animator->PlayBehaviour(what, instantly, {}, Note(name + " ended"), Note(name + " killed"));
    }
    std::string Playing() const {
        for (auto value : TypeOf<State>().values)
            if (animator->Animator().CurrentState() == NameHash(ToText(State(value))))
                return ToText(State(value));
        return "something else";
    }
};

TEST_F(AnimalAnimatorTest, EveryStateOfTheVocabularyPlays) {
    for (auto value : TypeOf<State>().values) {
        animator->SetActiveStateFlag(State(value));
        animator->Play(State(value));
        Run(0.05);
        EXPECT_EQ(Playing(), ToText(State(value)));
    }
}

TEST_F(AnimalAnimatorTest, EveryKindDoesWhateverItIsAskedFor) {
    using enum Info::AnimalType;
    for (auto [body, type] : {std::pair{"Pig_0", Pig_Orange}, {"Cow_1", Cow_Black}, {"Horse_2", Horse_Red},
             {"Chicken_2", Chicken_Pink}, {"Dog_Big", Dog_Big}}) {
        Make(body, type);
        for (auto value : TypeOf<AnimalBehaviour>().values) {
            const auto behaviour = AnimalBehaviour(value);
            if (behaviour == AnimalBehaviour::None || behaviour == AnimalBehaviour::Custom)
                continue;
            // Emptied each time, so that states entered for the behaviour before can't stand in
            // for an answer to this one.
            entered.clear();
            Ask(behaviour);
            Run(0.1);
            EXPECT_FALSE(entered.empty()) << body << ' ' << ToText(behaviour);
        }
    }
}

TEST_F(AnimalAnimatorTest, AnIdleAnimalNeverDoesTheSameTwiceInARow) {
    Ask(AnimalBehaviour::Static);
    Run(40);
    // Blends come between other states and would hide a repeat: Happy, BlendState, Happy has no
    // equal neighbours until the blend is gone.
    std::erase(entered, State::BlendState);
    // Without this, an animal that stayed in one state would pass, since a log of one entry has no
    // neighbours to compare.
    EXPECT_GT(entered.size(), 8u);
    EXPECT_EQ(std::ranges::adjacent_find(entered), entered.end());
}

TEST_F(AnimalAnimatorTest, AWalkEndsBeforeWhatIsAskedForPolitely) {
    Ask(AnimalBehaviour::Moving);
    Run(1);
    EXPECT_EQ(Playing(), "Move");
    Ask(AnimalBehaviour::Happy, false);
    Run(0.1);
    // The walk is still letting go after 0.1 seconds, so neither its end nor anything else has
    // been reported.
    EXPECT_THAT(story, testing::IsEmpty());
    Run(0.6);
    EXPECT_EQ(Playing(), "Happy");
    EXPECT_THAT(entered, ElementsAre(State::MoveStart, State::Move, State::MoveEnd, State::BlendState, State::Happy));
    Ask(AnimalBehaviour::Sleep);
    // No time has passed since Ask: an instant request kills the unfinished Happy within the call
    // itself.
    EXPECT_THAT(story, ElementsAre("Moving ended", "Happy killed"));
    Run(30);
    EXPECT_EQ(Playing(), "Sleep") << "until somebody wakes it";
}

TEST_F(AnimalAnimatorTest, CareGoesFromStrokeToStrokeToItsEnd) {
    using enum Info::AnimalType;
    // The last two put other types on a sheep's body: Init picks behaviours by type, not by body.
    for (auto [body, type] : {std::pair{"Sheep_1", Sheep_Pink}, {"Pig_1", Pig_Orange}, {"Horse_1", Horse_Red},
             {"Cow_1", Cow_Black}, {"Chicken_0", Chicken_Pink}, {"Sheep_1", Duckbill_1}, {"Sheep_1", Parrot_1}}) {
        for (auto care : {AnimalBehaviour::Eating, AnimalBehaviour::Playing, AnimalBehaviour::Caressing}) {
            const std::string what = std::string(body) + ' ' + ToText(care);
            Make(body, type);
            Ask(care);
            Run(3);
            auto* interaction = &animator->InteractionBehaviour();
            interaction->OnAnimalZoomedIn();
            Run(2);
            EXPECT_EQ(Playing(), ToText(care) + "Static") << what;
            for (int stroke = 0; stroke < 2; ++stroke) {
                interaction->OnInteractionStarted({});
                Run(0.5);
                EXPECT_NE(Playing(), ToText(care) + "Static") << what << " answers a stroke";
                interaction->OnInteractionStopped(false);
                Run(3);
                EXPECT_EQ(Playing(), ToText(care) + "Static") << what << " waits for the next";
            }
            interaction->OnInteractionStarted({});
            Run(0.5);
            interaction->OnInteractionStopped(true);
            Ask(AnimalBehaviour::EvolutionStart, false);
            Run(0.1);
            // Waits up to 40 times 0.1, so 4 seconds, since a polite request lets the care play
            // out first, and stops as soon as the state shows.
            for (int i = 0; i < 40 && Playing() != "EvolutionStart"; ++i)
                Run(0.1);
            EXPECT_EQ(Playing(), "EvolutionStart") << what << " lets it grow";
        }
    }
}

// Then the larger body takes its place.
TEST_F(AnimalAnimatorTest, AHorseSwellsJustToTheSizeThatItWillHave) {
    auto height = [&] {
        auto& body = *animator->GetComponent<Figure>();
        return body.Height() * body.pose.size * body.pose.stretch * body.object().localScale().y;
    };
    for (auto [before, after] : {std::pair{"Horse_0", "Horse_1"}, {"Horse_1", "Horse_2"}}) {
        // The larger body is made only to be measured; the second Make puts the smaller one in
        // `animator`, which height() reads anew at each call.
        Make(after, Info::AnimalType::Horse_Red);
        const float grown = animator->GetComponent<Figure>()->Height();
        Make(before, Info::AnimalType::Horse_Red);
        Ask(AnimalBehaviour::EvolutionStart);
        float last = 0, largest = 0;
        for (Run(0.02); Playing() == "EvolutionStart"; Run(0.02))
            largest = std::max(largest, last = height());
        // With a grown height of 2, the last sample must lie between 1.9 and 2.1, and no sample
        // may reach 2.1.
        EXPECT_NEAR(last / grown, 1, 0.05) << before;
        EXPECT_LT(largest / grown, 1.05) << before;
    }
}

TEST_F(AnimalAnimatorTest, ASequencePlaysOnceAndCanBeCutShort) {
    auto show = [&](const char* name) {
        auto sequence = animator->CreateSequence();
        sequence->AddCallback(Note("begins"));
        sequence->AddAnimation(State::Happy, 2);
        sequence->AddInterval(0.5f);
        sequence->SetOnComplete(Note(name));
        sequence->Play();
    };
    show("first");
    // The callback at the head of the sequence runs inside Play, before any time passes.
    EXPECT_THAT(story, ElementsAre("begins"));
    Run(2);
    EXPECT_EQ(Playing(), "Happy") << "for the second time";
    Run(1.6);
    EXPECT_THAT(story, ElementsAre("begins", "first"));
    show("second");
    Run(0.5);
    Ask(AnimalBehaviour::Static);
    EXPECT_THAT(story, ElementsAre("begins", "first", "begins", "second")) << "a killed one has ended, too";
    // Long enough for the cut sequence to have run out by itself; its end must not be reported
    // twice.
    Run(5);
    EXPECT_EQ(story.size(), 4u);
}

TEST_F(AnimalAnimatorTest, ASequenceMayEndItselfInItsOwnCallback) {
    std::weak_ptr<AnimalAnimationSequence> shown;
    {
        auto sequence = animator->CreateSequence();
        shown = sequence;
        // The pause makes the callback come during Run(1), when the block's own pointer is gone
        // and can no longer keep the sequence alive.
        sequence->AddInterval(0.1f);
        sequence->AddCallback({animator, [&] {
                                   Ask(AnimalBehaviour::Static);
                                   EXPECT_FALSE(shown.expired()) << "it has yet to return from here";
                               }});
        sequence->Play();
    }
    Run(1);
    EXPECT_TRUE(shown.expired());
}

}
}
