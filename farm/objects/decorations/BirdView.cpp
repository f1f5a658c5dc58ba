#include "farm/objects/decorations/Birds.h"

namespace Bramblewick::Farm::MapObjects::Decorations::Birds {

using namespace Engine;

static constexpr float speed = 5;  // units a second

void BirdView::OnAwake() { SetRandomTexture(); }

void BirdView::SetRandomTexture() {
    if (textures.empty())
        return;
    const auto& name = world().random.Pick(textures);
    body->sprite = name;
    wing->sprite = name + "_wing";
}

void BirdView::SetStartPosition(Vec3 point) {
    if (flight.IsActive()) {
        flight.Kill();
        boxCollider->SetEnabled(true);
        animator->SetTrigger("Complete");
    }
    object().SetWorldPosition(point);
}

// Pictures have two sides only.
void BirdView::LookTo(Vec3 point) {
    const auto* camera = Engine::Camera::Main(world());
    const auto right = camera ? camera->object().WorldRotation() * Vec3(1, 0, 0) : Vec3(1, 0, 0);
    const Vec3 size = glm::abs(object().localScale());
    object().SetLocalScale({glm::dot(point - object().WorldPosition(), right) < 0 ? -size.x : size.x, size.y, size.z});
}

void BirdView::StartFly(
    const SpotBezier* curve, const std::function<void()>& onStart, std::function<void()> onComplete) {
    if (!curve)
        return;
    onStart();
    const Vec3 end = curve->Evaluate(1);
    LookTo(end);
    flight.Kill();
    flight = Tween::Along(
        object(), Engine::Path(curve->GetPath(10)), glm::distance(object().WorldPosition(), end) / speed, true)
                 .OnComplete(this, [this, done = std::move(onComplete)] {
                     animator->SetTrigger("Complete");
                     boxCollider->SetEnabled(true);
                     done();
                 });
    boxCollider->SetEnabled(false);
    animator->SetTrigger("Start");
}

void BirdView::SetRandomFlight() { animator->SetInt("Flight", world().random.Range(1, 4) == 1 ? 1 : 2); }

void BirdView::OnStateEntered(int) { animator->SetInt("Flight", 0); }

void BirdView::OnStateFinished(int nameHash) {
    if (nameHash == NameHash("Flight1").value && flight1Repetitions <= 2) {
        ++flight1Repetitions;
        animator->SetInt("Flight", 1);
    } else if (nameHash == NameHash("Flight1").value || nameHash == NameHash("Flight2").value) {
        flight1Repetitions = 0;
        SetRandomFlight();
    }
}

}
