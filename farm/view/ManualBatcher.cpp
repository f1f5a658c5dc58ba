/*
 * Joins still meshes of one material into a few large ones. Registering only notes a mesh and its
 * transform; the joined geometry comes into being when Bake copies the vertices. A batch opens
 * another part, with its own scene object and renderer, whenever a mesh no longer fits into those
 * it has. ManualBatcher keeps the batches by key, and a key must have been created before meshes
 * are registered under it.
 */
#include "farm/view/ManualBatcher.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Log.h"
#include "framework/core/RenderingExtensions.h"

namespace Bramblewick::Farm {

using namespace Engine;

// ---- one mesh ----
void Batch::SubBatch::Register(BatchInfo info) {
    // Counted before the move, which leaves info.mesh empty.
    vertexCount += int(info.mesh->vertices.size());
    infos.push_back(std::move(info));
}

void Batch::SubBatch::Unregister(const BatchInfo& info) {
    // Mesh and transform must both be equal. If the same pair was registered twice, only the first
    // entry goes, so one call takes back one registration.
    auto found = std::ranges::find_if(
        infos, [&](const BatchInfo& own) { return own.mesh == info.mesh && own.transform == info.transform; });
    if (found == infos.end())
        return;
    vertexCount -= int(found->mesh->vertices.size());
    infos.erase(found);
}

// Builds the mesh anew from all entries, so baking again after a change doesn't double anything.
void Batch::SubBatch::Bake() {
    auto joined = std::make_shared<Mesh>();
    for (auto& info : infos) {
        const auto first = joined->vertices.size();
        for (auto vertex : info.mesh->vertices) {
            vertex.position = Vec3(info.transform * Vec4(vertex.position, 1));
            joined->vertices.push_back(vertex);
        }
        // A mesh's indices count from its own first vertex and must be shifted by those already
        // joined: after 100 vertices, the triangle 0, 1, 2 becomes 100, 101, 102. Sixteen bits
        // suffice while a part stays below maxVertices.
        for (auto index : info.mesh->triangles)
            joined->triangles.push_back(std::uint16_t(first + index));
    }
    joined->Finish();
    if (container)
        container->GetComponent<MeshRenderer>()->mesh = std::move(joined);
}

// ---- all of a material ----
Batch::Batch(SceneObject& parent, const std::string& name, MaterialPtr shared)
    : container(parent.world().scenes.Create(name, &parent)), material(std::move(shared)) {}

void Batch::Register(std::shared_ptr<const Mesh> mesh, const Mat4& transform) {
    if (!mesh || !container)
        return;
    const int count = int(mesh->vertices.size());
    // Takes the first part with room, even if later ones exist. The comparison is strict: a sum of
    // exactly 65000 opens a new part.
    auto fits = std::ranges::find_if(
        subBatches, [count](const SubBatch& part) { return part.VertexCount() + count < maxVertices; });
    // Worked out before emplace_back, which would invalidate the iterator. If nothing fits, it
    // equals the size and so is the index of the part about to be added.
    const int index = int(fits - subBatches.begin());
    if (fits == subBatches.end()) {
        auto& part = subBatches.emplace_back();
        part.container = container->world().scenes.Create("subbatch_" + std::to_string(index), container.get());
        part.container->AddComponent<MeshRenderer>()->material = material;
    }
    subBatches[std::size_t(index)].Register({std::move(mesh), transform, index});
}

void Batch::Bake() {
    for (auto& part : subBatches)
        part.Bake();
}

void Batch::Clear() {
    for (auto& part : subBatches)
        if (part.container)
            part.container->Destroy();
    subBatches.clear();
}

// ---- by key ----
void ManualBatcher::OnInjected() {
    container = world().scenes.Create("[BATCHER]");
    // The container outlives a scene change, so the batches below it have to be removed by hand
    // when a scene has loaded.
    container->dontDestroyOnLoad = true;
    core->onSceneLoaded.Add(this, [this] { Clear(); });
}

void ManualBatcher::Clear() {
    if (container)
        Extensions::DestroyChildren(*container);
    batches.clear();
    batchesToRebake.clear();
}

void ManualBatcher::CreateBatch(const std::string& batchKey, MaterialPtr material) {
    // Destroys the objects of an earlier batch's parts while the old entry still knows them.
    ClearBatch(batchKey);
    batches.insert_or_assign(batchKey, Batch(*container, batchKey, std::move(material)));
}

void ManualBatcher::Register(std::shared_ptr<const Mesh> mesh, const Mat4& transform, const std::string& batchKey) {
    auto batch = batches.find(batchKey);
    if (batch == batches.end())
        return Log::Warning("There are no batch with key {0}, create it with CreateBatch() method", batchKey);
    batch->second.Register(std::move(mesh), transform);
    batchesToRebake.insert(batchKey);
}

void ManualBatcher::Bake() {
    for (auto& key : batchesToRebake)
        if (auto batch = batches.find(key); batch != batches.end())
            batch->second.Bake();
}

// Empties the batch but keeps its key and material, so Register works on it again without another
// CreateBatch.
void ManualBatcher::ClearBatch(const std::string& batchKey) {
    if (auto batch = batches.find(batchKey); batch != batches.end())
        batch->second.Clear();
}

const Batch* ManualBatcher::Find(const std::string& batchKey) const {
    auto batch = batches.find(batchKey);
    return batch == batches.end() ? nullptr : &batch->second;
}

}
