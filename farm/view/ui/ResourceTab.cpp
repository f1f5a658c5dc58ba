#include "farm/view/ui/ResourceTab.h"
#include "farm/world/Icons.h"

namespace Bramblewick::Farm::UI::Barn {

void ResourceTab::OnAwake() {
    listView->SetFillAction<ResourceItem>(
        [this](const ResourceItem& item, ListElement& element) { SetListElement(item, element); });
}

void ResourceTab::SetListElement(const ResourceItem& item, ListElement& element) {
    element.GetElement<Engine::Text>("count").SetText(std::to_string(item.count));
    auto& image = element.GetElement<Engine::Image>("image");
    image.sprite = icons->GetSprite(item.resource);
    image.object().SetActive(true);
    if (auto* row = element.GetComponent<ResourceListElement>())
        row->Init(item);
}

}
