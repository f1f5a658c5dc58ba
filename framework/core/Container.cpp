#include "framework/core/Container.h"
#include "engine/base/ClassName.h"
#include "framework/core/Check.h"
#include <optional>

namespace EngineDI {
using Lodestar::Check;

namespace {
struct ReadyProvider : Container::Provider {
    void* object;
    explicit ReadyProvider(void* o) : object(o) {}
    void* GetObject(Container&, Pending&, Engine::Object*) override { return object; }
};
struct NewProvider : Container::Provider {
    Made (*make)();
    explicit NewProvider(Made (*m)()) : make(m) {}
    void* GetObject(Container& container, Pending& pending, Engine::Object* asker) override {
        auto made = make();
        auto& object = *(asker ? asker : &container)->Own(std::move(made.object));
        object.SetWorld(container.world());
        container.BuildUp(object, pending);
        return made.self;
    }
};
std::optional<std::string> NameText(std::string_view name) {
    return name.empty() ? std::nullopt : std::optional(std::string(name));
}
}

std::shared_ptr<Container::Provider> Container::NewEachTime(Made (*make)()) {
    return std::make_shared<NewProvider>(make);
}
std::shared_ptr<Container::Provider> Container::Ready(void* object) { return std::make_shared<ReadyProvider>(object); }

const Container::Offer* Container::FindIn(const Offers& offers, Key type, std::string_view name) {
    if (auto found = offers.find(type); found != offers.end())
        for (auto& offer : found->second)
            if (offer.name == name)
                return &offer;
    return nullptr;
}

const Container::Offer* Container::Find(Key type, std::string_view name) const {
    if (!mocks.empty())
        if (auto mock = FindIn(mocks, type, name))
            return mock;
    return FindIn(offers, type, name);
}

void Container::Register(Key type, std::string_view name, std::shared_ptr<Provider> provider, Cast cast) {
    if (auto old = const_cast<Offer*>(FindIn(offers, type, name)))
        *old = {std::string(name), std::move(provider), cast};
    else
        offers[type].push_back({std::string(name), std::move(provider), cast});
}

void Container::RegisterMock(Key type, std::string_view name, std::shared_ptr<Provider> provider, Cast cast) {
    Check::True<Lodestar::InvalidOperationException>(
        offers.empty(), "You can not mock types when any types are already registered.");
    Check::IsNull<Lodestar::InvalidOperationException>(
        FindIn(mocks, type, name), "Type {0} with name '{1}' is already mocked", type->FullName(), NameText(name));
    mocks[type].push_back({std::string(name), std::move(provider), cast});
}

void* Container::Resolve(Key type, std::string_view name, Pending& pending, Object* asker) {
    auto offer = Find(type, name);
    if (!offer)
        Check::Throw<ContainerException>(
            Lodestar::Log::Format("Can't resolve type {0} with name {1}", type->FullName(), NameText(name)));
    auto provider = offer->provider;  // the list may grow or change while the object is made
    auto cast = offer->cast;
    struct Nesting {
        int& depth;
        ~Nesting() { --depth; }
    } nesting{++this->nesting};
    if (this->nesting > 1000)
        throw ContainerException(type->FullName() + " asks for new objects without end");
    void* object = provider->GetObject(*this, pending, asker);
    return cast && object ? cast(object) : object;
}

void* Container::Resolve(Key type, std::string_view name) {
    Pending pending;
    void* object = Resolve(type, name, pending);
    InvokeDelayedOnInjected(pending);
    return object;
}

std::string ClassNameOf(const Engine::Object& object) {
    return Engine::TypeId{Engine::ClassName(typeid(object))}.FullName();
}

void Container::BuildUp(Object& object, Pending& pending) {
    for (Engine::Field* field = object.fields; field; field = field->next) {
        if (field->kind != Engine::Field::Kind::Dependency)
            continue;
        std::string_view name = field->name ? field->name : "";
        try {
            field->Set(Resolve(field->type, name, pending, &object));
        } catch (const ContainerException& error) {
            auto label = std::string(field->type->ShortName());
            if (!name.empty())
                label.append(" ").append(name);
            throw ContainerException(
                "Can't resolve field \"" + label + "\" of class \"" + ClassNameOf(object) + "\": " + error.what());
        }
    }
    pending.push_back({&object});
}

void Container::BuildUpObject(Object& object) {
    Pending pending;
    BuildUp(object, pending);
    InvokeDelayedOnInjected(pending);
}

void Container::InvokeDelayedOnInjected(Pending& pending) {
    for (std::size_t i = 0; i < pending.size(); ++i)
        pending[i].object->OnInjected();
    pending.clear();
}

}
