/*
 * Tests the console through its public functions, with a new world for each test. Commands leave
 * their traces in story, while the log shows what Run reported, so a test can tell whether a
 * command ran and what was said about it.
 */
#include "engine/console/Console.h"
#include "engine/base/Files.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <unistd.h>

namespace Engine {
enum class Fruit { Apple, Pear };
ENUM(Fruit, Apple, Pear)
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The world is declared first because the console is found through its journal.
struct ConsoleTest : testing::Test {
    World world;
    Console& console = Console::Of(world.journal);
    std::vector<std::string> story;
    // Needs at least one line in the log.
    std::string Last() { return console.Lines().back().text; }
};

TEST_F(ConsoleTest, ArgumentsAreReadByTheirTypes) {
    console.Add(&world.journal, "Take", "Takes everything",
        [&](int n, bool b, Fruit fruit, const std::string& text, std::vector<int> list, std::optional<float> size) {
            story.push_back(std::to_string(n) + (b ? " yes " : " no ") + ToText(fruit) + ' ' + text + ' ' +
                std::to_string(list.size()) + ' ' + std::to_string(size.value_or(-1)).substr(0, 4));
        });
    EXPECT_TRUE(console.Run("Take 5 true Pear word 1,2,3"));
    EXPECT_TRUE(console.Run("  Take -5 false Apple \"two words\" [4, 5] 2.5"));
    // The missing size prints as -1.000000 and 2.5 as 2.500000; both are cut to four characters.
    EXPECT_THAT(story, ElementsAre("5 yes Pear word 3 -1.0", "-5 no Apple two words 2 2.50"));
    EXPECT_FALSE(console.Run("Take 5"));
    EXPECT_EQ(Last(), "Write it as: Take number true|false Fruit text number,… [1.5]");
    EXPECT_FALSE(console.Run("Take x true Pear word 1"));
    EXPECT_EQ(Last(), "Take: x is no number");
    EXPECT_FALSE(console.Run("Take 5 true Plum word 1"));
    EXPECT_FALSE(console.Run("Give 5"));
    EXPECT_EQ(Last(), "There is no command Give");
    // Still two: none of the refused lines reached the command.
    EXPECT_EQ(story.size(), 2u);
}

TEST_F(ConsoleTest, CommandsEndWithTheirOwners) {
    auto first = world.Make<Object>(), second = world.Make<Object>();
    console.Add(first.get(), "Who", [] { return std::string("first"); });
    console.Add(second.get(), "Who", [] { return std::string("second"); });
    console.Run("Who");
    // The quotes come from ToJson, which writes every returned value.
    EXPECT_EQ(Last(), "\"second\"");
    // The owner's end is enough to uncover the older command; no Remove is needed.
    second = nullptr;
    console.Run("Who");
    EXPECT_EQ(Last(), "\"first\"");
    console.Remove(first.get());
    EXPECT_FALSE(console.Run("Who"));
}

TEST_F(ConsoleTest, SecretsStayOutOfTheLog) {
    console.Add(&world.journal, "LogIn", "", [&](int, const std::string& password) { story.push_back(password); })
        .secret = true;
    // In turn: right, a misspelt name, swapped arguments and one too few. Only the first runs, but
    // each of them writes to the log.
    for (auto* line : {"LogIn 5 open-sesame", "Login 5 open-sesame", "LogIn open-sesame 5", "LogIn open-sesame"})
        console.Run(line);
    EXPECT_THAT(story, ElementsAre("open-sesame"));
    for (auto& line : console.Lines())
        EXPECT_THAT(line.text, testing::Not(HasSubstr("sesame")));
}

TEST_F(ConsoleTest, TheLogIsKeptShownAndExported) {
    console.openOnException = true;
    console.Add(&world.journal, "Fail", [] { throw std::runtime_error("<bad> & worse"); });
    console.Run("Fail");
    EXPECT_TRUE(console.IsShown());
    bool may = false;
    console.mayClose = [&] { return may; };
    console.Hide();
    EXPECT_TRUE(console.IsShown());
    may = true;
    console.Hide();
    EXPECT_FALSE(console.IsShown());
    // The process number keeps test runs at the same time from sharing a file.
    auto path = (std::filesystem::temp_directory_path() / ("log" + std::to_string(getpid()) + ".html")).string();
    ASSERT_TRUE(console.ExportHtml(path));
    EXPECT_THAT(*ReadFile(path), HasSubstr("Fail: &lt;bad&gt; &amp; worse</pre>"));
    std::filesystem::remove(path);
    for (int i = 0; i < 3000; ++i)
        world.journal.Write(Severity::Info, "line");
    EXPECT_EQ(console.Lines().size(), Console::maxLines);
    console.Run("ClearLog");
    // Empty even of the command's own echo, which Run writes before the command clears the log.
    EXPECT_TRUE(console.Lines().empty());
}

}
}
