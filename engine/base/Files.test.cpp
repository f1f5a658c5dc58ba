#include "engine/base/Files.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace Engine;

struct FilesTest : testing::Test {
    std::string folder = (std::filesystem::temp_directory_path() / ("files-" + std::to_string(::getpid()))).string();
    FilesTest() { MakeFolder(folder); }
    ~FilesTest() {
        onFileStep = nullptr;
        std::filesystem::remove_all(folder);
    }
};

TEST_F(FilesTest, StoppedAtAnyStepTheOldOrTheNewContentIsThere) {
    struct Crash {};
    auto path = folder + "/save";
    for (bool crash : {false, true})
        for (int stop = 0; stop < 6; ++stop) {
            ASSERT_TRUE(WriteFile(path, "old content"));
            int step = 0;
            onFileStep = [&](const char*) {
                if (step++ != stop)
                    return true;
                if (crash)
                    throw Crash();
                return false;
            };
            bool written = false;
            try {
                written = WriteFile(path, "new content, longer");
            } catch (Crash) {
            }
            onFileStep = nullptr;
            EXPECT_GT(step, stop) << "it was never stopped";
            auto found = ReadFile(path);
            ASSERT_TRUE(found) << "stopped at step " << stop;
            EXPECT_TRUE(*found == "old content" || *found == "new content, longer") << *found;
            if (written)
                EXPECT_EQ(*found, "new content, longer");
            else if (!crash)
                EXPECT_EQ(*found, "old content");
        }
}

TEST_F(FilesTest, AFailedWriteSaysWhatAndWhere) {
    std::string error;
    EXPECT_FALSE(WriteFile(folder + "/no/such/folder", "x", &error));
    EXPECT_NE(error.find("/no/such/folder: open: "), error.npos) << error;
}

TEST(Paths, OnlyPathsThatStayBelowTheirFolderAreSafe) {
    for (auto good : {"a", "a/b.c", "farm/base_db", "..a/b"})
        EXPECT_TRUE(IsSafeRelativePath(good)) << good;
    for (std::string bad : {"", "/a", "..", "a/../b", "a//b", "a/", "./a", "a\\b"})
        EXPECT_FALSE(IsSafeRelativePath(bad)) << bad;
    EXPECT_FALSE(IsSafeRelativePath(std::string_view("a\0b", 3)));
}
