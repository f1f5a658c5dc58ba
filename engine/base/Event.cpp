#include "engine/base/Event.h"

namespace Engine {

Handlers::List& Handlers::Writable() {
    if (!list)
        list = std::make_shared<List>();
    else if (list.use_count() > 1)
        list = std::make_shared<List>(*list);  // being raised now
    std::erase_if(*list, [](const Handler& h) { return !h.owner; });
    return *list;
}

int Handlers::Add(const Object* owner, std::shared_ptr<void> call) {
    Writable().push_back({++lastId, owner->Alive(), std::move(call)});
    return lastId;
}

void Handlers::Remove(int id) {
    if (list)
        std::erase_if(Writable(), [id](const Handler& h) { return h.id == id; });
}

void Handlers::Remove(const Object* owner) {
    if (list)
        std::erase_if(Writable(), [&](const Handler& h) { return h.owner == owner->Alive(); });
}

}
