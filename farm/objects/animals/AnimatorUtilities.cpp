#include "farm/objects/animals/AnimatorUtilities.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"
#include "framework/core/Core.h"

namespace Lodestar {

void AnimEventHelper::RaiseEvent(const std::string& eventName) {
    if (auto* above = object().parent())
        if (auto* catcher = above->GetComponentInParent<IAnimEventCatcher>())
            catcher->CatchEvent(eventName);
}

void AnimEmbedObjectsHelper::EmbedObjects() {
    for (auto& record : objects) {
        auto *target = record.targetObj.get(), *embedded = record.embededObj.get();
        if (!target || !embedded)
            return;
        embedded->SetParent(target);  // keeps what is local
    }
}

}

namespace Bramblewick {

using namespace Engine;

void AnimParameterModifier::Apply(Animator& animator, const std::vector<AnimatorParameter>& parameters, bool enter) {
    for (auto& parameter : parameters)
        switch (parameter.type) {
        case AnimatorParameterType::Float: animator.SetFloat(parameter.hash, parameter.defaultFloat); break;
        case AnimatorParameterType::Int: animator.SetInt(parameter.hash, parameter.defaultInt); break;
        case AnimatorParameterType::Bool: animator.SetBool(parameter.hash, parameter.defaultBool); break;
        case AnimatorParameterType::Trigger:
            if (enter)
                animator.SetTrigger(parameter.hash);
            else
                animator.ResetTrigger(parameter.hash);
            break;
        }
}

void SleepAnimation::Play() {
    ShowRenderers(true);
    for (std::size_t i = 0; i < controlledAnimators.size(); ++i) {
        controlledAnimators[i]->SetFloat(cycleOffsetFloatHash, float(i) * cycleOffsetStep);
        controlledAnimators[i]->SetTrigger(startSleepTrigHash);
    }
}
void SleepAnimation::Stop() {
    ShowRenderers(false);
    for (auto& controlled : controlledAnimators)
        controlled->SetTrigger(stopSleepTrigHash);
}

void AdditiveAnimationsManager::Init() {
    auto& core = *world().FindService<Core>();
    core.Init();
    auto& elements = core.DiContainer().Resolve<AdditiveAnimationDB>().elements;
    std::vector<SceneObject*> places;
    for (auto& child : object().children())
        places.push_back(child.get());
    for (auto* place : places) {
        auto element = std::ranges::find(elements, place->name, &AdditiveAnimationDB::Element::key);
        auto* source = element == elements.end() ? nullptr : world().scenes.FindTemplate(element->sceneObject);
        if (source)
            animations[place->name] = world().scenes.Instantiate(*source, place)->GetComponent<AdditiveAnimation>();
    }
}

AdditiveAnimation* AdditiveAnimationsManager::Find(std::string_view key) const {
    auto found = animations.find(key);
    if (found != animations.end() && found->second)
        return found->second.get();
    Log::Warning("There are no animation with key {0}", key);
    return nullptr;
}
void AdditiveAnimationsManager::Play(std::string_view key) {
    if (auto* animation = Find(key))
        animation->Play();
}
void AdditiveAnimationsManager::Stop(std::string_view key) {
    if (auto* animation = Find(key))
        animation->Stop();
}

void AnimalPoseController::UpdatePose() {
    animator->Play(animationClip, 0, time);
    animator->Advance(1 / 60.0f);
}
void AnimalPoseController::ResetPose() {
    time = 0;
    animationClip = "Happy";
    UpdatePose();
}

}
