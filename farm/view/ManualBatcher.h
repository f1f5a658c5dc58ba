#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/Core.h"
#include <set>

namespace Bramblewick::Farm {

// Meshes that stand still, joined into as few as can be.
class Batch {
public:
    struct BatchInfo {
        std::shared_ptr<const Engine::Mesh> mesh;
        Engine::Mat4 transform{1};
        int subBatchIndex = 0;
    };
    class SubBatch {
    public:
        Engine::Ptr<Engine::SceneObject> container;
        std::vector<BatchInfo> infos;
        int VertexCount() const { return vertexCount; }
        void Register(BatchInfo info);
        void Unregister(const BatchInfo& info);
        void Bake();

    private:
        int vertexCount = 0;
    };
    static constexpr int maxVertices = 65000;  // fewer than so many stand in one mesh

    Batch(Engine::SceneObject& parent, const std::string& name, Engine::MaterialPtr material);
    void Register(std::shared_ptr<const Engine::Mesh> mesh, const Engine::Mat4& transform);
    void Bake();
    void Clear();
    const std::vector<SubBatch>& SubBatches() const { return subBatches; }

private:
    Engine::Ptr<Engine::SceneObject> container;
    Engine::MaterialPtr material;
    std::vector<SubBatch> subBatches;
};

// Batches by key. They are forgotten with each new scene. Nothing uses it yet.
//     batcher->CreateBatch("fences", material);
//     batcher->Register(mesh, object().WorldMatrix(), "fences");
//     batcher->Bake();
class ManualBatcher : public Engine::Object {
public:
    void CreateBatch(const std::string& batchKey, Engine::MaterialPtr material);
    void Register(std::shared_ptr<const Engine::Mesh> mesh, const Engine::Mat4& transform, const std::string& batchKey);
    void Bake();
    void ClearBatch(const std::string& batchKey);
    void Clear();
    const Batch* Find(const std::string& batchKey) const;
    void OnInjected() override;

private:
    Engine::Dependency<Lodestar::Core> core{this};
    Engine::Ptr<Engine::SceneObject> container;
    std::map<std::string, Batch> batches;
    std::set<std::string> batchesToRebake;
};

}
