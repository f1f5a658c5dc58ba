#pragma once
#include "engine/anim/AnimatorController.h"

namespace Engine {

// The animators of a world that are at work, their controllers, and the behaviours that states may have.
class Animators : public Service {
public:
    static Animators& Of(const Object& object);
    explicit Animators(World& world);
    // nullptr with one line when absent or broken.
    std::shared_ptr<const AnimatorController> Find(const std::string& name);
    void Add(Animator& animator) { active.push_back(&animator); }
    void Remove(Animator& animator) {
        std::replace(active.begin(), active.end(), &animator, static_cast<Animator*>(nullptr));
    }
    void OnLateFrame() override;
    std::unique_ptr<StateBehaviour> MakeBehaviour(
        const std::string& name, const Json& members, const std::string& source);

    struct Maker {
        const Type* type;
        std::unique_ptr<StateBehaviour> (*make)();
        void* (*whole)(StateBehaviour*);
    };
    std::map<std::string, Maker, std::less<>> makers;

private:
    void Step();
    std::vector<Animator*> active;
    std::size_t moved = 0;  // so many of them have been in this frame
    std::map<std::string, std::shared_ptr<const AnimatorController>> controllers;  // nullptr: broken, or being read
};

}
