/*
 * Switches between pages by the names of their objects. A tap and SelectTab both go through the
 * button's click to ShowTab, which activates the page, tells each button how to look and then
 * fires TabChanged. TabButton is one such look.
 */
#include "ui/elements/TabView.h"
#include "engine/anim/Tween.h"

namespace Bramblewick {

using namespace Engine;

void TabView::OnAwake() {
    for (auto& tab : tabs) {
        auto key = tab.tabObject->name;
        // Listeners that were added earlier are dropped, so this one must be set first.
        tab.button->onClick.Clear();
        tab.button->onClick.Add(this, [this, key] { ShowTab(key); });
        // If several pages are active, the last one counts.
        if (tab.tabObject->ActiveSelf())
            currentTab = key;
    }
}

void TabView::ShowTab(const std::string& key) {
    currentTab = key;
    for (auto& tab : tabs) {
        bool chosen = tab.tabObject->name == key;
        tab.tabObject->SetActive(chosen);
        if (auto* look = tab.button->GetComponent<ITabButton>())
            look->SetSelected(chosen);
    }
    TabChanged(key);
}

// An unknown name does nothing here, whereas ShowTab would hide all pages.
void TabView::SelectTab(const std::string& key) {
    for (auto& tab : tabs)
        if (tab.tabObject->name == key)
            return tab.button->onClick();
}

void TabButton::SetSelected(bool selected) {
    constexpr float time = 0.2f;
    float light = selected ? 1 : 0.8f;
    // Tweens of an earlier choice would otherwise go on pulling towards the old size and colour.
    Tween::KillAll(object());
    Tween::KillAll(*selectedImage);
    Tween::ScaleTo(object(), light, time).RealTime();
    Tween::To(selectedImage.get(), selectedImage->color, Color{light, light, light, 1}, time).RealTime();
    if (auto& parent = selected ? selectedParent : unselectedParent)
        object().SetParent(parent.get(), true);
    object().SetSiblingIndex(selected ? -1 : 0);
}

}
