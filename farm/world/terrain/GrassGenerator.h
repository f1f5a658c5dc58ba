#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// Grows patches of grass from one tuft.
class GrassGenerator : public BaseBehaviour {
public:
    struct Vertex : Engine::MeshVertex {
        REFLECT(position, uv, color)
    };
    struct Tuft {
        std::vector<Vertex> vertices;
        std::vector<std::uint16_t> triangles;  // three vertices each
        REFLECT(vertices, triangles)
    } grassMesh;

    // Tufts strewn over ten by ten units, for a MeshRenderer. Throws CheckingException when a mesh can't hold so many.
    std::shared_ptr<Engine::Mesh> GenerateGrassPatch(int grassNumber, float scaleFactor);
    Engine::SpritePtr GenerateGrassOffsetMap();  // 16 x 16 pixels of grey noise
    COMPONENT(GrassGenerator, BaseBehaviour)
    REFLECT(grassMesh)
};

}
