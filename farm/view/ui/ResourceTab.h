#pragma once
#include "economy/ResourceInventoryController.h"
#include "ui/elements/ListView.h"

namespace Bramblewick {
class ResourceIcons;
}

namespace Bramblewick::Farm::UI::Barn {

using ResourceItem = Inventories::ResourceInventoryController::ResourceItem;

// One resource on the barn's shelf.
class ResourceListElement : public BaseBehaviour {
public:
    ResourceItem Item{};
    void Init(const ResourceItem& item) { Item = item; }
    COMPONENT(ResourceListElement, BaseBehaviour)
};

// What lies in the barn: a picture and a number for each resource.
class ResourceTab : public BaseBehaviour {
public:
    void SetValues(const std::vector<ResourceItem>& items) { listView->SetValues(items); }
    virtual void SetListElement(const ResourceItem& item, ListElement& element);
    COMPONENT(ResourceTab, BaseBehaviour)
    REFLECT(listView)
protected:
    void OnAwake() override;

private:
    Engine::Link<ListView> listView{this};
    Dependency<ResourceIcons> icons{this};
};

}
