// pack BUNDLES VERSION OUTPUT: see Pack.h. VERSION may be the config.json that has it. OUTPUT is what comes with the
// program, and what a content server serves.
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "tools/pack/Pack.h"
#include <cstdio>

int main(int count, char** arguments) {
    if (count != 4)
        return std::fprintf(stderr, "pack BUNDLES VERSION OUTPUT\n"), 2;
    try {
        std::string version = arguments[2];
        if (version.ends_with(".json"))
            version = Engine::Json::Parse(Engine::ReadFile(version).value_or(""), arguments[2])
                          .At("Version")
                          .At("currentVersion")
                          .text;
        for (auto& name : Bramblewick::AssetBundles::PackBundles(arguments[1], version, arguments[3]))
            std::printf("Packed %s\n", name.c_str());
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "pack: %s\n", error.what());
        return 1;
    }
}
