#include "farm/world/terrain/GrassGenerator.h"
#include "engine/assets/Decoding.h"
#include "framework/core/Check.h"
#include <glm/gtc/noise.hpp>

namespace Bramblewick {

using namespace Engine;

std::shared_ptr<Mesh> GrassGenerator::GenerateGrassPatch(int grassNumber, float scaleFactor) {
    auto& tuft = grassMesh;
    auto tufts = std::size_t(std::max(grassNumber, 0));
    Check::True(tufts * tuft.vertices.size() <= 0x10000, "A patch of {0} tufts is too large", grassNumber);
    auto patch = std::make_shared<Mesh>();
    patch->vertices.reserve(tufts * tuft.vertices.size());
    patch->triangles.reserve(tufts * tuft.triangles.size());
    auto rotation = RotationOf({-45, 45, 0});
    auto& random = world().random;
    for (std::size_t i = 0; i < tufts; ++i) {
        Vec3 place{random.Range(-5.0f, 5.0f), 2, 0};
        place.z = random.Range(-5.0f, 5.0f);
        auto first = patch->vertices.size();
        for (MeshVertex vertex : tuft.vertices) {
            vertex.position = place + rotation * (vertex.position * scaleFactor);
            patch->vertices.push_back(vertex);
        }
        for (auto index : tuft.triangles)
            patch->triangles.push_back(std::uint16_t(first + index));
    }
    patch->Finish();
    return patch;
}

SpritePtr GrassGenerator::GenerateGrassOffsetMap() {
    constexpr int size = 16;
    Vec2 from;
    from.x = float(world().random.Range(0, 1000000));
    from.y = float(world().random.Range(0, 1000000));
    Picture picture{size, size, false, std::vector<std::uint8_t>(size * size * 4, 255)};
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {  // amid the noise's grid: on its points it is the same everywhere
            float grey = glm::clamp(glm::perlin(from + Vec2(x, y) + 0.5f) * 0.5f + 0.5f, 0.0f, 1.0f);
            std::fill_n(picture.At(x, size - 1 - y), 3, std::uint8_t(std::lround(grey * 255)));
        }
    auto sprite = SpriteOf(std::move(picture), "grass offsets");
    sprite->texture->opaque = true;
    return sprite;
}

}
